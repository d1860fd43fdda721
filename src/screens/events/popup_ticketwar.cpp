// The war for the season's tickets: the stories of the events that run, the waves of the season, and what else belongs
// to it.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "model/popups/dungeons.hpp"
#include "model/popups/events.hpp"
#include "model/rules/times.hpp"
#include "state/clock.hpp"
#include "state/events/event_records.hpp"
#include "state/events/time_events.hpp"
#include "state/missions/ysola_missions.hpp"
#include "ui/events/event_scenarios.hpp"
#include "ui/menu/menu_button.hpp"
#include "ui/popup/openers.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/time_left.hpp"
#include "ui/widgets/tab_choice.hpp"

using Define::EPOPUP_TYPE;
using Defines::TimeEventType;

namespace {

// Builds the season's window from separate sources: the running EventDungeon events give the
// title, the time left and the stories, the running EventWaveDungeonData event gives the wave box,
// and the mission state gives the alarm. Start wires the buttons, subscribes through Follow and
// then draws the parts; later answers of the server redraw the parts they concern. ShowEvent and
// ShowWaves keep the table rows they find in event_ and waves_, and the buttons work from these
// when pressed.
class PopupTicketwar final : public PopupOf<PopupArg> {
 public:
  Link<Button> backBtn{this, "backBtn"};
  Link<ZWTMPro> text_title{this, "text_title"}, text_subTitle{this, "text_subTitle"},
      text_remainTime{this, "text_remainTime"};
  Link<Toggle> toggle_difEasy{this, "toggle_difEasy"}, toggle_difNormal{this, "toggle_difNormal"},
      toggle_difHard{this, "toggle_difHard"};
  Link<EventScenarioScrollView> scenarioScrollView{this, "scenarioScrollView"};
  Link<Node> LockObj{this, "LockObj"};                       // no story can be played
  Link<ZWTMPro> text_commingTime{this, "text_commingTime"};  // when they open
  Link<Node> waveObject{this, "waveObject"};
  Link<Button> btn_dungeon{this, "btn_dungeon"};
  Link<ZWTMPro> text_wave{this, "text_wave"};
  Link<Button> btn_mission{this, "btn_mission"}, btn_attendance{this, "btn_attendance"}, btn_shop{this, "btn_shop"};
  Link<Node> alarmObj{this, "alarmObj"};                     // a mission can be collected
  Setting<std::string> EasyOpenTime{this, "EasyOpenTime", "6/29"}, NormalOpenTime{this, "NormalOpenTime", "7/6"},
      HardOpenTime{this, "HardOpenTime", "7/13"};            // month/day
  Setting<bool> sendPacket{this, "sendPacket"};              // time brings tickets: the server is asked for them

 private:
  void Start() override {
    backBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    btn_dungeon->clicked.SubscribeFirst(1, this, [this] { EnterWaves(); });
    btn_mission->clicked.SubscribeFirst(1, this, [this] { Run(ShowYsolaMissions(asked_)); });
    btn_attendance->clicked.SubscribeFirst(1, this, [this] { OpenOfGroup(TimeEventType::Attendence); });
    btn_shop->clicked.SubscribeFirst(1, this, [this] { OpenOfGroup(TimeEventType::EventShop); });
    Follow();
    ShowEvent();
    ShowWaves();
    ShowAlarm();
    // The hard tab is preselected if HasFinished says so, otherwise the easy one; the normal tab
    // is never the first choice. The callback ignores the number it gets, because ShowStories
    // reads the toggles itself.
    FollowChoice<int>(this, {{toggle_difEasy, 0}, {toggle_difNormal, 1}, {toggle_difHard, 2}}, HasFinished() ? 2 : 0,
                      [this](int) { ShowStories(); });
  }
  void Follow() {
    auto& events = Managers::Server().Events();
    auto alarm = [this](auto&&...) { ShowAlarm(); };
    events.OnClearMissionAck.Subscribe(this, alarm);
    events.OnChangeYsolaSpecialMissionAck.Subscribe(this, alarm);
    auto refresh = [this](auto&&...) {                       // the stories stay where the player has scrolled them
      ShowStories();
      scenarioScrollView->SetContentPos();
      ShowWaves();
    };
    // Season data can change both the stories and the wave record, so both are drawn again.
    events.OnGetSeasonDataAck.Subscribe(this, refresh);
    events.OnCheckAttendanceAck.Subscribe(this, [this] { ShowWaves(); });  // which pay again on a new day
    // It is told before the change is made, so this looks at the events a frame later.
    ZKUserInfo::my.OnChangeUserTimeEvent.SubscribeMerged(this, [this, refresh] {
      ShowEvent();
      refresh();
    });
    // The first request goes out at once, the next ones every 60 seconds for as long as this
    // window lives.
    if (sendPacket) Every(60, this, [] { Managers::Server().Send(TicketTimeCheckReq()); }, FirstTick::AtOnce);
  }

