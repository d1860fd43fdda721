// The roads that companions walk: each slot has one of them, who finds new strength step by step.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/screen_covers.hpp"
#include "model/lists.hpp"
#include "model/popups/story.hpp"
#include "model/popups/units.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/units/road_missions.hpp"
#include "state/icons.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/seasons.hpp"
#include "state/time_texts.hpp"
#include "state/units/levels.hpp"
#include "state/units/regions.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/road_progress.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/countdown.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

// Opens the choice for a slot, or only a notice when no unit can be selected. It doesn't wait for
// the choice or return it: the slots and the popup redraw themselves when the player's data
// change.
void ChooseUnitFor(int slot) {
  constexpr int NobodyIsFree = 63765;
  if (!ZKUserInfo::CheckRevolutionUnitSelectable()) return ShowPush(NobodyIsFree, PushState::DOWN);
  auto arg = New<PBSelectCharacterRevolutionRoad>();
  arg->selectSlot = slot;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSelectCharacterRevolutionRoad, arg);
}

// Missions --------------------------------------------------------------------------------------

class MemberRevolutionRoadMissionsScrollViewItem final : public RoadMissionItem<Ref<MemberRevolutionMissioInfoScript>> {
 public:
  // A row is either a talk or an ordinary mission, and each kind has its own mission ID column. A
  // talk's state comes from the unit's dungeonClear, an ordinary mission's from the mission
  // manager. A mission without a table row leaves the item as it was.
  void Init(const Ref<MemberRevolutionMissioInfoScript>& row, int) override {
    info_ = row;
    int missionID = IsTalk(*row) ? row->pocketTalkMissionID : row->missionID;
    auto mission = DataManager::GetMissionInfoScript(missionID);
    if (!mission) return;
    auto progress = ProgressOf(missionID);
    if (IsTalk(*row)) {  // it is over when the fight after it is won
      auto unit = Roads().GetUnitData(row->unitID);
      bool won = unit && unit->dungeonClear != MemberRevolutionClearState::None;
      // A talk counts 0 of 1 or 1 of 1 and goes straight from Open to Collected; it has no
      // Complete state in between.
      Show(mission->Desc, {.count = won, .needed = 1}, won ? State::Collected : State::Open,
           row->rewardType, row->rewardValue);
      return dungeonBtn->node().SetActive(!won);
    }
    auto& missions = Managers::Mission();
    // Cleared is asked before collectable, so a mission whose reward was taken can't show as
    // waiting to be collected.
    auto state = missions.IsClearMission(missionID)  ? State::Collected
                 : missions.IsCollectable(missionID) ? State::Complete
                                                     : State::Open;
    Show(mission->Desc, progress, state, row->rewardType, row->rewardValue);
    // The shortcut is offered only while the mission is open and its clear type has somewhere to
    // lead.
    moveBtn->node().SetActive(state == State::Open && MissionManager::CheckActivateShortcutBtn(mission->clearType));
  }

 private:
  void Start() override {
    completeBtn->clicked.Subscribe(this, [this] { Collect(ClearMissionReq(info_->missionID)); });
    moveBtn->clicked.SubscribeFirst(3, this, [this] { GoThere(); });
    dungeonBtn->clicked.SubscribeFirst(1, this, [this] { Run(Talk()); });
  }
  void GoThere() {
    auto mission = DataManager::GetMissionInfoScript(info_->missionID);
    if (!mission) return;
    auto to = mission->shortcut;
    // The second argument depends on the target: GodInventory and FriendShipSkill get the
    // mission's clear condition, UnitSkill gets this row's unit, and all others get -1.
    Managers::Mission().MissionShortcut(to, to == ShortCut::GodInventory || to == ShortCut::FriendShipSkill
                                                ? mission->clearCondition
                                            : to == ShortCut::UnitSkill ? info_->unitID
                                                                        : -1);
  }
  // Clears the talk's mission first and opens the talk only after that succeeded. The mission
  // being cleared doesn't finish the row, so the player can come back to the talk until the fight
  // is won.
  Task<> Talk() {
    int missionID = info_->pocketTalkMissionID;
    // A local that lives as long as the coroutine, so the block covers the wait for the answer and
    // ends on every way out.
    InputBlock still;
    // A mission that is already cleared skips the request, and the talk opens at once.
    if (!Managers::Mission().IsClearMission(missionID) &&
        co_await asked_.Send(ClearMissionReq(missionID)) != Errors::S_OK)
      co_return;
    auto talk = Tables().PocketTalk.Find(&PocketTalkScript::pocketTalkMissionID, missionID);
    if (!talk) co_return;
    auto arg = New<PBPocketTalk>();
    arg->missionID = missionID;
    arg->pocketTalkType = PocketTalkType(talk->scenarioType);
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPocketTalk, arg);
  }
  Ref<MemberRevolutionMissioInfoScript> info_;
};
static const Registered<MemberRevolutionRoadMissionsScrollViewItem> mission(
    "MemberRevolutionRoadMissionsScrollViewItem");
