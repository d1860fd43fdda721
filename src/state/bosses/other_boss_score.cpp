#include "state/bosses/other_boss_score.hpp"

#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "state/bosses/boss_levels.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using Score = OtherBossScoreData;
using Play = OtherBossScoreLogData;

static constexpr auto trialTickets = NUMBERED(Score, useTicketTrialBoss, 4);
static constexpr auto clearWaves = NUMBERED(Score, clearWaveTrialBoss, 4);
static constexpr Numbered bossHP{&Score::trialBoss1HP, &Score::trialBoss2HP, &Score::trialBoss3HP,
                                 &Score::trialBoss4HP};
static constexpr auto unitTypes = NUMBERED(Play, unitType, 6);

static int TicketLimit() { return int(DataManager::GetConstValue(ConstDefType::OtherBossScoreTicketMax)); }
static int TrialTickets(const Score& score) {
  int used = 0;
  for (auto tickets : trialTickets) used += score.*tickets;
  return used;
}

OtherBossScoreDungeonInfo& OtherScores() { return *ZKUserInfo::my.otherBossScoreInfo; }

void OtherBossScoreDungeonInfo::SetOtherBossScoreLogData(const Ref<Play>& log) {
  MoveToEnd(logDatas, log, &Play::logID);
}
Ref<Play> OtherBossScoreDungeonInfo::GetOtherBossScoreLogData(int logID) const {
  return Find(logDatas, &Play::logID, logID);
}

std::int64_t OtherBossScoreDungeonInfo::GetRemainTicketCount() const {
  return TicketLimit() - otherBossScoreData->useTicketLastBoss - TrialTickets(*otherBossScoreData);
}
int OtherBossScoreDungeonInfo::GetClearWave(Boss boss) const { return clearWaves.Get(*otherBossScoreData, int(boss)); }
std::int64_t OtherBossScoreDungeonInfo::GetOtherBossHP(Boss boss) const {
  return bossHP.Get(*otherBossScoreData, int(boss));
}
bool OtherBossScoreDungeonInfo::CheckAllOtherBossTrialComplete() const {
  return std::ranges::all_of(std::array{Boss::Boss1, Boss::Boss2, Boss::Boss3, Boss::Boss4}, [&](Boss boss) {
    return GetClearWave(boss) >= DataManager::GetLastOtherBossTrialWave(boss);
  });
}

std::pair<int, int> OtherBossScoreDungeonInfo::GetLogIDs(PartyType mode) const {
  int trials = TrialTickets(*otherBossScoreData);
  if (mode == PartyType::OtherBossScoreDungeon) return {trials + 1, TicketLimit()};
  if (mode == PartyType::OtherBossTrialDungeon) return {1, trials};
  return {0, 0};
}
std::vector<int> OtherBossScoreDungeonInfo::GetUsedUnitList(PartyType mode) const {
  std::vector<int> used;
  auto [first, last] = GetLogIDs(mode);
  for (int id = first; id <= last; ++id)
    if (auto log = GetOtherBossScoreLogData(id))
      for (int unit : GetUnitList(*log)) used.push_back(unit);
  return used;
}
std::vector<int> OtherBossScoreDungeonInfo::GetUnitList(const Play& log) {
  std::vector<int> units;
  for (auto unit : unitTypes)
    if (log.*unit > 0) units.push_back(log.*unit);
  return units;
}
