/*
 * Counts a shown number up to its target in timed steps. Setting the target only stores it, and
 * the timer begun in Awake does the moving.
 */
#include "ui/widgets/score_animation.hpp"

#include "model/rules/numbers.hpp"

void ScoreAnimationUI::Awake() {
  SetCurrentScore(currentScore);
  Every(delay, this, [this] { Step(); }, FirstTick::AtOnce);
}
void ScoreAnimationUI::SetTargetScore(std::int64_t score) {
  targetScore = score;
  // The least step only grows: a score of 5000 raises it to 50, and a later 1000 leaves it there.
  if (isVariableMinValue) minValue = std::max(minValue.value, int(std::min<std::int64_t>(score / 100, INT32_MAX)));
}
void ScoreAnimationUI::SetCurrentScore(std::int64_t score) {
  currentScore = score;
  if (auto* label = node().Get<Label>()) label->text = Extension::ValueToString(score);
}
void ScoreAnimationUI::Step() {
  if (stop || currentScore == targetScore) return;
  auto step = std::int64_t(float(targetScore - currentScore) * gap);
  // With a gap of 0.1, going from 0 to 1000 adds 100, then 90. A target below the shown number is
  // reached in one step, since the smaller value wins.
  SetCurrentScore(std::min(targetScore, currentScore + std::max<std::int64_t>(step, minValue)));
}

static const Registered<ScoreAnimationUI> registered("ScoreAnimationUI");
