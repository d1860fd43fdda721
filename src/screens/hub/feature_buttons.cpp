// The buttons of the main menu that lead to what the player needs each day, and those of a few offers.
#include "model/popups/events.hpp"
#include "model/popups/missions.hpp"
#include "model/popups/story.hpp"
#include "model/popups/summon.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/hub/attention.hpp"
#include "screens/hub/social_menu.hpp"
#include "state/events/event_records.hpp"
#include "state/events/event_red_dots.hpp"
#include "state/events/popup_events.hpp"
#include "state/events/time_events.hpp"
#include "state/house/house_alarms.hpp"
#include "state/local_data.hpp"
#include "state/missions/ysola_missions.hpp"
#include "state/seasons.hpp"
#include "state/social/posts.hpp"
#include "state/story/lessons.hpp"
#include "state/summon/banners.hpp"
#include "ui/menu/menu_button.hpp"
#include "ui/popup/openers.hpp"

using Define::EPOPUP_TYPE;
using Defines::ContentsOpenType, Defines::TimeEventType;
using Events = GameServerEvents;

namespace {

// Summoning -----------------------------------------------------------------------------------------------

Task<> OpenSummon(MenuButton&) {
  auto tab = New<PBGacha>();
  // Only a player who picks his summon gets the toggle set; for others the popup keeps its
  // default.
  if (ZKUserInfo::PicksSummon()) tab->toggleType = Define::ToggleType::Always;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGacha, tab);
  co_return;
}
// The mark holds back until the guide missions are learnt, while OpenSummon looks at the pick
// alone.
bool TellsOfPicks() { return ZKUserInfo::Learnt(ZKUserInfo::GuideMissions) && ZKUserInfo::PicksSummon(); }
// The rows in this file hold functions rather than their results, because they are made at program
// start, when there is no player to ask about.
const MenuRow summon("IngameGachaBtn", {.menu = Menu::Hub,
                                        .place = 10,
                                        .text = 901120,
                                        .icon = "✦",
                                        .content = ContentsOpenType::Summon,
                                        .press = OpenSummon,
                                        .marked = TellsOfPicks});

// Events --------------------------------------------------------------------------------------------------

