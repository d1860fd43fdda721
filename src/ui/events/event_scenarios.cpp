/*
 * Shows an event's stories as rows of a list and opens the way into them. Init works out a row's
 * state from the running events and the player's records, and that state picks the frame, icon,
 * title and button that are seen. Start ties the buttons to Enter, which opens one of two entry
 * popups, and to NotOpenScenario, which tells why a row is locked. A second kind of row adds
 * unfolding and its own reason for the lock. The handlers read info when pressed, so a row needs
 * its Init first.
 */
#include "ui/events/event_scenarios.hpp"

#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/records.hpp"
#include "state/events/event_records.hpp"
#include "state/events/time_events.hpp"
#include "state/story/event_story.hpp"

using Define::EPOPUP_TYPE;
using Defines::TimeEventType;
using State = EventScenarioScrollViewItem::E_STATE;

bool EventScenarioScrollViewItem::IsRunning() const {
  return std::ranges::any_of(ZKUserInfo::GetActiveUserTimeEvents(TimeEventType::EventDungeon),
                             [this](auto& event) { return event->eventSubID == info->eventSubID; });
}

// What comes before it may belong to another event, which then has a record of its own.
State EventScenarioScrollViewItem::GetScenarioState() const {
  // Comes before the records: a story whose event isn't running is locked even if it was cleared.
  if (!IsRunning()) return State::LOCK;
  auto before = DataManager::GetEventDungeonInfoByStoryUID(info->preClearStoryUID);
  auto cleared = [](int event) {
    auto record = ZKUserInfo::GetEventDungeonData(event);
    return record ? record->clearDungeonID : 0;
  };
  // Stories are compared by number, and whatever isn't above the record's clearDungeonID counts as
  // cleared. With 205 cleared, a story that needs 204 is open and one that needs 206 is locked. No
  // record counts as 0, so a story with preClearStoryUID 0 is open as soon as the event runs. If
  // the earlier story has no row, the record of this event is used.
  if (cleared(before ? before->eventSubID : info->eventSubID) < info->preClearStoryUID) return State::LOCK;
  return cleared(info->eventSubID) >= info->eventStoryUID ? State::COMPLETE : State::NORMAL;
}

void EventScenarioScrollViewItem::Init(const Ref<EventDungeonInfoScript>& story, int) {
  info = story;
  auto state = GetScenarioState();
  bool over = state == State::COMPLETE && !info->repeat;     // a repeatable one never is
  // Back to NORMAL, so that btnPlay and currentEffect stay on for a story that was cleared and can
  // be played again.
  if (state == State::COMPLETE && info->repeat) state = State::NORMAL;
  // The state is the index into both lists, so the template must hold them in the order of
  // E_STATE: frame, then icon, for NORMAL, COMPLETE, LOCK. A shorter or empty list does no harm,
  // as the loop goes by its size.
  for (auto* objects : {&bxObj, &iconObj})
    for (std::size_t i = 0; i < objects->size(); ++i) (*objects)[i]->SetActive(i == std::size_t(state));
  // Also in the order of E_STATE; a new state needs an entry in both arrays and a higher bound in
  // the loop.
  Link<ZWTMPro>* titles[] = {&nonClearText, &clearText, &lockText};
  Link<Button>* buttons[] = {&btnPlay, &btnRetry, &btnLock};
  for (int i = 0; i < 3; ++i) {
    (*titles[i])->SetStringID(info->storyTitleStr);
    (*titles[i])->node().SetActive(i == int(state));
    (*buttons[i])->node().SetActive(i == int(state));
  }
  currentEffect->SetActive(state == State::NORMAL);
  std::vector<Ref<ItemData>> rewards;
  for (auto& row : Tables().EventDungeonReward.All(&EventDungeonRewardScript::eventStoryUID, info->eventStoryUID))
    rewards.push_back(ExtendedHelper::ItemOf(row->rewardType, row->rewardValue));
  rewardList->SetItemList(rewards);
  over ? rewardList->AllGet() : rewardList->AllNotGet();
}

void EventScenarioScrollViewItem::Start() {
  for (auto* button : {&btnPlay, &btnRetry}) (*button)->clicked.SubscribeFirst(1, this, [this] { Enter(); });
  btnLock->clicked.SubscribeFirst(1, this, [this] { NotOpenScenario(); });
}

