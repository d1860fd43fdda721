/*
 * Lists the ignition weapons of a rarity and publishes the chosen one in currentItem. Fill sorts
 * them, fills the list and chooses the first. Clicks and SelectItem both go through OnItemClick to
 * Choose, which moves the selection mark and then sets currentItem. Each item's Init sets what is
 * fixed for the weapon and ends in UpdateUI, which covers what depends on the player's holdings
 * and can be repeated alone.
 */
#include "screens/equipment/ignition_inventory.hpp"

#include "model/rules/numbers.hpp"
#include "state/equipment/ignition.hpp"
#include "state/items/items.hpp"
#include "ui/items/featured_item.hpp"
#include "ui/lists/scroll_to_item.hpp"

void IgnitionItem::Init(const Ref<ItemInfoScript>& weapon, int) {
  Info = weapon;
  selectObj->SetActive(false);
  Run(Icons::LoadResourceIconAsync(ignitionImage, weapon->ItemType, Icons::Scale::Medium));
  Run(Icons::LoadIgnitionGradeBorderImage(ignitionBorderImage, int(weapon->rarity)));
  limitIcon->node().SetActive(ShowWhoWears(limitIcon, weapon->ItemType));
  UpdateUI();
}
void IgnitionItem::UpdateUI() {
  auto held = ZKUserInfo::GetItemInfoByItemType(Info->ItemType);
  infoObj->SetActive(bool(held));
  ignitionImage->material = held ? nullptr : Material::Gray();
  // Cleared before the early return below, so an item that is given an unheld weapon doesn't keep
  // the stars of the one before.
  stars_.Clear();
  // An unheld weapon counts as having no pieces here, which hides the number even if the player
  // has some.
  auto pieces = held ? ZKUserInfo::GetResourceValue(DataManager::PieceOfIgnitionWeapon(Info->ItemType)) : 0;
  ignitionPieceText->node().SetActive(pieces > 0);
  ignitionPieceText->SetText(Extension::ValueToString(pieces));
  // Everything after this line reads held, so an unheld weapon gets its fixed background and ends
  // here.
  if (!held) return void(Run(Icons::Show(ignitionBackImage, {"ui/resource/weapon", "weapon_bx_11"})));
  Run(Icons::LoadIgnitionGradeImage(ignitionBackImage, int(Info->rarity)));
  enhanceText->node().SetActive(held->enhance > 0);
  enhanceText->SetText(held->enhance);
  for (int i = 0; i < held->awake; ++i)
    Run(Icons::LoadWeaponGradeIconAsync(&stars_.Add(), int(Info->rarity), Icons::GradeSize::M));
}

void IgnitionInventoryScrollView::InitFirstItem(IgnitionItem& item) {
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
}
// Fires the event of a click instead of choosing by itself, so listeners can't tell the two apart.
// A weapon that isn't in the present list changes nothing.
void IgnitionInventoryScrollView::SelectItem(std::int64_t itemType) {
  for (auto& item : GetItem()) {
    if (item->Info->ItemType != itemType) continue;
    OnItemClick.Fire(item.get());
    SkipRefreshAni();
    return Run(ScrollToItem(View(), item->node()));
  }
}

void IgnitionInventoryUI::Awake() {
  scrollView->OnItemClick.Subscribe(this, [this](auto* item) { Choose(item); });
}
void IgnitionInventoryUI::Fill(Defines::ItemRarity rarity) {
  auto weapons = DataManager::IgnitionItemListSort(DataManager::GetIgnitionItemListByRarity(rarity));
  emptyItemImage->SetActive(weapons.empty());
  scrollView->SetItemList(weapons);
  Choose(scrollView->GetFirstItem());
}
void IgnitionInventoryUI::Choose(IgnitionItem* chosen) {
  // Without an item, the former mark and currentItem stay as they were.
  if (!chosen) return;
  // Compares the items themselves, so a single pass both sets the new mark and removes the old
  // one.
  for (auto& item : scrollView->GetItem()) item->selectObj->SetActive(item.get() == chosen);
  currentItem.Set(chosen->Info);
}
void IgnitionInventoryUI::UpdateUI() {
  for (auto& item : scrollView->GetItem()) item->UpdateUI();
}

static const Registered<IgnitionItem> item("IgnitionItem");
static const Registered<IgnitionInventoryScrollView> list("IgnitionInventoryScrollView");
static const Registered<IgnitionInventoryUI> inventory("IgnitionInventoryUI");
