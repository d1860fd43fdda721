/*
 * Counts a score up and marks the moment at which it passes the record. Show sets lockObj and runs
 * the count; Finish puts the final score in place and lifts the lock. Until then back and close do
 * nothing, and afterwards they lead to Leave, which a derived class supplies. BackTo is its way to
 * a lobby.
 */
#include "screens/bosses/score_result.hpp"

#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "model/rules/numbers.hpp"

Task<> ScoreResult::Show(Outcome run) {
  score_ = run.score;
  bestScore->SetPlain(Extension::ValueToString(run.best.value_or(run.toBeat)));
  newRecordObj->SetActive(false);
  lockObj->SetActive(true);
  closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
  curScore->stop = true;
  co_await ShowParty(run.party);
  if (run.from) curScore->SetCurrentScore(*run.from);
  curScore->SetTargetScore(run.score);
  co_await Seconds(bottomObj->fadeDuration);
  curScore->stop = false;
  // Checked each frame against the number on display, not the final score. Only passing counts:
  // with 900,000 to beat, 900,000 changes nothing and 900,001 does. The active newRecordObj keeps
  // it from happening twice.
  EachFrame(this, [this, toBeat = run.toBeat] {
    if (newRecordObj->ActiveSelf() || curScore->CurrentScore() <= toBeat) return;
    newRecordObj->SetActive(true);
    bestScoreEffectObj->SetActive(false);
    curScore->node().Get<Label>()->color = newColor.value;
  });
  co_await Seconds(leftMove + 0.2f);
}
void ScoreResult::Finish() {
  // Jumps to the end in case the count is still on its way.
  curScore->SetCurrentScore(score_);
  curScore->stop = true;
  lockObj->SetActive(false);
}

void ScoreResult::PressBackButton() {
  if (!lockObj->ActiveSelf()) Leave();
}
Task<> ScoreResult::BackTo(Define::EPOPUP_TYPE lobby, Ref<PopupArg> arg) {
  // If the lobby doesn't open, the player goes to the AFK scene instead, and neither the request
  // nor Close follows.
  if (!co_await OpenPopup(lobby, arg)) co_return Managers::Scene().ReturnAfkScene();
  Managers::Server().Send(CheckRewardReq());
  Close();
}
