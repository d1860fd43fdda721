#include "scenes/hub/main_menu.hpp"

#include "core/sound_manager.hpp"
#include "core/tutorial.hpp"
#include "state/bookmarks.hpp"
#include "state/local_temp_data.hpp"

void IngameMainMenuUI::Start() {
  constexpr int WayToStory = 150;                            // who hasn't learnt it yet watches the fight
  if (!ZKUserInfo::CheckTutorialClearList(WayToStory)) state.SetSilently(EMainMenu::AFK);
  state.Watch(this, [this](EMainMenu tab) { Apply(tab); });
  mainToggle->isOn.Changed().Subscribe(this, [this](bool on) { if (on) state.Set(EMainMenu::MAIN); });
  afkToggle->isOn.Changed().Subscribe(this, [this](bool on) { if (on) state.Set(EMainMenu::AFK); });
  Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
    if (event.tutorialEventType == TutorialEventType::TutorailMainAFKTrainingTab) afkToggle->isOn = true;
  });
}

void IngameMainMenuUI::InitAfkTrainingBattleUI(AFKTrainingBattleUI& panel) {
  battlePanel_ = panel.node().GetInChildren<UIOpenAni>(Hidden::Include);
  if (battlePanel_) battlePanel_->node().SetActive(state != EMainMenu::MAIN);
}

void IngameMainMenuUI::Apply(EMainMenu tab) {
  bool main = tab == EMainMenu::MAIN;
  for (auto& part : mainOnly) if (part) part->SetActive(main);
  if (battlePanel_) battlePanel_->SetActive(!main);
  Managers::LocalTempData().isMainTab = main;
  Managers::Sound().SetMainOtherBgmMute(main);               // the fight is heard where it is watched
  (main ? mainToggle : afkToggle)->isOn = true;
  Run(LockToggles());
}
Task<> IngameMainMenuUI::LockToggles() {
  for (auto* toggle : {&mainToggle, &afkToggle}) (*toggle)->interactable = false;
  co_await Seconds(toggleDelay);
  for (auto* toggle : {&mainToggle, &afkToggle}) (*toggle)->interactable = true;
}

static const Registered<IngameMainMenuUI> registered("IngameMainMenuUI");
