/*
 * Fills equipment cells and lets the player put an item into a slot or take it out. A tap on a
 * filled slot empties it, and one on an empty slot opens a popup with the items set beforehand;
 * either way the callback learns the result. The outer widget wraps such a slot and adds the
 * counts of what is held and what is used.
 */
#include "ui/widgets/slot_picker.hpp"

#include "model/popups/equipment.hpp"
#include "model/rules/items.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"

static const Registered<EquipItemUI> equipItemUI("EquipItemUI");
static const Registered<ResourceSelect> resourceSelect("ResourceSelect");
static const Registered<ResourceSelectUI> resourceSelectUI("ResourceSelectUI");

using Defines::ItemRarity;

void EquipItemUI::Init(const Ref<ItemData>& item) {
  info = item;
  // Counted up even for an empty cell, so that a picture still loading for the earlier item finds
  // another number and stays hidden.
  ++turn_;
  Reset();
  if (item) Run(UpdateUI());
  else ShowFrame(ItemRarity::Normal);
}
void EquipItemUI::Reset() {
  Show(enhanceObj, false);
  Show(acceImageObj, false);
  if (iconImage) iconImage->node().SetActive(false);
}
void EquipItemUI::ShowFrame(ItemRarity rarity) {
  // The picture's number is one less than the rarity and at most 5: a rarity of 3 takes 2, one of
  // 8 takes 5.
  if (rarityImage) Run(Icons::Show(rarityImage, Icons::Named("ui/resource/weapon", "weapon_gradebx_{}", std::min(5, int(rarity) - 1)), Icons::IfMissing::Keep));
}
Task<> EquipItemUI::UpdateUI() {
  // Remembered before the wait and compared after it, because Init may have run again meanwhile.
  int turn = turn_;
  ShowFrame(DataManager::GetItemRarityEnum(info->ItemType));
  Show(enhanceObj, info->enhance > 0);
  if (enhanceText) enhanceText->SetText(info->enhance);
  if (!iconImage) co_return;
  co_await Icons::LoadResourceIconAsync(iconImage, info->ItemType, Icons::Scale::Medium);
  if (turn == turn_ && iconImage) iconImage->node().SetActive(true);
}

void ResourceSelect::Start() {
  node().GetOrAdd<Button>().clicked.Subscribe(this, [this] { ClickButton(); });
}
void ResourceSelect::Init(const Ref<ItemData>& item) {
  if (showIconWhenEmpty) Show(iconWhenEmpty, !item);
  EquipItemUI::Init(item);
  if (item) return;
  // Comes after the base Init, which asks for the Normal frame when there is no item.
  ShowFrame(emptyRarity_);
  if (!showEnhanceTextWhenEmpty || !enhanceObj) return;
  enhanceObj->SetActive(true);
  enhanceText->SetText(emptyEnhance_);
  // The starting value of -1, like 0, leaves the text hidden.
  enhanceText->node().SetActive(emptyEnhance_ > 0);
}
void ResourceSelect::ClickButton() {
  if (info) {
    Init(Ref<ItemData>());
    if (chosen_) chosen_(nullptr, index);
    return;
  }
  // Without a list a tap does nothing, while an empty list brings an error message.
  if (!items_.Present()) return;
  if (items_.empty()) return Managers::Popup().ShowClientError(Errors::E_Client_AccessoryFusion_MaterialAccessoryCount);
  auto arg = New<PBEquipPromoteSelect>();
  arg->index = index;
  arg->itemList = items_;
  // The popup may outlast the slot, so it holds a handle. That is asked again after the callback,
  // which may itself remove the slot.
  arg->selectItem = [self = Handle<ResourceSelect>(this)](Ref<ItemData> item, int slot) {
    if (!self) return;
    if (self->chosen_) self->chosen_(item, slot);
    // Set last, so the picked item stands whatever the callback did to the slot; nothing is drawn
    // here.
    if (self) self->info = item;
  };
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupEquipPromoteSelect, arg);
}

void ResourceSelectUI::Init(const Ref<ItemData>& item, std::int64_t used, std::int64_t needed) {
  if (clearBtn) clearBtn->node().SetActive(changeHaveCount);
  itemData = item;
  auto itemType = item ? item->ItemType : 0;
  // Where there is a central text, it takes the place of the other one.
  if (centerUseCountTxt) {
    centerUseCountTxt->node().SetActive(true);
    useCountTxt->node().SetActive(false);
  }
  maxCount = needed;
  HaveCount = ZKUserInfo::GetResourceValue(itemType);
  UseCount = std::max<std::int64_t>(used, 0);
  if (iconImage) iconImage->Init(itemType);
  if (rewardUI) rewardUI->Init(item);
  UpdateUI();
}
void ResourceSelectUI::UpdateUI() {
  constexpr Color calm{0x95 / 255.f, 0x90 / 255.f, 0x81 / 255.f, 1}, bright{0xD9 / 255.f, 0xE7 / 255.f, 1, 1};
  // When the player chooses the amount, anything above 0 lights the slot: holding 10 and using 3
  // shows 3 and 7 left. Otherwise the need must be met: 3 used of 5 needed stays calm and shows 5
  // and 10.
  bool filled = changeHaveCount ? UseCount != 0 : UseCount >= maxCount;
  useCountTxt->node().SetActive(!centerUseCountTxt && UseCount != 0);
  if (changeHaveCount && clearBtn) clearBtn->node().SetActive(UseCount != 0);
  useCountBack->color = filled ? bright : calm;
  for (auto* text : {&useCountTxt, &centerUseCountTxt}) if (*text) (*text)->SetText(changeHaveCount ? UseCount : maxCount);
  curCountTxt->SetText(changeHaveCount ? HaveCount - UseCount : HaveCount);
}
void ResourceSelectUI::UpdateRarityImage(const ItemInfoScript& item) {
  Run(Icons::Show(rarityImage, Icons::Named("ui/resource/weapon", "weapon_gradebx_{}", std::min(5, int(item.rarity) - 1))));
}
