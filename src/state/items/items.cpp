/*
 * Answers what the player holds by searching and summing the stacks in my.Items. GetResourceValue
 * is the centre for spending: it picks the way of counting by the item's category, and the
 * comparisons and ticket getters go through it. It may call itself once more for the two items
 * behind a substitute. The remaining getters look at the stacks directly, so the rules for cash,
 * substitutes and the boss ticket don't apply to them.
 */
#include "state/items/items.hpp"

#include "model/lists.hpp"
#include "model/rules/records.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using ExtendedHelper::GetAvailableCount;
using ExtendedHelper::GetItemType;
using Extension::ToID;

namespace ZKUserInfo {

static constexpr std::int64_t otherBossScoreTicket = 15'023'000;  // not an item: it is counted by its mode

// Several stacks may share a type, so it adds them up; a type without a stack gives 0.
static std::int64_t Available(std::int64_t itemType) {
  std::int64_t sum = 0;
  for (auto& item : my.Items)
    if (item->ItemType == itemType) sum += GetAvailableCount(*item);
  return sum;
}

std::int64_t GetResourceValue(std::int64_t itemType) {
  auto category = GetItemType(itemType);
  if (category == ItemType::Cash)
    return Available(ToID(ItemCashType::EventCash)) + Available(ToID(ItemCashType::Cash));
  // A substitute without a row in the table falls through and is counted by its own stacks.
  if (category == ItemType::InsteadConsume)
    if (auto substitute = GetInsteadConsumeItemData(itemType)) {
      auto costs = {substitute->consumeItemType1, substitute->consumeItemType2};
      std::int64_t sum = 0;
      for (auto cost : costs) {
        // This also ends the recursion: rows that name each other, or themselves, would otherwise
        // never finish. The whole result is 0 then, even if the first item had already added
        // something.
        if (GetItemType(cost) == ItemType::InsteadConsume) return 0;  // a substitute for substitutes
        sum += GetResourceValue(cost);
      }
      // With 30 of the first item and 12 of the second, the substitute is worth 42.
      return sum;
    }
  if (itemType == otherBossScoreTicket) return my.otherBossScoreInfo->GetRemainTicketCount();
  return Available(itemType);
}
bool CompareResourceValue(std::int64_t itemType, std::int64_t count) {
  return GetResourceValue(itemType) >= count;
}
bool CompareResourceValue(const ItemData& cost) {
  return CompareResourceValue(cost.ItemType, cost.ItemCount);
}

std::int64_t GetRicepotHardFreeTicket() { return GetResourceValue(ToID(ItemTicketType::RicePotHardFree)); }
// Free tickets are included, so 2 ordinary and 1 free ticket give 3; don't add
// GetRicepotHardFreeTicket to it again.
std::int64_t GetRicepotHardTicket() {
  return GetResourceValue(ToID(ItemTicketType::RicePotHard)) + GetRicepotHardFreeTicket();
}
std::int64_t GetRicePotImmediatelyFreeTicket() {
  return GetResourceValue(ToID(ItemTicketType::RicePotImmediatelyFreeTicket));
}
Ref<InsteadConsumeScript> GetInsteadConsumeItemData(std::int64_t itemType) {
  return Tables().InsteadConsume.Find([&](auto& row) { return row.itemType == itemType; });
}

Ref<ItemData> GetItemInfo(std::int64_t itemUID) { return Find(my.Items, &ItemData::ItemUID, itemUID); }
// Passes over used-up stacks, so a later stack is found when the first has nothing left.
Ref<ItemData> GetItemInfoByItemType(std::int64_t itemType) {
  return Find(my.Items, &ItemData::ItemType, itemType,
              [](auto& item) { return GetAvailableCount(item) > 0; });
}
Ref<ItemData> GetItemDataByItemType(std::int64_t itemType) {
  return Find(my.Items, &ItemData::ItemType, itemType);
}
std::int64_t GetItemTotalCount(std::int64_t itemType) {
  return SumOf(&ItemData::ItemCount, my.Items, &ItemData::ItemType, itemType);
}
std::int64_t GetItemUseCount(std::int64_t itemType) {
  return SumOf(&ItemData::UsedCount, my.Items, &ItemData::ItemType, itemType);
}
List<Ref<ItemData>> GetProfileItems(ProfileType type) {
  // The division drops the last three digits, so types 12345001 and 12345678 both belong to group
  // 12345.
  return FindAll(my.Items, [&](auto& item) { return item.ItemType / 1000 == ToID(type) / 1000; });
}
bool HasLimitedRandomShopPass() {
  return Has(my.Items, [](auto& item) {
    return GetItemType(item) == ItemType::LimitedRandomShopPass && GetAvailableCount(item) > 0;
  });
}

bool IsEquipmentWearingItem(std::int64_t itemUID) {
  return Has(my.itemEquipInfo, &ItemEquipInfo::itemUID, itemUID);
}

}  // namespace ZKUserInfo
