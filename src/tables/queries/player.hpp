#pragma once
// The few questions about the player that the queries ask, until the player state answers them itself.
#include "model/rules/flags.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/records.hpp"
#include "model/rules/times.hpp"
#include "state/god_inventory.hpp"
#include "state/user_info.hpp"

namespace ZKUserInfo {

inline List<Ref<TimeEvent>> GetClientLockEvent(Defines::ServerEventType type) {
  auto active = List<Ref<TimeEvent>>::Empty();
  for (auto& event : my.serverEvents)
    if (event->eventSubID == int(type) && !Extension::IsTimeOver(event->endTime)) active.push_back(event);
  return active;
}
inline std::vector<std::int64_t> LockedBy(Defines::ServerEventType type) {
  std::vector<std::int64_t> values;
  for (auto& event : GetClientLockEvent(type)) values.push_back(event->eventSubID2);
  return values;
}
inline auto GetFriendShipSkillLockList() { return LockedBy(Defines::ServerEventType::FriendShipSkillLock); }
inline auto GetIgnitionLockList() { return LockedBy(Defines::ServerEventType::IgnitionListLock); }
inline auto GetIgnitionCollectionLockList() { return LockedBy(Defines::ServerEventType::IgnitionCollectionLock); }

inline Ref<UnitData> GetUnitInfo(std::int32_t unitID) { return ExtendedHelper::GetUnitData(my.Units, unitID); }
inline Ref<ItemData> GetItemInfo(std::int64_t itemUID) { return ExtendedHelper::GetItemDataUID(my.Items, itemUID); }
inline Ref<ItemData> GetItemInfoByItemType(std::int64_t itemType) {
  for (auto& item : my.Items) if (item->ItemType == itemType && ExtendedHelper::GetAvailableCount(*item) > 0) return item;
  return {};
}
inline std::int64_t GetResourceValue(std::int64_t itemType) {
  std::int64_t sum = 0;
  for (auto& item : my.Items) if (item->ItemType == itemType) sum += ExtendedHelper::GetAvailableCount(*item);
  return sum;
}
inline Ref<SkillData> GetSkillDataInfo(std::int32_t skillID) {
  for (auto& skill : my.SkillDatas) if (skill->skillID == skillID) return skill;
  return {};
}
inline Ref<SeasonData> GetSeasonData(Defines::SeasonType type) {
  for (auto& season : my.seasonData) if (season->seasonType == type) return season;
  return {};
}
inline Ref<UserTimeEvent> GetUserTimeEvent(Defines::TimeEventType type, std::int32_t subID) {
  for (auto& event : my.userTimeEventList)
    if (event->eventType == type && event->eventSubID == subID && event->endTime >= Clock::Utc()) return event;
  return {};
}
inline bool CheckOpenUserTimeEvent(const Ref<UserTimeEvent>& event) {
  return event && event->startTime <= Clock::Utc() && event->endTime > Clock::Utc();
}

inline bool CheckClearedCollectionItem(Defines::GodInventoryType type, std::int32_t group, std::int32_t index) {
  std::int64_t cleared = 0;
  if (type == Defines::GodInventoryType::Event) {
    for (auto& event : my.godInventoryInfo->GodInventoryEventList) if (event->godInventoryEventID == group) { cleared = event->collectionVal; break; }
  } else {
    for (auto& groups : my.godInventoryInfo->GodInventoryList)  // one record for ten groups
      if (groups->index == group / 10) { cleared = NUMBERED(GodInventoryData, collectionVal, 10).Get(*groups, group % 10 + 1); break; }
  }
  return ExtendedHelper::CheckBitFlag(cleared, index);
}

}  // namespace ZKUserInfo
