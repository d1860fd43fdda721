#pragma once
// What the load derives from the tables, once: rows grouped as battles and screens ask for them,
// missions by kind, and the constants of the damage formula. Read only: a copy of a list is the reader's own.
#include "client.hpp"
#include "tables/ordered_map.hpp"

// The monsters of one floor of the rice-pot tower.
struct RicePotMonsterInfo : Shared {
  std::vector<Ref<RicepotGateMonsterInfoScript>> gateMonster;
  std::vector<Ref<RicepotMonsterInfoScript>> basicMonster;
  std::vector<Ref<RicepotBossMonsterInfoScript>> bossMonster;
};

// One floor of idle training.
struct AFKTraningDungeonInfo : Shared {
  Ref<AFKTraningFloorScript> floorScript;
  std::vector<Ref<AFKTraningSavePointScript>> SavePoints;                          // ascending
  OrderedMap<std::int32_t, std::vector<Ref<AFKMonsterInfoScript>>> pointMonsters;  // by Point
  std::vector<Ref<AFKBossMonsterInfoScript>> bossMonster;
};

// One skill of a unit with its argument rows.
struct UnitSkillInfo {
  std::int32_t skillID = 0;
  Defines::SkillType skillType{};
  std::vector<Ref<UnitSkillArgScript>> args;
};

struct TableIndexes {
  template <class Row>
  using Groups = OrderedMap<std::int32_t, std::vector<Ref<Row>>>;
  using Missions = std::vector<Ref<MissionInfoScript>>;

  // Battles
  OrderedMap<std::int32_t, Ref<RicePotMonsterInfo>> dicRicepotMonsterGroup;     // by floor
  OrderedMap<std::int32_t, Ref<AFKTraningDungeonInfo>> dicAFKTrainingDungeon;   // by floor
  OrderedMap<std::int32_t, Groups<SeasonWaveInfoScript>> dicSeasonAfkTraining;  // by dungeon, then by wave
  OrderedMap<std::int32_t, Groups<RegionFloorWaveInfoScript>> dicReigonFloor;   // by dungeon, then by wave
  Groups<RicepotHardMonsterScript> dicRicPotHard;                               // by dungeon
  Groups<SummerDungeonWaveScript> dicSummerEvent;                               // by dungeon
  Groups<MonsterSpawnInfoScript> dicMonsterSpawnData;                           // by monster group
  Groups<MonsterAccountStatScript> dicMonsterAccountStat;                       // by grade
  std::int32_t guildDungeonLastStage = 0;

  // Units and items
  Groups<SkillinfoScript> dicUnitSkillInfo;                           // by unit
  OrderedMap<std::int32_t, std::vector<UnitSkillInfo>> dicUnitSkillArgInfo;  // by unit
  std::vector<std::int32_t> zubList;                                 // the protagonist units
  OrderedMap<Define::EGOD_INVENTORY_TAB, std::vector<Defines::EStatType>> dicGodInventoryStat;
  std::vector<Ref<ItemInfoScript>> ignitionScriptList, petScriptList;
  OrderedMap<Defines::TradeItemGroup, OrderedMap<Defines::TradeItemCategory, std::vector<std::int64_t>>> dicTradeGroup;
  // By box; a bit for each Define::InventoryType.
  OrderedMap<std::int64_t, std::int32_t> dicBoxItemAffectedInventory;
  std::vector<std::int32_t> firstPaymentDoubleItemList;
  std::vector<Ref<EquipForgeRandStatScript>> forgeRandStatOrderList;
  std::vector<Ref<EquipArtifactRandStatScript>> artifactRandStatOrderList;

  // Missions
  // The missions of the guide, in its order
  Missions guideMissionList;
  OrderedMap<std::int32_t, Ref<MissionInfoScript>> contentMissionList, dailyOpenMissionDict;  // by mission
  Missions eventMissionList, seasonPassMissionList, ysolaMissionList, alwaysMissionList, dailyMissionList,
      packageMissionList, awakenEventMissionList, IgnitionAwakenEventMissionList, ancientPassSeasonMissionList,
      ancientPassDailyMissionList, pocketTalkMissionList, memberRevolutionMissionList, pocketTalkReadMissionList,
      levelEventMissionList, BackImgMissionList, newbieMissionList;
  Missions giftCountMissionList, guildDungeonCountMissionList;  // of any kind
  std::vector<Ref<AchievementInfoScript>> achievementGroupList;
};

struct DamageConstants {
  float LevelAdjust = 0, DefRate = 0, StatusMaxmumPen = 0;
  std::int32_t CriticalRateMax = 0, CriticalGapMax = 0, EvasionRateMax = 0, EvasionGapMax = 0;
  std::int32_t DamageCalcStatusEffectRateMax = 0, DamageCalcStatusEffectGapMax = 0,
               DamageCalcLevelAdjustGapMax = 0, MaxSP = 0;
  float DamageCalcDefRateMultiply = 0, DamageCalcDefArmorRate = 0, DamageCalcCriticalVariable = 0,
        DamageCalcAvoidVariable = 0, DamageCalcStatusEffectVariable = 0, RegionTypeDamageUpRate = 0,
        RegionTypeDamageReduceRate = 0, RegionTypeRegisterRate = 0, Exponent = 0;
  double EffectRateConst = 0;
};

namespace DataManager {

extern TableIndexes indexes;
inline DamageConstants damage;

void BuildIndexes();  // anew from the tables; throws what the data lacks

}  // namespace DataManager
