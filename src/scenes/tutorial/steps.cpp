/*
 * Plays the steps below `sequence` one at a time. Awake hides the children, and StartSequence then
 * shows each child that has a TutorialItem, makes it the manager's currentItem and waits until it
 * is complete. A tap, the timer, the back key or a NextStep event completes a step through the
 * same method, Completed, which sends the closing events once. After the last step the canvas is
 * cleared.
 */
#include "scenes/tutorial/steps.hpp"

#include "engine/ui/input.hpp"
#include "scenes/tutorial/help_pages.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"

static bool Reconnects() { return Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupReconnectServer); }

// A step ------------------------------------------------------------------------------------------

void TutorialItem::Awake() {
  // A NextStep event finds the step to complete through eventItem, so it is filled in before Play
  // sends the first one.
  for (auto* events : {&startEvent.value, &completeEvent.value})
    for (auto& event : *events) event.eventItem = this;
}
void TutorialItem::Start() {
  if (!nexStepBtn) return;
  // The delay is counted from Start on the real clock, so a tutorial that sets the game's time
  // scale to 0 doesn't block its own taps.
  nexStepBtn->clicked.Subscribe(this, [this, ready = Clock::Real() + touchDelay] {
    if (Clock::Real() >= ready && !Reconnects()) Completed();
  });
}
void TutorialItem::Play() {
  RunWhileActive(PublishStart());
  if (autoComplete) RunWhileActive(EndByItself());
}
Task<> TutorialItem::PublishStart() {
  co_await Seconds(startEventDelay);
  for (auto& event : startEvent.value) Managers::Tutorial().SendEvent(event);
}
Task<> TutorialItem::EndByItself() {
  co_await Seconds(autoCompleteTime);
  Completed();
}
void TutorialItem::Completed() {
  // The flag is set before the events go out: a NextStep among them calls back into this method
  // and must find it done.
  if (std::exchange(complete, true)) return;
  auto& tutorials = Managers::Tutorial();
  for (auto& event : completeEvent.value) tutorials.SendEvent(event);
  tutorials.currentItem = nullptr;
}

// All steps ---------------------------------------------------------------------------------------

void PopupTutorial::Awake() {
  for (std::size_t i = 0; i < sequence->ChildCount(); ++i) sequence->ChildAt(i).SetActive(false);
}
Task<> PopupTutorial::StartSequence() {
  Handle<Node> previous;
  for (std::size_t i = 0; i < sequence->ChildCount(); ++i)
    if (auto* item = sequence->ChildAt(i).Get<TutorialItem>()) {
      Handle<Node> step = &item->node();
      co_await Play(item, previous);
      previous = step;
    }
  Managers::Tutorial().ClearCanvas();
}
// Shows the new step before it hides the old one, so there is no gap between them. The wait also
// ends when the item is gone.
Task<> PopupTutorial::Play(Handle<TutorialItem> item, Handle<Node> previous) {
  Managers::Tutorial().currentItem = item;
  item->node().SetActive(true);
  if (previous) previous->SetActive(false);
  item->Play();
  while (item && !item->IsComplete()) co_await NextFrame();
}

// The back key ends a step, where help pages are shown only from their last one.
class TutorialForceEscape final : public Component {
 public:
  Link<TutorialItem> tutorialToQuit{this, "tutorialToQuit"};
  Link<Tutorial2PagesController> tutorial2PagesCtrl{this, "tutorial2PagesCtrl"};
  Link<Tutorial3PagesController> tutorial3PagesCtrl{this, "tutorial3PagesCtrl"};

 private:
  void Start() override {
    BackKey::Subscribe(this, [this] {
      if (Reconnects()) return false;
      // A linked two-page controller decides before a three-page one; with neither, the key ends
      // the step at once.
      if (tutorial2PagesCtrl ? tutorial2PagesCtrl->IsLastPage()
                             : !tutorial3PagesCtrl || tutorial3PagesCtrl->IsLastPage())
        tutorialToQuit->Completed();
      return true;
    }, 1);
  }
};

static const Registered<TutorialItem> item("TutorialItem");
static const Registered<PopupTutorial> tutorial("PopupTutorial");
static const Registered<TutorialForceEscape> forceEscape("TutorialForceEscape");
