#pragma once
// Every battle mode keeps its own saved parties. Which types are whose, how many units they have, and who
// stands in them.
#include "client.hpp"

namespace DataManager {

inline auto GetPartyConfigInfo(Defines::PartyType type) {
  return Tables().PartyConfig.Find(&PartyConfigScript::partyType, type);
}
std::int32_t GetPartyMaxCount(Defines::PartyType type);  // how many units it has room for

}  // namespace DataManager

namespace DataManagerExtension {

// The party of a mode
Defines::PartyType GetBossScorePartyType(Defines::BossScoreDungeonType boss);
std::int32_t GetBossScorePartyMemberCount(Defines::BossScoreDungeonType boss);  // -1: not configured
constexpr bool IsExistBackUpPartyContent(Defines::BossScoreDungeonType boss) {
  return boss == Defines::BossScoreDungeonType::VodizezuRezidudu;
}
Defines::PartyType GetRegionFloorPartyType(Defines::UnitRegionType region);
Defines::PartyType GetOtherBossPartyType(Defines::OtherBoss boss);

// Presets are for parties of five or six
inline bool Check5UnitParty(Defines::PartyType type) { return DataManager::GetPartyMaxCount(type) == 5; }
inline bool Check6UnitParty(Defines::PartyType type) { return DataManager::GetPartyMaxCount(type) == 6; }
std::int32_t GetPartyPresetCount(Defines::PartyType type);
Defines::PartyType GetPartyPresetTypeByIndex(Defines::PartyType type, std::int32_t index);  // from 1; UNKNOWN
bool IsPartyEmpty(Defines::PartyType type);

// The mode of a party, and its number there, from 1; 0 for a party of another mode
bool CheckRegionDailyDungeon(Defines::PartyType type);
std::int32_t GuildDungeonPartyNumber(Defines::PartyType type);  // of its region
std::int32_t WorldBossDungeoPartyNumber(Defines::PartyType type);
std::int32_t DataWorldPartyNumber(Defines::PartyType type);
inline std::int32_t GetDataWorldPartyIndex(Defines::PartyType type) { return DataWorldPartyNumber(type); }
inline bool IsGuildDungeonParty(Defines::PartyType type) { return GuildDungeonPartyNumber(type); }
inline bool IsWorldBossDungeonParty(Defines::PartyType type) { return WorldBossDungeoPartyNumber(type); }
inline bool IsDataWorldParty(Defines::PartyType type) { return DataWorldPartyNumber(type); }
Defines::DataWorldAreaType GetDataWorldAreaType(Defines::PartyType type);
bool IsEventScoreDungeonParty(Defines::PartyType type);
bool IsBossScoreUsing6Party(Defines::PartyType type);

// Its units
struct RegionCount {
  std::int32_t region = 0, others = 0;
};
RegionCount GetPartyRegionCount(const Party& party, Defines::UnitRegionType region, bool withProtagonist);
std::int32_t GetPartyAncientCount(const Party& party);              // without protagonists
std::int32_t GetPartyHighestBattlePointUnitID(const Party& party);  // -1: nobody has any

}  // namespace DataManagerExtension

namespace ZKUserInfo {

inline bool CheckIsPresetParty(const Party& party) {
  return party.PartyID >= Defines::PartyType::Party5Preset1 && party.PartyID <= Defines::PartyType::Party6Preset6;
}

}  // namespace ZKUserInfo
