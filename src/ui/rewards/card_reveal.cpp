/*
 * Turns a result card face up, by narrowing and widening its node or at once, and reports it
 * through opened; both ways end in Reveal.
 */
#include "ui/rewards/card_reveal.hpp"

#include "core/sound_manager.hpp"

void TurnedCard::Start() {
  itemObj->SetActive(isOpen);
  resultBtn->clicked.Subscribe(this, [this] { OpenItem(); });
}
void TurnedCard::OpenItem() {
  if (isOpen || std::exchange(turns_, true)) return;
  if (sfx_Open.value) Managers::Sound().Play(sfx_Open, Define::Sound::Effect);
  Run(Turn());
}
Task<> TurnedCard::Turn() {
  Tween::ScaleX(node(), 0, 0.25f);
  co_await Seconds(0.25);
  Tween::ScaleX(node(), 1, 0.25f);
  co_await Seconds(0.25);
  Reveal();
}
void TurnedCard::SkipOpen() {
  Tween::Kill(node());
  node().scale = {1, 1, 1};
  Reveal();
}
void TurnedCard::Reveal() {
  // A skip during the turn leaves the coroutine running; its own Reveal then ends here.
  if (std::exchange(isOpen, true)) return;
  itemObj->SetActive(true);
  if (normalEffect) normalEffect->SetActive(!bGradeUp);
  if (gradeUpEffect) gradeUpEffect->SetActive(bGradeUp);
  opened.Fire();
}
