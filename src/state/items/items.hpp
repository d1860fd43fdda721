#pragma once
// What the player holds. A stack counts without what was used of it, unless it says otherwise.
#include "client.hpp"

namespace ZKUserInfo {

// How much of it can be spent. Cash is free and paid cash together, and a substitute stands for the
// two items that it may be paid with.
std::int64_t GetResourceValue(std::int64_t itemType);
bool CompareResourceValue(std::int64_t itemType, std::int64_t count);  // there is enough
bool CompareResourceValue(const ItemData& cost);
std::int64_t GetRicepotHardTicket();
std::int64_t GetRicepotHardFreeTicket();
std::int64_t GetRicePotImmediatelyFreeTicket();
Ref<InsteadConsumeScript> GetInsteadConsumeItemData(std::int64_t itemType);

// Stacks: the first one, or none
Ref<ItemData> GetItemInfo(std::int64_t itemUID);
Ref<ItemData> GetItemInfoByItemType(std::int64_t itemType);  // that isn't used up
Ref<ItemData> GetItemDataByItemType(std::int64_t itemType);  // also a used-up one
std::int64_t GetItemTotalCount(std::int64_t itemType);       // with what was used
std::int64_t GetItemUseCount(std::int64_t itemType);         // only what was used
List<Ref<ItemData>> GetProfileItems(Defines::ProfileType type);
bool HasLimitedRandomShopPass();

// Whether some unit wears it
bool IsEquipmentWearingItem(std::int64_t itemUID);
inline bool IsUnequipItemFromItemUID(std::int64_t itemUID) { return !IsEquipmentWearingItem(itemUID); }

}  // namespace ZKUserInfo
