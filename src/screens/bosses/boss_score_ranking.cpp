/*
 * Turns the stored rankings into sorted places and shows them, or the rewards for them, as the
 * tabs demand. Init, the tabs and OnEnable all end in Show, which reads the boss and the toggles
 * afresh, so no view is kept that could grow stale.
 */
#include "screens/bosses/boss_score_ranking.hpp"

#include "core/device_manager.hpp"
#include "state/party/party_types.hpp"
#include "state/user_info.hpp"

using Defines::BossScoreDungeonRewardType;

// Rankers of other bosses, and those without player info to show, are left out. Equal ranks keep
// the order in which they were stored.
std::vector<BossRank> BossScoreRankers(BossScores::Boss boss) {
  std::vector<BossRank> places;
  for (auto& ranker : ZKUserInfo::my.bossScoreDungeonInfo->rankers) {
    if (ranker->bossRaidType != boss || !ranker->simpleInfo) continue;
    auto& place = places.emplace_back(BossRank::Of(ranker->rank, ranker->bestScore, *ranker->simpleInfo));
    place.phase = ranker->phase + 1;
    place.party = DataManagerExtension::GetBossScorePartyType(boss);
  }
  std::ranges::stable_sort(places, {}, &BossRank::rank);
  return places;
}

void BossScoreDungeonWeekRankUI::Start() {
  // Changing tabs turns one off and another on; drawing on the latter alone saves a second pass.
  // The subscriptions precede the first settings below, so those draw too.
  for (auto* tab : {&toggleRank, &toggleReward, &playerRankToggle, &totalGuildRankToggle})
    (*tab)->isOn.Changed().Subscribe(this, [this](bool on) {
      if (on) Show();
    });
  toggleRank->isOn = true;
  playerRankToggle->isOn = true;
  toggleReward->node().SetActive(!Managers::Device().CheckGlobalBuild());
}
void BossScoreDungeonWeekRankUI::Init(BossScores::Boss boss) {
  boss_ = boss;
  // Must precede Show: OfGuilds trusts the guild tab only while this node is active, so a guild
  // tab left on at one boss has no effect at the next.
  subTabObj->SetActive(boss == BossScores::Boss::VodizezuRezidudu);
  Show();
}

std::vector<BossRank> BossScoreDungeonWeekRankUI::Places() const {
  if (!OfGuilds()) return BossScoreRankers(boss_);
  std::vector<BossRank> places;
  for (auto& guild : ZKUserInfo::my.bossScoreDungeonInfo->totalServerGuildRanks)
    places.push_back({.rank = guild->rank,
                      .value = guild->totalDealData,
                      .name = guild->guildInfo->guildName,
                      .emblem = {{guild->guildInfo->logo, guild->guildInfo->color}}});
  std::ranges::stable_sort(places, {}, &BossRank::rank);
  return places;
}
void BossScoreDungeonWeekRankUI::Show() {
  // The tabs and OnEnable can call before Init has named a boss.
  if (boss_ == BossScores::Boss()) return;
  bool rewards = toggleReward->isOn;
  auto places = Places();
  rankScrollView->node().SetActive(!rewards && !places.empty());
  rankNoneOnj->SetActive(!rewards && places.empty());
  rankRewardScrollView->node().SetActive(rewards);
  if (!rewards) return rankScrollView->Show(places);
  // Stays empty for a boss without the sub tabs, whose rewards are not split into players and
  // guilds.
  std::optional<BossScoreDungeonRewardType> ranking;
  if (subTabObj->ActiveSelf())
    ranking = OfGuilds() ? BossScoreDungeonRewardType::AllGuildRank : BossScoreDungeonRewardType::PersonalRank;
  rankRewardScrollView->SetItemList(BossScores::RankRewards(boss_, ranking));
}

static const Registered<BossScoreDungeonWeekRankUI> registered("BossScoreDungeonWeekRankUI");
