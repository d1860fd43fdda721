// The roads on which protagonists find new strength: missions, page after page, and a reward at the end of
// each.
#include "screens/units/road_missions.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/tutorial.hpp"
#include "model/lists.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/one_of.hpp"
#include "scenes/hub/main_menu.hpp"
#include "state/icons.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/story/event_story.hpp"
#include "state/units/regions.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/road_progress.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

void RoadWalker::Show(const UnitInfoScript& unit, int step, Icons::Icon landscape) {
  // Ownership is part of the comparison below, so a unit that has just joined the player restarts
  // its profile with spineOn set, while a redraw for the same unit in the same state leaves the
  // profile and the landscape animation running undisturbed.
  bool owned = ZKUserInfo::CheckOwnUnit(unit.unitID);
  if (unitProfile->unitID != unit.unitID || unitProfile->spineOn != owned) {
    unitProfile->spineOn = owned;
    unitProfile->Init(unit.unitID);
    backAni->StartPlay();
  }
  zubName->SetStringID(unit.nameID);
  // This text is an optional link, so a layout without it skips the step number.
  if (revoiutionStep) revoiutionStep->SetText(step);
  owner_->Run(Icons::LoadClassTypeIconAsync(classIcon, unit.classType, "a"));
  owner_->Run(Icons::LoadRegionTypeAsync(regionTypeIcon, DataManagerExtension::GetUnitRegion(unit), "a"));
  owner_->Run(Icons::Show(back, std::move(landscape)));
}
void RoadReward::Show(int step, int done, int all, bool claimable, std::int64_t item, std::int64_t count) {
  revolutionSteptitle->SetText(step);
  revolutionStepProgress->SetText(done, all);
  // The gauge is a share from 0 to 1: 3 of 4 missions fill it to 0.75. A page without missions
  // gives 0, which avoids dividing by zero.
  Tweens::Fill(*progressBar, all > 0 ? float(done) / float(all) : 0, 0.3f);
  rewardGetBtn->node().SetActive(claimable);
  auto& prize = itemrewardUI->node();  // beckons while it can be taken
  // The exchange stores the new state and hands back the old one, so a tween starts only when
  // claimable changes. Without this, each redraw of the page would begin another endless loop on
  // the same node.
  if (std::exchange(beckons_, claimable) != claimable) {
    // The scale goes back to 1 first, so that the new tween doesn't begin from wherever the last
    // one had got to.
    prize.scale = {1, 1, 1};
    auto beckon = Tween::Scale(prize, claimable ? Vec3{1.1f, 1.1f, 1} : Vec3{1, 1, 1}, 0.6f);
    if (claimable) beckon.SetLoops(-1, Repeat::Yoyo);
  }
  // An item number of 0 or less means there is nothing to give, and the cell is then hidden and
  // not filled.
  itemrewardUI->node().SetActive(item > 0);
  if (item > 0) itemrewardUI->Init(item, count);
  if (auto row = DataManager::GetItemInfoScriptData(item)) rewardName->SetStringID(row->nameID);
}

namespace {

// One mission of a page. It works out the state of its row and leaves the drawing to Show of the
// base, which knows nothing of roads; only the two ways to the mission, shortcut and dungeon, are
// decided here.
class RevolutionRoadMissionsScrollViewItem final : public RoadMissionItem<Ref<RevolutionRoadMissionInfoScript>> {
 public:
  void Init(const Ref<RevolutionRoadMissionInfoScript>& row, int) override {
    info_ = row;
    auto progress = ProgressOf(*row);
    // Collected is asked before complete, because a mission whose reward was taken can still count
    // as complete and would otherwise offer its button again.
    bool collected = IsCleared(*row);
    Show(row->descMission, progress,
         collected               ? State::Collected
         : progress.IsComplete() ? State::Complete
                                 : State::Open,
         row->rewardType, row->rewardCount);
    // Show has already switched both of these buttons off, so leaving here keeps them hidden for a
    // mission with nothing left to do.
    if (collected || progress.IsComplete()) return;
    moveBtn->node().SetActive(MissionManager::CheckActivateShortcutBtn(row->clearType));
    dungeonBtn->node().SetActive(row->clearType == MissionClearType::RevolutionDungeonClear);
  }
  // Draws the kept row again with fresh progress, so the panel can follow a change of user data
  // without building the list anew.
  void Refresh() { Init(info_, 0); }

