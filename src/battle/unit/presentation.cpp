// What a unit shows over its head, lets hear, and touches.
#include "battle/unit/unit.hpp"
#include "core/resource_manager.hpp"
#include "core/sound_manager.hpp"

// Runs on after the caller once the load has to wait. hpBarUI stays as it was when there is no
// resource manager or no prefab, which is why the two Invisible methods test it first.
Task<> UnitLogic::InitHpBar(int monsterGrade) {
  if (!Managers::Has<ResourceManager>()) co_return;
  auto bar = co_await Managers::Resource().LoadAsyncGameObject("sceneparts/mainscene", "ingame_hp_bar.prefab");
  if (!bar) co_return;
  auto& made = bar->Create(&node());
  made.SetActive(true);
  made.position = {0, statSo->hpBarPosY, 0};
  // Hidden::Include lets the search find a bar whose own node is switched off in the prefab; that
  // node is then switched on separately, since activating the root doesn't do it.
  hpBarUI = made.GetInChildren<IIngameHpbarUI>(Hidden::Include);
  if (!hpBarUI) co_return;
  hpBarUI->node().SetActive(true);
  hpBarUI->Init(*this, monsterGrade);
}

Task<> UnitLogic::InitSelectIcon() {
  if (!Managers::Has<ResourceManager>()) co_return;
  auto icon = co_await Managers::Resource().LoadAsyncGameObject("player/unit/common", "UnitSelectIcon.prefab");
  if (!icon) co_return;
  selectIcon = icon->Create(&node()).GetInChildren<IUnitSelectIcon>(Hidden::Include);
  if (selectIcon) selectIcon->Init(*this);
}

void UnitLogic::InvisibleHpBar() { if (hpBarUI) hpBarUI->node().SetActive(false); }
void UnitLogic::InvisibleOnlyHpBar() { if (hpBarUI) hpBarUI->OffHpBar(); }

void UnitLogic::PlayEffectSound(const std::string& assetName) {
  // A unit has no bundlePath until its Init, so a sound asked for earlier is dropped.
  if (bundlePath.empty() || !Managers::Has<ResourceManager>() || !Managers::Has<SoundManager>()) return;
  ::Start([](std::string bundle, std::string asset) -> Task<> {
    // Both strings come in as parameters by value, so they live in the coroutine itself and
    // outlast the unit and the caller's assetName.
    if (auto clip = co_await Managers::Resource().LoadAudioClipAsync(bundle, asset))
      Managers::Sound().Play(clip, Define::Sound::Effect);
  }(bundlePath + "/sound", assetName));
}

// Touch ---------------------------------------------------------------------------------------------

void UnitLogic::HearBody() {
  // Takes one member function for triggers and one for walls. A node that carries both counts as a
  // trigger, and one with neither is ignored.
  auto meet = [this](auto&& trigger, auto&& wall) {
    return [=, this](Collider& other) {
      if (auto* found = other.node().Get<BaseTrigger>()) (found->*trigger)(*this);
      else if (auto* hit = other.node().Get<WallCollider>()) (hit->*wall)(*this);
    };
  };
  sphere->entered.Subscribe(this, meet(&BaseTrigger::Enter, &WallCollider::Enter));
  sphere->left.Subscribe(this, meet(&BaseTrigger::Exit, &WallCollider::Exit));
}
