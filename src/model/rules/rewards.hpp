#pragma once
// Rewards, mail, floors and recipes keep their items in numbered columns; these give them as lists, one entry
// for each filled column, in order.
#include "client.hpp"

namespace ExtendedHelper {

// Of these items, those that have a type
List<Ref<ItemData>> ItemsOf(std::initializer_list<std::pair<std::int64_t, std::int64_t>> typesAndCounts);

// All that a row gives
List<Ref<ItemData>> RewardsOf(const AFKTraningFloorScript& row);         // without its special reward
List<Ref<ItemData>> RewardsOf(const AdminWarAchieveRewardScript& row);
List<Ref<ItemData>> RewardsOf(const AdminWarDailyRewardScript& row);
List<Ref<ItemData>> RewardsOf(const AdminWarWeeklyRewardScript& row);
List<Ref<ItemData>> RewardsOf(const BossScoreDailyRewardScript& row);
List<Ref<ItemData>> RewardsOf(const BossScoreRankingRewardScript& row);
List<Ref<ItemData>> RewardsOf(const DataWorldReward& row);
List<Ref<ItemData>> RewardsOf(const EventBingoLineRewardScript& row);
List<Ref<ItemData>> RewardsOf(const EventClawMachineCompleteScript& row);
List<Ref<ItemData>> RewardsOf(const EventCommunityRewardScript& row);
List<Ref<ItemData>> RewardsOf(const EventQuizPuzzleScript& row);
List<Ref<ItemData>> RewardsOf(const EventScoreDungeonRewardScript& row);
List<Ref<ItemData>> RewardsOf(const GuildDungeonRankingRewardScript& row);
List<Ref<ItemData>> RewardsOf(const MonthlyMembershipPkScript& row);     // each day
List<Ref<ItemData>> RewardsOf(const OtherBossTrialRewardScript& row);
List<Ref<ItemData>> RewardsOf(const RegionFloorWaveFirstRewardScript& row);
List<Ref<ItemData>> RewardsOf(const RegionFloorWaveRewardScript& row);
List<Ref<ItemData>> RewardsOf(const SeasonWaveRewardScript& row);
List<Ref<ItemData>> RewardsOf(const WorldBossRankingRewardScript& row);
List<Ref<ItemData>> RewardsOf(const WorldBossScoreRewardScript& row);
List<Ref<ItemData>> RewardsOf(const WorldBossSectionRewardScript& row);
List<Ref<ItemData>> RewardsOf(const WorldrankarenaScript& row);

struct MailReward {
  std::int64_t itemType, count;
  std::int32_t enhance, awake;
};
struct FloorReward {
  std::int64_t itemType, count;
  bool operator==(const FloorReward&) const = default;
};

std::vector<MailReward> GetRewardList(const PostData& mail);
// As items of that account, not owned yet.
List<Ref<ItemData>> GetRewardItemDataList(const PostData& mail, std::int64_t accountID);
List<Ref<ItemData>> GetRewardItemDataList(const List<Ref<PostData>>& mails, std::int64_t accountID);  // of all together

std::vector<FloorReward> ClearRewardList(const FOCRewardScript& floor);
std::vector<FloorReward> TreasureRewardList(const FOCRewardScript& floor);

Ref<ItemData> GetResultItem(const ItemCraftScript& recipe);
List<Ref<ItemData>> GetMaterialList(const ItemCraftScript& recipe);  // UsedCount says how many it takes

}  // namespace ExtendedHelper
