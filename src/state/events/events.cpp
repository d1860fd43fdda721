/*
 * Links the table of main screen events to the events that the player has, and an event to the
 * popup that it opens. GetShowEventDataList yields the events to show; ShowEventPopup checks that
 * one is open, lets PopupOf build the popup's type and argument, and shows it. ReturnToEvent goes
 * the other way: it reserves the event's popup and then leaves for the home scene. An EventPopup
 * without an argument stands for "open nothing" on the way through ShowEventPopup.
 */
#include "state/events/events.hpp"

#include "model/lists.hpp"
#include "model/popups/common.hpp"
#include "model/popups/events.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/events/awakening.hpp"
#include "state/events/newbie_event.hpp"
#include "state/events/time_events.hpp"
#include "state/icons.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace ZKUserInfo {

List<Ref<UserTimeEvent>> GetShowEventDataList(ShowEventUIType where) {
  auto shown = List<Ref<UserTimeEvent>>::Empty();
  for (auto& row : DataManager::GetShowMainEventInfoList(where)) {
    auto event = GetUserTimeEvent(row->eventType, row->eventSubID);
    // An exact match comes first. Only a row with sub id 0 falls back to its type alone; a row
    // that names a sub id the player lacks is left out.
    if (!event && row->eventSubID == 0) event = GetUserTimeEvent(row->eventType);  // any of its kind
    if (event) shown.push_back(event);
  }
  return shown;
}

List<Ref<EventInfoScript>> GetGroupEventList(const UserTimeEvent& event) {
  // Both parts of the group key must match, since the sub id is compared only within the group's
  // type.
  return Tables().EventInfo.All(
      [&](auto& row) { return row.groupType == event.eventType && row.groupSubID == event.eventSubID; });
}

// Popups ----------------------------------------------------------------------------------------

struct EventPopup {
  EPOPUP_TYPE type;
  Ref<PopupArg> arg;  // none: nothing opens
};

// Makes the argument, lets the caller fill in its fields and pairs it with the popup type. The
// filler runs before this returns, so it may capture the caller's locals by reference.
template <class Arg>
static EventPopup Opens(EPOPUP_TYPE type, auto fill) {
  auto arg = New<Arg>();
  fill(*arg);
  return {type, arg};
}

static EventPopup SeasonEvent(const Ref<UserTimeEvent>& event) {
  return Opens<PBSeasonEvent>(EPOPUP_TYPE::PopupSeasonEvent, [&](auto& arg) {
    // Opened from the event itself, so there is no cleared dungeon to report; ReturnToEvent fills
    // this field with the dungeon just played.
    arg.clearDungeon = 0;
    arg.groupType = event->eventType;
    arg.groupSubID = event->eventSubID;
  });
}
static EventPopup AwakenEvent(const Ref<UserTimeEvent>& event) {
  // The player's earlier choice decides the screen: with one, the main screen for that unit;
  // without one, the screen where it is made.
  if (auto choice = GetChoiceAwakenData(*event))
    return Opens<PBEventAwakenMain>(EPOPUP_TYPE::PopupEventAwakenMain,
                                    [&](auto& arg) { arg.unitID = int(choice->selectedUnitID); });
  return {EPOPUP_TYPE::PopupEventAwakenUnitSelect, New<PBEventAwakenUnitSelect>()};
}
static EventPopup IgnitionAwakenEvent(const Ref<UserTimeEvent>& event) {
  if (auto choice = GetChoiceAwakenData(*event))
    return Opens<PBEventAwakenIgnitionMain>(EPOPUP_TYPE::PopupEventAwakenIgnitionMain,
                                            [&](auto& arg) { arg.itemType = choice->selectedUnitID; });
  return {EPOPUP_TYPE::PopupEventAwakenIgnitionSelect, New<PBEventAwakenIgnitionWeaponSelect>()};
}
static EventPopup SummerEvent(const Ref<UserTimeEvent>& event) {  // begins with its movie
  auto summer = Tables().SummerEventInfo.Find(&SummerEventInfoScript::summerEventID, event->eventSubID);
  // Without a table row there is no movie path, and as the event's screen is reached through the
  // movie, nothing opens at all.
  if (!summer) return {};
  return Opens<PBMovie>(EPOPUP_TYPE::PopupMovie, [&](auto& arg) {
    arg.path = summer->moviePath;
    arg.isLetterBox = summer->isLetterBox;
    // The movie popup carries its successor and the event along, so that the summer screen can
    // follow it.
    arg.afterOpenPopup = EPOPUP_TYPE::PopupSummerEvent;
    arg.timeEvent = event;
  });
}
static EventPopup StampEvent(const Ref<UserTimeEvent>& event) {
  // The row serves only as proof that this stamp rally exists; the popup gets the id and the
  // event.
  if (!Tables().EventStampInfo.Find(&EventStampInfoScript::stampID, event->eventSubID)) return {};
  return Opens<PBSummerEventStampRally>(EPOPUP_TYPE::PopupSummerEventStampRally, [&](auto& arg) {
    arg.stampID = event->eventSubID;
    arg.timeEvent = event;
  });
}

