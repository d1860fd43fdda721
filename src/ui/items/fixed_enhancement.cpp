/*
 * Picks the popup by how many stones fit: a single one goes straight to the result popup as
 * stones[0], while several are handed as a list to the selection popup. The item must exist, as it
 * is dereferenced at once.
 */
#include "ui/items/fixed_enhancement.hpp"

#include "core/managers.hpp"
#include "model/popups/equipment.hpp"
#include "state/equipment/materials.hpp"

using Define::EPOPUP_TYPE;

void OpenFixedEnhancement(const Ref<ItemData>& item) {
  auto stones = ZKUserInfo::GetItemListForFixedEnhance(*item);
  if (stones.size() == 1) {
    auto arg = New<PBEquipFixEnhanceUIResult>();
    arg->selectItemData = item;
    arg->fixEnhanceItemData = stones[0];
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipFixEnhanceResult, arg);
  } else if (!stones.empty()) {
    auto arg = New<PBEquipFixEnhanceUISelect>();
    arg->selectItemData = item;
    arg->itemList = stones;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipFixEnhanceSelect, arg);
  }
}
