/*
 * Works out what recipes cost, which equipment they can use up and in which order to show them.
 * Table rows become a StepCost through the CostOf functions, and Sorted asks that cost whether the
 * player can pay. Transmission recipes take another path: the slot, rarity and tier of the
 * recipe's result select rows of a separate cost table. The lookups at the end read that table,
 * sorted by enhance, for both the cost of one item and the list of steps.
 */
#include "state/items/recipes.hpp"

#include "model/rules/item_numbers.hpp"
#include "model/rules/rewards.hpp"
#include "state/equipment/materials.hpp"
#include "state/items/item_catalogue.hpp"
#include "tables/constants.hpp"
#include "tables/sorted.hpp"

using namespace Defines;

StepCost Recipes::CostOf(const ItemCraftScript& recipe) {
  StepCost cost{.gold = recipe.costGold};
  // Each material goes through Add, so one that is listed twice, with 3 and 2, becomes a single
  // price of 5. The gold set above stays, as these additions carry none.
  for (auto& material : ExtendedHelper::GetMaterialList(recipe))
    cost.Add({.materials = {{material->ItemType, material->UsedCount}}});
  return cost;
}
StepCost Recipes::CostOf(const TransmissionMaterialScript& row) {
  StepCost cost;
  // Going through Add instead of filling the materials directly drops unused columns and merges
  // repeated types.
  cost.Add({{{row.material1Type, row.cost1Count},
             {row.material2Type, row.cost2Count},
             {row.material3Type, row.cost3Count},
             {row.material4Type, row.cost4Count}},
            row.costGold});
  return cost;
}

std::optional<StepCost> Recipes::TransmissionCost(const ItemCraftScript& recipe, const ItemData& item) {
  // The result's row supplies rarity and tier; if the item table lacks it, there is no cost to
  // look up.
  auto made = DataManager::GetItemInfoScriptData(recipe.resultType);
  auto row = made ? DataManager::GetTransMissionMaterialInfo(ExtendedHelper::GetItemEquipType(recipe.resultType),
                                                             made->rarity, made->itemTier, item.enhance)
                  : nullptr;
  if (!row) return {};
  return CostOf(*row);
}
List<Ref<TransmissionMaterialScript>> Recipes::TransmissionCosts(const ItemCraftScript& recipe) {
  auto made = DataManager::GetItemInfoScriptData(recipe.resultType);
  if (!made) return {};
  return DataManager::GetTransMissionMaterialInfoList(ExtendedHelper::GetItemEquipType(recipe.resultType),
                                                      made->rarity, made->itemTier);
}

// Gives candidates for the equipment that a recipe consumes. A transmission ignores the recipe's
// enhance and awake conditions and selects by the result's slot, rarity and tier.
List<Ref<ItemData>> Recipes::UsableEquipment(const ItemCraftScript& recipe) {
  int enhance = int(recipe.materialEquipConditionValue2), awake = recipe.materialEquipAwake;
  if (IsTransmission(recipe)) {
    auto made = DataManager::GetItemInfoScriptData(recipe.resultType);
    if (!made) return {};
    return ZKUserInfo::GetCraftTransmissionFindItemList(ExtendedHelper::GetItemEquipType(recipe.resultType),
                                                        made->rarity, made->itemTier);
  }
  // The meaning of materialEquipConditionValue1 changes with the condition: it is the item type in
  // the first case, but a further criterion beside the slot from materialEquipConditionValue3 in
  // the second.
  switch (recipe.materialEquipConditionType) {
    case MaterialEquipConditionType::ItemType:
      return ZKUserInfo::GetCraftMaterialFindItemList(recipe.materialEquipConditionValue1, enhance, awake);
    case MaterialEquipConditionType::ItemEquipType:
      return ZKUserInfo::GetCraftMaterialFindItemList(ItemEquipType(recipe.materialEquipConditionValue3),
                                                      int(recipe.materialEquipConditionValue1), enhance,
                                                      awake, recipe.materialTier);
    default: return {};
  }
}

std::vector<Ref<ItemCraftScript>> Recipes::Sorted(const List<Ref<ItemCraftScript>>& recipes) {
  // Fields are compared in the order of declaration, so payable recipes come first whatever their
  // rarity; swapping the two would mix both groups.
  struct Place {
    bool later;
    int rarity;
    auto operator<=>(const Place&) const = default;
  };
  std::vector<std::pair<Place, Ref<ItemCraftScript>>> sorted;
  for (auto& recipe : recipes) {
    // This covers gold and materials; whether the player has the equipment to use up plays no part
    // in the order.
    bool payable = CostOf(*recipe).IsPayable();
    auto row = DataManager::GetItemInfoScriptData(recipe->resultType);
    int rarity = row ? int(row->rarity) : -1;
    // Negating the rarity reverses the order within the payable group: rarities 4 and 2 give -4
    // and -2, so 4 leads. Among the others 2 comes before 4. A result without a row counts as -1,
    // which becomes 1 when payable and so falls behind the known rarities there.
    sorted.push_back({{!payable, payable ? -rarity : rarity}, recipe});
  }
  // A stable sort keeps recipes of equal place in the order in which they were passed.
  std::ranges::stable_sort(sorted, {}, [](auto& one) { return one.first; });
  std::vector<Ref<ItemCraftScript>> result;
  for (auto& [place, recipe] : sorted) result.push_back(recipe);
  return result;
}

namespace DataManager {

static TransmissionMaterials Materials(ItemEquipType slot, ItemRarity rarity, ItemTier tier, auto fits) {
  return SortedBy(&TransmissionMaterialScript::enhance, Tables().TransmissionMaterial.All([=](auto& row) {
    return row.equipType == slot && row.rarity == rarity && row.originTier == tier && fits(row.enhance);
  }));
}
Ref<TransmissionMaterialScript> GetTransMissionMaterialInfo(ItemEquipType slot, ItemRarity rarity,
                                                            ItemTier tier, std::int32_t enhance) {
  // A row covers enhance levels up to its own. With rows at 0, 5 and 10, an item at 7 gets the row
  // of 10, and one at 11 gets none.
  auto rows = Materials(slot, rarity, tier, [=](auto of) { return of >= enhance; });
  return rows.empty() ? nullptr : rows[0];
}
TransmissionMaterials GetTransMissionMaterialInfoList(ItemEquipType slot, ItemRarity rarity, ItemTier tier) {
  auto shown = GetConstValue(ConstDefType::TransmissionMaterialInfoDisplayCount);
  // The limit is inclusive: a constant of 10 still shows the row for enhance 10.
  return Materials(slot, rarity, tier, [=](auto of) { return of <= shown; });
}

}  // namespace DataManager
