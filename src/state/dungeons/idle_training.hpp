#pragma once
// Training: the fight at home that goes on by itself, floor by floor.
#include "client.hpp"
#include "state/chosen.hpp"
#include "state/tables/indexes.hpp"

// The floor that the player tries to win next
struct ChallengeFight {
  int floor = 1;
};

struct AfkData : engine::Shared {  // what it has brought
  Ref<AFKTraningData> data;
  List<Ref<AFKTraningBaseRewardData>> baseReward;
  List<Ref<AFKTraningRewardData>> reward;
};

namespace DataManager {

Ref<AFKTraningDungeonInfo> TryGetAFKTrainingInfo(std::int32_t floor);
List<Ref<AFKTraningDungeonInfo>> GetAFKTrainingInfoList();

// The training of a season
inline auto* TryGetSeasonAfkTrainingInfo(std::int32_t dungeonID) {
  return indexes.dicSeasonAfkTraining.Find(dungeonID);
}
Ref<SeasonWaveRewardScript> GetSeasonWaveReward(std::int32_t wave);  // the last one reached, at least the first
std::int32_t GetSeasonMacWave();  // the last wave of seasonal training that has a reward

}  // namespace DataManager

namespace ZKUserInfo {

AfkData& GetAFKData();
void SetAFKTraningData(Ref<AFKTraningData> data);
void SetAFKReward(List<Ref<AFKTraningBaseRewardData>> timeBaseRewards, List<Ref<AFKTraningRewardData>> timeRewards);

}  // namespace ZKUserInfo