class MemberRevolutionRoadMissionsScrollView final
    : public BaseRemindScrollView<MemberRevolutionRoadMissionsScrollViewItem, Ref<MemberRevolutionMissioInfoScript>> {};
static const Registered<MemberRevolutionRoadMissionsScrollView> missions("MemberRevolutionRoadMissionsScrollView");

// Slots -----------------------------------------------------------------------------------------

class MemberRevolutionRoadScrollViewItem final : public BaseScrollViewItem<Ref<MemberRevolutionSlotInfoScript>> {
 public:
  Link<Image> icon{this, "icon"};
  Link<Node> selectObj{this, "selectObj"}, noneObj{this, "noneObj"}, lockObj{this, "lockObj"},
      changeRedDot{this, "changeRedDot"};
  Link<ZWTMPro> lockLevelTxt{this, "lockLevelTxt"};
  Link<Button> changeBtn{this, "changeBtn"};  // for somebody else
  Ref<MemberRevolutionSlotInfoScript> info;

  void Init(const Ref<MemberRevolutionSlotInfoScript>& row, int) override {
    info = row;
    UpdateUI();
  }
  // Both conditions must hold to open a slot. With a conditionLevel of 30, a player at 29 is
  // locked out, and one at 30 stays so until there is data for the slot.
  bool IsLocked() const {
    return ZKUserInfo::GetUserLevel() < info->conditionLevel || !Roads().GetSlotData(info->memberRevolutionRoadSlot);
  }
  void UpdateUI() {
    bool locked = IsLocked();
    auto slot = Roads().GetSlotData(info->memberRevolutionRoadSlot);
    // IsLocked is false only when the slot has data, so the order of this test keeps a null slot
    // from being read. The later uses of slot all depend on taken for the same reason. Of the
    // lock, the empty mark and the icon, exactly one is on.
    bool taken = !locked && slot->unitID > 0;
    lockObj->SetActive(locked);
    lockLevelTxt->SetText(info->conditionLevel);
    icon->node().SetActive(taken);
    noneObj->SetActive(!locked && !taken);
    bool changeable = taken && slot->changeCount > 0;
    changeBtn->node().SetActive(changeable);
    changeRedDot->SetActive(changeable && MemberRevolutionRoadClientData::IsMemberRevolutionUnitAlarm(slot->unitID));
    if (taken) Run(Icons::LoadUnitProfileIcon(icon, slot->unitID, "1"));
  }

 private:
  void Start() override {
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { UpdateUI(); });
    changeBtn->clicked.SubscribeFirst(0.5, this, [this] {
      ChooseUnitFor(info->memberRevolutionRoadSlot);
      // Tells the client data that the player has looked at the change for this unit; UpdateUI
      // then reads the alarm again, as this isn't a change of player data that would redraw the
      // item.
      if (auto slot = Roads().GetSlotData(info->memberRevolutionRoadSlot))
        MemberRevolutionRoadClientData::SetMemberRevolutionUnitAlarm(slot->unitID);
      UpdateUI();
    });
  }
};
static const Registered<MemberRevolutionRoadScrollViewItem> slot("MemberRevolutionRoadScrollViewItem");

