#include "state/equipment/equipment.hpp"

#include "model/lists.hpp"
#include "model/rules/items.hpp"
#include "state/equipment/growth_needs.hpp"
#include "state/equipment/random_stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/unit_stats.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

Ref<EquipmentForgeData> GetForgeDataByItemUID(std::int64_t itemUID) {
  return Find(my.forgeData, &EquipmentForgeData::equipItemUID, itemUID);
}
Ref<ArtifactData> GetArtifactDataByItemUID(std::int64_t itemUID) {
  return Find(my.artifactData, &ArtifactData::itemUID, itemUID);
}
Ref<ArtifactData> GetArtifactDatByUnitID(int unitID) {
  return Find(my.artifactData, &ArtifactData::equipUnitID, unitID);
}
Ref<EquipmentUnitStat> GetEquipUnitStatByItemUID(std::int64_t itemUID) {
  return Find(my.equipmentUnitStats, &EquipmentUnitStat::equipItemUID, itemUID);
}

bool CheckForgeOptionRarity(const ItemData& item, int checkRarity, std::span<const int> protectedLines) {
  auto own = GetItemInfo(item.ItemUID);
  auto forge = GetForgeDataByItemUID(item.ItemUID);
  if (!own || !forge) return false;
  int threshold = std::max(0, checkRarity - 2);
  auto group = ExtendedHelper::GetItemEquipGroupType(*own);
  for (int line = 1; line <= 3; ++line) {
    auto [stat, value] = DataManager::GetEquipmentForgeStatValue(*forge, line);
    if (stat == EStatType::NONE || std::ranges::find(protectedLines, line) != protectedLines.end()) continue;
    if (DataManager::GetEquipForgeStatGrade(group, stat, value) >= threshold) return true;
  }
  return false;
}

bool CheckArtifactUnlock(const UnitData& unit) {
  return unit.revolution > 0 || DataManager::GetUnitRarity(unit.UnitID) > ItemRarity::Legend;
}
bool IsCheckEquipedItem(ItemEquipType slot, std::int64_t itemUID) {
  return Has(my.Units, [&](auto& unit) { return ExtendedHelper::CheckUnitEquipItem(unit, slot, itemUID); });
}

List<Ref<ItemData>> GetIgnitionItem() {
  return FindAll(my.Items, [](auto& item) {
    return ExtendedHelper::GetItemEquipGroupType(item) == ItemEquipGroupType::IngnitionWeapon;
  });
}
static auto HasRarity(ItemRarity rarity) {
  return [=](const ItemData& item) {
    auto row = DataManager::GetItemInfoScriptData(item.ItemType);
    return row && row->rarity == rarity;
  };
}
List<Ref<ItemData>> GetIgnitionItemByRarity(ItemRarity rarity) {
  return rarity == ItemRarity::None ? GetIgnitionItem() : FindAll(GetIgnitionItem(), HasRarity(rarity));
}
Ref<ItemData> GetIgnitionItemByID(int ignitionID) {
  return Find(GetIgnitionItem(), [&](auto& item) { return ExtendedHelper::GetItemType3ID(item) == ignitionID; });
}
int GetIgnitionCollectionProgressCount(const List<Ref<ItemData>>& items, ItemRarity rarity, int awake) {
  return CountOf(items, [&](auto& item) { return item.awake >= awake && HasRarity(rarity)(item); });
}

}  // namespace ZKUserInfo
