// Events that reward the days on which the player comes, and those with missions.
#include <cmath>

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/lists.hpp"
#include "state/clock.hpp"
#include "state/events/attendance.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "ui/events/base_event_form.hpp"
#include "ui/events/event_missions.hpp"
#include "ui/lists/tab_pages.hpp"
#include "ui/widgets/tab_choice.hpp"

using namespace Defines;

namespace {

// Attendance ----------------------------------------------------------------------------------------

class EventAttendanceScrollViewItem final : public BaseScrollViewItem<Ref<EventAttendanceScript>> {
 public:
  Link<ResourceRewardUI> reward{this, "reward"};
  Link<ZWTMPro> textRewardDay{this, "textRewardDay"};
  // Marks a reward that was taken, and the one that was taken last.
  Link<Node> objReceivedReward{this, "objReceivedReward"}, objDailyReceivedReward{this, "objDailyReceivedReward"};
  Link<Node> specialObj{this, "specialObj"};                 // the day stands out

  // Fills in what stays the same for the day. What depends on the player's progress comes from
  // SetReceiveReward, which needs the row kept here.
  void Init(const Ref<EventAttendanceScript>& day, int = 0) override {
    info_ = day;
    reward->Init(day->resultType, day->resultCount);
    textRewardDay->SetText(day->day);
    specialObj->SetActive(day->specialMark);
  }
  // Takes the number of the last rewarded day. With 3, the cells of days 1 to 3 show as received
  // and day 3 alone also gets the daily mark; 0 marks none of them.
  void SetReceiveReward(int days) {
    if (!info_) return;
    objReceivedReward->SetActive(days >= info_->day);
    objDailyReceivedReward->SetActive(days == info_->day);
  }

 private:
  Ref<EventAttendanceScript> info_;
};
class EventAttendanceScrollView final
    : public BaseScrollView<EventAttendanceScrollViewItem, Ref<EventAttendanceScript>> {
 public:
  Link<EventAttendanceScrollViewItem> specialOrigin{this, "specialOrigin", Optional};  // of days that stand out

 private:
  EventAttendanceScrollViewItem* CreateItemAsset(const Ref<EventAttendanceScript>& day) override {
    // A form without a special original still shows such days, with the common cell and its
    // specialObj switched on.
    return day->specialMark && specialOrigin ? specialOrigin.get() : Origin.get();
  }
};

class EventAttendance final : public BaseEventForm {
 public:
  Link<EventAttendanceScrollView> eventAttendanceScrollView{this, "eventAttendanceScrollView"};
  Link<EventAttendanceScrollViewItem> finalReward{this, "finalReward"};
  Setting<bool> daySeasonCountCheckOn{this, "daySeasonCountCheckOn", true};  // asks for today's reward

  // Splits the event's days between the list and the separate cell for the final reward, draws
  // what was received, and then asks the server for today if that is still to do.
  void SetEventForm(const Ref<UserTimeEvent>& event) override {
    BaseEventForm::SetEventForm(event);
    std::vector<Ref<EventAttendanceScript>> days;
    Ref<EventAttendanceScript> last;
    // Only the first row marked as final goes to the separate cell; a further one would stay in
    // the list as a common day.
    for (auto& row : DataManager::GetEventAttendanceListByEventSubID(event->eventSubID))
      if (row->finalReward && !last) last = row;
      else days.push_back(row);
    finalReward->node().SetActive(bool(last));
    if (last) finalReward->Init(last);
    eventAttendanceScrollView->SetItemList(days);
    // Has to follow SetItemList, because it goes through the cells that the list holds.
    ShowReceived();

    auto record = ZKUserInfo::GetListEventAttendanceData(event->eventSubID);
    auto today = ZKUserInfo::GetSeasonData(SeasonType::Day);
    // The recorded day number differs from today's until today is counted, so opening the form
    // again on the same day sends nothing. The answer comes back through the subscription in
    // Start, which draws the marks anew.
    if (daySeasonCountCheckOn && record && today && today->seasonCount != record->daySeasonCount)
      Managers::Server().Send(CheckEventAttendanceReq());
  }