Ref<EventAutoAttendanceMissionData> RecordOf(const UserTimeEvent& event) {
  // Needs both sub IDs to find the record. There may be none, so callers test the result before
  // they use it.
  return ZKUserInfo::GetEventAutoAttendanceMissionData(event.eventSubID, event.eventSubID2);
}
// Compares the stored sub ID with that of a running level event: 3 stored and 5 running is new, 5
// and 5 isn't. Take care when calling it, for it doesn't only answer but can also write to the
// local data.
bool NewLevelEvent() {                     // later than the one that the player has seen
  int seen = LocalData::Get(LocalData::KeyType::levelEventSubID);
  bool waits = false;
  for (auto& event : ZKUserInfo::GetAllPopupEventActiveEventList()) {
    if (!ZKUserInfo::IsLevelEvent(*event)) continue;
    auto record = RecordOf(*event);
    waits = record && seen < record->eventSubID;
    // A level event without a record clears the stored number, so that a later event counts as new
    // even if its sub ID is lower. The local copy is cleared with it, which keeps the rest of the
    // loop in step and avoids a second write.
    if (!record && seen > 0) LocalData::Set(LocalData::KeyType::levelEventSubID, seen = 0);
  }
  return waits;
}
bool EventsWait() {
  auto events = ZKUserInfo::GetAllPopupEventActiveEventList();
  // Asked once for the whole list and not for each event: one unseen event makes every event that
  // isn't passed over below count.
  bool unseen = ZKUserInfo::GetCheckNewPopupEventList(events);
  return std::ranges::any_of(events, [=](auto& event) {
    // Season passes and attendance events don't mark the button for being unseen. They need an
    // alarm of their own, which NewLevelEvent's separate sign complements.
    bool passes = event->eventType == TimeEventType::SeasonPass ||
                  event->eventType == TimeEventType::AutoAttendanceMission;
    return (unseen && !passes) || ZKUserInfo::IsAlarm(*event);
  });
}
Task<> OpenEvents(MenuButton& button) {
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEvent, New<PBEvent>());
  // The popup is already up by now; what follows only records that the newest level event has been
  // seen.
  if (!NewLevelEvent()) co_return;
  // Finds the highest sub ID, whatever the order of the list: of 4, 7 and 6 it keeps 7.
  Ref<UserTimeEvent> latest;
  for (auto& event : ZKUserInfo::GetActiveUserTimeEvents(TimeEventType::AutoAttendanceMission))
    if (!latest || event->eventSubID >= latest->eventSubID) latest = event;
  // What is stored is the record's sub ID, the same number that NewLevelEvent compares with.
  // Storing something else would keep the button new after it was opened.
  if (auto record = latest ? RecordOf(*latest) : nullptr)
    LocalData::Set(LocalData::KeyType::levelEventSubID, record->eventSubID);
  // The stored number changes without an event to announce it, so the button is redrawn by hand.
  button.UpdateUI();
}
// Looks every 15 seconds, and once right away, for as long as the button is there.
void CheckSeasons(MenuButton& button) { Every(15, &button, ZKUserInfo::CheckSeasonEndTime, FirstTick::AtOnce); }
const MenuRow events("IngameEventBtn", {.menu = Menu::Hub,
                                        .place = 30,
                                        .text = 901122,
                                        .icon = "⚘",
                                        .press = OpenEvents,
                                        .marked = EventsWait,
                                        .isNew = NewLevelEvent,
                                        .changes = On<&PlayerState::OnCheckNewEvent>,
                                        .start = CheckSeasons});

// Missions ------------------------------------------------------------------------------------------------

Task<> OpenAchievements(MenuButton& button) {
  // The popup opens only once the server has answered well; on an error the tap has no further
  // effect.
  if (co_await button.asked.Send(GetAchievementAcyncDataReq()) != Errors::S_OK) co_return;
  auto achievements = New<PBAchievements>();
  // The popup may be closed after the button is gone. The handle is tested for that, where a plain
  // reference would dangle. The redraw is needed because rewards may have been taken meanwhile.
  achievements->subjectOnClose = [button = Handle(&button)] { if (button) button->UpdateUI(); };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAchievements, achievements);
}
// AchievementsWait asks AchievementsOpen as well, so a closed list neither shows nor marks the
// button.
const MenuRow achievements("IngameAchievementsBtn", {.menu = Menu::Hub,
                                                     .place = 40,
                                                     .text = 901123,
                                                     .icon = "★",
                                                     .press = OpenAchievements,
                                                     .shown = AchievementsOpen,
                                                     .marked = AchievementsWait});

// Hands on the button's own asked, so the request belongs to this button as it does for the
// achievements and the post.
const MenuRow ysola("IngameYsolaMissionBtn",
                    {.menu = Menu::Hub,
                     .place = 100,
                     .text = 901128,
                     .icon = "✿",
                     .press = [](MenuButton& button) { return ShowYsolaMissions(button.asked); },
                     .shown = ZKUserInfo::IsOpenYsolaMissionEvent,
                     .marked = YsolaWaits,
                     .isNew = ZKUserInfo::CheckYsolaEvent});  // she has more to give for a time

// TalksWait goes through the road's slots each time it is asked, so the mark is as fresh as the
// last redraw.
const MenuRow pocketTalk("IngamePocketTalkBtn", {.menu = Menu::Hub,
                                                 .place = 90,
                                                 .text = 901127,
                                                 .icon = "☎",
                                                 .press = Opens<PBPocketTalk>(EPOPUP_TYPE::PopupPocketTalk),
                                                 .marked = TalksWait});

// People --------------------------------------------------------------------------------------------------

