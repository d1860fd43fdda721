/*
 * Decides whether an event's button carries a red dot. GetEventRedDot takes the event, picks the
 * check for its type and passes the event or its sub id on; some checks live here, others with
 * their own event. The answers are worked out afresh from missions, items and tables on each call,
 * so no flag has to be kept in step.
 */
#include "state/events/event_red_dots.hpp"

#include "core/missions.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/records.hpp"
#include "state/events/ancient_event.hpp"
#include "state/events/awakening.hpp"
#include "state/events/events.hpp"
#include "state/events/newbie_event.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "state/minigames/summer_event.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using Extension::ToID;

namespace ZKUserInfo {

static bool Collectable(const MissionInfoScript& row) { return Managers::Mission().IsCollectable(row.missionID); }

bool CheckWuskEventRedDot(const UserTimeEvent& event) {
  // One collectable mission in one event of the group is enough.
  return Has(GetGroupEventList(event),
             [](auto& row) { return Has(DataManager::GetEventMission(row.eventSubID), Collectable); });
}

// Seasonal wishes -------------------------------------------------------------------------------

bool CheckSeasonalEventRedDot(const UserTimeEvent& event) {
  // The event passed in is looked up again by type and sub id; without a match, leftover mileage
  // or tickets light nothing.
  if (!GetUserTimeEvent(TimeEventType::SeasonalEvent, event.eventSubID)) return false;
  auto mileage = GetItemInfoByItemType(ToID(GachaMileageType::SeasonalEventMileage));
  // Mileage at the limit counts already. Were the limit 10, then 10 points light the dot and 9 do
  // not, unless a ticket is left. A missing mileage item counts as 0.
  return (mileage ? ExtendedHelper::GetAvailableCount(*mileage) : 0) >=
             DataManager::GetConstValue(ConstDefType::SeasonalEventMileageRewardPoint) ||
         GetResourceValue(ToID(ItemTicketType::SeasonalEvent)) > 0;
}
std::vector<int> GetSeasonalEventRewaredData() {
  auto event = GetUserTimeEvent(TimeEventType::SeasonalEvent);
  auto data = event ? Find(my.seasonalEventDatas, &SeasonalEventData::eventSubID, event->eventSubID) : nullptr;
  if (!data) return {};
  // Order matters: position 0 holds rewardIndex1, position 7 holds rewardIndex8.
  return {data->rewardIndex1, data->rewardIndex2, data->rewardIndex3, data->rewardIndex4,
          data->rewardIndex5, data->rewardIndex6, data->rewardIndex7, data->rewardIndex8};
}

bool GetEventRedDot(const Ref<UserTimeEvent>& event) {
  if (!event) return false;
  switch (event->eventType) {
    case TimeEventType::BingoEvent:
    case TimeEventType::ClawMachine: return CheckWuskEventRedDot(*event);
    case TimeEventType::AwakenEvent:
    // The choice is tested first, so before one is made the dot stays dark and the second check
    // does not run.
    case TimeEventType::IgnitionAwakenEvent: return GetChoiceAwakenData(*event) && CheckAwakenEventRedDot(*event);
    case TimeEventType::SummerEvent: return CheckSummerReddot(event->eventSubID);
    case TimeEventType::AncientEvent: return CheckAncientPassReddot() || CheckAncientDungeon();
    case TimeEventType::SeasonalEvent: return CheckSeasonalEventRedDot(*event);
    case TimeEventType::EventNewbie: return CheckNewbieRedDot(event);
    default: return false;
  }
}

}  // namespace ZKUserInfo