void EventScenarioScrollViewItem::Enter() {
  if (info->repeat) {
    auto entrance = New<PBRepeatEventDungeonEntryUI>();
    entrance->partyType = Defines::PartyType::eventRepeatDungeon;
    entrance->eventStoryUID = info->eventStoryUID;
    entrance->subEventID = info->eventSubID;
    entrance->ticketType = info->ticketType;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRepeatEventDungeonEntryUI, entrance);
    return;
  }
  auto entrance = New<PBDungeonEntryUI>();
  entrance->partyType = Defines::PartyType::SeasonEventDungeon;
  entrance->dungeonID = info->eventStoryUID;
  // The story is copied into the handler, because Init may give this row another one while the
  // popup is open. Chosen is set before the request goes out, so it is in place when the answer
  // comes.
  entrance->bossEnter = [story = info->eventStoryUID] {
    Chosen<EventStoryFight> = {Define::ECONTENT_TYPE::SEASON_EVENT_SCENARIO_DUNGEON, story};
    Managers::Server().Send(EventDungeonStartReq(story));
  };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDungeonEntryUI, entrance);
}

constexpr int EarlierFirst = 34421;
std::string EventScenarioScrollViewItem::WhyLocked() const { return Managers::String().GetString(EarlierFirst); }
void EventScenarioScrollViewItem::NotOpenScenario() const {
  constexpr int Over = 33613;
  auto event = Tables().EventInfo.Find(&EventInfoScript::eventSubID, info->eventSubID,
                                       [](auto& row) { return row.eventType == TimeEventType::EventDungeon; });
  // While the event runs, the reason is the story's own lock. Otherwise the event's descStr is
  // shown, or a general text if the event has no row.
  ShowPush(IsRunning() ? WhyLocked() : Managers::String().GetString(event ? event->descStr : Over), 1.5f,
           PushState::NORMAL);
}

void TicketWarScenarioScrollViewItem::Awake() { folded_ = node().rect()->Size(); }
void TicketWarScenarioScrollViewItem::Mark(bool selected) {
  constexpr float UnfoldSeconds = 0.3f;
  // Mark may come before Init, hence the test of info. A locked row keeps its plain frame when
  // selected, though its icon, glow and rewards change as usual.
  bool locked = info && GetScenarioState() == State::LOCK;
  bxParent->SetActive(!selected || locked);
  bxSelectObj->SetActive(selected && !locked);
  iconParent->SetActive(!selected);
  iconSelectObj->SetActive(selected);
  glowSelectObj->SetActive(selected);
  rewardRt->node().SetActive(selected);
  // Counted from the size kept in Awake, not from the present one, so selecting twice doesn't add
  // the height twice: folded at 100 with rewards of 60, it grows to 160 and returns to 100.
  Tweens::Size(*node().rect(), folded_ + Vec2{0, selected ? rewardRt->Height() : 0}, UnfoldSeconds);
}
// The later difficulties open with the one before them.
std::string TicketWarScenarioScrollViewItem::WhyLocked() const {
  using enum Define::EventDungeonDifficult;
  constexpr int EarlierDifficulty = 33612, NormalName = 30423, HardName = 14397;
  auto difficulty = Define::EventDungeonDifficult(info->difficulty);
  // The difficulty that the event begins with has none before it, so the general reason fits.
  if (difficulty == Easy || difficulty == minDif) return EventScenarioScrollViewItem::WhyLocked();
  int name = difficulty == Normal ? NormalName : difficulty == Hard ? HardName : 0;
  return Format(Managers::String().GetString(EarlierDifficulty), name ? Managers::String().GetString(name) : "");
}

EventScenarioScrollViewItem* EventScenarioScrollView::GetDungeonScrollViewItem(std::int64_t dungeonID) const {
  // Gives null when no row shows this story. The row still belongs to the list, so don't keep the
  // pointer beyond it.
  for (auto& item : GetItem()) if (item && item->info->eventStoryUID == dungeonID) return item.get();
  return nullptr;
}

static const Registered<EventScenarioScrollViewItem> item("EventScenarioScrollViewItem");
static const Registered<TicketWarScenarioScrollViewItem> unfolding("TicketWarScenarioScrollViewItem");
static const Registered<EventScenarioScrollView> list("EventScenarioScrollView");
