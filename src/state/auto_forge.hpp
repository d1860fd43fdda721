#pragma once
// The stats that automatic forging looks for: up to three sets for each kind of equipment, each of up to
// ten stats with the grade that is good enough.
#include "client.hpp"

namespace ZKUserInfo {

using WantedStat = std::pair<Defines::EStatType, int>;

Ref<ForgeOption> GetAutoForgeOption(Defines::ItemEquipType slot, int forgeIndex);
std::vector<WantedStat> ForgeOptionConvertData(const ForgeOption& option);
WantedStat CheckAutoForgeOption(Defines::ItemEquipType slot, Defines::EStatType stat,
                                int forgeIndex);  // NONE when it isn't wanted
int GetAutoForgeOptionCount(Defines::ItemEquipType slot);
Ref<ForgeOption> ChangeAutoForgeOptionData(Defines::ItemEquipType slot, const std::vector<WantedStat>& stats,
                                           int forgeIndex);  // to be sent

}  // namespace ZKUserInfo
