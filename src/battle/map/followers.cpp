/*
 * Hides one kind of thing until its linked trigger is done, and takes the other kind away then.
 * Without a linked trigger the first shows itself again at once and the second stays.
 */
#include "battle/map/followers.hpp"

#include "battle/map/speeches.hpp"

void ActivateAfterCollisionDone::Init() {
  CurrentScene<IGameData>()->OnLoadingComplete.Subscribe(this, [this](bool) { Run(Wait()); });
}
Task<> ActivateAfterCollisionDone::Wait() {
  node().SetActive(false);
  co_await Until([this] { return !connecitonEvent || connecitonEvent->IsDone(); });
  node().SetActive(true);
  isActive = true;
}

Task<> DeactivateAfterCollisionDone::Wait() {
  co_await Until([this] { return connecitonEvent && connecitonEvent->IsDone(); });
  // The bubble isn't a child of this node, so hiding the node wouldn't take it along.
  if (auto* speaks = node().Get<SpeechTrigger>()) speaks->RemoveSpeech();
  node().SetActive(false);
}

static const Registered<ActivateAfterCollisionDone> comes("ActivateAfterCollisionDone");
static const Registered<DeactivateAfterCollisionDone> goes("DeactivateAfterCollisionDone");
