// Achievements go up level by level; what each level is worth adds up to the level of its group.
#include "goals.hpp"

namespace sample {
namespace {

using Row = AchievementInfoScript;

AT(SignIn) {                                     // everything that was done counts, whenever it was
  for (auto& row : Tables().AchievementInfo) my.Record(&AchievementData::achievementType, row->achievementType);
}

int GroupPoints(Visit& my, int group) {
  int points = 0;
  for (auto& row : Tables().AchievementInfo.All(&Row::group, group)) {
    auto reached = Find(my->achievementDatas, &AchievementData::achievementType, row->achievementType);
    if (row->clearType != MissionClearType::AchievementGroupMission && reached &&
        reached->achievementLevel >= row->level)
      points += row->recievedPoint;
  }
  return points;
}
bool IsMet(Visit& my, const Row& row, const AchievementData& own) {
  if (row.clearType == MissionClearType::AchievementGroupMission) return GroupPoints(my, row.group) >= row.clearVal;
  return TimesReached(my, {row.clearType, row.clearCondition, row.clearVal, row.clearCondition2},
                      own.startMissionCount) > 0;
}

ANSWER(GetAchievementAcyncData) { say.bossRaidScoreData = my.All<TotalBossScoreDungeonData>(); }

// The highest level of each achievement is asked for; it brings those below it, too.
ANSWER(ClearAchievementList) {
  std::vector<Ref<Row>> levels;
  for (auto uid : ask.achievements) {
    auto row =
        levels.emplace_back(Need(Tables().AchievementInfo.Find(&Row::uid, uid), E_ClearAchievementInfo_NoneScript));
    auto own = my.Record(&AchievementData::achievementType, row->achievementType);
    Need(own->achievementLevel < row->level, E_ClearAchievementInfo_achievementrecieved);
    Need(IsMet(my, *row, *own), E_ClearAchievementInfo_NonClear);
  }
  for (auto& row : levels) {
    auto own = my.Record(&AchievementData::achievementType, row->achievementType);
    for (auto& level : Tables().AchievementInfo.All(&Row::achievementType, row->achievementType))
      if (level->level > own->achievementLevel && level->level <= row->level)
        for (auto& what : Tables().AchievementReward.All(&AchievementRewardScript::uid, level->uid))
          say.reward.push_back(my.Gain(what->rewardType, what->rewardVal));
    own->achievementLevel = std::max(own->achievementLevel, row->level);
    my.Tell(own);
    say.clearAchievementIDs.push_back(row->uid);
  }
}

}  // namespace
}  // namespace sample