 private:
  void Start() override {
    Managers::Server().Events().OnCheckEventAttendanceAck.Subscribe(this, [this](int) { ShowReceived(); });
  }
  void ShowReceived() {
    // The answer of the server can come while no event is set, hence the test of Info. Without a
    // record the count is 0.
    auto record = Info ? ZKUserInfo::GetListEventAttendanceData(Info->eventSubID) : nullptr;
    int days = record ? record->rewardAttendance : 0;
    for (auto& item : eventAttendanceScrollView->GetItem()) item->SetReceiveReward(days);
    finalReward->SetReceiveReward(days);
  }
};

// Missions ------------------------------------------------------------------------------------------

class EventMission final : public BaseEventForm {
 public:
  Link<EventMissionScrollView> scrollView{this, "scrollView"};
  Link<Node> allClearParentObj{this, "allClearParentObj"};   // the bar with the button that claims all
  Link<Button> allClearBtn{this, "allClearBtn"};
  Link<ZWTMPro> rewardMissionCountText{this, "rewardMissionCountText"};

  void SetEventForm(const Ref<UserTimeEvent>& event) override {
    BaseEventForm::SetEventForm(event);
    ShowMissions();
  }

 private:
  void Start() override {
    allClearBtn->clicked.SubscribeFirst(1, this, [this] {
      if (!ready_.empty()) asked_.Send(ClearMissionListReq(ready_));
    });
    // Progress can change while the form is open, and a mission may become ready or leave its
    // place in the order, so the whole list is built again. Before the first event there is
    // nothing to show.
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] {  // the training goes on behind it
      if (!Info) return;
      ShowMissions();
      scrollView->SetContentPos();
    });
  }
  void ShowMissions() {
    auto missions =
        SortedByKey(FindAll(DataManager::GetEventMission(Info->eventSubID), EventMissions::IsOpened), [](auto& row) {
          // The key is compared from left to right: live missions before those that are over, then
          // the state, then the id. The state is -1 when the reward waits, 0 when the condition
          // isn't met, and 1 when it is met and already cleared. Mission 9 waiting, 7 in progress
          // and 5 cleared therefore appear as 9, 7, 5.
          auto live = Managers::Mission().GetMission(row.missionID);
          if (!live) return std::tuple(true, 0, 0);  // it is over
          int state = !Managers::Mission().ConfirmClearMission(*live)     ? 0
                      : Managers::Mission().IsClearMission(row.missionID) ? 1
                                                                          : -1;
          return std::tuple(false, state, int(row.missionID));
        });
    scrollView->SetItemList(missions);
    ready_ = List<std::int32_t>::Empty();
    // Goes over the same rows as the list, so a mission that isn't opened is never claimed by the
    // button.
    for (auto& row : missions) if (Managers::Mission().IsCollectable(row->missionID)) ready_.push_back(row->missionID);
    allClearParentObj->SetActive(!ready_.empty());
    rewardMissionCountText->SetText(ready_.size());
  }
  // Ids that the claim button sends. ShowMissions replaces them on each change; an empty list
  // hides the bar, and the click tests it once more.
  List<std::int32_t> ready_ = List<std::int32_t>::Empty();
  RequestGuard asked_{allClearBtn};
};

// The plain mission form: it fills its list when the event is set and has neither a bar to claim
// all nor a subscription of its own.
class ReturnUserEventMission final : public BaseEventForm {
 public:
  Link<EventMissionScrollView> scrollView{this, "scrollView"};
  void SetEventForm(const Ref<UserTimeEvent>& event) override {
    BaseEventForm::SetEventForm(event);
    scrollView->SetItemList(EventMissions::OpenFirst(DataManager::GetEventMission(event->eventSubID)));
  }
};

// Missions that open day by day, a tab for each day
class EventDailyMission final : public BaseEventForm {
 public:
  Link<TabButton> tabOrigin{this, "tabOrigin"};
  Link<EventMissionScrollView> scrollView{this, "scrollView"};
  Link<Node> missionOpenLock{this, "missionOpenLock"};       // that day is still to come
  Link<ZWTMPro> missionOpenRemainTime{this, "missionOpenRemainTime"};
  // Chooses in MissionsOf where the missions come from, so one form serves several kinds of
  // events. Guide and the default case don't look at the event's id.
  Setting<MissionType> missionType{this, "missionType", MissionType::SeasonPass};

