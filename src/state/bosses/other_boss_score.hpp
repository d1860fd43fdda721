#pragma once
// The other boss's score mode and its trials of four bosses, which share their tickets.
#include "client.hpp"

struct OtherScoreFight {
  Defines::OtherScoreBossType bossType{};
  Defines::PartyType partyType{};
  int weekSeasonCount = 0;
  // What it brought, and the best before it
  int preBestWave = 0, curWave = 0, clearWave = 0;
  std::int64_t bossHP = 0, lastestScore = 0, preBestScore = 0;
};

struct OtherBossScoreDungeonInfo : engine::Shared {
  Ref<OtherBossScoreData> otherBossScoreData = New<OtherBossScoreData>();
  List<Ref<OtherBossScoreLogData>> logDatas = List<Ref<OtherBossScoreLogData>>::Empty();

  using Boss = Defines::OtherScoreBossType;
  void SetOtherBossScoreLogData(const Ref<OtherBossScoreLogData>& log);
  void SetOtherBossScoreLogData(const List<Ref<OtherBossScoreLogData>>& logs) {
    for (auto& log : logs) SetOtherBossScoreLogData(log);
  }
  Ref<OtherBossScoreLogData> GetOtherBossScoreLogData(int logID) const;

  std::int64_t GetRemainTicketCount() const;
  int GetClearWave(Boss boss) const;  // of a trial; 0 for the last boss
  std::int64_t GetOtherBossHP(Boss boss) const;
  bool CheckAllOtherBossTrialComplete() const;

  // The week's plays are counted through both modes: trials first, then the scores.
  // First and last; the last is smaller when there are none.
  std::pair<int, int> GetLogIDs(Defines::PartyType mode) const;
  std::vector<int> GetUsedUnitList(Defines::PartyType mode) const;
  static std::vector<int> GetUnitList(const OtherBossScoreLogData& log);
};
OtherBossScoreDungeonInfo& OtherScores();  // the player's own

namespace DataManager {

// Trials and scores
inline const auto& GetOtherTrialDungeonInfos() { return Tables().OtherTrialDungeonInfo; }
inline const auto& GetOtherTrialBossInfos() { return Tables().OtherTrialBossInfo; }
inline const auto& GetObScoreDungeonInfos() { return Tables().ObScoreDungeonInfo; }
inline const auto& GetObScorePhaseInfos() { return Tables().ObScorePhaseInfo; }
Ref<OtherBossRankRewardScript> GetOtherBossRankRewardByRank(std::int32_t rank);
List<Ref<ItemData>> GetOtherBossRankRewardItems(const OtherBossRankRewardScript& reward);
std::int32_t GetLastOtherBossTrialWave(Defines::OtherScoreBossType boss);
List<Ref<OtherBossTrialRewardScript>> GetOtherBossTrialRewardList(Defines::OtherScoreBossType boss);
Ref<OtherBossTrialRewardScript> GetOtherBossTrialReward(Defines::OtherScoreBossType boss, std::int64_t clearWave);

}  // namespace DataManager
