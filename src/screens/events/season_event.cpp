// The event of the season: its stories, those that can be played again and again, and what else belongs to it.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/request_guard.hpp"
#include "model/popups/events.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/clock.hpp"
#include "state/events/event_records.hpp"
#include "state/events/popup_events.hpp"
#include "state/events/time_events.hpp"
#include "state/missions/ysola_missions.hpp"
#include "state/story/event_story.hpp"
#include "state/user_info.hpp"
#include "ui/events/event_scenarios.hpp"
#include "ui/menu/menu_button.hpp"
#include "ui/popup/openers.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/time_left.hpp"
#include "ui/widgets/resource_bars.hpp"

using Define::EPOPUP_TYPE;
using Defines::TimeEventType;

namespace {

using EventRow = Ref<EventInfoScript>;

// Another event of the same group: a bingo, missions, a shop
class SeasonEventInsideButton final : public Component {
 public:
  Link<Button> btn{this, "btn"};
  Link<Node> AlarmObj{this, "AlarmObj", Optional};
  Setting<TimeEventType> eventType{this, "eventType"};
  // If set, the search for a running event is skipped and eventSubID keeps the value it was given.
  Setting<bool> customEventSubID{this, "customEventSubID"};  // the group doesn't choose the event
  Setting<int> eventSubID{this, "eventSubID", -1};

  // Decides which event the button leads to: the first running one of its type whose sub id is
  // among the rows of the group. The season window calls this for each of its buttons once it
  // knows its own row. If nothing fits, eventSubID stays as it was set, by default -1.
  void SetGroupEventPopupSubID(const EventRow& group) {
    auto rows =
        group ? Tables().EventInfo.All(
                    &EventInfoScript::eventType, eventType.value,
                    [&](auto& row) { return row.groupType == group->eventType && row.groupSubID == group->eventSubID; })
              : List<EventRow>();
    // Without a group, or if the group has no row of this type, all rows of the type are let in,
    // so that any running event with a row will do.
    if (rows.empty()) rows = Tables().EventInfo.All(&EventInfoScript::eventType, eventType.value);
    for (auto& event : ZKUserInfo::GetActiveUserTimeEvents(eventType)) {
      // With rows for sub ids 4 and 7 and events 9 and 7 running, 9 is passed over and 7 is taken.
      if (customEventSubID || !std::ranges::count(rows, event->eventSubID, [](auto& row) { return row->eventSubID; }))
        continue;
      eventSubID = event->eventSubID;
      break;
    }
    // A type with a window of its own is opened by sub id, so the button is hidden if there is
    // none. Buttons of other types stay visible even at -1.
    bool leadsNowhere = eventSubID < 0 && ExtendedHelper::IsIndependentPopupEvent(eventType);
    node().SetActive(!leadsNowhere);
    ShowAlarm();
  }

 private:
  void Start() override {
    btn->clicked.SubscribeFirst(1, this, [this] { Press(); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowAlarm(); });
    ShowAlarm();
  }
  // Lit only when an event is known. YsolaMission asks its missions; every other type goes through
  // HasBingoReward, which answers false for whatever isn't a bingo.
  void ShowAlarm() {
    if (AlarmObj)
      AlarmObj->SetActive(eventSubID >= 0 &&
                          (eventType == TimeEventType::YsolaMission ? CheckYsolaMissionAlarm() : HasBingoReward()));
  }
  bool HasBingoReward() const {
    auto bingo = eventType == TimeEventType::BingoEvent ? ZKUserInfo::GetEventBingo(eventSubID) : nullptr;
    // A reward waits if its line count is above what has been paid and not above what is complete.
    // With rewardLine 2 and completeLine 4, rows for 3 or 4 lines light the alarm, while those for
    // 2 or 5 don't.
    return bingo && Tables().EventBingoLineReward.Find(
                        &EventBingoLineRewardScript::eventSubID, eventSubID.value, [&](auto& row) {
                          return row.lineCompleteCount > bingo->rewardLine &&
                                 row.lineCompleteCount <= bingo->completeLine;
                        });
  }
  // The type decides the way: a page of the shared event window, a window of its own, or the
  // missions. A type that fits none of these does nothing.
  void Press() {
    if (ExtendedHelper::IsPopupEvent(eventType)) {
      auto event = New<PBEvent>();
      event->select = true;
      event->selectEventType = eventType;
      event->subID = eventSubID;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEvent, event);
    } else if (ExtendedHelper::IsIndependentPopupEvent(eventType)) {
      ShowIndependentPopupEvent(eventType, eventSubID);
    } else if (eventType == TimeEventType::YsolaMission) {
      Run(ShowYsolaMissions(asked_));
    }
  }
  RequestGuard asked_{btn};
};

// Start settles groupSubID first, since the buttons, the title and the story list all depend on
// it. The stories of the group are then split between two tabs by their repeat flag, and the tab
// shown first follows from the dungeon the player has just come from.
class PopupSeasonEvent final : public PopupOf<PBSeasonEvent> {
 public:
  Link<Button> backBtn{this, "backBtn"};
  Link<ZWTMPro> txtTitle{this, "txtTitle"}, txtSubTitle{this, "txtSubTitle"}, txtRemainTime{this, "txtRemainTime"};
  // The dungeons that are played once, and those that are played again and again
  Link<Toggle> toggleStory{this, "toggleStory"}, toggleWave{this, "toggleWave"};
  Link<EventScenarioScrollView> scenarioScrollView{this, "scenarioScrollView"};
  Link<UserResourceStateBar> dungeonTicketUI{this, "dungeonTicketUI"};
  Links<SeasonEventInsideButton> eventButtons{this, "eventButtons", Optional};
  Setting<bool> sendPacket{this, "sendPacket"};              // time brings tickets: the server is asked for them

