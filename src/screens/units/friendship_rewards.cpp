// The friends of a protagonist together earn him rewards, rung by rung.
#include "core/game_connection.hpp"
#include "core/request_guard.hpp"
#include "screens/units/friendship_page.hpp"
#include "state/icons.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/friendship_progress.hpp"
#include "state/units/partners.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/reward_cell.hpp"
#include "ui/widgets/sparks.hpp"

namespace {

// How full the way from one number of points to the next is.
float Share(std::int64_t points, std::int64_t from, std::int64_t to) {
  // An empty or reversed span counts as full, which also keeps the division away from zero. Points
  // outside the span are clamped: 150 points on the way from 100 to 300 give 50 / 200 = 0.25, and
  // 350 points give 1.
  return to > from ? std::clamp(float(points - from) / float(to - from), 0.0f, 1.0f) : 1;
}

// Compares its rung with the index claimed last. With 2 claimed, rungs 1 and 2 are complete, rung
// 3 is current and rung 4 lies ahead. Without friendship info nothing counts as claimed, and
// neither the current nor the later mark is lit.
class FriendShipRewardScrollViewItem final : public BaseScrollViewItem<Ref<FriendshipRewardScript>> {
 public:
  Link<ZWTMPro> indexText{this, "indexText"};
  Link<Node> completeObj{this, "completeObj"}, curObj{this, "curObj"},
      nextObj{this, "nextObj", Optional};  // it was claimed, it is next, or comes later
  Link<ResourceRewardUI> rewawrd1{this, "rewawrd1"};
  Link<Image> gauge{this, "gauge"};  // from the rung before
  void Init(const Ref<FriendshipRewardScript>& rung, int) override {
    auto info = ZKUserInfo::GetFriendShipInfo(rung->unitID);
    int claimed = info ? info->rewardIndex : 0;
    indexText->SetText(rung->rewardIndex);
    rewawrd1->Init(rung->rewardType, rung->rewardCount);
    completeObj->SetActive(claimed >= rung->rewardIndex);
    curObj->SetActive(info && claimed + 1 == rung->rewardIndex);
    if (nextObj) nextObj->SetActive(info && claimed + 1 < rung->rewardIndex);
    // The rung before is found by its index, one lower for the same unit, not by its place in the
    // list. The first rung finds none and measures from 0. With rungs at 100 and 300 points, 150
    // points fill the first gauge and a quarter of the second.
    auto before = Tables().FriendshipReward.Find(&FriendshipRewardScript::unitID, rung->unitID,
                                                 [&](auto& row) { return row.rewardIndex == rung->rewardIndex - 1; });
    gauge->fillAmount = Share(ZKUserInfo::GetFriendShipTotalPoint(rung->unitID),
                              before ? before->totalFriendshipPoint : 0, rung->totalFriendshipPoint);
  }
};
static const Registered<FriendShipRewardScrollViewItem> item("FriendShipRewardScrollViewItem");

class FriendShipRewardScrollView final
    : public BaseRemindScrollView<FriendShipRewardScrollViewItem, Ref<FriendshipRewardScript>> {};
static const Registered<FriendShipRewardScrollView> list("FriendShipRewardScrollView");

// The protagonist, with the grade that all his friendships together have reached. A tap tells what they give.
class ZubIconUI final : public Component {
 public:
  Link<Image> icon{this, "icon"};
  Link<ZWTMPro> zubNameText{this, "zubNameText"}, friendShipGradeText{this, "friendShipGradeText"};
  // A protagonist who isn't owned is drawn grey, and nullptr takes the grey off again when the
  // same widget is drawn for one who is. Without a table row the name text keeps what it had.
  void Init(int zubID) {
    if (auto row = DataManager::GetUnitInfo(zubID)) zubNameText->SetStringID(row->nameID);
    friendShipGradeText->SetText(DataManager::GetFriendshipAllGrade(ZKUserInfo::GetFriendShipTotalPoint(zubID), zubID));
    icon->material = ZKUserInfo::GetUnitInfo(zubID) ? nullptr : Material::Gray();
    Run(Icons::GetBattleSkillIconImage(icon, zubID, Defines::SkillType::FriendShip, "_b"));
  }

 private:
  void Start() override {
    node().GetOrAdd<Button>().clicked.SubscribeFirst(
        0.5, this, [] { Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupFriendshipPassiveInfo); });
  }
};
static const Registered<ZubIconUI> zub("ZubIconUI");

