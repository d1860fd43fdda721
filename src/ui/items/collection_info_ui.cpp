/*
 * Lists account stats, one line each. Both UpdateUI overloads gather pairs of stat and value and
 * pass them to Show, which rebuilds the lines and shows the notice when none is left. Enter
 * animates the lines that exist when it is called, so it has to come after them.
 */
#include "ui/items/collection_info_ui.hpp"

#include "engine/ui/widget_tweens.hpp"
#include "state/units/stats.hpp"

using namespace Defines;

void CollectionInfoUI::Show(const std::vector<Stat>& stats) {
  lines_.Clear();
  for (auto [stat, value] : stats)
    if (stat != EStatType::NONE) lines_.Add().Init(stat, value);
  if (noneObj) noneObj->SetActive(IsEmpty());
}
void CollectionInfoUI::UpdateUI(AccountStatType source, bool sort) {
  std::vector<Stat> stats;
  for (auto& stat : ZKUserInfo::GetAccountStatData(source)) stats.emplace_back(stat->statType, stat->totalVal);
  // Orders by the stat's enum value, not by its amount.
  if (sort) std::ranges::stable_sort(stats, {}, &Stat::first);
  Show(stats);
}
void CollectionInfoUI::UpdateUI(AccountStatType source, GodInventoryCategory group) {
  std::vector<Stat> stats;
  for (auto& stat : ZKUserInfo::GetAccountStatData(source))
    if (stat->groupType == int(group)) stats.emplace_back(stat->statType, stat->totalVal);
  Show(stats);
}
Task<> CollectionInfoUI::Enter() {
  constexpr float FadeSeconds = 0.22f, MoveSeconds = 0.25f, NextAfter = 0.2f, FromLeft = 60;
  std::vector<Handle<CanvasGroup>> lines;
  for (auto* line : node().GetAllInChildren<BaseStatDesc>()) lines.push_back(&line->node().GetOrAdd<CanvasGroup>());
  // All are hidden before the first wait, so that none is seen at its place before its turn.
  for (auto& line : lines) line->alpha = 0;
  co_await EndOfFrame();                                     // they have their places
  for (auto& line : lines) {
    auto& rect = *line->node().rect();
    auto home = rect.AnchoredPosition();
    // A line at x 100 starts at 40 and slides back for 0.25 s; the next sets off after 0.2 s, so
    // they overlap.
    rect.SetAnchoredPosition({home.x - FromLeft, home.y});
    Tweens::AnchoredX(rect, home.x, MoveSeconds).SetEase(Ease::OutBack);
    Tweens::Fade(*line, 1, FadeSeconds);
    co_await Seconds(NextAfter);
  }
}

static const Registered<CollectionInfoUI> registered("CollectionInfoUI");
