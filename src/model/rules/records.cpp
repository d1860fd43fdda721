/*
 * Looks up items and units in lists of shared records, and builds the records that describe a
 * change to them. The lookups go through First, which hands back the list's own record, so a write
 * to the result shows in the list. The CreateAdd functions start a new record that carries over
 * the identifying fields, and the CreateChange functions pair such a record with its original.
 */
#include "model/rules/records.hpp"

#include "model/rules/items.hpp"

namespace ExtendedHelper {
namespace {

// Null entries are passed over, so `match` can take a plain reference. An empty list ends in the
// same empty Ref as a list without a match.
template <class T, class Match>
Ref<T> First(const List<Ref<T>>& list, Match match) {
  for (auto& record : list)
    if (record && match(*record)) return record;
  return {};
}
// Slots count from 1 and the source type decides how many are copied, so `To` must have each of
// those slots under the same number.
template <class From, class To>
void CopyEquipment(const From& from, To& to) {
  for (int slot = 1; slot <= equipFields<From>.size(); ++slot)
    *equipFields<To>.Find(to, slot) = equipFields<From>.Get(from, slot);
}

}  // namespace

Ref<ItemData> GetItemDataUID(const List<Ref<ItemData>>& items, std::int64_t itemUID) {
  return First(items, [=](auto& item) { return item.ItemUID == itemUID; });
}
Ref<ItemData> GetItemDataType(const List<Ref<ItemData>>& items, std::int64_t itemType) {
  return First(items, [=](auto& item) { return item.ItemType == itemType; });
}
Ref<ItemData> GetItemCoin(const List<Ref<ItemData>>& items, Defines::ItemCoinType coin) {
  return First(items, [=](auto& item) {
    return GetItemType(item) == Defines::ItemType::Coin && GetItemType2ID(item) == int(coin);
  });
}
Ref<UnitData> GetUnitData(const List<Ref<UnitData>>& units, std::int32_t unitID) {
  return First(units, [=](auto& unit) { return unit.UnitID == unitID; });
}
// The width of the argument picks the overload. GetItemType2ID has to give a 32-bit number, or the
// call inside would come back here without end.
Ref<UnitData> GetUnitData(const List<Ref<UnitData>>& units, std::int64_t itemType) {
  return GetUnitData(units, GetItemType2ID(itemType));
}

void RemoveItemData(List<Ref<ItemData>>& items, std::int64_t itemUID) {
  auto& all = items.Make();
  // erase needs a position, which First does not give. At most one record goes, and an unknown UID
  // leaves the list as it was.
  auto found = std::find_if(all.begin(), all.end(), [=](auto& item) { return item && item->ItemUID == itemUID; });
  if (found != all.end()) all.erase(found);
}
List<std::int64_t> GetItemsUID(const List<Ref<ItemData>>& items) {
  auto ids = List<std::int64_t>::Empty();
  for (auto& item : items) ids.push_back(item->ItemUID);
  return ids;
}

std::int64_t GetAvailableCount(const ItemData& item) { return item.ItemCount - item.UsedCount; }
// With 10 items of which 4 are used, asking for 6 passes and asking for 7 does not.
bool CheckUsedCountItem(const ItemData& item, std::int64_t usedCount) {
  return GetAvailableCount(item) >= usedCount;
}

Ref<AccountInfo> CreateAddAccountInfo(const AccountInfo& account) {
  auto add = New<AccountInfo>();
  add->AccountID = account.AccountID;
  add->UserUID = account.UserUID;
  add->Channel = account.Channel;
  add->NickName = account.NickName;
  add->RegTime = account.RegTime;
  add->LogoutTime = account.LogoutTime;
  return add;
}
Ref<ItemData> ItemOf(std::int64_t itemType, std::int64_t count) {
  auto item = New<ItemData>();
  item->ItemType = itemType;
  item->ItemCount = count;
  return item;
}
void AddItem(List<Ref<ItemData>>& items, const ItemData& item) {
  // Only the count is merged: 3 added to an entry of 5 makes it 8, and the other fields of `item`
  // are dropped. A new kind goes in as a copy, so later sums do not touch the caller's record.
  if (auto same = GetItemDataType(items, item.ItemType)) same->ItemCount += item.ItemCount;
  else items.push_back(New<ItemData>(item));
}
Ref<ItemData> CreateAddItemData(const AccountInfo& account, std::int64_t itemType) {
  auto add = New<ItemData>();
  add->AccountID = account.AccountID;
  add->ItemType = itemType;
  return add;
}
Ref<ItemData> CreateAddItemData(const ItemData& item) {
  auto add = New<ItemData>();
  add->AccountID = item.AccountID;
  add->ItemUID = item.ItemUID;
  add->ItemType = item.ItemType;
  return add;
}
Ref<UnitData> CreateAddUnitData(const UnitData& unit) {
  auto add = New<UnitData>();
  add->AccountID = unit.AccountID;
  add->UnitID = unit.UnitID;
  CopyEquipment(unit, *add);
  return add;
}

Ref<ChangeItemData> CreateChangeItemData(const Ref<ItemData>& original, const Ref<ItemData>& change) {
  // This writes into the caller's own change record, and `original` must not be null.
  if (change) {
    change->AccountID = original->AccountID;
    change->ItemUID = original->ItemUID;
  }
  auto pair = New<ChangeItemData>();
  pair->data = original;
  // Without a change both fields hold the same record, so a later write through one shows in the
  // other.
  pair->changeData = change ? change : original;
  return pair;
}
Ref<ChangeUnitData> CreateChangeUnitData(const Ref<UnitData>& original, const Ref<UnitData>& change) {
  if (change) change->AccountID = original->AccountID;
  auto pair = New<ChangeUnitData>();
  pair->data = original;
  pair->changeData = change ? change : original;
  return pair;
}

Ref<PartyUnitData> GetPartyUniData(const UnitData& unit, Defines::PartyType partyType, std::int32_t partyIndex) {
  auto copy = New<PartyUnitData>();
  copy->partyType = partyType;
  copy->partyIndex = partyIndex;
  copy->AccountID = unit.AccountID;
  copy->UnitID = unit.UnitID;
  copy->awake = unit.awake;
  copy->overcome = unit.overcome;
  CopyEquipment(unit, *copy);
  return copy;
}

}  // namespace ExtendedHelper