class MemberRevolutionRoadScrollView final
    : public BaseScrollView<MemberRevolutionRoadScrollViewItem, Ref<MemberRevolutionSlotInfoScript>> {
 public:
  // The slot whose road is on show. The list marks its item from it, and the popup draws the road
  // and makes its requests from it.
  Value<int> selectSlot = 0;

 private:
  void Start() override {
    selectSlot.Watch(this, [this](int slot) {
      for (auto& item : GetItem()) item->selectObj->SetActive(item->info->memberRevolutionRoadSlot == slot);
    });
  }
  // The whole item serves as a button, which is added if its node has none. A locked slot only
  // says which level it needs and leaves the selection alone.
  void InitFirstItem(MemberRevolutionRoadScrollViewItem& item) override {
    item.node().GetOrAdd<Button>().clicked.SubscribeFirst(0.5, this, [this, &item] {
      constexpr int NeedsLevel = 63234;
      if (item.IsLocked())
        ShowPush(Format(Managers::String().GetString(NeedsLevel), item.info->conditionLevel), PushState::DOWN);
      else selectSlot.Force(item.info->memberRevolutionRoadSlot);
    });
  }
};
static const Registered<MemberRevolutionRoadScrollView> slots("MemberRevolutionRoadScrollView");

// The popup -------------------------------------------------------------------------------------

