// The boss-score dungeon.
#include "state/bosses/boss_score.hpp"
#include "model/popups/bosses.hpp"
#include "net/game/replies/reply.hpp"
#include "state/attribution.hpp"

using Define::AdjustEventType, Define::EPOPUP_TYPE, Defines::BossScoreDungeonType;

namespace {

// The boss-score state must exist before a handler here is called, since it is dereferenced
// without a check. The reference leads to the shared state, so writes through it stay.
BossScoreDungeonInfo& Scores() { return *ZKUserInfo::my.bossScoreDungeonInfo; }

// Each milestone of this boss that the score reaches is reported, not just the highest one: 25,000
// on ZararAruvOve sends the events for 10,500 and 21,000. Nothing here remembers what was sent, so
// a second call with the same score sends them again.
void ReportScore(BossScoreDungeonType boss, std::int64_t score) {
  struct Milestone { BossScoreDungeonType boss; int score; AdjustEventType event; };
  static constexpr Milestone milestones[] = {
      {BossScoreDungeonType::ZararAruvOve, 10'500, AdjustEventType::Admin_Boss1Score_10500_Unique},
      {BossScoreDungeonType::ZararAruvOve, 21'000, AdjustEventType::Admin_Boss1Score_21000_Unique},
      {BossScoreDungeonType::ZararAruvOve, 31'500, AdjustEventType::Admin_Boss1Score_31500_Unique},
      {BossScoreDungeonType::RodUzorAri, 280'000, AdjustEventType::Admin_Boss2Score_280000_Unique},
      {BossScoreDungeonType::RodUzorAri, 420'000, AdjustEventType::Admin_Boss2Score_420000_Unique},
      {BossScoreDungeonType::RodUzorAri, 550'000, AdjustEventType::Admin_Boss2Score_550000_Unique},
      {BossScoreDungeonType::VodizezuRezidudu, 100'000, AdjustEventType::Admin_Boss3Score_100000_Unique},
      {BossScoreDungeonType::VodizezuRezidudu, 300'000, AdjustEventType::Admin_Boss3Score_300000_Unique},
      {BossScoreDungeonType::VodizezuRezidudu, 500'000, AdjustEventType::Admin_Boss3Score_500000_Unique}};
  for (auto& one : milestones) if (one.boss == boss && score >= one.score) ZKAdjust::TrackEvent(one.event);
}

// The best of this day and this week as they were, for the result to compare with
void RememberBest(const Ref<TotalBossScoreDungeonData>& before, const BossRaidDayScoreData& now) {
  // The record is read only if counts is true, and the callers below make that include a null
  // check. Otherwise an empty Best stands for having nothing to compare with.
  auto best = [](const auto& record, bool counts) {
    return counts ? BossScoreFight::Best{record->bestScore, record->phase} : BossScoreFight::Best{};
  };
  auto day = before ? before->dayData : nullptr;
  auto week = before ? before->weekData : nullptr;
  auto& fight = EnsureChosen<BossScoreFight>();
  // A best from another season must not count. If the stored day is 12 and the new one 13, the
  // day's best starts empty, while the week's best is still kept if its own count has not changed.
  fight.day = best(day, day && day->daySeasonCount == now.daySeasonCount);
  fight.week = best(week, week && week->weeklySeasonCount == now.weeklySeasonCount);
}

template <class Arg>
void ShowResult(EPOPUP_TYPE type, BossScoreDungeonType boss, const Ref<ResultData>& changes) {
  auto arg = New<Arg>();
  arg->bossType = boss;
  arg->items = changes;
  Managers::Popup().ShowPopupBox(type, arg);
}

}  // namespace

void GameServerClient::GetBossScoreDungeonDataAck(
    Errors error, const List<Ref<BossRaidWeekScoreAccountData>>& rankers) {
  if (Failed(error)) return;
  Scores().rankers = rankers;
  OnGetBossScoreDungeonDataAck.Fire(Errors::S_OK);
}
void GameServerClient::GetTotalBossScoreDungeonDataAck(
    Errors error, const List<Ref<TotalBossScoreDungeonData>>& scores, const Ref<ResultData>& changes) {
  // Failure has its own event here, so a screen that waits for the totals hears of it with the
  // error code.
  if (Failed(error)) return OnGetTotalBossScoreDungeonDataAckError.Fire(error);
  Apply(changes);
  Scores().bossScoreDungeonDatas = scores;
  // The list is built anew from each answer. Without the clear, asking twice would leave two
  // entries for each boss.
  Scores().bossScoreDungeonRewardList.clear();
  // An entry is made for each boss in the answer, even if its reward list is empty, so whoever
  // shows them has to look at the contents.
  for (auto& score : scores) {
    auto arg = New<PBBossScoreDungeonReward>();
    arg->raidBossType = score->raidBossType;
    arg->preWeekData = score->preWeekData;
    arg->resourceList = score->preWeekRewardData;
    Scores().bossScoreDungeonRewardList.push_back(arg);
  }
  OnGetTotalBossScoreDungeonDataAck.Fire();
}
void GameServerClient::GetBossRaidGuildRankAck(
    Errors error, const Ref<BossRaidGuildData>&, const Ref<BossRaidGuildData>&, const List<Ref<BossRaidGuildRankData>>&,
    const List<Ref<BossRaidGuildRankData>>& allRanks) {
  if (Failed(error)) return;
  // Of the four guild rankings in the answer only the last list is kept; the others have no name
  // and are not used.
  Scores().totalServerGuildRanks = allRanks;
  OnGetBossRaidGuildRankAck.Fire();
}

void GameServerClient::StartBossScoreDungeonAck(Errors error) {
  if (!Failed(error)) HandOver(Define::Scene::BossScoreDungeon);
}
void GameServerClient::EndBossScoreDungeonAck(Errors error, const Ref<BossRaidDayScoreData>& day,
                                              const Ref<BossRaidWeekScoreData>& week, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  auto boss = day->bossRaidType;
  // The old records have to be remembered before SetData puts the new ones in. Afterwards the
  // result would compare the new best with itself.
  RememberBest(Scores().GetBossScoreDungeonDatas(boss), *day);
  Apply(changes);
  Scores().SetData(day, week);
  OnEndBossScoreDungeonAck.Fire(changes);
  // ZararAruvOve has a result popup of its own, and the other bosses share the Plus one. Both take
  // the same argument type.
  auto result = boss == BossScoreDungeonType::ZararAruvOve ? EPOPUP_TYPE::PopupBossScoreDungeonResult
                                                           : EPOPUP_TYPE::PopupBossScoreDungeonPlusResult;
  ShowResult<PBBossScoreDungeonResult>(result, boss, changes);
  // The day's best is reported and not the score of this run, so a weaker run later that day sends
  // the same milestones again.
  ReportScore(boss, day->bestScore);
}
void GameServerClient::InstantCompletionBossScoreDungeonAck(Errors error, const Ref<BossRaidDayScoreData>& day,
                                                            const Ref<BossRaidWeekScoreData>& week,
                                                            const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The old record is fetched first because it is needed twice: for the phase and for the bests.
  auto before = Scores().GetBossScoreDungeonDatas(day->bossRaidType);
  // No fight came before this answer, so the fight that the result reads is made up from it. The
  // phase is 0 if there was no earlier record of this boss. The assignment replaces the whole
  // fight, the day and week bests too, so RememberBest has to come after it.
  Chosen<BossScoreFight> = {.boss = day->bossRaidType, .fought = {day->bestScore, before ? day->phase : 0}};
  RememberBest(before, *day);
  Apply(changes);
  Scores().SetData(day, week);
  OnInstantCompletionBossScoreDungeonAck.Fire(day);
  ShowResult<PBBossScoreResultRewards>(EPOPUP_TYPE::PopupBossScoreResultRewards, day->bossRaidType, changes);
}