  // The one that began first gives the screen its name.
  void ShowEvent() {
    // Several such events can run together, and their stories are all listed, but there is room
    // for one title and one end time.
    auto running = ZKUserInfo::GetActiveUserTimeEvents(TimeEventType::EventDungeon);
    auto first = std::ranges::min_element(running, {}, [](auto& event) { return event->startTime; });
    text_remainTime->node().SetActive(first != running.end());
    // With nothing running, min_element gives end(), which must not be dereferenced below.
    if (first == running.end()) return;
    // Sub ids are matched within one event type, so the row needs both the type and the sub id to
    // fit.
    event_ = Tables().EventInfo.Find(&EventInfoScript::eventType, TimeEventType::EventDungeon,
                                     [&](auto& row) { return row.eventSubID == (*first)->eventSubID; });
    text_title->SetStringID(event_ ? event_->titleStr : 0);
    text_subTitle->SetStringID(event_ ? event_->descStr : 0);
    // Counted against the server's clock in UTC, so a wrong clock on the device doesn't change the
    // time left.
    ShowTimeLeft(*text_remainTime, (*first)->endTime - ZKUserInfo::GetTime(Define::TimeType::ServerUTC));
  }

  // Whatever the difficulty, all stories of the events that run
  static List<Ref<EventDungeonInfoScript>> Stories() {
    auto running = ZKUserInfo::GetActiveUserTimeEvents(TimeEventType::EventDungeon);
    return Tables().EventDungeonInfo.All(
        [&](auto& story) { return Has(running, &UserTimeEvent::eventSubID, story.eventSubID); });
  }
  // Looks up the record of the first story's event and asks whether its clearDungeonID is one of
  // the listed stories. With stories 11 and 12, a clearDungeonID of 12 gives true and 99 gives
  // false; which of the stories it is makes no difference. Without stories or without a record the
  // answer is false.
  static bool HasFinished() {
    auto stories = Stories();
    auto record = stories.empty() ? nullptr : ZKUserInfo::GetEventDungeonData(stories[0]->eventSubID);
    return record && Has(stories, &EventDungeonInfoScript::eventStoryUID, record->clearDungeonID);
  }
  // The toggles choose only the opening date that is shown; the list itself is the same on all
  // three tabs.
  void ShowStories() {
    constexpr int OpensOn = 30759;
    auto stories = Stories();
    scenarioScrollView->SetItemList(stories);
    LockObj->SetActive(stories.empty());
    // Hard is asked first, then normal; easy is what remains when neither is on.
    const std::string& date = toggle_difHard->isOn     ? HardOpenTime
                              : toggle_difNormal->isOn ? NormalOpenTime
                                                       : EasyOpenTime;
    // Splits "7/13" at index 1 into "7" and "13". Without a slash find gives npos, and the cap at
    // the last index keeps slash + 1 within the string, since substr throws for a start beyond the
    // end.
    auto slash = std::min(date.find('/'), date.size() - 1);
    text_commingTime->SetStringID(OpensOn);
    text_commingTime->SetText(date.substr(0, slash), date.substr(slash + 1));
  }

