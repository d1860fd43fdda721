#pragma once
// What is known of single pieces of equipment beside the items themselves: forged stats, artifact stats,
// stats for a unit. And the player's ignition weapons.
#include <span>

#include "client.hpp"

namespace ZKUserInfo {

Ref<EquipmentForgeData> GetForgeDataByItemUID(std::int64_t itemUID);
Ref<ArtifactData> GetArtifactDataByItemUID(std::int64_t itemUID);
Ref<ArtifactData> GetArtifactDatByUnitID(int unitID);
Ref<EquipmentUnitStat> GetEquipUnitStatByItemUID(std::int64_t itemUID);

// Whether a forged stat of that grade came up, so that automatic forging stops. Protected lines don't count.
bool CheckForgeOptionRarity(const ItemData& item, int checkRarity, std::span<const int> protectedLines);
inline bool CheckForgeOptionRarity(const ItemData& item, int checkRarity, int protectedLine) {
  return CheckForgeOptionRarity(item, checkRarity, std::span(&protectedLine, 1));
}

bool CheckArtifactUnlock(const UnitData& unit);
bool IsCheckEquipedItem(Defines::ItemEquipType slot, std::int64_t itemUID);  // some unit wears it there

List<Ref<ItemData>> GetIgnitionItem();
List<Ref<ItemData>> GetIgnitionItemByRarity(Defines::ItemRarity rarity);  // None: all
Ref<ItemData> GetIgnitionItemByID(int ignitionID);
int GetIgnitionCollectionProgressCount(const List<Ref<ItemData>>& items, Defines::ItemRarity rarity, int awake);

}  // namespace ZKUserInfo
