/*
 * Turns the loaded tables into the lookups in indexes and the numbers in damage. BuildIndexes
 * empties indexes and runs its steps one after the other; the steps defined here take no
 * arguments, read the tables and write into these two globals. A table that Need doesn't find, or
 * a skill or guide mission without its partner row, ends the load with an exception that carries
 * the name of the step. Some steps empty their source tables after grouping, so later readers must
 * go to the index, and a further build needs those tables loaded again.
 */
#include "state/tables/indexes.hpp"

#include <cmath>

#include "model/rules/flags.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/one_of.hpp"
#include "state/equipment/random_stats.hpp"
#include "state/gods/god_groups.hpp"
#include "state/items/boxes.hpp"
#include "tables/constants.hpp"

using namespace Defines;

namespace DataManager {

TableIndexes indexes;

namespace {

// Without the rows of these tables the game can't run: the load ends and names the table.
template <class Row>
const Table<Row>& Need(const Table<Row>& table) {
  // Hands back the table it was given, so that a step can wrap it in place, even in the head of a
  // loop.
  if (!table.Present()) throw std::runtime_error(fmt::format("the table {} has no file", table.name));
  return table;
}

// Battles ---------------------------------------------------------------------------------------

void RicepotFloors() {
  auto& boss = Need(Tables().RicepotBossMonsterInfo);
  auto& gate = Need(Tables().RicepotGateMonsterInfo);
  // The floors come from the basic monsters alone: a floor that has only boss or gate rows gets no
  // group. A floor without a boss or a gate keeps an empty list for it.
  for (auto& [floor, rows] : GroupBy(Need(Tables().RicepotMonsterInfo), &RicepotMonsterInfoScript::floor)) {
    auto group = New<RicePotMonsterInfo>();
    group->basicMonster = rows;
    group->bossMonster = boss.All(&RicepotBossMonsterInfoScript::floor, floor);
    group->gateMonster = gate.All(&RicepotGateMonsterInfoScript::floor, floor);
    indexes.dicRicepotMonsterGroup.Add(floor, group);
  }
  // Must stay behind the loop, which still searches the gate and boss tables for each floor.
  Tables().RicepotGateMonsterInfo.Clear();  // from here on the rows stand in the index only
  Tables().RicepotBossMonsterInfo.Clear();
  Tables().RicepotMonsterInfo.Clear();
}

void UnitSkills() {
  // Checked for its own sake, before any row is read. The search for arguments below accepts a
  // skill without any, so a missing file has to be caught here.
  Need(Tables().UnitSkillArg);
  for (auto& row : Need(Tables().UnitSkill)) {
    auto skill = Tables().Skillinfo.Find(&SkillinfoScript::skillID, row->skillID);
    // A unit that names an unknown skill is a fault in the data, and the message gives both ids.
    if (!skill)
      throw std::runtime_error(
          fmt::format("unit {} has the skill {}, which is not in Skillinfo", row->unitID, row->skillID));
    // Both lists grow in step, so the same position in each means the same skill of the unit.
    indexes.dicUnitSkillInfo[row->unitID].push_back(skill);
    indexes.dicUnitSkillArgInfo[row->unitID].push_back(
        {skill->skillID, skill->skillType, Tables().UnitSkillArg.All(&UnitSkillArgScript::skillID, skill->skillID)});
  }
}

// Groups rows twice, by dungeon and by wave within it, and keeps the order of the table inside a
// wave. Rows of dungeon 3 with the waves 1, 2 and 1 end up as two rows under [3][1] and one under
// [3][2]. The field names must match in every Row type that is passed.
template <class Row>
void Waves(const Table<Row>& table, OrderedMap<std::int32_t, TableIndexes::Groups<Row>>& dungeons) {
  for (auto& row : Need(table)) dungeons[row->DungoenID][row->Wave].push_back(row);
}
void SeasonWaves() { Waves(Tables().SeasonWaveInfo, indexes.dicSeasonAfkTraining); }
void RegionFloorWaves() { Waves(Tables().RegionFloorWaveInfo, indexes.dicReigonFloor); }
void HardRicepotMonsters() {
  indexes.dicRicPotHard = GroupBy(Need(Tables().RicepotHardMonster), &RicepotHardMonsterScript::DungeonID);
}
void SummerWaves() {
  indexes.dicSummerEvent = GroupBy(Need(Tables().SummerDungeonWave), &SummerDungeonWaveScript::DungeonID);
}

// Unlike the wave tables above, this one is emptied once it is grouped, so spawns can be read from
// the index only. The same goes for the monster stats below.
void MonsterSpawns() {
  indexes.dicMonsterSpawnData = GroupBy(Need(Tables().MonsterSpawnInfo), &MonsterSpawnInfoScript::monsterGroup);
  Tables().MonsterSpawnInfo.Clear();
}
void MonsterStats() {
  indexes.dicMonsterAccountStat =
      GroupBy(Need(Tables().MonsterAccountStat), &MonsterAccountStatScript::accountStatGrade);
  Tables().MonsterAccountStat.Clear();
}

// Joins four tables by floor number. The floor table leads: save points and monsters of a floor
// that it doesn't list are left out.
void IdleTrainingFloors() {
  auto& monsters = Need(Tables().AFKMonsterInfo);
  for (auto& floor : Need(Tables().AFKTraningFloor)) {
    auto info = New<AFKTraningDungeonInfo>();
    info->floorScript = floor;
    info->SavePoints = Need(Tables().AFKTraningSavePoint).All(&AFKTraningSavePointScript::floor, floor->floor);
    // Sorted here, so that readers may walk the save points upwards whatever the order of the
    // rows.
    std::stable_sort(info->SavePoints.begin(), info->SavePoints.end(),
                     [](auto& a, auto& b) { return a->savePoint < b->savePoint; });
    // First narrowed to the floor, then grouped by Point, because a point number may occur on
    // several floors.
    info->pointMonsters =
        GroupBy(monsters.All(&AFKMonsterInfoScript::Floor, floor->floor), &AFKMonsterInfoScript::Point);
    info->bossMonster = Need(Tables().AFKBossMonsterInfo).All(&AFKBossMonsterInfoScript::Floor, floor->floor);
    indexes.dicAFKTrainingDungeon.Add(floor->floor, info);
  }
}

// The damage formula ----------------------------------------------------------------------------

void DamageFormula() {
  using D = DamageConstants;
  // Pairs each float field with the constant that fills it. A new rate needs only a row here, as
  // long as its constant is in millionths: 250,000 becomes 0.25.
  static constexpr std::pair<float D::*, ConstDefType> rates[] = {
      // kept in parts per million
      {&D::LevelAdjust, ConstDefType::DamageCalcLevelAdjust},
      {&D::DefRate, ConstDefType::DamageCalcArmorRate},
      {&D::StatusMaxmumPen, ConstDefType::StatusMaxmumPen},
      {&D::DamageCalcDefRateMultiply, ConstDefType::DamageCalcDefRateMultiply},
      {&D::DamageCalcDefArmorRate, ConstDefType::DamageCalcDefArmorRate},
      {&D::DamageCalcCriticalVariable, ConstDefType::DamageCalcCriticalVariable},
      {&D::DamageCalcAvoidVariable, ConstDefType::DamageCalcAvoidVariable},
      {&D::DamageCalcStatusEffectVariable, ConstDefType::DamageCalcStatusEffectVariable},
      {&D::RegionTypeDamageUpRate, ConstDefType::RegionTypeDamageUpRate},
      {&D::RegionTypeDamageReduceRate, ConstDefType::RegionTypeDamageReduceRate},
      {&D::Exponent, ConstDefType::DamageCalcExponent}};
  // These constants are whole numbers and are taken over without scaling, only narrowed to 32
  // bits.
  static constexpr std::pair<std::int32_t D::*, ConstDefType> values[] = {
      {&D::CriticalRateMax, ConstDefType::DamageCalcCriticalRateMax},
      {&D::CriticalGapMax, ConstDefType::DamageCalcCriticalGapMax},
      {&D::EvasionRateMax, ConstDefType::DamageCalcEvasionRateMax},
      {&D::EvasionGapMax, ConstDefType::DamageCalcEvasionGapMax},
      {&D::DamageCalcStatusEffectRateMax, ConstDefType::DamageCalcStatusEffectRateMax},
      {&D::DamageCalcStatusEffectGapMax, ConstDefType::DamageCalcStatusEffectGapMax},
      {&D::DamageCalcLevelAdjustGapMax, ConstDefType::DamageCalcLevelAdjustGapMax},
      {&D::MaxSP, ConstDefType::IngameMaxSP}};
  for (auto& [field, key] : rates) damage.*field = Extension::PPMToFloat(GetConstValue(key));
  for (auto& [field, key] : values) damage.*field = std::int32_t(GetConstValue(key));
  // The table has this rate as a percentage, the formula as millionths.
  damage.RegionTypeRegisterRate = float(GetConstValue(ConstDefType::RegionTypeRegisterRate) * 10'000);
  // Has to come after both loops, as it reads fields that they fill. Multiplied by a gap raised to
  // Exponent, this factor gives exactly the maximum rate at the maximum gap. With a rate of 100, a
  // gap of 100 and an exponent of 0.5 it is 100 / 10 = 10, so a gap of 25 gives 10 * 5 = 50.
  damage.EffectRateConst = damage.DamageCalcStatusEffectRateMax /
                           std::pow(double(damage.DamageCalcStatusEffectGapMax), double(damage.Exponent));
}

// Missions --------------------------------------------------------------------------------------

void GuideMissions() {
  // The place in the guide stands in another table than the mission, so the index is carried along
  // as the sort key and dropped at the end.
  std::vector<std::pair<std::int32_t, Ref<MissionInfoScript>>> guide;
  for (auto& mission : Need(Tables().MissionInfo).All(&MissionInfoScript::missionType, MissionType::Guide)) {
    auto place = Tables().GuideMission.Find(&GuideMissionScript::missionID, mission->missionID);
    // A guide mission without a place can't be put in order, so it ends the load instead of
    // vanishing from the guide.
    if (!place)
      throw std::runtime_error(fmt::format("the guide mission {} is not in GuideMission", mission->missionID));
    guide.emplace_back(place->index, mission);
  }
  // Missions that share an index keep the order of MissionInfo.
  std::stable_sort(guide.begin(), guide.end(), [](auto& a, auto& b) { return a.first < b.first; });
  for (auto& [index, mission] : guide) indexes.guideMissionList.push_back(mission);
}

void MissionsByKind() {
  using I = TableIndexes;
  // Maps a kind to the member list that collects it. Several kinds may share a list, as the three
  // event kinds do. A kind that is missing here is no error: its missions just enter none of these
  // lists.
  static const std::map<MissionType, I::Missions I::*> lists{
      {MissionType::Event, &I::eventMissionList},
      {MissionType::EventDaily, &I::eventMissionList},
      {MissionType::AllRepeatMission, &I::eventMissionList},
      {MissionType::SeasonPass, &I::seasonPassMissionList},
      {MissionType::YsolaMissionDay, &I::ysolaMissionList},
      {MissionType::YsolaMission, &I::ysolaMissionList},
      {MissionType::YsolaMissionSpecial, &I::ysolaMissionList},
      {MissionType::YsolaMissionWeek, &I::ysolaMissionList},
      {MissionType::Always, &I::alwaysMissionList},
      {MissionType::DailyMission, &I::dailyMissionList},
      {MissionType::MissionPackage, &I::packageMissionList},
      {MissionType::MissionPackage2, &I::packageMissionList},
      {MissionType::AwakenEventMission, &I::awakenEventMissionList},
      {MissionType::IgnitionAwakenMission, &I::IgnitionAwakenEventMissionList},
      {MissionType::AncientSeasonPass, &I::ancientPassSeasonMissionList},
      {MissionType::AncientSeasonPassDaily, &I::ancientPassDailyMissionList},
      {MissionType::PocketTalk, &I::pocketTalkMissionList},
      {MissionType::MemberRevolution, &I::memberRevolutionMissionList},
      {MissionType::PocketTalkRead, &I::pocketTalkReadMissionList},
      {MissionType::LevelEvent, &I::levelEventMissionList},
      {MissionType::BackImgMission, &I::BackImgMissionList},
      {MissionType::NewbieDailyMission, &I::newbieMissionList},
      {MissionType::NewbieHlvMission, &I::newbieMissionList},
      {MissionType::NewbieCollaboMission, &I::newbieMissionList}};
  for (auto& mission : Need(Tables().MissionInfo)) {
    // The tests in this loop don't exclude each other. A DailyMission whose clearType is GiftCount
    // goes into dailyMissionList and into giftCountMissionList.
    if (auto list = lists.find(mission->missionType); list != lists.end()) (indexes.*list->second).push_back(mission);
    // These two kinds are looked up by mission id, so they go into maps and not into the lists
    // above.
    if (mission->missionType == MissionType::ContentsGuide) indexes.contentMissionList.Add(mission->missionID, mission);
    if (mission->missionType == MissionType::DailyOpenMission)
      indexes.dailyOpenMissionDict.Add(mission->missionID, mission);
    if (mission->clearType == MissionClearType::GiftCount) indexes.giftCountMissionList.push_back(mission);
    if (mission->clearType == MissionClearType::GuildDungeonCount)
      indexes.guildDungeonCountMissionList.push_back(mission);
  }
}

void AchievementGroups() {
  indexes.achievementGroupList =
      Need(Tables().AchievementInfo).All(&AchievementInfoScript::clearType, MissionClearType::AchievementGroupMission);
}

// Units and items -------------------------------------------------------------------------------

void ProtagonistUnits() {
  for (auto& unit : Need(Tables().UnitInfo))
    if (unit->isMaster == 1) indexes.zubList.push_back(unit->unitID);
}

void GodInventoryTabs() {
  // The number serves as inventory tab and as category at once, so both enums have to agree on 1
  // to 4.
  for (int tab = 1; tab <= 4; ++tab)  // the event tab changes with the events
    indexes.dicGodInventoryStat.Add(Define::EGOD_INVENTORY_TAB(tab),
                                    GetGodInventoryCategoryStatList(GodInventoryCategory(tab)));
}

void IgnitionWeaponsAndPets() {
  auto& items = Need(Tables().ItemInfo);
  // Ignition weapons whose gachaCollaboType is 0 are left out; pets are taken without such a
  // condition.
  indexes.ignitionScriptList = items.All([](auto& item) {
    return item.gachaCollaboType != 0 && ExtendedHelper::GetItemEquipType(item) == ItemEquipType::IgnitionWeapon;
  });
  indexes.petScriptList = items.All([](auto& item) { return ExtendedHelper::GetItemType(item) == ItemType::Pet; });
}

void TradeGroups() {
  for (auto& item : Need(Tables().ItemInfo)) {
    if (item->tradeItemCategory == TradeItemCategory::NotTrade) continue;
    // An item whose category has no row in TradeTapType is passed over silently. The row found
    // gives the outer key, its tapGroup, and the inner one, the category.
    if (auto tab = Tables().TradeTapType.Find(&TradeTapTypeScript::tradeItemCategory, item->tradeItemCategory))
      indexes.dicTradeGroup[TradeItemGroup(tab->tapGroup)][tab->tradeItemCategory].push_back(item->ItemType);
  }
}

void BoxInventories() {
  // Names the inventory that a reward goes to, as far as the index tracks it. Ignition weapons are
  // equipment by item type but count as None, as do all types not listed.
  auto inventoryOf = [](ItemNumber reward) {
    switch (ExtendedHelper::GetItemType(reward)) {
      case ItemType::Equipment:
        return ExtendedHelper::GetItemEquipType(reward) == ItemEquipType::IgnitionWeapon
                   ? Define::InventoryType::None
                   : Define::InventoryType::Equipment;
      case ItemType::PetJewel: return Define::InventoryType::PetJewel;
      case ItemType::AgitRelic: return Define::InventoryType::AgitRelic;
      default: return Define::InventoryType::None;
    }
  };
  for (auto& box : Need(Tables().ItemInfo)) {
    if (!IsOneOf(ExtendedHelper::GetItemType(box), ItemType::RandomBox, ItemType::SelectBox, ItemType::PackageBox))
      continue;
    // Collects the inventories as bits, so rewards of the same kind count once: a box with two
    // pieces of ordinary equipment and a pet jewel ends with the bits of Equipment and PetJewel.
    std::int32_t inventories = 0;
    for (auto& reward : GetBoxItemRewardList(box->ItemType))
      if (auto inventory = inventoryOf(reward); inventory != Define::InventoryType::None)
        inventories = ExtendedHelper::SetBitFlag(inventories, std::int32_t(inventory), true);
    // A box whose rewards touch none of them is entered with 0, which sets it apart from an item
    // that isn't a box and has no entry.
    indexes.dicBoxItemAffectedInventory.Add(box->ItemType, inventories);
  }
}

void DoubleFirstPayments() {
  for (auto& goods : Need(Tables().ShopInfo))
    if (goods->firstPaymentDouble == PaymentDoubleReward::FirstTime)
      indexes.firstPaymentDoubleItemList.push_back(goods->goodsID);
}

void LastGuildDungeon() {
  // The highest level is searched for, so the order of rows doesn't matter. This table isn't
  // passed through Need: without rows the last stage stays 0.
  for (auto& boss : Tables().GuildDungeonBossInfo)
    indexes.guildDungeonLastStage = std::max(indexes.guildDungeonLastStage, boss->dungeonLevel);
}

}  // namespace

// Runs the steps in the order of this table. The name beside each function serves the error
// message only, and a new index needs its function entered here to be built at all.
void BuildIndexes() {
  static constexpr std::pair<const char*, void (*)()> steps[] = {{"rice-pot floors", RicepotFloors},
                                                                 {"skills of units", UnitSkills},
                                                                 {"seasonal waves", SeasonWaves},
                                                                 {"region floor waves", RegionFloorWaves},
                                                                 {"hard rice-pot monsters", HardRicepotMonsters},
                                                                 {"summer waves", SummerWaves},
                                                                 {"monster spawns", MonsterSpawns},
                                                                 {"monster stats", MonsterStats},
                                                                 {"protagonist units", ProtagonistUnits},
                                                                 {"guide missions", GuideMissions},
                                                                 {"missions by kind", MissionsByKind},
                                                                 {"achievement groups", AchievementGroups},
                                                                 {"god inventory tabs", GodInventoryTabs},
                                                                 {"damage formula", DamageFormula},
                                                                 {"ignition weapons and pets", IgnitionWeaponsAndPets},
                                                                 {"forge stats", SetForgeRandStatOrderList},
                                                                 {"artifact stats", SetArtifactRandStatOrderList},
                                                                 {"last guild dungeon", LastGuildDungeon},
                                                                 {"idle training floors", IdleTrainingFloors},
                                                                 {"trade groups", TradeGroups},
                                                                 {"inventories of boxes", BoxInventories},
                                                                 {"double first payments", DoubleFirstPayments}};
  // Most steps append, so without this reset a second build would double their lists. The damage
  // constants need none, since DamageFormula assigns every field.
  indexes = {};
  for (auto& [name, build] : steps) {
    try {
      build();
    } catch (const std::exception& failure) {
      // Puts the step in front of the cause, as in "static data, guide missions: the guide mission
      // 12 is not in GuideMission". The steps after it don't run, so indexes is left half filled
      // and must not be used.
      throw std::runtime_error(fmt::format("static data, {}: {}", name, failure.what()));
    }
  }
}

}  // namespace DataManager
