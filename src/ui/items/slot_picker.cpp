/*
 * Handles taps on material slots. A filled ResourceSelect empties itself and reports null, while
 * an empty one opens a popup with the candidates and reports the pick through the same callback.
 * ResourceSelectUI wraps such a slot and adds the counts.
 */
#include "ui/items/slot_picker.hpp"

#include "model/popups/equipment.hpp"

static const Registered<ResourceSelect> resourceSelect("ResourceSelect");
static const Registered<ResourceSelectUI> resourceSelectUI("ResourceSelectUI");

using Defines::ItemRarity;

void ResourceSelect::Start() {
  node().GetOrAdd<Button>().clicked.Subscribe(this, [this] { ClickButton(); });
}
void ResourceSelect::Init(const Ref<ItemData>& item) {
  if (showIconWhenEmpty) Show(iconWhenEmpty, !item);
  EquipItemUI::Init(item);
  if (item) return;
  ShowFrame(emptyRarity_);
  if (!showEnhanceTextWhenEmpty || !enhanceObj) return;
  enhanceObj->SetActive(true);
  enhanceText->SetText(emptyEnhance_);
  // With the default of -1, or with 0, the text stays hidden although its parent object is shown.
  enhanceText->node().SetActive(emptyEnhance_ > 0);
}
void ResourceSelect::ClickButton() {
  if (info) {
    Init(Ref<ItemData>());
    if (chosen_) chosen_(nullptr, index);
    return;
  }
  // A list that was never set makes the tap do nothing; one that is set but empty shows an error.
  if (!items_.Present()) return;
  if (items_.empty()) return Managers::Popup().ShowClientError(Errors::E_Client_AccessoryFusion_MaterialAccessoryCount);
  auto arg = New<PBEquipPromoteSelect>();
  arg->index = index;
  arg->itemList = items_;
  arg->selectItem = [self = Handle<ResourceSelect>(this)](Ref<ItemData> item, int slot) {
    if (!self) return;
    if (self->chosen_) self->chosen_(item, slot);
    // The handle is tested again because the callback may have destroyed the slot.
    if (self) self->info = item;
  };
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupEquipPromoteSelect, arg);
}

void ResourceSelectUI::Init(const Ref<ItemData>& item, std::int64_t used, std::int64_t needed) {
  itemData = item;
  // Take expects needed before used, the reverse of this method's own parameters.
  Take(item ? item->ItemType : 0, needed, used);
  if (rewardUI) rewardUI->Init(item);
  UpdateUI();
}
