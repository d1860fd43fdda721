/*
 * Counts one pool of tickets that the trials and the score mode both draw on, and tells from the
 * play logs which units have fought. Used tickets also number the logs: GetLogIDs turns them into
 * a range, GetUsedUnitList walks it and GetUnitList reads the units of each log found. The
 * functions in DataManager pick rewards and the last trial wave from the tables.
 */
#include "state/bosses/other_boss_score.hpp"

#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/records.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "tables/sorted.hpp"
#include "tables/thresholds.hpp"

using namespace Defines;
using Score = OtherBossScoreData;
using Play = OtherBossScoreLogData;

// These fields are asked for by int(boss), so the enum's numbers must match the numbers of the
// fields.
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
  // With a limit of 10, 3 tickets used on the last boss and 4 on trials, 3 remain.
  return TicketLimit() - otherBossScoreData->useTicketLastBoss - TrialTickets(*otherBossScoreData);
}
int OtherBossScoreDungeonInfo::GetClearWave(Boss boss) const { return clearWaves.Get(*otherBossScoreData, int(boss)); }
std::int64_t OtherBossScoreDungeonInfo::GetOtherBossHP(Boss boss) const {
  return bossHP.Get(*otherBossScoreData, int(boss));
}
bool OtherBossScoreDungeonInfo::CheckAllOtherBossTrialComplete() const {
  return std::ranges::all_of(std::array{Boss::Boss1, Boss::Boss2, Boss::Boss3, Boss::Boss4}, [&](Boss boss) {
    // A boss without trial rows has 0 as its last wave and so counts as complete.
    return GetClearWave(boss) >= DataManager::GetLastOtherBossTrialWave(boss);
  });
}

std::pair<int, int> OtherBossScoreDungeonInfo::GetLogIDs(PartyType mode) const {
  // With 3 trial tickets used and a limit of 7, trials hold logs 1 to 3 and scores 4 to 7. With
  // none used, trials give {1, 0}, over which the loop in GetUsedUnitList does not run.
  int trials = TrialTickets(*otherBossScoreData);
  if (mode == PartyType::OtherBossScoreDungeon) return {trials + 1, TicketLimit()};
  if (mode == PartyType::OtherBossTrialDungeon) return {1, trials};
  return {0, 0};
}
std::vector<int> OtherBossScoreDungeonInfo::GetUsedUnitList(PartyType mode) const {
  std::vector<int> used;
  auto [first, last] = GetLogIDs(mode);
  // The score range reaches up to the ticket limit, so IDs without a log are expected and skipped.
  // A unit found in two logs is listed twice.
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

namespace DataManager {

Ref<OtherBossRankRewardScript> GetOtherBossRankRewardByRank(std::int32_t rank) {
  return Tables().OtherBossRankReward.Find(
      [=](auto& row) { return row.scoreRank_S <= rank && rank <= row.scoreRank_E; });
}
List<Ref<ItemData>> GetOtherBossRankRewardItems(const OtherBossRankRewardScript& reward) {
  static constexpr auto types = NUMBERED(OtherBossRankRewardScript, itemType, 5);
  static constexpr auto counts = NUMBERED(OtherBossRankRewardScript, itemCount, 5);
  auto items = List<Ref<ItemData>>::Empty();
  // Numbers start at 1, so the last one equals size(). A slot gives an item only if both its type
  // and its count are above zero.
  for (int n = 1; n <= types.size(); ++n)
    if (types.Get(reward, n) > 0 && counts.Get(reward, n) > 0)
      items.push_back(ExtendedHelper::ItemOf(types.Get(reward, n), counts.Get(reward, n)));
  return items;
}
std::int32_t GetLastOtherBossTrialWave(OtherScoreBossType boss) {
  auto last = Highest(&OtherTrialBossInfoScript::wave,
                      Tables().OtherTrialBossInfo.All(&OtherTrialBossInfoScript::otherBossType, boss));
  return last ? last->wave : 0;
}
List<Ref<OtherBossTrialRewardScript>> GetOtherBossTrialRewardList(OtherScoreBossType boss) {
  return Tables().OtherBossTrialReward.All(&OtherBossTrialRewardScript::otherBossType, boss);
}
Ref<OtherBossTrialRewardScript> GetOtherBossTrialReward(OtherScoreBossType boss, std::int64_t clearWave) {
  // The test first holds at the row beyond the cleared waves, and the row before it is wanted:
  // with rows at 5, 10 and 15 and 12 cleared, that is 10. This needs rows that rise by clearWave.
  return LastBeforeOrFirst(GetOtherBossTrialRewardList(boss), [=](auto& row) { return row.clearWave > clearWave; });
}

}  // namespace DataManager
