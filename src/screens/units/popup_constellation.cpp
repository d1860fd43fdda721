// The sky of constellations: every unit is a star of it, with lines to those that belong together. Beside it lie the
// rewards for their growth and the stats won so far.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "screens/units/constellation_groups.hpp"
#include "state/units/partners.hpp"
#include "ui/popup/popup_base.hpp"

namespace {

// Builds a board with one node for each constellation and one star for each of its units, which
// the player can drag about. BuildBoard makes all copies and records them in groups_; the
// coroutine PlaceNodes then gives them their places over many frames, draws the lines and shows
// the board at the end. CentreOn uses the same groups_ to bring the constellation of a tapped row
// into view. Claimed rewards come back as a server event, and AfterClaim refreshes the panels and
// the red dot from there.
void CountFromCorner(RectTransform& rect) {                  // of the board, to the middle of what stands on it
  rect.SetAnchors({0, 1}, {0, 1});
  rect.SetPivot({0.5f, 0.5f});
}

class ConstellationNodeGroup final : public Component {
 public:
  Link<Node> lineParent{this, "lineParent"}, nodeParent{this, "nodeParent"};
  int groupID = 0;
  std::vector<Handle<ConstellationUnitProfileUI>> nodes;

  // Searches by unitID alone and gives null for a unit without a star in this group; Connect
  // relies on that to leave a line out.
  ConstellationUnitProfileUI* Find(int unitID) const {
    auto found = std::ranges::find_if(nodes, [=](auto& node) { return node->unitID == unitID; });
    return found == nodes.end() ? nullptr : found->get();
  }
};
const Registered<ConstellationNodeGroup> nodeGroup("ConstellationNodeGroup");

class PopupConstellation final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, openStatBtn{this, "openStatBtn"}, openGroupBtn{this, "openGroupBtn"},
      closeGroupBtn{this, "closeGroupBtn"};
  Link<Node> groupReddotObj{this, "groupReddotObj"};
  Link<ConstellationGroupUI> groupUI{this, "groupUI"};
  Link<ConstellationRewardStatUI> rewardStatUI{this, "rewardStatUI"};
  Link<Node> scrollViewObj{this, "scrollViewObj"};           // shown when all stars are in place
  Link<RectTransform> viewportObj{this, "viewportObj"}, contentRect{this, "contentRect"};
  Link<Node> nodeParentObj{this, "nodeParentObj"};
  Link<ConstellationNodeGroup> nodeGroupOrigin{this, "nodeGroupOrigin"};
  Link<ConstellationUnitProfileUI> nodeOrigin{this, "nodeOrigin"};
  Link<RectTransform> lineOrigin{this, "lineOrigin"};
  Setting<Vec2> startPos{this, "startPos"};
  // cntScale is the scale to start from and also the current one, for Zoom writes its result back
  // into it.
  Setting<float> MaxScale{this, "MaxScale", 1.3f}, MinScale{this, "MinScale", 0.7f},
      valueScale{this, "valueScale", 0.1f}, cntScale{this, "cntScale", 0.85f}, aniTime{this, "aniTime", 0.5f};

  // Takes away one layer for each press: the list of groups, then the stats, then the popup
  // itself. closeBtn goes the same way.
  void PressBackButton() override {
    if (groupUI->node().ActiveSelf()) ShowGroupUI(false);
    else if (rewardStatUI->node().ActiveSelf()) rewardStatUI->node().SetActive(false);
    else Close();
  }

 private:
  void Start() override {
    constexpr double Pause = 0.5;
    closeBtn->clicked.SubscribeFirst(Pause, this, [this] { PressBackButton(); });
    openStatBtn->clicked.SubscribeFirst(Pause, this, [this] { rewardStatUI->Show(); });
    openGroupBtn->clicked.SubscribeFirst(Pause, this, [this] { ShowGroupUI(true); });
    closeGroupBtn->clicked.SubscribeFirst(Pause, this, [this] { ShowGroupUI(false); });
    groupUI->scrollView->OnItemClick.Subscribe(
        this, [this](auto* row) { Run(CentreOn(row->info->constellationGroupID)); });
    Managers::Server().Events().OnOpenRewardConstellationAck.Subscribe(
        this, [this](auto& taken) { AfterClaim(bool(taken)); });
    ShowGroupUI(false);
    rewardStatUI->node().SetActive(false);
    scrollViewObj->SetActive(false);
    // Both tables are needed. If one is empty the popup closes before a board is built or a
    // coroutine started.
    if (DataManager::GetConstellationGroupInfos().empty() || DataManager::GetConstellationRewards().empty())
      return Close();
    UpdateReddot();
    BuildBoard();
    Zoom(valueScale);
    Run(PlaceNodes());
  }

