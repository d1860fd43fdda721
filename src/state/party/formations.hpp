#pragma once
// A party's formation puts its slots into the front, centre or back row and strengthens some rows.
#include "client.hpp"

namespace DataManager {

std::optional<Define::EPARTY_FORMATION> TryGetPartyFormationType(std::int32_t formationID, std::int32_t slot);

// Adds the buffs that a unit gets in that row, at most two, as fractions or plain values by their kind.
using FormationBuff = std::pair<Define::EBUFF_TYPE, float>;
void TryGetPartyFormationBuff(std::int32_t formationID, std::int32_t level, Define::EPARTY_FORMATION row,
                              const UnitInfoScript& unit, std::vector<FormationBuff>& buffs);

// The string id of their name: they have none.
inline std::int32_t GetPartyFormationBuffName(std::int32_t, std::int32_t, Define::EPARTY_FORMATION,
                                              const UnitInfoScript&) {
  return -1;
}

const Table<PartyFormation>& GetPartyFormationScriptList();
std::int32_t GetFormationMaxLevel(Defines::PartyFormation formation);
List<Ref<ItemData>> GetBattleFormationEnhanceCost(Defines::PartyFormation formation, std::int32_t level);

}  // namespace DataManager

namespace ZKUserInfo {
std::int32_t GetFormationLevel(Defines::PartyFormation formation);  // the player's; 0: not learnt
}
