#pragma once
// The constellation board: groups of up to five linked units, and a ladder of rewards for each
// constellation that opens with how far the player's units have grown.
#include "client.hpp"
#include "tables/ordered_map.hpp"

namespace DataManager {

using ConstellationGroups = List<Ref<ConstellationGroupInfoScript>>;
using ConstellationRewards = List<Ref<ConstellationRewardScript>>;

ConstellationGroups GetConstellationGroupInfos();
ConstellationRewards GetConstellationRewards();
ConstellationRewards GetConstellationRewards(const ConstellationGroups& groups);  // of their constellations
// Absent when there are no rewards at all.
ConstellationRewards GetConstellationRewardsByID(std::int64_t constellationID);
inline auto GetConstellationReplaceNameID(std::int32_t unitID) {
  return Tables().ReplaceName.Find(&ReplaceNameScript::UnitID, unitID);
}

// Units
using UnitIDs = std::vector<std::int32_t>;
UnitIDs GetUnitIDsFromGroupInfo(const ConstellationGroupInfoScript& group);
std::map<std::int32_t, UnitIDs> GetConstellationGroupInfoDic(const ConstellationGroups& groups);  // by group
// From each unit to the next ones; 0 is an end.
OrderedMap<std::int32_t, UnitIDs> GetConstellationConnectionDic(const ConstellationGroups& groups);

// Rewards
// How far the units have grown that somebody has of a constellation.
std::int64_t GetConstellationGrowth(const ConstellationGroupInfoScript& group, Defines::ConstellationOpenType type,
                                    const std::function<Ref<UnitData>(std::int32_t unitID)>& unitOf);
// The condition of that reward is met.
bool IsRewardConstellation(const Ref<ConstellationGroupInfoScript>& group,
                           const Ref<ConstellationRewardScript>& reward);
bool IsCompleteConstellation(const ConstellationRewardScript& reward);  // it was taken

struct ConstellationState {
  bool complete = false;
  std::int32_t next = -1;  // the first reward that wasn't taken
};
ConstellationState IsCompleteConstellation(std::int32_t constellationID);
bool IsReddotConstellation(const ConstellationGroups& groups, const ConstellationRewards& rewards,
                           std::int64_t constellationID);

}  // namespace DataManager

namespace ZKUserInfo {

// The player's records
void SetConstellationData(const Ref<ConstellationData>& data);
Ref<ConstellationData> GetConstellationDataByID(std::int64_t constellationID);

}  // namespace ZKUserInfo