 private:
  void Start() override {
    // The handlers read info_ when clicked and not when subscribed, so they act on whichever row
    // the item shows at that moment. They count on Init having run before the first click.
    completeBtn->clicked.Subscribe(
        this, [this] { Collect(ClearRevolutionRoadReq(info_->revolutionRoadType, info_->clearIndex, false)); });
    moveBtn->clicked.SubscribeFirst(3, this, [this] {
      using enum MissionClearType;
      // These four types name their target in checkVal, the others in clearVal. A FriendShipGrade
      // mission with checkVal 7 and clearVal 3 is sent on with 7, while a type outside the four
      // would be sent on with 3.
      bool byCondition = IsOneOf(info_->clearType, GodInventoryCount, GodInventoryClear, FriendShipGrade,
                                 GodInventoryCategoryCount);
      Managers::Mission().MissionShortcut(info_->clearType, byCondition ? info_->checkVal : info_->clearVal);
    });
    dungeonBtn->clicked.SubscribeFirst(1, this, [this] { EnterDungeon(); });
  }
  void EnterDungeon() {
    auto entrance = New<PBDungeonEntryUI>();
    entrance->partyType = PartyType::revolutionRoadDungeon;
    entrance->dungeonID = info_->clearVal;
    // Road and dungeon are copied into the callback and the item itself is not captured, so the
    // popup may call it even after the item shows another row or is gone.
    entrance->bossEnter = [road = info_->revolutionRoadType, dungeon = info_->clearVal] {
      // The choice is stored before the request leaves, so it is in place by the time an answer
      // can arrive.
      Chosen<EventStoryFight> = {Define::ECONTENT_TYPE::REVOLUTION_DUNGEON, dungeon, road};
      Managers::Server().Send(StartRevolutionRoadDungeonReq(road, dungeon));
    };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDungeonEntryUI, entrance);
  }
  Ref<RevolutionRoadMissionInfoScript> info_;
};
static const Registered<RevolutionRoadMissionsScrollViewItem> mission("RevolutionRoadMissionsScrollViewItem");

class RevolutionRoadMissionsScrollView final
    : public BaseScrollView<RevolutionRoadMissionsScrollViewItem, Ref<RevolutionRoadMissionInfoScript>> {};
static const Registered<RevolutionRoadMissionsScrollView> missions("RevolutionRoadMissionsScrollView");

// One road in the list. Init loads the picture, which depends on the row alone; what can change
// while the panel is open sits in Refresh, which is cheap enough to run over the whole list.
class RevolutionRoadScrollViewItem final : public BaseScrollViewItem<Ref<RevolutionRoadInfoScript>> {
 public:
  Link<Image> icon{this, "icon"};
  Link<Node> selectObj{this, "selectObj"}, lockObj{this, "lockObj"}, redDot{this, "redDot"};
  Link<Node> noneList{this, "noneList", Optional}, getList{this, "getList"};  // whether he is with the player
  Ref<RevolutionRoadInfoScript> info;
  void Init(const Ref<RevolutionRoadInfoScript>& road, int) override {
    info = road;
    Run(Icons::Show(icon, Icons::Named("ui/scene/revolutionroad", "revolutionroad_uniticon_{}", road->unitID)));
    Refresh();
  }
  void Refresh() {
    bool locked = ZKUserInfo::IsRoadLocked(*info);
    // There may be no data for this road yet; the red dot then stays off.
    auto walked = ZKUserInfo::GetRoad(info->revolutionRoadType);
    lockObj->SetActive(locked);
    icon->material = locked ? Material::Gray() : nullptr;
    redDot->SetActive(walked && ZKUserInfo::RoadWaits(*walked));
    bool owned = ZKUserInfo::CheckOwnUnit(info->unitID);
    if (noneList) noneList->SetActive(!owned);
    getList->SetActive(owned);
  }
};
static const Registered<RevolutionRoadScrollViewItem> road("RevolutionRoadScrollViewItem");

// Holds the number of the chosen road. A click only changes selectRoad; the marks here and the
// page in the panel both follow from watching that value, so code that sets it directly gets the
// same result as a click.
class RevolutionRoadScrollView final
    : public BaseScrollView<RevolutionRoadScrollViewItem, Ref<RevolutionRoadInfoScript>> {
 public:
  // Matches revolutionRoadType. 0 stands for no choice yet, which Init of the panel relies on when
  // it decides whether to keep the current road.
  Value<int> selectRoad = 0;

 private:
  void Start() override {
    selectRoad.Watch(this, [this](int road) {
      for (auto& item : GetItem()) item->selectObj->SetActive(item->info->revolutionRoadType == road);
    });
  }
  void InitFirstItem(RevolutionRoadScrollViewItem& item) override {
    item.node().GetOrAdd<Button>().clicked.SubscribeFirst(0.5, this, [this, &item] {
      constexpr int NeedsUnitBefore = 35152;
      // The lock is read from what the item shows, so a click agrees with what the player sees as
      // of the last Refresh.
      if (!item.lockObj->ActiveSelf()) return selectRoad.Set(item.info->revolutionRoadType);
      // Only a locked road gets this far. The message names the unit whose road comes before it,
      // and the code counts on a locked road having such a predecessor.
      auto before = DataManager::GetUnitInfo(ZKUserInfo::GetRoadBefore(*item.info)->unitID);
      if (before)
        ShowPush(Format(Managers::String().GetString(NeedsUnitBefore), Managers::String().GetString(before->nameID)),
                 PushState::DOWN);
    });
  }
};
static const Registered<RevolutionRoadScrollView> roads("RevolutionRoadScrollView");

