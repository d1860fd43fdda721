/*
 * Draws citizens as list cells and fills a list with those who aren't placed in the house. A
 * citizen the player lacks is grey on a plain back; one who is held gets a back by rarity, the
 * number of pieces and a star for each awakening. UpdateScrollView reads the rarity tab at the
 * time of the call, so it has to be called again after a change of tab or arrangement.
 */
#include "screens/house/citizens.hpp"

#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/house/agit.hpp"
#include "state/house/citizens.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"

using Defines::ItemType;

void AgitCitizenItem::Start() {
  if (auto* button = node().Get<Button>()) button->clicked.Subscribe(this, [this] { clicked.Fire(); });
}
void AgitCitizenItem::Init(const Ref<ItemData>& info, int) {
  Info = info;
  selectObj->SetActive(false);
  UpdateUI();
}
void AgitCitizenItem::UpdateUI() {
  auto row = DataManager::GetItemInfoScriptData(Info->ItemType);
  if (!row) return;
  auto held = ZKUserInfo::GetItemInfoByItemType(Info->ItemType);
  Run(Icons::LoadResourceIconAsync(ignitionImage.get(), Info->ItemType, Icons::Scale::Medium));
  ignitionImage->material = held ? nullptr : Material::Gray();
  infoObj->SetActive(bool(held));
  // Stars from an earlier fill go before the early return below, or a citizen who isn't held would
  // keep them.
  stars_.Clear();
  if (!held) {
    Run(Icons::Show(ignitionBackImage.get(), Icons::Named("ui/resource/weapon", "weapon_bx_{}", 11)));
    return;
  }
  Run(Icons::LoadGradebxImage(ignitionBackImage.get(), int(row->rarity)));
  auto pieces = ZKUserInfo::GetResourceValue(ExtendedHelper::GetItemTypeNum(
      ItemType::CitizenPiece, 0, ExtendedHelper::GetItemType3ID(Info->ItemType)));
  ignitionPieceText->node().SetActive(pieces > 0);
  ignitionPieceText->SetText(pieces);
  for (int i = 0; i < held->awake; ++i)
    Run(Icons::LoadWeaponGradeIconAsync(&stars_.Add(), int(row->rarity), Icons::GradeSize::M));
}

void AgitCitizenInventoryUI::SetCurCitizen(int citizenID) {
  currentCitizenID = citizenID;
  releaseBtn->node().SetActive(citizenID >= 1);
}
void AgitCitizenInventoryUI::UpdateScrollView() {
  auto free = FindAll(ZKUserInfo::GetAgitCitizenItemByRarity(rarityTabs->currentTabRarity), [](auto& citizen) {
    return !Has(ZKUserInfo::my.agitData->agitArrangements, &AgitArrangement::objectUID, citizen.ItemType);
  });
  // The rarity is negated to turn the order round: 2 and 5 become -2 and -5, so 5 comes first.
  scrollView->SetItemList(SortedByKey(
      free, [](auto& citizen) { return -int(DataManager::GetItemRarityEnum(citizen.ItemType)); }));
}

static const Registered<AgitCitizenItem> item("AgitCitizenItem");
static const Registered<AgitCitizenInventoryScrollView> list("AgitCitizenInventoryScrollView");
static const Registered<AgitCitizenInventoryUI> inventory("AgitCitizenInventoryUI");
