/*
 * Draws the cells of a pet list and lets a screen update, mark or select them by item type or pet
 * ID. Each cell keeps its item row from Init(), and UpdateUI() reads the player's state anew, so a
 * change of that state shows only after one of the update calls. Touches and SelectItem() both
 * reach the screen through OnItemClick.
 */
#include "ui/pets/pet_inventory.hpp"

#include "model/rules/item_numbers.hpp"
#include "state/clock.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/pets/pets.hpp"
#include "ui/lists/scroll_to_item.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;

static const Registered<PetInventoryScrollViewItem> item("PetInventoryScrollViewItem");
static const Registered<PetInventoryScrollView> list("PetInventoryScrollView");

static int PetOf(const ItemInfoScript& row) { return int(ExtendedHelper::GetItemType3ID(row.ItemType)); }
static Ref<PetInfoScript> PetRow(const ItemInfoScript& row) {
  return Tables().PetInfo.Find(&PetInfoScript::petID, PetOf(row));
}

std::vector<Ref<ItemInfoScript>> DataManager::GetPetRows() {
  auto rows = GetpetItemList();
  // Sorts by stat group, then by rarity within it. An item without a pet row gets INT_MAX and so
  // goes behind the known groups, and a stable sort leaves equals in the order of the catalogue.
  std::ranges::stable_sort(rows, {}, [](auto& row) {
    auto pet = PetRow(*row);
    return std::pair(pet ? pet->statGroup : INT_MAX, int(row->rarity));
  });
  return rows;
}

// A pet -----------------------------------------------------------------------------------------

void PetInventoryScrollViewItem::Init(const Ref<ItemInfoScript>& info, int) {
  Info = info;
  PetInfo = PetRow(*info);
  // A count forced for the row shown before must not pass to this one, so it is cleared before
  // UpdateUI() draws the number.
  forceValue = 0;
  equipObj->SetActive(false);
  DeSelect();
  Run(Icons::LoadResourceIconAsync(petImage, info->ItemType, Icons::Scale::Medium));
  UpdateUI();
}
void PetInventoryScrollViewItem::UpdateUI(bool isFusionResult) {
  itemData = ZKUserInfo::GetItemDataByItemType(Info->ItemType);
  haveCount = itemData ? ZKUserInfo::GetResourceValue(Info->ItemType) : 0;
  petImage->material = itemData ? nullptr : Material::Gray();
  // The effect lasts only until the next UpdateUI() without the flag, which switches it off again.
  if (fusionEffect) fusionEffect->SetActive(itemData && isFusionResult);
  bool liked = itemData && itemData->enhance > 0;
  if (affectionLevelObj) affectionLevelObj->SetActive(liked);
  if (affectionLevelText && liked) affectionLevelText->SetText(itemData->enhance);
  ShowCount();
  auto jewels = itemData ? ZKUserInfo::GetPetEquipJewelData(PetOf(*Info)) : nullptr;
  ShowJewels(jewels);
  // The boost is compared with the server's time only here. One that runs out meanwhile keeps its
  // mark until the next update.
  if (boostObj) boostObj->SetActive(jewels && jewels->boostTime > ZKUserInfo::GetTime(Define::TimeType::ServerUTC));
  if (itemData) Run(Icons::LoadIgnitionGradeImage(backImage, int(Info->rarity)));
  else Run(Icons::Show(backImage, {"ui/resource/weapon", "weapon_bx_11"}));
  Run(Icons::LoadIgnitionGradeBorderImage(petBorderImage, int(Info->rarity)));
}
void PetInventoryScrollViewItem::ShowCount() {
  // A material slot comes first, then the forced count, then the owned one. With 5 owned and 2
  // forced the cell shows 2, or 5 if availiableForceCount is off, and 1 in a material slot. A pet
  // that isn't owned shows no number whatever is forced.
  bool forced = forceValue > 0 && availiableForceCount && !bMaterialView;
  auto count = bMaterialView ? 1 : forced ? forceValue : haveCount;
  pieceCountText->node().SetActive(itemData && count > 0);
  pieceCountText->SetText(count);
}
void PetInventoryScrollViewItem::ShowJewels(const Ref<PetEquipJewelData>& jewels) {
  ShowJewel(heroJewel, jewels ? jewels->heroSlot : 0);
  ShowJewel(legendJewel, jewels ? jewels->legendSlot : 0);
}
void PetInventoryScrollViewItem::ShowJewel(const Link<Image>& mark, std::int64_t jewelUID) {
  if (!mark) return;
  // A UID of 0 is an empty socket. That, an unknown jewel and a rarity outside Normal to Legend
  // all hide the mark, so a colour is only asked for within that range.
  auto jewel = jewelUID ? ZKUserInfo::GetItemInfo(jewelUID) : nullptr;
  auto row = jewel ? DataManager::GetItemInfoScriptData(jewel->ItemType) : nullptr;
  bool known = row && row->rarity >= ItemRarity::Normal && row->rarity <= ItemRarity::Legend;
  mark->node().SetActive(known);
  if (known) mark->color = GameTexts::GetEquipItemRarityToStringColor(int(row->rarity));
}

// The list --------------------------------------------------------------------------------------

void PetInventoryScrollView::InitFirstItem(PetInventoryScrollViewItem& item) {
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
}
void PetInventoryScrollView::UpdateAllItem() {
  for (auto& item : GetItem()) item->UpdateUI();
}
void PetInventoryScrollView::UpdateItem(std::int64_t itemType, bool isFusionResult) {
  for (auto& item : GetItem())
    if (item->Info->ItemType == itemType) item->UpdateUI(isFusionResult);
}
void PetInventoryScrollView::UpdateEquipItem(int petID) {
  // Every cell is set, not just the match, so the mark of the pet equipped before goes away in the
  // same pass.
  for (auto& item : GetItem()) item->equipObj->SetActive(PetOf(*item->Info) == petID);
}
void PetInventoryScrollView::SelectItem(std::int64_t itemType) {
  for (auto& item : GetItem()) {
    if (item->Info->ItemType != itemType) continue;
    // Listeners are called before the scrolling starts. If no cell has this type, nothing is
    // fired.
    OnItemClick.Fire(item.get());
    SkipRefreshAni();
    Run(ScrollToItem(View(), item->node()));
  }
}
void PetInventoryScrollView::SetValueForPieceCount(const std::vector<std::pair<std::int64_t, int>>& counts) {
  // For each pair only the first cell of that type takes the count, and types that aren't in the
  // list are passed over.
  for (auto& [itemType, count] : counts)
    for (auto& item : GetItem())
      if (item->Info->ItemType == itemType) {
        item->forceValue = count;
        if (count > 0) item->UpdateUI();
        break;
      }
}