 private:
  void Start() override {
    backBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // A groupSubID below 1 means that the opener named no particular event, so the type alone
    // decides.
    auto event = arg->groupSubID < 1 ? ZKUserInfo::GetUserTimeEvent(arg->groupType)
                                     : ZKUserInfo::GetUserTimeEvent(arg->groupType, arg->groupSubID);
    // Nothing else can be filled without the event; the back button is already wired and lets the
    // player leave.
    if (!event) return;
    // Taken from the event that was found, as the argument may have named none.
    groupSubID = event->eventSubID;
    auto group = Tables().EventInfo.Find(&EventInfoScript::eventType, arg->groupType,
                                         [&](auto& row) { return row.eventSubID == groupSubID; });
    // The list may hold empty places, which are passed over.
    for (auto& button : eventButtons) if (button) button->SetGroupEventPopupSubID(group);
    txtTitle->SetStringID(group ? group->titleStr : 0);
    txtSubTitle->SetStringID(group ? group->descStr : 0);
    ShowTimeLeft(*txtRemainTime, event->endTime - ZKUserInfo::GetTime(Define::TimeType::ServerUTC));
    dungeonTicketUI->Init(Extension::ToID(Defines::ItemTicketType::EventDeungeonTicket));
    // Subscribed before ShowPlayed switches a toggle, so that the change is heard.
    Follow();
    ShowPlayed();
  }
  void Follow() {
    // UpdateUI reads toggleStory alone, so this is the toggle to listen to. A press on toggleWave
    // takes effect by switching toggleStory off.
    toggleStory->isOn.Changed().Subscribe(this, [this](bool) { UpdateUI(); });
    auto refresh = [this](auto&&...) {                       // the same stories, where the player has scrolled them
      UpdateUI();
      scenarioScrollView->SetContentPos();
    };
    ZKUserInfo::my.OnChangeUserTimeEvent.SubscribeMerged(this, refresh);  // it comes before the change
    Managers::Server().Events().OnGetSeasonDataAck.Subscribe(this, refresh);
    if (sendPacket) Every(60, this, [] { Managers::Server().Send(TicketTimeCheckReq()); }, FirstTick::AtOnce);
  }

  // Works in two steps: it gathers the EventDungeon events that belong to this group, then lists
  // the stories of these events that fit the chosen tab. Both come from the tables; whether an
  // event is running isn't asked here.
  void UpdateUI() {
    std::set<int> events;
    for (auto& row : Tables().EventInfo.All(&EventInfoScript::eventType, TimeEventType::EventDungeon))
      if (row->groupType == arg->groupType && row->groupSubID == groupSubID) events.insert(row->eventSubID);
    // With toggleStory on, a story with repeat 0 passes (false != true) and one with repeat 1
    // doesn't; with it off, the other way round.
    scenarioScrollView->SetItemList(Tables().EventDungeonInfo.All(
        [&](auto& story) { return events.count(story.eventSubID) && bool(story.repeat) != toggleStory->isOn; }));
  }
  // Where the player comes from
  void ShowPlayed() {
    // A repeatable dungeon opens the second tab. Any other, or none at all, opens the first.
    auto played = DataManager::GetEventDungeonInfoByStoryUID(arg->clearDungeon);
    (played && played->repeat ? toggleWave : toggleStory)->isOn.Set(true);
    // Called outright, because a toggle that was already on may report no change.
    UpdateUI();
    if (played) Run(ScrollTo(played->eventStoryUID));
  }
  Task<> ScrollTo(std::int64_t story) {
    // The list was filled in this same frame; waiting for its end gives the new items time to be
    // laid out before their positions are used.
    co_await EndOfFrame();
    // There is no item if the story isn't in the list now shown; the view then stays where it is.
    if (auto* item = scenarioScrollView->GetDungeonScrollViewItem(story))
      if (auto* view = scenarioScrollView->node().Get<ScrollView>()) view->ScrollTo(*item->node().rect(), 0.5f);
  }
  // -1 until Start has found the event.
  int groupSubID = -1;
};

const Registered<SeasonEventInsideButton> button("SeasonEventInsideButton");
const RegisteredPopup<PopupSeasonEvent> popup("PopupSeasonEvent");

// The way in, as long as the event runs
bool IsOpen() { return ZKUserInfo::CheckOpenUserTimeEvent(ZKUserInfo::GetUserTimeEvent(TimeEventType::EventDungeon)); }
Task<> Enter(MenuButton& button) {
  // Asked again at the press, since the event may have ended after the button was drawn. In that
  // case the player gets an error and the button is brought up to date.
  if (IsOpen()) Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSeasonEvent, New<PBSeasonEvent>());
  else Managers::Popup().ShowClientError(Errors::E_Client_CheckUserTimeEvent), button.UpdateUI();
  // Nothing is awaited here, but the body needs this to be a coroutine and return a Task.
  co_return;
}
const MenuRow entrance("SeasonEventJoinBtn", {.menu = Menu::Offers,
                                              .place = 60,
                                              .text = 937151,
                                              .icon = "⚓",
                                              .press = Enter,
                                              .shown = IsOpen});

}  // namespace
