#pragma once
// The stats that automatic forging looks for: up to three sets for each kind of equipment, each of up to
// ten stats with the grade that is good enough.
#include "client.hpp"

namespace ZKUserInfo {

using WantedStat = std::pair<Defines::EStatType, int>;

Ref<ForgeOption> GetAutoForgeOption(Defines::ItemEquipType slot, int forgeIndex);
std::vector<WantedStat> ForgeOptionConvertData(const ForgeOption& option);
// NONE for a stat that is not wanted.
WantedStat CheckAutoForgeOption(Defines::ItemEquipType slot, Defines::EStatType stat, int forgeIndex);
// That line of the item holds one of them, in a grade that is good enough.
bool MeetsForgeOption(const ItemData& item, const std::vector<WantedStat>& wanted, int line);
int GetAutoForgeOptionCount(Defines::ItemEquipType slot);
// A new record, to be sent to the server.
Ref<ForgeOption> ChangeAutoForgeOptionData(Defines::ItemEquipType slot, const std::vector<WantedStat>& stats,
                                           int forgeIndex);

}  // namespace ZKUserInfo