class PopupMemberRevolutionRoad final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<MemberRevolutionRoadScrollView> roadScrollView{this, "roadScrollView"};
  Link<MemberRevolutionRoadMissionsScrollView> missionScrollView{this, "missionScrollView"};
  Link<Node> noneMissionObj{this, "noneMissionObj"}, completeMissionObj{this, "completeMissionObj"},
      walkObj{this, "walkObj"}, stepObj{this, "stepObj"};  // nobody; at the end; on the way: a step
  Link<Image> backLeftTop{this, "backLeftTop"};            // where the road of his region leads
  Link<ZWTMPro> remainTimeText{this, "remainTimeText"};  // until the companion can be changed again
  RoadWalker walker{this};
  RoadReward reward{this};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    reward.rewardGetBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(ClaimStep()); });
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] {  // also what comes late from the field
      Redraw();
      missionScrollView->SetContentPos();
    });
    Managers::Popup().OncloseFullPopupSubject.Subscribe(this, [this] { Redraw(); });
    // The order from here on matters: the search below needs the items, and the change must be
    // subscribed to before a slot is forced, since that first selection draws the first road.
    FillSlots();
    // An empty slot opens the choice of a unit at once, also when it is the one selected at the
    // start. A slot without data is only redrawn.
    roadScrollView->selectSlot.Changed().Subscribe(this, [this](int slot) {
      auto data = Roads().GetSlotData(slot);
      Redraw();
      if (data && !data->unitID) ChooseUnitFor(slot);
    });
    // The first taken slot wins, and the items are sorted by slot: with 1 empty and 2 and 3 taken,
    // it is 2. With nobody on any road it stays 1.
    int first = 1;
    for (auto& item : roadScrollView->GetItem())
      if (auto data = Roads().GetSlotData(item->info->memberRevolutionRoadSlot); data && data->unitID > 0) {
        first = item->info->memberRevolutionRoadSlot;
        break;
      }
    roadScrollView->selectSlot.Force(first);
  }
  // Takes every slot from the table, locked ones too, and sorts them, since Start relies on that
  // order.
  void FillSlots() {
    std::vector<Ref<MemberRevolutionSlotInfoScript>> rows;
    for (auto& row : Tables().MemberRevolutionSlotInfo) rows.push_back(row);
    std::ranges::sort(rows, {}, [](auto& row) { return row->memberRevolutionRoadSlot; });
    roadScrollView->SetItemList(rows);
  }

  // Goes from slot to road data to unit row, and a gap anywhere counts as nobody. Otherwise the
  // companion is either at the end of the road or on a step, and only a step has missions and a
  // reward to fill in.
  void Redraw() {
    auto slot = Roads().GetSlotData(roadScrollView->selectSlot);
    auto walked = slot && slot->unitID > 0 ? Roads().GetUnitData(slot->unitID) : nullptr;
    auto unit = walked ? DataManager::GetUnitInfo(slot->unitID) : nullptr;
    noneMissionObj->SetActive(!unit);
    walkObj->SetActive(bool(unit));
    if (!unit) return;
    int region = int(DataManagerExtension::GetUnitRegion(*unit));
    walker.Show(*unit, walked->revolutionRoadStep, Icons::Named("ui/scene/unitinfo", "unitinfo_groupbg_{}", region));
    Run(Icons::Show(backLeftTop, Icons::Named("ui/scene/revolutionroad", "revolutionroad_step_bg_0_{}", region)));
    // Comes before the return for a finished road, so the waiting time shows for a companion at
    // the end too.
    ShowWait(*slot);
    bool over = Roads().CheckCompleteUnit(unit->unitID);
    completeMissionObj->SetActive(over);
    stepObj->SetActive(!over);
    if (over) return;
    RoadStep step(*walked);
    missionScrollView->SetItemList(step.missions);
    auto item = step.reward ? step.reward->rewardType : 0;
    // A reward that is a unit is shown as that unit's pieces, so its ID is rebuilt with the piece
    // type. No reward leaves 0.
    if (item && ExtendedHelper::GetItemType(item) == ItemType::Unit)
      item = Extension::ToID(ItemPieceType::Unit, ExtendedHelper::GetItemType2ID(item));
    reward.Show(walked->revolutionRoadStep, step.done, int(step.missions.size()), step.Claimable(), item,
                step.reward ? step.reward->rewardValue : 0);
  }
  void ShowWait(const MemberRevolutionRoadSlotData& slot) {
    auto day = ZKUserInfo::GetSeasonData(SeasonType::Day);
    bool waits = slot.changeCount < 1 && day;
    remainTimeText->node().SetActive(waits);
    // Stopped before the early return; otherwise the countdown of a slot shown earlier would go on
    // writing into the text.
    countdown_.Stop();
    if (!waits) return;
    // Counts whole days from the end of the current day season. With a period of 7, a
    // weekSeasonCount of 100 and today at 103, 4 days are left after today ends.
    auto days = DataManager::GetConstValue(ConstDefType::MemberRevolutionAbleChangePeriod) +
                slot.weekSeasonCount - day->seasonCount;
    auto end = day->endTime + TimeSpan::Days(double(days));
    auto show = [this](TimeSpan left) {
      remainTimeText->node().SetActive(left > TimeSpan());
      remainTimeText->SetText(ZKUserInfo::GetLeftTimeStringVer2(left));
    };
    countdown_.To(end, show, [this, end] {       // asks once, though each answer draws the road anew
      // The exchange stores this end while comparing it with the last one, so a different end,
      // such as another slot's, is asked about anew.
      if (std::exchange(waitedUntil_, end) != end) SendUntilAnswered(CheckMemberRevolutionRoadReq());
    });
  }
  // The slot is read before the wait, because the player may pick another while the request is on
  // its way; afterwards the claimed slot is selected again.
  Task<> ClaimStep() {
    int slot = roadScrollView->selectSlot;
    auto data = Roads().GetSlotData(slot);
    auto walked = data ? Roads().GetUnitData(data->unitID) : nullptr;
    // The step sent is the one the companion stood on at the tap. Without road data nothing is
    // sent, and a failed answer leaves the screen as it is.
    if (!walked || co_await asked_.Send(ClearStepMissionMemberRevolutionRoadReq(
                       slot, walked->revolutionRoadStep)) != Errors::S_OK)
      co_return;
    reward.Celebrate();
    // The list is filled again, so the slot has to be forced once more to mark its item and draw
    // the new step.
    FillSlots();
    roadScrollView->selectSlot.Force(slot);
  }

  Countdown countdown_{this, Define::TimeType::ServerUTC};
  DateTime waitedUntil_;                         // the end that was asked about
  // Takes the button out of reward, so it must stay declared below it.
  RequestGuard asked_{reward.rewardGetBtn};
};
static const RegisteredPopup<PopupMemberRevolutionRoad> popup("PopupMemberRevolutionRoad");

}  // namespace