// Joins the list of roads, the missions of the current page and its reward. Everything is drawn by
// ShowRoad from the selected road number and the user's data; the requests and server answers only
// cause it to run again and pass no content to it.
class RevolutionRoadPanel final : public IRevolutionRoad {
 public:
  Link<RevolutionRoadScrollView> roadScrollView{this, "roadScrollView"};
  Link<RevolutionRoadMissionsScrollView> missionScrollView{this, "missionScrollView"};
  Link<Node> missionScrollViewObj{this, "missionScrollViewObj"},
      noneMissionObj{this, "noneMissionObj"};  // a page; or the end of the road
  Link<Image> backLeftTop{this, "backLeftTop"};  // what the page is about
  Link<RectTransform> roadBackRect{this, "roadBackRect"};  // runs behind the protagonists, from the first to the last
  Setting<float> backImgFirstY{this, "backImgFirstY", 198}, backImgOffset{this, "backImgOffset", 128};
  RoadWalker walker{this};
  RoadReward reward{this};

  void Init(int unitID) override {  // -1: the one that comes next
    std::vector<Ref<RevolutionRoadInfoScript>> rows;
    for (auto& row : Tables().RevolutionRoadInfo) rows.push_back(row);
    std::ranges::sort(rows, {}, [](auto& row) { return row->revolutionRoadType; });
    // A unit without a road, such as -1, finds nothing here. Otherwise the loop below walks back
    // to the nearest open road: with 2 and 3 locked behind 1, asking for the unit of 3 ends at 1.
    auto asked = Tables().RevolutionRoadInfo.Find(&RevolutionRoadInfoScript::unitID, unitID);
    while (asked && ZKUserInfo::IsRoadLocked(*asked)) asked = ZKUserInfo::GetRoadBefore(*asked);  // the way there
    // The first road takes backImgFirstY and each further one adds backImgOffset: with the
    // defaults, 5 roads give 198 + 128 * 4 = 710.
    roadBackRect->SetSizeDelta({30, backImgFirstY + backImgOffset * float(rows.size() - 1)});
    // With nobody asked for, the road already chosen is kept, and the first road is taken only
    // when there was no choice.
    int now = roadScrollView->selectRoad;
    roadScrollView->SetItemList(rows);
    // This comes after SetItemList, since the watchers go through the items to mark the chosen
    // one. It is forced because the number may be the same as before and the page still has to be
    // drawn.
    roadScrollView->selectRoad.Force(asked ? asked->revolutionRoadType : now > 0 ? now : ZKUserInfo::GetFirstRoad());
  }

