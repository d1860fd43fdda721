/*
 * Counts the player's items by kind, gives the limit for each bag, and warns when a bag has no
 * room for one more. The counts walk the whole item list on each call.
 */
#include "state/items/capacity.hpp"

#include "core/notices.hpp"
#include "model/rules/items.hpp"
#include "state/units/stats.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using Defines::ConstDefType, Defines::ItemType;

namespace {
// Adds 0 or 1 per entry, so a stack counts once whatever its size.
template <class Match>
std::int64_t CountItems(Match&& match) {
  std::int64_t count = 0;
  for (auto& item : ZKUserInfo::my.Items) count += match(item->ItemType);
  return count;
}
std::int64_t CountItems(ItemType kind) {
  return CountItems([=](std::int64_t item) { return ExtendedHelper::GetItemType(item) == kind; });
}
}  // namespace

namespace ZKUserInfo {

std::int64_t CurEquipItemCount() {
  return CountItems([](std::int64_t item) { return ExtendedHelper::GetEquipCountItemType(item); });
}
std::int64_t GetMaxInventory() {
  // The account's stats can raise this limit; the other two are plain constants.
  return DataManager::GetConstValue(ConstDefType::MaxInventory) +
         GetAccountStatSumTotalValue(Defines::EStatType::AddMaxInventory);
}
std::int64_t CurJewelItemCount() { return CountItems(ItemType::PetJewel); }
std::int64_t GetMaxJewelInventory() { return DataManager::GetConstValue(ConstDefType::MaxJewelInventory); }
std::int64_t CurAgitRelicItemCount() { return CountItems(ItemType::AgitRelic); }
std::int64_t GetMaxAgitRelicInventory() { return DataManager::GetConstValue(ConstDefType::MaxAgitRelicInventory); }

static constexpr int EquipmentBagFull = 41447, JewelBagFull = 42256, BothBagsFull = 42253;
bool HasRoomForEquipment() {
  bool full = CheckInventoryIsFull(1);
  if (full) ShowPush(EquipmentBagFull);
  return !full;
}
bool HasRoomForEquipmentAndJewels() {
  // With room for jewels, the equipment check alone decides and shows its own notice.
  if (!CheckJewelInventoryIsFull(1)) return HasRoomForEquipment();
  // One notice covers both bags, so the player never gets two at once.
  ShowPush(CheckInventoryIsFull(1) ? BothBagsFull : JewelBagFull);
  return false;
}

}  // namespace ZKUserInfo
