/*
 * Gets through the sign-in by tapping: twice a second Enter asks Next for the button that leads
 * on, until IsThere. Each round looks at the screen afresh, so the steps may come in another order
 * or be missing.
 */
#include "scenes/auth/newcomer.hpp"

#include "core/boot/notices.hpp"
#include "engine/ui/pointer.hpp"
#include "net/auth/terms.hpp"
#include "scenes/auth/auth_scene.hpp"

static Button* Shown(Button* button) { return button && button->ActiveAndEnabled() && button->IsInteractable() ? button : nullptr; }

// What leads on from here.
static Button* Next() {
  // A notice that is found ends the search even when its button isn't ready yet, so nothing behind
  // it gets tapped.
  if (auto* terms = engine::Scene::FindFirst<TermsUI>()) return Shown(terms->autoAgreementBtn.get());
  if (auto* update = engine::Scene::FindFirst<UpdateNoticeUI>()) return Shown(update->recommandNoBtn.get());
  if (auto* download = engine::Scene::FindFirst<PopupOptionalDownload>()) return Shown(download->confirmBtn.get());
  auto* scene = engine::Scene::FindFirst<AuthSceneInit>();
  if (!scene) return nullptr;
  auto& providers = *scene->socialLoginUI;
  if (auto* consent = Shown(providers.consentBtn.get())) return consent;
  for (auto& provider : providers.listSignInUI)
    if (provider->type == Defines::AuthType::GuestAuth)
      if (auto* guest = Shown(provider->signInBtn.get())) return guest;
  return Shown(scene->touchToStart.get());
}

Task<> Newcomer::Enter() {
  Handle<Button> last;
  double patience = 0;  // for what was pressed to happen
  while (!IsThere()) {
    co_await RealSeconds(0.5);
    auto* next = Next();
    // The same button has 10 seconds to take effect before it is tapped again. A different one is
    // tapped at once.
    if (!next || (next == last.get() && Clock::Real() < patience)) continue;
    last = next;
    patience = Clock::Real() + 10;
    Pointers::Tap(next->node());
  }
}
bool Newcomer::IsThere() { return Managers::Scene().CurrentSceneType() == Define::Scene::AFKTrainingScene && !Managers::Scene().MoveScene(); }
