/*
 * Fills a row that names one source of an item and, when its button is pressed, takes the player
 * there. Init stores the source and subscribes the button; Move then asks Go to open the
 * destination. Go chooses it by the drop type of the stored source, so Init has to come before a
 * press. Its result decides whether Move closes the two tooltip popups.
 */
#include "ui/items/item_farming_ui.hpp"

#include "core/missions.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/items.hpp"
#include "model/popups/pets.hpp"
#include "state/content_open.hpp"
#include "state/items/item_drops.hpp"
#include "ui/items/shortcuts.hpp"

using Define::EPOPUP_TYPE, Define::EItemDropType;

static const Registered<ItemFarmingUI> registered("ItemFarmingUI");

namespace {

bool Open(EPOPUP_TYPE type, Ref<PopupArg> arg) {
  Managers::Popup().ShowPopupBox(type, std::move(arg));
  return true;
}
bool Dismantle(Defines::EquipItemScrollView_EEQUIP_ITEM_FILTER shown) {
  auto bag = New<PBEquipInfo>();
  bag->decompfilter = shown;
  return Open(EPOPUP_TYPE::PopupEquipInfo, bag);
}
bool ReleasePets() {
  if (!ZKUserInfo::EnterContent(Defines::ContentsOpenType::Pet)) return false;
  // While the pet popup is active no second one is opened, and the false that results keeps the
  // tooltips open.
  return !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupPetInfo) &&
         Open(EPOPUP_TYPE::PopupPetInfo, New<PBPetInfo>());
}

}  // namespace

void ItemFarmingUI::Init(const Ref<ItemDropInfo>& source, bool activeBtn) {
  constexpr float Margin = 6;
  info_ = source;
  name->SetText(DataManager::GetFarmingName(*source));
  // The width is measured from the text, so the name must be set first; a text that prefers 120
  // gets 126.
  if (auto* layout = node().Get<LayoutElement>()) layout->preferredWidth = name->text()->PreferredWidth() + Margin;
  if (activeBtn) moveBtn->clicked.Subscribe(this, [this] { Move(); });
}

void ItemFarmingUI::Move() {
  if (!ItemShortcuts::PrologueCleared() || !Go()) return;
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupToolTipTouchOff);
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupDetailToolTipCommon);
}

bool ItemFarmingUI::Go() {
  using enum EItemDropType;
  using enum Defines::EquipItemScrollView_EEQUIP_ITEM_FILTER;
  switch (info_->dropType) {
    case ITEM_CRAFT:
      if (!ItemShortcuts::CraftOpen()) return false;
      ItemShortcuts::Craft(info_->itemType, actionContainor);
      return true;
    // False although the shortcut was requested, so Move does not close the tooltips itself here.
    case AGIT_EXPEDITION: Managers::Mission().MissionShortcut(Defines::ShortCut::AgitScene, -1); return false;
    case EQUIP_DECOMP:
    case EQUIP_DECOMP_RAND: return Dismantle(EQUIP);
    case ACCESSORY_DECOMP:
    case ACCESSORY_DECOMP_RAND: return Dismantle(ACCESSORY);
    case INGNITION_DECOMP:
    case INGNITION_DECOMP_RAND: return Dismantle(IGNITIONWEAPON);
    case SHOP: return ItemShortcuts::Shop(info_->itemType, info_->arg1);
    case PET_DECOMP: return ReleasePets();
    default: {
      // Drop types without a case of their own open the list of places only if IsDropType accepts
      // them; for others nothing opens.
      if (!DataManager::IsDropType(*info_)) return false;
      auto places = New<PBItemWhereToGet>();
      places->itemType = info_->itemType;
      return Open(EPOPUP_TYPE::PopupItemWhereToGet, places);
    }
  }
}
