#pragma once
// Recipes: what one costs and which of the player's equipment it can use up.
#include "state/items/level_plan.hpp"

namespace Recipes {

inline bool IsTransmission(const ItemCraftScript& recipe) {
  return recipe.craftViewType == Defines::CraftType::Transmission;
}
inline bool NeedsEquipment(const ItemCraftScript& recipe) {
  return IsTransmission(recipe) || recipe.materialEquipConditionType != Defines::MaterialEquipConditionType::None;
}

StepCost CostOf(const ItemCraftScript& recipe);
// What changing this item into the recipe's costs depends on how far it was enhanced; none when it can't be
// changed.
std::optional<StepCost> TransmissionCost(const ItemCraftScript& recipe, const ItemData& item);
StepCost CostOf(const TransmissionMaterialScript& row);
List<Ref<TransmissionMaterialScript>> TransmissionCosts(const ItemCraftScript& recipe);

// Neither locked nor worn
List<Ref<ItemData>> UsableEquipment(const ItemCraftScript& recipe);

// Those that the player can pay for first, the rarest of them at the top; then the others from the commonest
// on.
std::vector<Ref<ItemCraftScript>> Sorted(const List<Ref<ItemCraftScript>>& recipes);

}  // namespace Recipes

namespace DataManager {

// What it costs to change a piece of equipment into another one, by how far it was enhanced
using TransmissionMaterials = List<Ref<TransmissionMaterialScript>>;
Ref<TransmissionMaterialScript> GetTransMissionMaterialInfo(Defines::ItemEquipType slot, Defines::ItemRarity rarity,
                                                            Defines::ItemTier tier, std::int32_t enhance);
// All steps that screens show
TransmissionMaterials GetTransMissionMaterialInfoList(Defines::ItemEquipType slot, Defines::ItemRarity rarity,
                                                      Defines::ItemTier tier);

}  // namespace DataManager