  // Builds the tabs from the missions themselves: a day exists when some mission has it as its
  // openValue. The tabs keep the order in which the days first occur.
  void SetEventForm(const Ref<UserTimeEvent>& event) override {
    BaseEventForm::SetEventForm(event);
    missions_ = MissionsOf(*event);
    // The copies and the map go together: the map holds handles to these copies, so one must not
    // be cleared without the other.
    tabs_.Clear();
    tabList_.clear();
    std::vector<TabChoice<int>> days;
    for (auto& mission : missions_) {
      int day = mission->openValue;
      // Further missions of a day add no tab, and they don't reach the test below either: the
      // first mission of a day speaks for the whole day there.
      if (tabList_.contains(day)) continue;
      auto& tab = tabs_.Add();
      tabList_[day] = &tab;
      days.push_back({tab.tabToggle, day});
      tab.tabText->SetText(day);
      // Ends as the highest day that is open. With days 1 to 3 open out of 7 it is 3, and ShowDay
      // counts the waiting time from there.
      if (EventMissions::IsOpened(*mission)) lastMissionDay_ = std::max(lastMissionDay_, day);
    }
    // The original is only the pattern for the copies and stands for no day, so it must not show
    // as a tab.
    tabOrigin->node().SetActive(false);
    // The choice begins with the first tab, or with day 1 when there are no missions. selectDay_
    // has to be set before ShowDay, which filters by it.
    FollowChoice(this, days, days.empty() ? 1 : days[0].value, [this](int day) {
      selectDay_ = day;
      ShowDay();
    });
  }

 private:
  void Start() override {
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] {
      if (!Info) return;
      ShowDay();
      scrollView->SetContentPos();
    });
  }
  // The source depends on the setting of the form, not on the type of the event.
  List<Ref<MissionInfoScript>> MissionsOf(const UserTimeEvent& event) const {
    switch (missionType) {
      case MissionType::Guide: return FindAll(DataManager::GetGuideMission());
      case MissionType::Event: return DataManager::GetEventMission(event.eventSubID);
      case MissionType::SeasonPass: return DataManager::GetSeasonPassMission(event.eventSubID);
      case MissionType::LevelEvent: return DataManager::GetLevelEventMissionList(event.eventSubID);
      default: return DataManager::GetYsolaMission(missionType);
    }
  }
  void ShowDay() {
    // The marks of all tabs are set, not just that of the chosen one, because a change may have
    // finished a mission of another day.
    for (auto& [day, tab] : tabList_)
      tab->newIcon->SetActive(Has(missions_, [day = day](auto& row) {
        return row.openValue == day && Managers::Mission().IsCollectable(row.missionID);
      }));
    auto rows = EventMissions::OpenFirst(FindAll(missions_, [this](auto& row) { return row.openValue == selectDay_; }));
    scrollView->SetItemList(rows);
    // No rows for the chosen day means that it is still closed, and the lock takes the place of
    // the list.
    missionOpenLock->SetActive(rows.empty());
    auto today = ZKUserInfo::GetSeasonData(SeasonType::Day);
    // Hours until the current day ends, rounded up so that the last minutes still count as an
    // hour: 2 hours 10 minutes give 3. A day that is already past its end gives 0.
    auto hours =
        today ? std::max(0.0, std::ceil((today->endTime - ZKUserInfo::GetTime(Define::TimeType::UTC)).TotalHours()))
              : 0;
    // Whole days to wait, beside the hours left of today. With day 3 open, day 4 gives 4 - 3 - 1 =
    // 0 days and just the hours, and day 6 gives 2 days and the hours. Open days are held at 0.
    missionOpenRemainTime->SetText(std::max(0, selectDay_ - lastMissionDay_ - 1), int(hours));
  }
  List<Ref<MissionInfoScript>> missions_ = List<Ref<MissionInfoScript>>::Empty();
  Copies<TabButton> tabs_{tabOrigin};
  // Finds the tab of a day, both to avoid a second one and to set its mark.
  std::map<int, Handle<TabButton>> tabList_;
  int selectDay_ = 1, lastMissionDay_ = 0;
};

// These constants exist for what their construction does at program start: each ties a class to
// its name. Nothing else here reads them.
const Registered<EventAttendanceScrollViewItem> day("EventAttendanceScrollViewItem");
const Registered<EventAttendanceScrollView> days("EventAttendanceScrollView");
const Registered<EventAttendance> attendance("EventAttendance");
const Registered<EventMission> missions("EventMission");
const Registered<ReturnUserEventMission> returnMissions("ReturnUserEventMission");
const Registered<EventDailyMission> dailyMissions("EventDailyMission");

}  // namespace
