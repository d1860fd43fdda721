// Recipes.
#include "bags.hpp"
#include "model/rules/rewards.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/recipes.hpp"

namespace sample {
namespace {

// Answers the requests that turn materials into items, and keeps the player's recipe bookmarks. A
// craft runs in a fixed order: the recipe is looked up, the request is checked with Need, the
// price is paid, and only then does Make draw an outcome and hand out the item. Recipes that eat a
// piece of equipment go through Material and MakeOf. A transmission gives Make a changed copy of
// its recipe, so that the new piece keeps what the old one had reached.
std::vector<Price> PricesOf(const ItemCraftScript& recipe, int times = 1) {
  auto prices = Recipes::CostOf(recipe).All();
  for (auto& price : prices) price.count *= times;
  return prices;
}
Ref<ItemCraftScript> Recipe(int craftID, Errors otherwise) {
  return Need(Tables().ItemCraft.Find(&ItemCraftScript::craftID, craftID), otherwise);
}

// What goes wrong may still be saved by a guardian of the house.
CraftResult Outcome(Visit& my, const ItemCraftScript& recipe) {
  // The three frequencies are weights that share one draw, not percentages. With 70 good, 20 great
  // and 10 fail the draw is scaled by 100: 65 is a success, 85 a great one, and 95 goes on to the
  // guardians below.
  auto good = recipe.successFrequency, great = recipe.greatSuccessFrequency;
  auto drawn = my.Luck() * double(good + great + recipe.failFrequency);
  if (drawn < double(good)) return CraftResult::Success;
  if (drawn < double(good + great)) return CraftResult::GreatSuccess;
  std::int64_t saved = 0;
  for (auto& stat : my->accountStatData) if (stat->statType == EStatType::SeaFishCraftAgain) saved += stat->totalVal;
  return saved > 0 && my.Chance(saved) ? CraftResult::SeaFishSuccess : CraftResult::fail;
}
Ref<ItemCraftResult> Make(Visit& my, const ItemCraftScript& recipe) {
  auto result = New<ItemCraftResult>();
  result->craftResult = Outcome(my, recipe);
  bool fails = result->craftResult == CraftResult::fail;
  auto item = fails ? ItemOf(recipe.failResultType, recipe.failResultCount) : ExtendedHelper::GetResultItem(recipe);
  // Only a made item takes these from the recipe, a failure item does not. The transmission relies
  // on it to pass on the growth of the old piece.
  if (!fails) item->awake = recipe.awake, item->enhance = recipe.enhance;
  // Has to come after the line above, which would overwrite the extra step. Equipment at enhance 3
  // comes out at 4; of anything else 5 pieces become 10.
  if (result->craftResult == CraftResult::GreatSuccess)
    ExtendedHelper::IsEquipItem(item) ? ++item->enhance : item->ItemCount *= 2;
  result->craftItem = item;
  // The UID goes back into the result because MakeOf and the transmission find the new piece by
  // it.
  if (auto got = my.Gain(*item)) result->craftItem->ItemUID = got->ItemUID;
  my.Count(CollectionType::ItemCollection, 1);
  my.Count(CollectionType::ItemCollection, fails ? 4 : 3);
  return result;
}

ANSWER(ItemCraft) {
  auto recipe = Recipe(ask.craftID, E_ItemCraft_NoneScript);
  // The limit counts as at least 1, so a constant of 0 still lets a single craft through.
  Need(ask.createCount >= 1 && ask.createCount <= std::max<std::int64_t>(GetConstValue(ConstDefType::CraftMaxCount), 1),
       E_ItemCraft_NoneScript);
  Need(!Recipes::NeedsEquipment(*recipe), E_ItemCraft_NoneScript);
  NeedRoom(my, {ItemOf(recipe->resultType, 1)}, ask.createCount,
           {E_ItemCraft_CheckFullInventory, E_ItemCraft_CheckFullPetJewelInventory,
            E_ItemCraft_CheckFullAgitRelicInventory});
  // Paid in one sum before the first draw: 3 crafts at 5 pieces take 15, whatever the draws bring.
  // Each craft then has a draw of its own.
  my.Pay(PricesOf(*recipe, ask.createCount), E_ItemCraft_NoneCostMaterial);
  for (int i = 0; i < ask.createCount; ++i) say.craftResult.push_back(Make(my, *recipe));
}

ANSWER(BookMarkItemCraft) {
  auto& marks = my->bookmarkData;
  auto others = CountOf(marks, &BookmarkData::bookmarkType, BookmarkType::ItemCraft);
  Need(!ask.bookMark || others < GetConstValue(ConstDefType::BookMarkItemCraftCount), E_BookMarkItemCraft_MaxCount);
  // The answer holds a copy taken before the removal below, so it can still name a mark that is
  // being taken away.
  say.bookMarkData = New<BookmarkData>(
      *my.Record(&BookmarkData::bookmarkType, BookmarkType::ItemCraft, &BookmarkData::bookmarkID, ask.craftID));
  if (!ask.bookMark)
    RemoveFirst(marks, &BookmarkData::bookmarkType, BookmarkType::ItemCraft, &BookmarkData::bookmarkID, ask.craftID);
}

// With a piece of equipment as material ---------------------------------------------------------

Ref<ItemData> Material(Visit& my, std::int64_t uid) {
  auto item = Need(my.Item(uid), E_ItemCraftEquipCondition_CheckEquipItem);
  Need(!item->lockItem, E_ItemCraftEquipCondition_MeterialLockItem);
  for (auto& unit : my->units)
    Need(!ExtendedHelper::CheckUnitEquipItem(*unit, *item), E_ItemCraftEquipCondition_CheckEquipItem);
  return item;
}
bool Fits(const ItemData& item, const ItemCraftScript& recipe) {
  auto row = DataManager::GetItemInfoScriptData(item.ItemType);
  // Awake has to match exactly, while enhance is a minimum: with a condition of 5, a piece at 7
  // fits and one at 4 does not.
  if (!row || item.awake != recipe.materialEquipAwake || item.enhance < recipe.materialEquipConditionValue2)
    return false;
  if (recipe.materialEquipConditionType == MaterialEquipConditionType::ItemType)
    return item.ItemType == recipe.materialEquipConditionValue1;
  // Here the first value is read as a rarity and no longer as an item type. A recipe tier of None
  // accepts any tier.
  return int(row->rarity) == recipe.materialEquipConditionValue1 &&
         int(ExtendedHelper::GetItemEquipType(item)) == recipe.materialEquipConditionValue3 &&
         (recipe.materialTier == ItemTier::None || row->itemTier == recipe.materialTier);
}
void MakeOf(Visit& my, const Ref<ItemData>& material, const ItemCraftScript& recipe, int unitID,
            List<Ref<ItemCraftResult>>& results) {
  my.UseUp(material);
  results.push_back(Make(my, recipe));
  // Reads the first result, so the list has to be empty when MakeOf is called. A failed craft
  // leaves no piece to assign to a unit.
  if (unitID <= 0 || results[0]->craftResult == CraftResult::fail) return;
  auto stat = my.Record(&EquipmentUnitStat::equipItemUID, results[0]->craftItem->ItemUID);
  stat->unitID = unitID;
  my.Tell(stat);
}

ANSWER(ItemCraftEquipCondition) {
  auto recipe = Recipe(ask.craftID, E_ItemCraftEquipCondition_NoneScript);
  auto material = Material(my, ask.itemUID);
  Need(!Recipes::IsTransmission(*recipe) && Recipes::NeedsEquipment(*recipe) && Fits(*material, *recipe),
       E_ItemCraftEquipCondition_MeterialEquipConditionType_NONE);
  my.Pay(PricesOf(*recipe), E_ItemCraftEquipCondition_NoneCostMaterial);
  MakeOf(my, material, *recipe, ask.selectUnitID, say.craftResult);
}
ANSWER(ItemTransmissionEquipCondition) {
  auto recipe = Recipe(ask.craftID, E_ItemTransmissionEquipCondition_NoneTransmissionItem);
  Need(Recipes::IsTransmission(*recipe), E_ItemTransmissionEquipCondition_NoneTransmissionItem);
  auto material = Material(my, ask.itemUID);
  auto from = DataManager::GetItemInfoScriptData(material->ItemType),
       to = DataManager::GetItemInfoScriptData(recipe->resultType);
  Need(from && to, E_ItemTransmissionEquipCondition_NoneItemScript);
  Need(ExtendedHelper::GetItemEquipType(material) == ExtendedHelper::GetItemEquipType(recipe->resultType) &&
           from->rarity == to->rarity && from->itemTier == to->itemTier,
       E_ItemTransmissionEquipCondition_MeterialTier);
  auto price = Need(DataManager::GetTransMissionMaterialInfo(ExtendedHelper::GetItemEquipType(material), from->rarity,
                                                             from->itemTier, material->enhance),
                    E_ItemTransmissionEquipCondition_NoneTransmissionScript);
  my.Pay(Recipes::CostOf(*price).All(), E_ItemCraftEquipCondition_NoneCostMaterial);
  my.Count(CollectionType::ItemCollection, 2);
  // A copy, because the recipe is a row of the shared tables and changing it would change it for
  // everybody.
  auto grown = New<ItemCraftScript>(*recipe);    // all that was done for the old thing stays
  grown->enhance = material->enhance;
  grown->awake = material->awake;
  // Fetched while the material is still there. It is pushed back below under the new UID, which
  // relies on UseUp having taken the entry out of the list; otherwise it would stand there twice.
  auto forged = Find(my->equipmentForgeData, &EquipmentForgeData::equipItemUID, material->ItemUID);
  MakeOf(my, material, *grown, ask.selectUnitID, say.craftResult);
  if (say.craftResult[0]->craftResult == CraftResult::fail) return;
  auto made = my.Item(say.craftResult[0]->craftItem->ItemUID);
  made->bindType = material->bindType;
  made->tradeCount = material->tradeCount;
  if (!forged) return;
  forged->equipItemUID = made->ItemUID;
  my->equipmentForgeData.push_back(forged);
  my.Tell(forged);
}

}  // namespace
}  // namespace sample
