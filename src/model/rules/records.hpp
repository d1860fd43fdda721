#pragma once
// Finding items and units in the player's lists, and the records that tell what changed on them.
#include "model/rules/item_numbers.hpp"

namespace ExtendedHelper {

// The first match itself, not a copy; none when there is none
Ref<ItemData> GetItemDataUID(const List<Ref<ItemData>>& items, std::int64_t itemUID);
Ref<ItemData> GetItemDataType(const List<Ref<ItemData>>& items, std::int64_t itemType);
Ref<ItemData> GetItemCoin(const List<Ref<ItemData>>& items, Defines::ItemCoinType coin);
Ref<UnitData> GetUnitData(const List<Ref<UnitData>>& units, std::int32_t unitID);
// The same, by the item number that stands for the unit.
Ref<UnitData> GetUnitData(const List<Ref<UnitData>>& units, std::int64_t itemType);

void RemoveItemData(List<Ref<ItemData>>& items, std::int64_t itemUID);
List<std::int64_t> GetItemsUID(const List<Ref<ItemData>>& items);

std::int64_t GetAvailableCount(const ItemData& item);  // without the uses that were made
bool CheckUsedCountItem(const ItemData& item, std::int64_t usedCount);

// So many of an item, as a price or a reward; it is nobody's yet.
Ref<ItemData> ItemOf(std::int64_t itemType, std::int64_t count);
// One entry for each kind, with all of its count.
void AddItem(List<Ref<ItemData>>& items, const ItemData& item);

// Changes start from a record that names its original and counts nothing
Ref<AccountInfo> CreateAddAccountInfo(const AccountInfo& account);
Ref<ItemData> CreateAddItemData(const AccountInfo& account, std::int64_t itemType);
Ref<ItemData> CreateAddItemData(const ItemData& item);
Ref<UnitData> CreateAddUnitData(const UnitData& unit);

// Before and after. A change that is present takes over who it belongs to; without one the original stands
// for both.
Ref<ChangeItemData> CreateChangeItemData(const Ref<ItemData>& original, const Ref<ItemData>& change);
Ref<ChangeUnitData> CreateChangeUnitData(const Ref<UnitData>& original, const Ref<UnitData>& change);

Ref<PartyUnitData> GetPartyUniData(const UnitData& unit, Defines::PartyType partyType, std::int32_t partyIndex);

}  // namespace ExtendedHelper