 private:
  void Start() override {
    roadScrollView->selectRoad.Watch(this, [this](int) { ShowRoad(); });
    reward.rewardGetBtn->clicked.Subscribe(this, [this] {
      // The sparks start with the click and don't wait for the server; the page itself moves on
      // only when the answer arrives and ShowRoad runs.
      asked_.Send(ClearRevolutionRoadUnitRewardReq(roadScrollView->selectRoad));
      reward.Celebrate();
    });
    auto& events = Managers::Server().Events();
    events.OnClearRevolutionRoadAck.Subscribe(this, [this] { ShowRoad(); });
    events.OnClearRevolutionRoadUnitRewardAck.Subscribe(this, [this](Errors) { ShowRoad(); });
    // A hidden panel does no work here.
    auto renew = [this] { if (node().Active()) ShowRoad(); };
    Managers::Popup().OncloseFullPopupSubject.Subscribe(this, renew);
    GameServerEvents::OnSignUserAck.Subscribe(this, renew);    // again: an answer may have been lost
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] {  // the training goes on beside it
      // Only the existing items are refreshed: progress can change without a new page, and the
      // list needn't be set again for that.
      if (!node().Active()) return;
      for (auto& road : roadScrollView->GetItem()) road->Refresh();
      for (auto& mission : missionScrollView->GetItem()) mission->Refresh();
    });
    // Outside a tutorial Start ends here, so a subscription needed in normal play has to stand
    // above this line.
    if (!Managers::Has<PlayingTutorial>()) return;
    Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
      if (event.tutorialEventType == TutorialEventType::TutorialRevolutionRoad) roadScrollView->selectRoad.Set(2);
    });
  }
  void ShowRoad() {
    int type = roadScrollView->selectRoad;
    auto info = Tables().RevolutionRoadInfo.Find(&RevolutionRoadInfoScript::revolutionRoadType, type);
    auto unit = info ? DataManager::GetUnitInfo(info->unitID) : nullptr;
    auto road = ZKUserInfo::GetRoad(type);
    // Without a unit or data for the road nothing is touched, and the page drawn last stays.
    if (!unit || !road) return;
    for (auto& item : roadScrollView->GetItem()) item->Refresh();
    RoadPage page(*road);
    missionScrollViewObj->SetActive(!page.finished);
    noneMissionObj->SetActive(page.finished);
    // A finished road stands one page past its last, and the flag counts as 1 in the subtraction:
    // page 6 and finished gives 5, so the last real step and its picture remain on view.
    walker.Show(*unit, road->revolutionRoadPage - page.finished,
                Icons::Named("ui/scene/revolutionroad", "revolutionroad_back_unit_{}", unit->unitID));
    Run(Icons::Show(backLeftTop, Icons::Named("ui/scene/revolutionroad", "revolutionroad_step_bg_{}_{}", unit->unitID,
                                              road->revolutionRoadPage - page.finished)));
    missionScrollView->SetItemList(page.missions);
    ShowReward(*road, page, *unit);
  }
  // Until the unit itself is there, it is the reward.
  void ShowReward(const RevolutionRoadData& road, const RoadPage& page, const UnitInfoScript& unit) {
    // A step row belongs to a road and a page together; it can be absent, which the choice below
    // allows for.
    auto step = Tables().RevolutionRoadStepInfo.Find(
        &RevolutionRoadStepInfoScript::revolutionRoadType, road.revolutionRoadType,
        [&](auto& row) { return row.RevolutionRoadPage == road.revolutionRoadPage; });
    // An owned unit without a step row falls back to this value, the unit itself, once.
    std::int64_t item = Extension::ToID(ItemPieceType::Unit, unit.unitID), count = 1;
    if (!ZKUserInfo::CheckOwnUnit(unit.unitID)) item = ExtendedHelper::GetUnitItemTypeNum(unit);
    else if (step) item = step->rewardType, count = step->rewardCount;
    reward.Show(road.revolutionRoadPage, page.cleared, int(page.missions.size()), page.Claimable(), item, count);
  }
  // Declared after reward because members are built in order of declaration and the guard takes
  // its button from there.
  RequestGuard asked_{reward.rewardGetBtn};
};
static const Registered<RevolutionRoadPanel> panel("RevolutionRoadPanel");

// The red dot of a button that leads here.
class RevolutionRoadBtnStateCheck final : public Component {
 public:
  Link<Node> redDot{this, "redDot"};
  Setting<bool> bCheckZub{this, "bCheckZub", true}, bCheckMember{this, "bCheckMember", true};

 private:
  // Checked each time the button appears, since it may have been hidden while things changed; the
  // subscriptions in Start cover the time it is in view.
  void OnEnable() override { Check(); }
  void Start() override {
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { Check(); });
    Managers::Popup().OncloseFullPopupSubject.Subscribe(this, [this] { Check(); });
  }
  void Check() {
    // Each flag lets one kind of road count, so a button leading to only one of them can ignore
    // the other.
    redDot->SetActive((bCheckZub && ZKUserInfo::ZubRoadsWait()) || (bCheckMember && ZKUserInfo::MemberRoadsWait()));
  }
};
static const Registered<RevolutionRoadBtnStateCheck> dot("RevolutionRoadBtnStateCheck");

// The same panel for those who come from elsewhere.
class PopupRevolutionRoad final : public PopupBase {
 public:
  Link<RevolutionRoadPanel> revolutionObj{this, "revolutionObj"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    revolutionObj->Init(-1);
  }
};
// The example first puts a road at page 1 into the user's data, because ShowRoad draws nothing for
// a road it has no data for.
static const RegisteredPopup<PopupRevolutionRoad> popup("PopupRevolutionRoad", {.example = [] {
  auto road = New<RevolutionRoadData>();
  road->revolutionRoadType = ZKUserInfo::GetFirstRoad();
  road->revolutionRoadPage = 1;
  ZKUserInfo::my.revolutionRoadData->SetRevolutionRoadClientData(road);
  return PopupArg::empty();
}});

}  // namespace