// Reads the event without a null test, so it relies on the check that ShowEventPopup makes first.
// Types not named here give an empty result.
static EventPopup PopupOf(const Ref<UserTimeEvent>& event) {
  switch (event->eventType) {
    case TimeEventType::EventDungeon: return SeasonEvent(event);
    case TimeEventType::BingoEvent:
    case TimeEventType::ClawMachine:
    case TimeEventType::VendingMahcine:
      return Opens<PBWuskEventEntry>(EPOPUP_TYPE::PopupWuskEventEntry, [&](auto& arg) { arg.userTimeEvent = event; });
    case TimeEventType::AwakenEvent: return AwakenEvent(event);
    case TimeEventType::IgnitionAwakenEvent: return IgnitionAwakenEvent(event);
    case TimeEventType::SummerEvent: return SummerEvent(event);
    case TimeEventType::AncientEvent:
      return Opens<PBAncientMain>(EPOPUP_TYPE::PopupAncientMain, [&](auto& arg) { arg.ancientEvent = event; });
    // This popup needs no data, but it gets the empty argument rather than a null one, because
    // null would keep it from opening.
    case TimeEventType::SeasonalEvent: return {EPOPUP_TYPE::PopupEventWish, PopupArg::empty()};
    case TimeEventType::EventNewbie: return {EPOPUP_TYPE::PopupNewbieEventMain, New<PBNewbieEventMain>()};
    case TimeEventType::Stamp: return StampEvent(event);
    default: return {};
  }
}

void ShowEventPopup(const Ref<UserTimeEvent>& event) {
  if (!CheckOpenUserTimeEvent(event))
    return Managers::Popup().ShowClientError(Errors::E_Client_CheckUserTimeEvent, true);
  // An open event whose type has no popup, or whose table row is absent, ends here silently,
  // without the error above.
  if (auto popup = PopupOf(event); popup.arg) Managers::Popup().ShowPopupBox(popup.type, popup.arg);
}

// Picks the screen by the kind of story: the ancient event by its ticket type, the newbie story by
// its sub id, and a season event for the rest. The popup is reserved before the scene change is
// asked for. If no ancient event is found, nothing is reserved, but the player still goes home.
void ReturnToEvent(const EventDungeonInfoScript& story, std::int64_t cleared, bool gotReward) {
  auto reserve = [](EventPopup popup, bool menu = false) {
    Managers::Popup().ReservationPopup(popup.type, popup.arg, true, menu);
  };
  if (story.ticketType == Extension::ToID(ItemTicketType::AncientEventDungeon)) {
    if (auto event = GetAncientEvent()) reserve(Opens<PBAncientMain>(EPOPUP_TYPE::PopupAncientMain, [&](auto& arg) {
      arg.ancientEvent = event;
      arg.isDungeonPopup = true;
    }));
  } else if (CheckNewbieStoryDungeon(story.eventSubID)) {
    reserve(Opens<PBNewbieEventMain>(EPOPUP_TYPE::PopupNewbieEventMain,
                                     [&](auto& arg) { arg.directDungeonEventSubID = story.eventSubID; }));
  } else {
    reserve(Opens<PBSeasonEvent>(EPOPUP_TYPE::PopupSeasonEvent, [&](auto& arg) {
      arg.clearDungeon = cleared;
      arg.bGetReward = gotReward;
    }), true);
  }
  Managers::Scene().ReturnAfkScene();
}

// Banners ---------------------------------------------------------------------------------------

Task<> GetShowEventUIImage(Handle<Image> image, ShowEventUIType where, TimeEventType event, int eventSubID) {
  if (!image) co_return;
  // The name is built from prefix, type number and sub id. Type number 7 with sub id 3 as a banner
  // gives "event_banner_s_7_3"; sub id 0 adds no suffix and gives "event_banner_s_7".
  std::string sprite = where == ShowEventUIType::BANNER        ? "event_banner_s_"
                       : where == ShowEventUIType::EVENTPOPUOP ? "event_gobx_"
                                                               : "";
  sprite += std::to_string(int(event));
  if (eventSubID) sprite += "_" + std::to_string(eventSubID);
  co_await Icons::Show(image, Icons::GetShowEventImage(sprite));
}

}  // namespace ZKUserInfo

namespace DataManager {

List<Ref<ShowMainEventScript>> GetShowMainEventInfoList(ShowEventUIType where) {
  // Rows marked ALL belong to every place, so they join whichever one is asked for.
  return Tables().ShowMainEvent.All([=](auto& row) { return row.show == where || row.show == ShowEventUIType::ALL; });
}

}  // namespace DataManager
