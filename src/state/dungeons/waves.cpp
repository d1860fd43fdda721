/*
 * Finds the table rows behind several kinds of dungeon, and puts together the reward list of a
 * data world area. Most lookups start from a dungeon ID and narrow it down by wave, or by monster
 * and level. Single rows come back as null when nothing fits, lists come back empty. Only the area
 * reward also looks at the player's own state.
 */
#include "state/dungeons/waves.hpp"

#include "model/rules/numbered.hpp"
#include "model/rules/records.hpp"
#include "state/bosses/data_world.hpp"
#include "state/user_info.hpp"
#include "tables/sorted.hpp"

namespace DataManager {

Ref<AFKTraningDungeonInfo> TryGetAFKTrainingInfo(std::int32_t floor) {
  // The index gives a pointer to its entry, or null for an unknown floor, so it has to be tested
  // before it is read.
  auto* info = indexes.dicAFKTrainingDungeon.Find(floor);
  return info ? *info : nullptr;
}
List<Ref<AFKTraningDungeonInfo>> GetAFKTrainingInfoList() {
  auto floors = List<Ref<AFKTraningDungeonInfo>>::Empty();
  for (auto& [floor, info] : indexes.dicAFKTrainingDungeon) floors.push_back(info);
  return floors;
}

std::int32_t GetSeasonMacWave() {
  // The rows may stand in any order, as the highest Wave is searched for; an empty table gives 0.
  auto last = Highest(&SeasonWaveRewardScript::Wave, Tables().SeasonWaveReward);
  return last ? last->Wave : 0;
}

Ref<RicepotHardGroupScript> GetRicepotHardGroupInfoByDungeonID(std::int32_t dungeonID) {
  // Goes in two steps, from the dungeon to its Group number and from there to the group's row.
  // Either one may be missing.
  auto dungeon = GetRicepotHardDungeonInfoByDungeonID(dungeonID);
  return dungeon ? Tables().RicepotHardGroup.Find(&RicepotHardGroupScript::Group, dungeon->Group) : nullptr;
}
Ref<RicepotHardMonsterScript> GetRicepotHardDungeonMonsterInfo(std::int32_t dungeonID, std::int32_t monsterID,
                                                               std::int32_t monsterLevel) {
  return Tables().RicepotHardMonster.Find(&RicepotHardMonsterScript::DungeonID, dungeonID, [=](auto& row) {
    return row.bossMonsterID == monsterID && row.bossMosnterLevel == monsterLevel;
  });
}

List<Ref<SummerEventRewardScript>> GetSummerEventRewardList(std::int32_t dungeonID, std::int32_t wave) {
  return Tables().SummerEventReward.All(&SummerEventRewardScript::DungeonID, dungeonID,
                                        [=](auto& row) { return row.Wave == wave; });
}
Ref<SummerDungeonWaveScript> GetSummerEventDungeonListByWave(std::int32_t dungeonID, std::int32_t wave) {
  return Tables().SummerDungeonWave.Find(&SummerDungeonWaveScript::DungeonID, dungeonID,
                                         [=](auto& row) { return row.Wave == wave; });
}

List<Ref<ItemData>> GetDataWorldAreaReward(std::int32_t dungeonID) {
  static constexpr auto types = NUMBERED(DataWorldAreaRewardScript, itemType, 4);
  static constexpr auto counts = NUMBERED(DataWorldAreaRewardScript, itemCount, 4);
  // The fourth reward is extra: it is listed only while this dungeon is a random buff area for the
  // player.
  constexpr int ofTheBuff = 4;
  auto rewards = List<Ref<ItemData>>::Empty();
  auto row = Tables().DataWorldAreaReward.Find(&DataWorldAreaRewardScript::index, dungeonID);
  if (!row) return rewards;
  for (int n = 1; n <= types.size(); ++n) {
    // An empty column is skipped and doesn't end the loop, so rewards after a gap are still
    // listed.
    if (!types.Get(*row, n) ||
        (n == ofTheBuff && !ZKUserInfo::my.dataWorldInfo->GetRandomBuffAreaByDungeonID(dungeonID)))
      continue;
    rewards.push_back(ExtendedHelper::ItemOf(types.Get(*row, n), counts.Get(*row, n)));
  }
  return rewards;
}

}  // namespace DataManager
