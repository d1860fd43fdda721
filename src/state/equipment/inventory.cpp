/*
 * Sorts the player's equipment into worn and unworn, and offers to take some apart when the bag is
 * full. The lists all start from the items that count towards the bag and then split on whether
 * the item is worn. The slot checks go the other way, from the units to the item UIDs in their
 * slots.
 */
#include "state/equipment/inventory.hpp"

#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/items.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"

using namespace Defines;

constexpr int BagFull = 28174, TidyUp = 847;

namespace ZKUserInfo {

static bool TakesRoom(const ItemData& item) { return ExtendedHelper::GetEquipCountItemType(item); }
static bool Worn(const ItemData& item) { return IsEquipmentWearingItem(item.ItemUID); }

// The coroutine waits here for the player's answer, and anything but Yes ends it without opening
// the next popup.
Task<> OfferDecomposition() {
  auto question = New<PBYesNo>();
  question->strDesc = Managers::String().GetString(BagFull);
  question->strYesBtn = TidyUp;
  if (co_await Ask(question) != Answer::Yes) co_return;
  auto arg = New<PBEquipInfo>();
  arg->uiType = PopupEquipInfo_EEQUIP_UI_TYPE::DECOMPOSITION;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupEquipInfo, arg);
}
// Returns true as soon as the question is started, without waiting for the answer, so true means
// there is no room even if the player then agrees to tidy up.
bool CheckInventoryAndMoveDecomposition(std::int64_t inputItemCount) {
  if (!CheckInventoryIsFull(inputItemCount)) return false;
  Start(OfferDecomposition());
  return true;
}

// Equipment -------------------------------------------------------------------------------------

List<Ref<ItemData>> GetEquipItemList() { return FindAll(my.Items, TakesRoom); }
List<Ref<ItemData>> GetUnequipedItemList() { return FindAll(GetEquipItemList(), std::not_fn(Worn)); }
List<Ref<ItemData>> GetEquipedItemList() { return FindAll(GetEquipItemList(), Worn); }
bool CheckUnequipedItemInInventory() { return !GetUnequipedItemList().empty(); }

bool IsCheckEquipedItem(ItemEquipType slot) {
  return Has(my.Units, [=](auto& unit) { return ExtendedHelper::GetEquipItemUID(unit, slot) > 0; });
}
// Hands the UID in each unit's slot to the overload below, where an empty slot's 0 counts as no
// match.
bool IsCheckEquipedItemAndRarity(ItemEquipType slot, ItemRarity rarity) {
  return Has(my.Units, [=](auto& unit) {
    return IsCheckEquipedItemAndRarity(ExtendedHelper::GetEquipItemUID(unit, slot), rarity);
  });
}
// Looks only at the item's rarity and doesn't check that somebody wears it.
bool IsCheckEquipedItemAndRarity(std::int64_t itemUID, ItemRarity rarity) {
  auto item = itemUID ? GetItemInfo(itemUID) : nullptr;
  return item && DataManager::GetItemRarityEnum(item->ItemType) == rarity;
}

}  // namespace ZKUserInfo