// Draw turns the chosen friend into a protagonist and keeps him in zub_, which Claim then sends. A
// successful claim draws the page again, so the next rung takes the place of the claimed one.
class UnitFriendShipRewardUI final : public FriendshipPage {
 public:
  Link<ZubIconUI> zubIcon{this, "zubIcon"};
  Link<ZWTMPro> curRewardLevel{this, "curRewardLevel"};
  Link<ResourceRewardUI> curReward{this, "curReward"};
  Link<Node> endObj{this, "endObj"};  // every rung was claimed
  Link<Node> getEffect{this, "getEffect"};
  Link<Button> getBtn{this, "getBtn"}, gagueOnBtn{this, "gagueOnBtn"},
      gagueOffBtn{this, "gagueOffBtn"};  // claim; see all rungs, or not
  Link<UIOpenAni> rewardScrollObj{this, "rewardScrollObj"};
  Link<FriendShipRewardScrollView> scrollView{this, "scrollView"};

 private:
  void Wire() override {
    // The lambda copies the outcome of the comparison into on, because the loop variable is gone
    // by the time of a click.
    for (auto* button : {&gagueOnBtn, &gagueOffBtn})
      (*button)->clicked.Subscribe(this, [this, on = button == &gagueOnBtn] { Unfold(on); });
    getBtn->clicked.Subscribe(this, [this] { Run(Claim()); });
    gagueOffBtn->node().SetActive(false);
  }
  // The two buttons are set to opposite states, so after each call just one of them can be seen.
  void Unfold(bool on) {
    rewardScrollObj->SetActive(on);
    gagueOnBtn->node().SetActive(!on);
    gagueOffBtn->node().SetActive(on);
  }

  bool Draw(int friendID) override {
    auto pair = Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendshipUnit, friendID);
    auto& zubs = DataManager::GetZubList();
    // Kept from the last drawing, to tell below whether the protagonist has changed.
    int before = zub_;
    // The sign of the table's unitID is dropped, so -12 and 12 both lead to 12. With no pair and
    // an empty list the id is 0, and the lookups below run with that.
    zub_ = pair           ? std::abs(pair->unitID)
           : zubs.empty() ? 0
                          : zubs[0];  // who is nobody's friend yet has the first one
    auto info = ZKUserInfo::GetFriendShipInfo(zub_);
    std::vector<Ref<FriendshipRewardScript>> rungs;
    for (auto& rung : Tables().FriendshipReward.All(&FriendshipRewardScript::unitID, zub_)) rungs.push_back(rung);
    // The list shows the rungs in this order, whatever order the table has them in.
    std::ranges::sort(rungs, {}, [](auto& rung) { return rung->rewardIndex; });
    // Looks for exactly the claimed index plus one: after rung 2 only rung 3 will do. Without info
    // nothing matches, so there is no next rung either.
    auto next = std::ranges::find_if(
        rungs, [&](auto& rung) { return info && rung->rewardIndex == info->rewardIndex + 1; });
    bool more = next != rungs.end();
    auto points = ZKUserInfo::GetFriendShipTotalPoint(zub_);
    zubIcon->Init(zub_);
    curReward->node().SetActive(more);
    curRewardLevel->node().SetActive(more);
    // Missing info also leaves no next rung, so info is asked for here; otherwise a protagonist
    // without it would seem to have claimed everything.
    endObj->SetActive(info && !more);
    // The order of the test matters: next may be the end of the list and is read only when there
    // is more.
    getBtn->node().SetActive(more && points >= (*next)->totalFriendshipPoint);
    scrollView->SetItemList(rungs);
    // Done only when the same protagonist is drawn again, as after a claim, and only once the new
    // list is set.
    if (zub_ == before) scrollView->SetContentPos();
    // Past this line next is a real rung. The page still counts as having content, since the list
    // and the end mark are shown.
    if (!more) return true;
    curReward->Init((*next)->rewardType, (*next)->rewardCount);
    curRewardLevel->SetText((*next)->rewardIndex);
    return true;
  }
  // Any answer but S_OK leaves the page as it is. After success the redraw goes through UpdateUI,
  // which does nothing if the page has been hidden or no friend is chosen by then.
  Task<> Claim() {
    if (co_await asked_.Send(RewardFriendshipTotalPointReq(zub_)) != Errors::S_OK) co_return;
    Run(ShineFor(getEffect.get(), 3));
    UpdateUI();
  }

  int zub_ = 0;
  RequestGuard asked_{getBtn};
};
static const Registered<UnitFriendShipRewardUI> panel("UnitFriendShipRewardUI");

}  // namespace
