/*
 * Maps bosses, regions and presets to party types and back to numbers within a mode, and counts or
 * compares the units of a party. Most of the mode checks rest on Number, which uses the order of
 * the PartyType enum, so moving or inserting types there changes their results. The functions only
 * read; those that take a type look up the player's party or the configuration themselves, those
 * that take a party work on the one given, such as an edited copy.
 */
#include "state/party/party_types.hpp"

#include "model/rules/one_of.hpp"
#include "model/rules/parties.hpp"
#include "state/party/parties.hpp"
#include "state/units/regions.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_power.hpp"
#include "state/units/units.hpp"

using namespace Defines;

namespace DataManagerExtension {

// The number of a type in a row of types that follow each other; 0 when it lies outside.
static constexpr std::int32_t Number(PartyType type, PartyType first, PartyType last) {
  // Counts from 1 so that the result also serves as a yes or no: the third type of a row gives 3,
  // one outside gives 0.
  return type >= first && type <= last ? int(type) - int(first) + 1 : 0;
}

// The party of a mode ---------------------------------------------------------------------------

PartyType GetBossScorePartyType(BossScoreDungeonType boss) {
  switch (boss) {
    case BossScoreDungeonType::RodUzorAri: return PartyType::BossScoreDungeon2;
    case BossScoreDungeonType::VodizezuRezidudu: return PartyType::BossScoreDungeon3Type1;
    case BossScoreDungeonType::Voriruve: return PartyType::BossScoreDungeon4;
    // Any boss not named above shares the first boss's party.
    default: return PartyType::BossScoreDungeon;
  }
}
std::int32_t GetBossScorePartyMemberCount(BossScoreDungeonType boss) {
  auto config = DataManager::GetPartyConfigInfo(GetBossScorePartyType(boss));
  // Here a missing configuration gives -1, while GetPartyMaxCount falls back to 4.
  return config ? config->partyCount : -1;
}
PartyType GetRegionFloorPartyType(UnitRegionType region) {
  switch (region) {
    case UnitRegionType::Family: return PartyType::RegionFloorFamily;
    case UnitRegionType::VORN: return PartyType::RegionFloorVORN;
    case UnitRegionType::Freedom: return PartyType::RegionFloorFreedom;
    default: return PartyType::RegionFloorRegular;
  }
}
PartyType GetOtherBossPartyType(OtherBoss boss) {
  switch (boss) {
    case OtherBoss::boss2: return PartyType::otherWorldBossDungeon2;
    case OtherBoss::boss3: return PartyType::otherWorldBossDungeon3;
    case OtherBoss::boss4: return PartyType::otherWorldBossDungeon4;
    default: return PartyType::otherWorldBossDungeon1;
  }
}

// Presets ---------------------------------------------------------------------------------------

std::int32_t GetPartyPresetCount(PartyType type) { return Check5UnitParty(type) ? 4 : 6; }
PartyType GetPartyPresetTypeByIndex(PartyType type, std::int32_t index) {
  // The index counts from 1, up to 4 for parties of five and 6 for the rest; anything else gives
  // UNKNOWN.
  if (index < 1 || index > GetPartyPresetCount(type)) return PartyType::UNKNOWN;
  auto first = Check5UnitParty(type) ? PartyType::Party5Preset1 : PartyType::Party6Preset1;
  // Needs the presets of one size to follow each other in the enum: index 3 is the first preset
  // plus 2.
  return PartyType(int(first) + index - 1);
}
// Also true when there is no party at all, so false guarantees that GetPartyInfo finds one.
bool IsPartyEmpty(PartyType type) {
  auto party = ZKUserInfo::GetPartyInfo(type);
  return !party || std::ranges::all_of(ExtendedHelper::partySlots, [&](auto slot) { return (*party).*slot == 0; });
}

// Modes -----------------------------------------------------------------------------------------

bool CheckRegionDailyDungeon(PartyType type) {
  return Number(type, PartyType::RegionFloorRegular, PartyType::RegionFloorFreedom);
}
std::int32_t GuildDungeonPartyNumber(PartyType type) {  // two for each region
  auto number = Number(type, PartyType::GuildDungeonRegular1, PartyType::GuildDungeonFreedom2);
  // Odd numbers are a region's first party and even ones its second: 3 gives 2 - 1 = 1, and 4
  // gives 2 - 0 = 2. Without the test, a type outside would come out as 2.
  return number ? 2 - number % 2 : 0;
}
std::int32_t WorldBossDungeoPartyNumber(PartyType type) {
  // Named by itself because the range below ends with the third.
  if (type == PartyType::WorldBossDungeon4) return 4;
  return Number(type, PartyType::WorldBossDungeon1, PartyType::WorldBossDungeon3);
}
std::int32_t DataWorldPartyNumber(PartyType type) {
  return Number(type, PartyType::DataWorldDungeon1, PartyType::DataWorldDungeon5);
}
DataWorldAreaType GetDataWorldAreaType(PartyType type) {
  auto number = DataWorldPartyNumber(type);
  // Parties 1 to 3 belong to the user's area, 4 and 5 to the guild's.
  return !number ? DataWorldAreaType::None : number <= 3 ? DataWorldAreaType::User : DataWorldAreaType::Guild;
}
bool IsEventScoreDungeonParty(PartyType type) {
  return Number(type, PartyType::EventScoreDungeon1, PartyType::EventScoreDungeon4);
}
bool IsBossScoreUsing6Party(PartyType type) {
  return IsOneOf(type, PartyType::BossScoreDungeon2, PartyType::BossScoreDungeon4);
}

// Units -----------------------------------------------------------------------------------------

RegionCount GetPartyRegionCount(const Party& party, UnitRegionType region, bool withProtagonist) {
  RegionCount count;
  for (auto slot : ExtendedHelper::partySlots) {
    auto unitID = party.*slot;
    // Empty slots count on neither side.
    if (unitID <= 0 || (!withProtagonist && DataManager::IsZub(unitID))) continue;
    auto unit = DataManager::GetUnitInfo(unitID);
    // A unit without catalogue data can't be matched to the region and is counted among the
    // others.
    ++(unit && GetUnitRegion(*unit) == region ? count.region : count.others);
  }
  return count;
}
std::int32_t GetPartyAncientCount(const Party& party) {
  return std::int32_t(std::ranges::count_if(ExtendedHelper::partySlots, [&](auto slot) {
    auto unitID = party.*slot;
    // Protagonists don't use up the limit on ancients, whatever their rarity.
    return unitID > 0 && !DataManager::IsZub(unitID) && DataManager::GetUnitRarity(unitID) == ItemRarity::Ancient;
  }));
}
std::int32_t GetPartyHighestBattlePointUnitID(const Party& party) {
  std::int32_t best = -1;
  std::int64_t highest = 0;
  for (auto slot : ExtendedHelper::partySlots) {
    auto unit = party.*slot > 0 ? ZKUserInfo::GetUnitInfo(party.*slot) : nullptr;
    auto power = unit ? GetBattlePoint(*unit) : 0;
    // Also skips empty slots and units that weren't found, whose power is 0; that is why unit can
    // be read below. On a tie the earlier slot stays, and -1 is returned when no power is above 0.
    if (power <= highest) continue;
    highest = power;
    best = unit->UnitID;
  }
  return best;
}

}  // namespace DataManagerExtension

namespace DataManager {

// How many units the type takes, 4 when it has no configuration. As and FillParty use it as the
// end of the slots they may fill.
std::int32_t GetPartyMaxCount(PartyType type) {
  constexpr std::int32_t usual = 4;
  auto row = GetPartyConfigInfo(type);
  return row ? row->partyCount : usual;
}

}  // namespace DataManager
