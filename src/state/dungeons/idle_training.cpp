/*
 * Finds the floors and wave rewards of training, and keeps what training brought in
 * my.traningData. The setters swap the parts inside that holder, not the holder itself, so a
 * reference from GetAFKData sees the new values.
 */
#include "state/dungeons/idle_training.hpp"

#include "state/user_info.hpp"
#include "tables/sorted.hpp"
#include "tables/thresholds.hpp"

using namespace Defines;

namespace DataManager {

Ref<AFKTraningDungeonInfo> TryGetAFKTrainingInfo(std::int32_t floor) {
  auto* info = indexes.dicAFKTrainingDungeon.Find(floor);
  return info ? *info : nullptr;
}
List<Ref<AFKTraningDungeonInfo>> GetAFKTrainingInfoList() {
  auto floors = List<Ref<AFKTraningDungeonInfo>>::Empty();
  for (auto& [floor, info] : indexes.dicAFKTrainingDungeon) floors.push_back(info);
  return floors;
}
Ref<SeasonWaveRewardScript> GetSeasonWaveReward(std::int32_t wave) {
  // With rewards at waves 10 and 20, wave 15 gives the row of 10, and so does wave 5, which has
  // reached none.
  return LastBeforeOrFirst(Tables().SeasonWaveReward, [=](auto& row) { return row.Wave > wave; });
}
std::int32_t GetSeasonMacWave() {
  auto last = Highest(&SeasonWaveRewardScript::Wave, Tables().SeasonWaveReward);
  // An empty table gives 0.
  return last ? last->Wave : 0;
}

}  // namespace DataManager

namespace ZKUserInfo {

AfkData& GetAFKData() { return *my.traningData; }
void SetAFKTraningData(Ref<AFKTraningData> data) { my.traningData->data = std::move(data); }
void SetAFKReward(List<Ref<AFKTraningBaseRewardData>> timeBaseRewards, List<Ref<AFKTraningRewardData>> timeRewards) {
  my.traningData->baseReward = std::move(timeBaseRewards);
  my.traningData->reward = std::move(timeRewards);
}

}  // namespace ZKUserInfo
