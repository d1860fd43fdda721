/*
 * Fills the card of a score boss and keeps its opening state up to date. Init sets what belongs to
 * the boss, such as art, best score and rewards, then calls UpdateText, which Follow repeats every
 * second. UpdateText compares the training floor and today's weekday with the boss's conditions,
 * and shows either a lock, a countdown or an enabled button.
 */
#include "screens/bosses/boss_score_list.hpp"

#include "model/rules/numbers.hpp"
#include "model/rules/records.hpp"
#include "state/clock.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/seasons.hpp"
#include "state/server_events.hpp"
#include "state/user_info.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using namespace BossScores;

namespace {

std::vector<DayOfWeek> DaysOf(const BossScoreInfoScript& boss) {
  std::vector<DayOfWeek> days{boss.openDay, boss.openDay2, boss.openDay3};
  // Unused day slots hold None and would otherwise count as a day.
  std::erase(days, DayOfWeek::None);
  return days;
}
// From the end of today until the next open day
int DaysBetween(const std::vector<DayOfWeek>& days, DayOfWeek today) {
  int next = 7;
  // Counts the full days in between: from day 2 to day 5 it is (3 + 6) % 7 = 2, to tomorrow 0, to
  // the same weekday 6. Adding 6 keeps the sum from going negative across the week's end. Without
  // any days the result stays 7.
  for (auto day : days) next = std::min(next, (int(day) - int(today) + 6) % 7);
  return next;
}

ContentsType ContentOf(Boss boss) {
  switch (boss) {
    case Boss::RodUzorAri: return ContentsType::BossScoreDungeon2;
    case Boss::VodizezuRezidudu: return ContentsType::BossScoreDungeon3;
    case Boss::Voriruve: return ContentsType::BossScoreDungeon4;
    default: return ContentsType::BossScoreDungeon1;
  }
}

}  // namespace

void BossScoreDungeonListScrollViewItem::Init(const Ref<BossScoreInfoScript>& boss, int) {
  info = boss;
  titleText->SetStringID(boss->titleID);
  descText->SetStringID(boss->descID);
  dayofWeekText->SetPlain(GameTexts::GetDayOfWeekString(boss->openDay, boss->openDay2, boss->openDay3));
  Run(Icons::Show(bossImage, ArtOf("btn", boss->bossType)));
  Run(Icons::Show(bestScoreImage, ArtOf("bx", boss->bossType, 3)));
  Run(Dress(*selectBtn, boss->bossType, 1));
  redDot->SetContent(ContentOf(boss->bossType), ContentsOpenType::Boss);
  recommandPower->SetText(Extension::ValueToString(boss->recommandPower));
  constexpr int NoRecord = 25856;
  auto record = RecordOf(boss->bossType);
  // A score of 0 is a record; a missing week or a negative score is not.
  bool known = record && record->weekData && record->weekData->bestScore >= 0;
  bestScore->SetPlain(known ? Extension::ValueToString(record->weekData->bestScore)
                            : Managers::String().GetString(NoRecord));
  List<Ref<ItemData>> rewards;
  auto locked = ZKUserInfo::GetLockItemList();
  for (auto& row : Tables().BossScoreInfoRewardview.All(&BossScoreInfoRewardviewScript::bossType, boss->bossType))
    if (!std::ranges::count(locked, row->rewardIteamType1))
      rewards.push_back(ExtendedHelper::ItemOf(row->rewardIteamType1, -1));
  rewardScrollView->SetItemList(rewards);
  UpdateText();
}

Task<> BossScoreDungeonListScrollViewItem::Follow() {
  while (true) {
    co_await Seconds(1);
    // Until Init has set info there is nothing to update.
    if (info) UpdateText();
  }
}

void BossScoreDungeonListScrollViewItem::UpdateText() {
  auto season = ZKUserInfo::GetSeasonData(SeasonType::Week);
  auto& training = ZKUserInfo::my.traningData->data;
  auto first = Tables().BossScorePhaseInfo.Find(&BossScorePhaseInfoScript::bossType, info->bossType,
                                                [](auto& row) { return row.phase == 0; });
  // As long as any of these is missing, the texts and the button stay as they are.
  if (!season || !training || !first || !RecordOf(info->bossType)) return;
  auto today = DayOfWeek(season->seasonState);
  auto days = DaysOf(*info);
  bool strong = training->floor >= first->openFloor, open = std::ranges::count(days, today);
  selectBtn->interactable = strong && open;
  // The floor comes first: whoever is too weak sees the lock even on an open day, and the
  // countdown only shows once the floor is reached.
  lockText->node().SetActive(!strong);
  lockText->SetText(first->openFloor);
  remainOpenTimeText->node().SetActive(strong && !open);
  if (!strong || open) return;
  // The rest of today, never below zero, plus the full days after it: 5 hours and 2 days between
  // make 2 days 5 hours.
  auto left = std::max(TimeSpan{0}, season->stateTime - ZKUserInfo::GetTime(Define::TimeType::ServerUTC)) +
              TimeSpan::Days(DaysBetween(days, today));
  constexpr int Days = 51282, Hours = 51283, Minutes = 51284;
  remainOpenTimeText->SetStringID(left.TotalDays() >= 1 ? Days : left.TotalHours() >= 1 ? Hours : Minutes);
  // The branches must match the choice of string above, as each passes a different number of
  // values. Under an hour one minute is added, so 30 seconds left reads 1 and not 0.
  if (left.TotalDays() >= 1) remainOpenTimeText->SetText(left.Days(), left.Hours(), left.Minutes());
  else if (left.TotalHours() >= 1) remainOpenTimeText->SetText(left.Hours(), left.Minutes());
  else remainOpenTimeText->SetText(left.Minutes() + 1);
}

static const Registered<BossScoreDungeonListScrollViewItem> card("BossScoreDungeonListScrollViewItem");
static const Registered<BossScoreDungeonListScrollView> list("BossScoreDungeonListScrollView");
