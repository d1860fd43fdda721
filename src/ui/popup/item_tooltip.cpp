/*
 * Picks the popup that serves as an item's tooltip and opens it for the touched node. Open goes
 * from the special kinds down to the general one, filling the record that each popup expects, and
 * hands back the id of what it opened. ShowToolTip keeps that id in the toucher's own variable,
 * which is how the next call knows what to close.
 */
#include "ui/popup/item_tooltip.hpp"

#include "engine/ui/canvas.hpp"
#include "model/popups/common.hpp"
#include "model/popups/house.hpp"
#include "model/popups/pets.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"

using Define::EPOPUP_TYPE, Define::ETOOLTIP_TYPE, Defines::ItemType;

static int Open(const TooltipItem& item, Vec2 at) {
  auto& popups = Managers::Popup();
  auto kind = ExtendedHelper::GetItemType(item.itemType);
  if (kind == ItemType::Equipment) {
    auto arg = New<PBDetailToolTipCommon>();
    arg->itemType = item.itemType;
    arg->itemUID = item.itemUID;
    arg->awake = item.awake;
    arg->enhance = item.enhance;
    return popups.ShowPopupBox(EPOPUP_TYPE::PopupDetailToolTipCommon, arg);
  }
  // While the finger is down, a citizen skips this popup and gets the touch-off one at the end,
  // like an ordinary item.
  if (kind == ItemType::Citizen && !item.whilePressed) {
    auto arg = New<PBAgitCitizenToolTip>();
    arg->itemData = New<ItemData>();
    arg->itemData->ItemType = item.itemType;
    return popups.ShowPopupBox(EPOPUP_TYPE::PopupAgitCitizenToolTip, arg);
  }
  // The table is searched here for pets alone. Any other kind gives null and goes on below.
  if (auto row = kind == ItemType::Pet ? DataManager::GetItemInfoScriptData(item.itemType) : nullptr) {
    auto arg = New<PBPetEquipInfo>();
    arg->itemInfo = row;
    return popups.ShowPopupBox(EPOPUP_TYPE::PopupPetEquipInfo, arg, !item.whilePressed);
  }
  if (!DataManager::GetItemInfoScriptData(item.itemType)) return -1;  // a monster, say, that nobody can own
  auto arg = New<PBToolTipTouchOff>();
  arg->position = {at.x, at.y, 0};
  arg->activeDropBtn = item.activeDropBtn;
  arg->actionContainor = item.actionContainor;
  // The jewel's own tooltip needs a piece that the player holds. One known by its type alone gets
  // the common tooltip.
  if (kind == ItemType::PetJewel && item.itemUID > 0 && ZKUserInfo::GetItemInfo(item.itemUID)) {
    arg->type = ETOOLTIP_TYPE::PopupPetJewelTooltip;
    arg->itemUID = item.itemUID;
  } else {
    arg->type = ETOOLTIP_TYPE::PopupToolTipCommon;
    arg->itemType = item.itemType;
  }
  return popups.ShowPopupBox(EPOPUP_TYPE::PopupToolTipTouchOff, arg, false);
}

void ShowToolTip(const Node& touched, int& tooltip, const TooltipItem& item) {
  auto* canvas = touched.GetInParents<Canvas>();
  if (!canvas) return;
  // Closing comes first because the next line overwrites the id, and the old popup could then no
  // longer be closed through it.
  Managers::Popup().ClosePopupBox(tooltip);
  tooltip = Open(item, canvas->Root().ToScreen(touched.WorldPosition()));
}
