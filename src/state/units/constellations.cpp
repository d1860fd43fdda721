/*
 * Answers which units make up a constellation, how far the player's units have grown in it, and
 * which reward steps are open or could be opened. Growth is worked out from the units, while
 * opened steps are bits in the player's ConstellationData. IsReddotConstellation joins the two,
 * looking for a step that is earned but not yet opened.
 */
#include "state/units/constellations.hpp"

#include "model/lists.hpp"
#include "model/rules/flags.hpp"
#include "model/rules/numbered.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using Defines::ConstellationOpenType;

namespace DataManager {
namespace {

using GroupRow = ConstellationGroupInfoScript;
constexpr Numbered nodes{&GroupRow::node1UnitID, &GroupRow::node2UnitID, &GroupRow::node3UnitID,
                         &GroupRow::node4UnitID, &GroupRow::node5UnitID};

// A linear search instead of a set, so that the IDs keep the order in which they were first met.
void AddOnce(UnitIDs& ids, std::int32_t id) {
  if (std::find(ids.begin(), ids.end(), id) == ids.end()) ids.push_back(id);
}

}  // namespace

ConstellationGroups GetConstellationGroupInfos() { return Tables().ConstellationGroupInfo.All(); }
ConstellationRewards GetConstellationRewards() { return Tables().ConstellationReward.All(); }
ConstellationRewards GetConstellationRewards(const ConstellationGroups& groups) {
  return Tables().ConstellationReward.All([&](auto& reward) {
    return std::any_of(groups.begin(), groups.end(),
                       [&](auto& group) { return group->constellationID == reward.constellationID; });
  });
}
ConstellationRewards GetConstellationRewardsByID(std::int64_t constellationID) {
  if (!Tables().ConstellationReward.Count()) return {};
  return Tables().ConstellationReward.All(&ConstellationRewardScript::constellationID, constellationID);
}

// Unused nodes are dropped and the rest move up: nodes 101, 0, 103 give 101 and 103, which then
// count as neighbours in GetConstellationConnectionDic.
UnitIDs GetUnitIDsFromGroupInfo(const GroupRow& group) {
  UnitIDs ids;
  for (auto node : nodes)
    if (group.*node > 0) ids.push_back(group.*node);
  return ids;
}
std::map<std::int32_t, UnitIDs> GetConstellationGroupInfoDic(const ConstellationGroups& groups) {
  std::map<std::int32_t, UnitIDs> units;
  for (auto& group : groups) {
    // Several rows can share a constellationGroupID; their units are merged into one list.
    auto& ids = units[group->constellationGroupID];
    for (auto id : GetUnitIDsFromGroupInfo(*group)) AddOnce(ids, id);
  }
  return units;
}
OrderedMap<std::int32_t, UnitIDs> GetConstellationConnectionDic(const ConstellationGroups& groups) {
  OrderedMap<std::int32_t, UnitIDs> followers;
  for (auto& group : groups) {
    auto ids = GetUnitIDsFromGroupInfo(*group);
    // Maps each unit to those that follow it, with 0 for the end of a row. Rows 1-2-3 and 1-4 give
    // 1: {2, 4}, 2: {3}, 3: {0} and 4: {0}. A unit that ends one row and continues in another has
    // both 0 and a follower.
    for (std::size_t i = 0; i < ids.size(); ++i) AddOnce(followers[ids[i]], i + 1 < ids.size() ? ids[i + 1] : 0);
  }
  return followers;
}

// The caller supplies the lookup, so the same sum can be made for units other than the player's
// own. Units for which it returns null add nothing.
std::int64_t GetConstellationGrowth(const GroupRow& group, ConstellationOpenType type,
                                    const std::function<Ref<UnitData>(std::int32_t unitID)>& unitOf) {
  // Awakening beyond it is transcendence.
  auto maxAwaken = GetConstValue(Defines::ConstDefType::UnitMaxAwaken);
  std::int64_t sum = 0;
  for (auto id : GetUnitIDsFromGroupInfo(group)) {
    auto unit = unitOf(id);
    if (!unit) continue;
    switch (type) {
      case ConstellationOpenType::MyCharacterCount: ++sum; break;
      case ConstellationOpenType::TotalTranscendentLevels:
        // The awakening is split at the maximum: with a maximum of 5, a unit at 7 adds 2 here and
        // 5 to the awakening levels, and a unit at 4 adds 0 and 4.
        sum += std::max<std::int64_t>(0, unit->awake - maxAwaken);
        break;
      case ConstellationOpenType::TotalAwakeningLevels: sum += std::min<std::int64_t>(unit->awake, maxAwaken); break;
      default: sum += unit->revolution;
    }
  }
  return sum;
}
bool IsRewardConstellation(const Ref<GroupRow>& group, const Ref<ConstellationRewardScript>& reward) {
  // An empty group is refused because its growth of 0 would meet an openValue of 0. The range test
  // relies on the order of the enum and keeps unknown types out of the default case of
  // GetConstellationGrowth, which would count them as revolutions.
  if (!group || !reward || GetUnitIDsFromGroupInfo(*group).empty() ||
      reward->openType < ConstellationOpenType::MyCharacterCount ||
      reward->openType > ConstellationOpenType::TotalRevolutionsLevels)
    return false;
  return GetConstellationGrowth(*group, reward->openType, ZKUserInfo::GetUnitInfo) >= reward->openValue;
}

bool IsCompleteConstellation(const ConstellationRewardScript& reward) {
  auto own = ZKUserInfo::GetConstellationDataByID(reward.constellationID);
  return own && ExtendedHelper::CheckBitFlag(own->openBitflag, int(reward.constellationIndex));
}
ConstellationState IsCompleteConstellation(std::int32_t constellationID) {
  auto own = ZKUserInfo::GetConstellationDataByID(constellationID);
  std::int64_t last = 0;
  // The highest index among the rewards is the number of the last step, so the rows may come in
  // any order.
  for (auto& reward : GetConstellationRewardsByID(constellationID)) last = std::max(last, reward->constellationIndex);
  if (!own || last < 1) return {};
  // Steps start at 1 and the first closed one is reported: with steps 1 and 3 of 3 open, the
  // result is {false, 2}. When all are open, next is -1.
  for (std::int32_t step = 1; step <= last; ++step)
    if (!ExtendedHelper::CheckBitFlag(own->openBitflag, step)) return {false, step};
  return {true, -1};
}
bool IsReddotConstellation(const ConstellationGroups& groups, const ConstellationRewards& rewards,
                           std::int64_t constellationID) {
  auto state = IsCompleteConstellation(std::int32_t(constellationID));
  if (state.complete) return false;
  auto group = std::find_if(groups.begin(), groups.end(),
                            [=](auto& row) { return row->constellationID == constellationID; });
  if (group == groups.end()) return false;
  // Starts at the first closed step, or at 1 if the state names none. Later steps are tried as
  // well, because an earned reward can lie behind one that isn't earned yet; open ones in between
  // are skipped.
  for (std::int64_t step = std::max(1, state.next); step <= std::int64_t(rewards.size()); ++step) {
    auto reward = std::find_if(rewards.begin(), rewards.end(), [=](auto& row) {
      return row->constellationID == constellationID && row->constellationIndex == step;
    });
    if (reward != rewards.end() && !IsCompleteConstellation(**reward) && IsRewardConstellation(*group, *reward))
      return true;
  }
  return false;
}

}  // namespace DataManager

namespace ZKUserInfo {

void SetConstellationData(const Ref<ConstellationData>& data) {
  Replace(my.constellationDatas, data, &ConstellationData::constellationID);
}
Ref<ConstellationData> GetConstellationDataByID(std::int64_t constellationID) {
  return Find(my.constellationDatas, &ConstellationData::constellationID, constellationID);
}

}  // namespace ZKUserInfo
