#pragma once
// The stat sheet of a unit outside battle: one entry for each stat, in the order in which the stats
// first came up, from its rarity, class and level, its growth, the account, its equipment and its party.
#include "client.hpp"

// Everything that decides the stats of a unit. Lists may be absent.
struct UnitBuild {
  std::int32_t unitID = 0, awake = 0, level = 0, revolution = 0, overcome = 0;
  Defines::UnitRegionType region{};
  List<Ref<AccountStatData>> accountStats;
  List<Ref<AccountUnitStatData>> accountUnitStats;

  List<Ref<ItemData>> equips;
  List<Ref<EquipmentForgeData>> forges;
  List<Ref<EquipmentUnitStat>> equipUnitStats;  // which unit an item's bound stats belong to
  Ref<ArtifactData> artifact;
  List<Ref<RegionPartyBuff>> regionPartyBuffs;

  std::int32_t petID = 0;  // for the battle power: see battle_power.hpp
  List<Ref<ItemData>> petJewelItems;
  List<Ref<PetJewelData>> petJewels;
  bool petBoost = false;
};

namespace DataManager {

using StatSheet = List<Ref<StatData>>;

struct UnitStats {
  StatSheet stats = StatSheet::Empty();  // without those that only units of another class or region have
  std::vector<std::int64_t> passives;    // ids of the passive skills that come with them, repeats included
};
UnitStats GetUnitStatData(const UnitBuild& build);

// A unit of someone else's party, of which less is known: no overcome, revolution, forge or artifact.
StatSheet GetUnitStatData(const PartyUnitData& unit, const UnitBuild& build);

// The parts of a sheet; each adds to it.
void GetUnitStatData(StatSheet& stats, std::int32_t unitID, std::int32_t awake, std::int32_t level,
                     std::int32_t revolution, std::int32_t overcome);
void GetEquipForgeStat(StatSheet& stats, const ItemData& item, const List<Ref<EquipmentForgeData>>& forges);
void GetEquipArtifactStat(StatSheet& stats, const Ref<ArtifactData>& artifact);
void GetRegionPartyBuff(StatSheet& stats, const List<Ref<RegionPartyBuff>>& buffs, Defines::UnitRegionType region);

// Options bound to a unit count when `affectUnitID`, whose sheet it is, is `statUnitID`, for whom they are
// meant. Without a list of passives the item is that of another player, whose ignition weapon counts less.
void GetEquipStat(StatSheet& stats, const ItemData& item, std::int32_t affectUnitID, std::int32_t statUnitID,
                  std::vector<std::int64_t>* passives = nullptr);

struct EquipSetCount {
  std::int32_t setID, count;
  bool operator==(const EquipSetCount&) const = default;
};
// Items of no set count as set 0.
std::vector<EquipSetCount> GetEquipSetCount(const List<Ref<ItemData>>& equips);

// What the stat is worth, and to whom. One without a price counts for all.
Ref<StatBattlePointInfoScript> GetStatBattlePointType(Defines::EStatType stat);
bool CountsFor(Defines::EStatType stat, Defines::EUNIT_CLASS_TYPE unitClass, Defines::UnitRegionType region);
bool AppliesTo(const StatBattlePointInfoScript& row, Defines::EUNIT_CLASS_TYPE unitClass,
               Defines::UnitRegionType region);
Ref<RevolutionStatScript> GetRevolutionStat(Defines::ItemRarity rarity, std::int32_t revolution);
Defines::ItemRarity GetUnitRarity(std::int32_t unitID);
inline std::int32_t GetUnitRarityToInt(std::int32_t unitID) { return std::int32_t(GetUnitRarity(unitID)); }
bool CheckExistUnitOnlyStat(std::int64_t itemType);

}  // namespace DataManager
