/*
 * Finds the player's tier and the ladder of tiers, and fills the widgets that show them. The
 * player's place is read from ZKUserInfo::my.arenaPlayRankData, which may be null, so MyTier gives
 * null until it is there and the widgets hide what depends on it. ShowLadder fills the list from
 * Ladder, each step draws its own part of the progress bar, and the list then scrolls to the
 * player's tier. The win rate stands apart and needs just two counts.
 */
#include "screens/arena/arena_parts.hpp"

#include "core/zelv_setting.hpp"
#include "model/lists.hpp"
#include "state/arena/rankings.hpp"
#include "state/icons.hpp"
#include "state/user_info.hpp"

namespace Arena {

Ref<ArenaTierInfoScript> MyTier() {
  auto& mine = ZKUserInfo::my.arenaPlayRankData;
  // Both score and rank go into the lookup, since a tier can ask for a rank as well as a score.
  return mine ? DataManager::TryGetArenaTierInfo(mine->arenaScore, mine->arenaRank) : nullptr;
}
List<Ref<ArenaTierInfoScript>> Ladder() {
  // The negated key sorts downwards: tiers 1, 2 and 3 come out as 3, 2, 1, which puts the best one
  // at the end.
  return SortedByKey(Tables().ArenaTierInfo, [](auto& tier) { return -tier.tier; });
}

}  // namespace Arena

void ArenaTierHeadUI::Init(const ArenaTierInfoScript& tier, int number, int reached, int place) {
  tierTitle->SetText(tier.tireName);
  score->SetText(reached);
  rank->SetText(place);
  rankObj->SetActive(place >= 0);
  Run(Icons::LoadTierIconAsync(tierMarkImage, tier));
  Run(Icons::LoadTierNumAsync(tierNumImage, number));
}

void ArenaTierHeadUI::InitMine() {
  auto mine = Arena::MyTier();
  auto& play = ZKUserInfo::my.arenaPlayRankData;
  node().SetActive(bool(mine));
  if (mine) Init(*mine, mine->tierNumber, play->arenaScore, play->arenaRank);
}
void ArenaTierHeadUI::Appear() {
  tierMarkImage->color = tierMarkImage->color->WithAlpha(0);
  Tweens::Fade(*tierMarkImage, 1, 1);
}

void ArenaTierInfoScrollViewItem::Init(const Ref<ArenaTierInfoScript>& tier, int index) {
  head->Init(*tier, tier->tierNumber);
  bool last = tier->tierNumber == DataManager::GetArenaTierGroupMaxCount(tier->tierGroup);
  head->tierMarkImage->node().SetActive(last);               // the last one of a group stands for it
  head->tierNumImage->node().SetActive(!last);
  auto mine = Arena::MyTier();
  auto& play = ZKUserInfo::my.arenaPlayRankData;
  // Without a tier for the player these parts stay hidden, and the return below keeps play and
  // mine from being read while null.
  for (Node* part : {selectObj.get(), pregagueback.get(), &rewards->node()}) part->SetActive(bool(mine));
  if (!mine) return;
  if (tier->tier == mine->tier) head->tierTitle->SetColor(ZelvSetting::Instance().YELLOW2);
  selectObj->SetActive(play->arenaScore >= tier->arenaScore && (tier->rank < 0 || tier->rank < play->arenaRank));
  // A tier that asks for a rank doesn't fill by score, so it counts as next only with a negative
  // rank.
  bool next = tier->tier == mine->tier - 1 && tier->rank < 0, reached = tier->arenaScore <= mine->arenaScore;
  // With the player at 1430, their tier at 1400 and the next at 1600, the bar is filled by 30 /
  // 200 = 0.15. The divisor can't be 0, because equal scores already count as reached.
  float way = reached ? 1
              : next  ? float(play->arenaScore - mine->arenaScore) / float(tier->arenaScore - mine->arenaScore)
                      : 0;
  pregagueback->SetActive(index > 0);                        // nothing leads to the first one
  pregague->fillAmount = way;
  gagueArrow->SetActive(next && !reached);
  gagueArrow->rect()->Place({way, 0.5f}, {}, {3, 14});
  // Lower numbers are better, so a tier below topArenaTier has not been reached before. A negative
  // type means that it has no such reward.
  bool first = tier->achiveReward1Type >= 0 && tier->tier < ZKUserInfo::my.gameProgressInfo->topArenaTier;
  rewards->SetItemList(first ? ItemsOf({{tier->achiveReward1Type, tier->achiveReward1count},
                                        {tier->achiveReward2Type, tier->achiveReward2count}})
                             : List<Ref<ItemData>>::Empty());
}
void ArenaTierInfoScrollView::ShowLadder() {
  SetItemList(Arena::Ladder());
  auto mine = Arena::MyTier();
  // The index pairs each tier with its item, so this must walk the same order that SetItemList was
  // given just above.
  for (int index = 0; auto& tier : Arena::Ladder()) {
    auto& step = GetItem()[std::size_t(index++)];
    if (tier == mine) scrollRect->ScrollTo(*step->node().rect());
  }
}

void WinRateUI::Init(int won, int lost) {
  // No duels counts as a full rate, which also avoids dividing by zero. 17 won and 8 lost give
  // 0.68.
  float rate = won + lost < 1 ? 1 : float(won) / float(won + lost);
  winloseCount->SetText(won, lost);
  // Whole-number division drops the fraction: 2 won and 1 lost show 66, while the gauge goes to
  // 0.667.
  winningPerUI->SetTargetScore(won + lost < 1 ? 100 : won * 100 / (won + lost));
  winningPerGauge->fillAmount = 0;
  Tweens::Fill(*winningPerGauge, rate, 1.5f).SetEase(Ease::OutQuart).SetDelay(0.3f);
}

static const Registered<ArenaTierHeadUI> head("ArenaTierHeadUI");
static const Registered<ArenaTierInfoScrollViewItem> step("ArenaTierInfoScrollViewItem");
static const Registered<ArenaTierInfoScrollView> ladder("ArenaTierInfoScrollView");
static const Registered<WinRateUI> rate("WinRateUI");
