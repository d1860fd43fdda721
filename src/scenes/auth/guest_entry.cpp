/*
 * Looks every 0.2 seconds for sign-in buttons that can be pressed and clicks them, until the
 * training scene is the current one.
 */
#include "scenes/auth/guest_entry.hpp"

#include "scenes/auth/auth_scene.hpp"
#include "scenes/boot/notices.hpp"

static void Press(const Handle<Button>& button) {
  if (button && button->ActiveAndEnabled()) button->Click();
}

Task<> EnterAsGuest() {
  for (auto* done : {"HLV_TERM_CHECK", "HLV_PUSH_TERM_CHECK_NEW"}) Prefs::SetInt(done, 1);
  while (!Managers::Has<SceneManagerEx>() || Managers::Scene().CurrentSceneType() != Define::Scene::AFKTrainingScene) {
    co_await Seconds(0.2);
    if (auto* notice = Scene::FindFirst<PopupOptionalDownload>()) Press(notice->confirmBtn.get());
    auto* scene = Scene::FindFirst<AuthSceneInit>();
    if (!scene) continue;
    if (auto& social = scene->socialLoginUI; social && social->node().Active()) {
      // The first entry is pressed without a look at its type, so the list must not be empty and
      // has to begin with the guest's.
      Press(social->listSignInUI[0]->signInBtn.get());
      Press(social->consentBtn.get());
    }
    Press(scene->touchToStart.get());
  }
}