  // The board
  void BuildBoard() {
    auto& view = viewportObj->node().GetOrAdd<ScrollView>();  // dragged in all directions
    view.content.Set(contentRect.get());
    view.horizontal = true;
    // The originals get their anchors before anything is copied, so that the copies bring them
    // along and PlaceNodes has only a position to set.
    CountFromCorner(*nodeOrigin->node().rect());
    CountFromCorner(*lineOrigin);
    for (auto* original : {&nodeGroupOrigin->node(), &nodeOrigin->node(), &lineOrigin->node()})
      original->SetActive(false);
    auto constellations = DataManager::GetConstellationGroupInfos();
    for (auto& [groupID, units] : DataManager::GetConstellationGroupInfoDic(constellations)) {
      auto& node = nodeGroupOrigin->node().Copy(nodeParentObj.get());
      node.name = "group_" + std::to_string(groupID);
      node.SetActive(true);
      auto& group = *node.Get<ConstellationNodeGroup>();
      group.groupID = groupID;
      for (auto unit : units) {
        group.nodes.push_back(nodeOrigin->node().Copy(group.nodeParent.get()).Get<ConstellationUnitProfileUI>());
        // Must be set here already, since PlaceOf and Find look at it before Init has run.
        group.nodes.back()->unitID = unit;
      }
      groups_.push_back(&group);
    }
  }
  // Waits a frame for each star and one before the first, so 40 stars take 41 frames. This spreads
  // the work of Init, while the board stays hidden until all is done.
  Task<> PlaceNodes() {                                      // star by star
    co_await EndOfFrame();
    for (auto& group : groups_)
      for (auto& star : group->nodes) {
        star->node().rect()->SetAnchoredPosition(PlaceOf(group->groupID, star->unitID));
        co_await EndOfFrame();
        star->Init(star->unitID, true);
      }
    // Stands after the whole loop, so both ends of a line have their place and have gone through
    // Init.
    for (auto& group : groups_) Connect(*group);
    scrollViewObj->SetActive(true);
    contentRect->SetAnchoredPosition(startPos);
  }
  // Looks for a row that fits both the unit and the group, so a unit may have a different place in
  // each constellation.
  Vec2 PlaceOf(int groupID, int unitID) const {              // from the upper left corner; else in the middle
    using Place = ConstellationPosition;
    auto place = Tables().ConstellationPosition.Find(
        &Place::unitID, unitID, [=](auto& row) { return row.constellationGroupID == groupID; });
    // Anchored to the upper left corner, with y growing upwards, the board lies at negative y. A
    // content of 2000 by 1000 without a row for the star gives (1000, -500), its middle.
    return place ? Vec2{float(place->position->x), float(place->position->y)} : contentRect->Size() * Vec2{0.5f, -0.5f};
  }
  void Connect(ConstellationNodeGroup& group) {
    auto constellations =
        Tables().ConstellationGroupInfo.All(&ConstellationGroupInfoScript::constellationGroupID, group.groupID);
    // A line is copied only when both units have a star in this very group; otherwise the pair is
    // passed over and no stray copy is left.
    for (auto& [unit, followers] : DataManager::GetConstellationConnectionDic(constellations))
      for (auto follower : followers)
        if (auto *from = group.Find(unit), *to = group.Find(follower); from && to)
          from->Connect(*to, *lineOrigin->node().Copy(group.lineParent.get()).rect());
  }

  Task<> CentreOn(int groupID) {
    constexpr float Seconds = 0.5f;
    co_await EndOfFrame();
    auto group = std::ranges::find_if(groups_, [=](auto& group) { return group->groupID == groupID; });
    // An empty group must stop here, for the mean below divides by the number of its stars.
    if (group == groups_.end() || (*group)->nodes.empty()) co_return;
    Vec3 middle;
    // Each star adds its share of the mean: two stars at x 2 and 6 add 1 and 3, which makes 4.
    for (auto& star : (*group)->nodes) middle += star->node().WorldPosition() / float((*group)->nodes.size());
    // The way that the content has to move to bring the middle of the group to that of the
    // viewport. With the viewport at x 10 and the group at 4 it is 6. A list 600 wide at a world
    // scale of 0.01 then takes off 600 / 2 * 0.01 = 3, which leaves 3, the middle of the part
    // still free.
    auto way = viewportObj->node().WorldPosition() - middle;
    // The list covers the right side.
    way.x -= groupUI->node().rect()->Width() / 2 * viewportObj->node().WorldScale().x;
    Tween::MoveWorld(contentRect->node(), contentRect->node().WorldPosition() + Vec3{way.x, way.y, 0}, Seconds);
  }
  // A step that comes while the last one still runs is dropped, not queued. With the default
  // settings the call in Start goes from 0.85 to 0.95, and a step of 0.1 from 1.25 stops at 1.3.
  void Zoom(float step) {
    if (zooming_.Active()) return;
    cntScale = std::clamp(cntScale + step, MinScale.value, MaxScale.value);
    zooming_ = Tween::Scale(contentRect->node(), {cntScale, cntScale, cntScale}, aniTime).SetEase(Ease::InOutQuad);
  }

  // The panels
  void ShowGroupUI(bool shown) {
    closeGroupBtn->node().SetActive(shown);
    groupUI->node().SetActive(shown);
    if (shown) groupUI->Show();
  }
  // The stats and the notice need a claim that succeeded. The dot and the list are brought up to
  // date in both cases, so they also show the true state after a refusal.
  void AfterClaim(bool taken) {
    constexpr int Received = 75133;
    if (taken) {
      rewardStatUI->UpdateUI();
      ShowPush(Received);
    }
    UpdateReddot();
    groupUI->UpdateUI();
  }
  void UpdateReddot() { groupReddotObj->SetActive(ZKUserInfo::HasConstellationReward()); }

  std::vector<Handle<ConstellationNodeGroup>> groups_;
  Tween zooming_;
};
const RegisteredPopup<PopupConstellation> registered("PopupConstellation");

}  // namespace
