/*
 * Turns the pages of a help panel and moves the blinking to the buttons of the page in view.
 * Subclasses give the nodes through Pages and the buttons through Turns, where `on` is the page a
 * button belongs to and `to` the one it opens. A tap calls ShowPage and then BlinkOn with the same
 * number.
 */
#include "scenes/tutorial/help_pages.hpp"

void TutorialButtonBlinker::TurnBlinkerOn() {
  if (!std::exchange(isOn, true)) Run(Blink());
}
void TutorialButtonBlinker::TurnBlinkerOff() {
  if (std::exchange(isOn, false)) StopTasks();
}
Task<> TutorialButtonBlinker::Blink() {
  auto& image = *node().Get<Image>();
  image.color = image.color->WithAlpha(1);
  auto alpha = [&] { return image.color->a; };
  // Fades in steps of 0.05 from 1 to about 0.3, rises by 0.07 to about 1, rests half a second and
  // starts over until TurnBlinkerOff stops the task.
  for (;; co_await Seconds(0.5)) {
    for (; alpha() > 0.3f; co_await Seconds(0.05)) image.color = image.color->WithAlpha(alpha() - 0.05f);
    for (; alpha() < 1; co_await Seconds(0.07)) image.color = image.color->WithAlpha(alpha() + 0.07f);
  }
}

void TutorialPagesController::Start() {
  SetButtonFirstBlink();
  for (auto& turn : Turns())
    turn.button->clicked.Subscribe(this, [this, to = turn.to] {
      ShowPage(to);
      BlinkOn(to);
    });
}
void TutorialPagesController::SetButtonFirstBlink() { BlinkOn(0); }
void TutorialPagesController::ResetPages() { ShowPage(0); }

void TutorialPagesController::ShowPage(std::size_t page) {
  auto pages = Pages();
  for (std::size_t i = 0; i < pages.size(); ++i) pages[i]->SetActive(i == page);
  isLastPage = page + 1 == pages.size();
}
void TutorialPagesController::BlinkOn(std::size_t page) {
  for (auto& turn : Turns()) {
    auto& blinker = turn.button->node().GetOrAdd<TutorialButtonBlinker>();
    turn.on == page ? blinker.TurnBlinkerOn() : blinker.TurnBlinkerOff();
  }
}

static const Registered<TutorialButtonBlinker> blinker("TutorialButtonBlinker");
static const Registered<Tutorial2PagesController> twoPages("Tutorial2PagesController");
static const Registered<Tutorial3PagesController> threePages("Tutorial3PagesController");