  // Shows the wave box while a wave event runs and remembers its table row in waves_ for
  // EnterWaves. It is called again after an attendance answer, after season data and after a
  // change of the events.
  void ShowWaves() {
    constexpr int Reached = 30440;
    auto running = ZKUserInfo::GetActiveUserTimeEvents(TimeEventType::EventWaveDungeonData);
    waveObject->SetActive(!running.empty());
    if (running.empty()) return;
    // The list isn't empty here, so the result can be dereferenced. Of several events the one that
    // ends last is shown.
    auto last = *std::ranges::max_element(running, {}, [](auto& event) { return event->endTime; });
    waves_ = Tables().WaveDungeonInfo.Find(&WaveDungeonInfoScript::eventSubID, last->eventSubID);
    auto record = waves_ ? ZKUserInfo::GetEventWaveDungeonDataByDungeon(waves_->dungeonID) : nullptr;
    text_wave->SetStringID(Reached);
    // No record yet, or no table row for the event, counts as wave 0.
    text_wave->SetText(record ? record->rewardWaveCount : 0);
  }
  void EnterWaves() {
    // Null if no wave event has run while the window was open, or if the tables have no row for
    // it.
    if (!waves_) return Managers::Popup().ShowClientError(Errors::E_Client_CheckUserTimeEvent);
    auto entrance = New<PBWaveDungeonEntryUI>();
    entrance->partyType = Defines::PartyType::SeasonEventAFKTraning;
    entrance->dungeonID = waves_->dungeonID;
    entrance->subEventID = waves_->eventSubID;
    // The callback is handed to another window, so it holds its own reference to the row and
    // doesn't touch this one, which may be closed by then.
    entrance->bossEnter = [waves = waves_] {
      constexpr int Over = 30559;
      // The event is looked up again at the moment of entering, because it may have ended while
      // the entry window stood open. If it is gone from the list nothing happens; if its time is
      // over the player is told; otherwise the start request is sent.
      auto event = Find(ZKUserInfo::my.userTimeEventList, &UserTimeEvent::eventType,
                        TimeEventType::EventWaveDungeonData, &UserTimeEvent::eventSubID, waves->eventSubID);
      if (!event) return;
      if (Extension::IsTimeOver(event->endTime)) return ShowPush(Over, PushState::DOWN);
      Managers::Server().Send(EventWaveDungeonStartReq(waves->dungeonID));
    };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWaveDungeonEntryUI, entrance);
  }

  void ShowAlarm() { alarmObj->SetActive(CheckYsolaMissionAlarm()); }
  // Finds the event of the given type that belongs to the same group as the title event. If event_
  // has sub id 5, the row wanted is the one whose groupType is event_'s type and whose groupSubID
  // is 5, and its own eventSubID is passed on. Without event_ or without such a row the sub id is
  // -1, and the event window opens all the same.
  void OpenOfGroup(TimeEventType type) {
    auto row = event_ ? Tables().EventInfo.Find(&EventInfoScript::eventType, type, [this](auto& row) {
      return row.groupType == event_->eventType && row.groupSubID == event_->eventSubID;
    }) : nullptr;
    auto event = New<PBEvent>();
    event->select = true;
    event->selectEventType = type;
    event->subID = row ? row->eventSubID : -1;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEvent, event);
  }

  // Set by ShowEvent; null until an event with a table row has been found, which its readers must
  // allow for.
  Ref<EventInfoScript> event_;
  Ref<WaveDungeonInfoScript> waves_;
  RequestGuard asked_{btn_mission};
};

const RegisteredPopup<PopupTicketwar> popup("PopupTicketwar");

// The way in, as long as the season has waves
bool HasWaves() {
  // The menu entry depends on the wave event alone: it can be missing while stories still run.
  return ZKUserInfo::CheckOpenUserTimeEvent(ZKUserInfo::GetUserTimeEvent(TimeEventType::EventWaveDungeonData));
}
const MenuRow entrance("TicketwarJoinBtn", {.menu = Menu::Offers,
                                            .place = 61,
                                            .text = 939009,
                                            .icon = "⚑",
                                            .press = Opens(EPOPUP_TYPE::PopupTicketwar),
                                            .shown = HasWaves});

}  // namespace