void FollowReading(MenuButton& button) {      // which letters are new changes without a word of the server
  // Listens to the closing of any popup and not just that of the letters. A redraw too many does
  // no harm, while a missed one would leave the old mark.
  Managers::Popup().OnClosePopupSubject.Subscribe(&button, [&button](bool) { button.UpdateUI(); });
}
const MenuRow post("IngamePostBtn", {.menu = Menu::Hub,
                                     .place = 70,
                                     .text = 901125,
                                     .icon = "✉",
                                     .press = [](MenuButton& button) -> Task<> {
                                       co_await button.asked.Send(PostListReq());
                                     },  // the answer opens it
                                     .marked = [] { return ZKUserInfo::GetNewPostCount() > 0; },
                                     .changes = On<&Events::OnChangeUserPostDataNotAck>,
                                     .start = FollowReading});

// Who has applied may have been let in meanwhile: the answer opens his guild, or the list of all.
Task<> OpenGuild(MenuButton& button) { co_await button.asked.Send(GetMyGuildInfoReq()); }
// Tapping sends the same request whether or not the player has a guild, so no membership needs to
// be known here.
const MenuRow guild("IngameGuildBtn", {.menu = Menu::Hub,
                                       .place = 60,
                                       .text = 901112,
                                       .icon = "⛨",
                                       .content = ContentsOpenType::Guild,
                                       .pause = 0,
                                       .press = OpenGuild});

void WaitForLesson(MenuButton& button) {     // the first missions teach it
  // Turned off before the wait is set up. If the lesson is already learnt and the callback runs
  // within the call, the other order would leave the button off for good.
  button.button->interactable = false;
  ZKUserInfo::OnceLearnt(&button, ZKUserInfo::GuideMissions, TutorialEventType::GuideMissionTapChange2,
                         [&button] { button.button->interactable = true; });
}
// Separate lessons play a part: WayToStory and AFKBossOpen are given to the menu in the row, while
// WaitForLesson keeps the button from being pressed until the guide missions are learnt. Moving
// one doesn't move the others.
const MenuRow party("IngameTeamSettingBtn", {.menu = Menu::Hub,
                                             .place = 50,
                                             .text = 901101,
                                             .icon = "⚑",
                                             .press = EditParty,
                                             .learnt = ZKUserInfo::WayToStory,
                                             .comes = TutorialEventType::AFKBossOpen,
                                             .start = WaitForLesson});

// The house -----------------------------------------------------------------------------------------------

bool HasExpeditions() {
  return ZKUserInfo::CheckContentOpen(ContentsOpenType::Agit) && ZKUserInfo::Learnt(ZKUserInfo::HouseKeeping);
}
// Shown by a function instead of the content field, because the house being open isn't enough: the
// housekeeping lesson must be learnt, too.
const MenuRow expedition(
    "IngameAgitexpeditionBtn",
    {.menu = Menu::Hub,
     .place = 110,
     .text = 901129,
     .icon = "⛺",
     .press = Opens(EPOPUP_TYPE::PopupAgitExpedition),
     .shown = HasExpeditions,
     .marked = HouseAlarms::ExpeditionBack});

// Stories -------------------------------------------------------------------------------------------------

Task<> OpenStory(MenuButton&) {
  auto place = New<PBScenarioUI>();
  // Read at the tap and not when the row is made, so the popup starts from the story the player
  // has reached by then. The progress must be loaded.
  place->value = ZKUserInfo::my.gameProgressInfo->currentStoryUID;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupScenarioUI, place);
  co_return;
}
// Unlike the rows above it belongs to Menu::Story, so its place 10 doesn't clash with that of
// summoning.
const MenuRow story("StoryBtn", {.menu = Menu::Story,
                                 .place = 10,
                                 .text = 901116,
                                 .icon = "✎",
                                 .content = ContentsOpenType::Story,
                                 .press = OpenStory});

}  // namespace
