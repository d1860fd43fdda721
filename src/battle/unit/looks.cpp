/*
 * Passes what happens to a unit on to its picture, hit point bar, select icon, sounds and camera.
 * DrawFigure or DrawModel comes first, because it sets the renderer and whether the unit is
 * marked; Init then runs at each set-up. The bar and icon load asynchronously, so their handles
 * may be empty for a while, and calls that find an empty handle or a missing manager skip that
 * work.
 */
#include "battle/unit/looks.hpp"

#include "battle/hud.hpp"
#include "battle/presentation/camera.hpp"
#include "battle/presentation/unit_render.hpp"
#include "battle/presentation/zoom_blur.hpp"
#include "battle/side.hpp"
#include "core/device_manager.hpp"
#include "core/resource_manager.hpp"
#include "core/sound_manager.hpp"

void UnitLooks::DrawFigure() {
  // Inactive children are searched too. Without a figure the renderer stays empty.
  if (unit_.node().GetInChildren<Figure>(Hidden::Include)) unitRenderer = &unit_.node().Add<UnitRenderSpine>();
}
void UnitLooks::DrawModel() {
  unitRenderer = &unit_.node().Add<UnitRender3D>();
  marked_ = false;  // the panel of the fight shows its hit points
}

void UnitLooks::Init() {
  criticalNumbers.Clear();
  if (Managers::Has<DeviceManager>()) criticalNumbers.steps = Managers::Device().targetFrameRate;
  isSpecial_ = false;
  if (unitRenderer) {
    unitRenderer->ChangeSkin(false);
    unitRenderer->ChangeSkin(unit_.InitialSkin);
  }
  if (!marked_ || !Managers::Has<ResourceManager>()) return;
  // A bar from an earlier set-up is used again; only the first time is it loaded.
  if (hpBarUI) hpBarUI->Init(unit_, unit_.MonsterGrade());
  else unit_.Run(InitHpBar());
  if (selectIcon) selectIcon->Init(unit_);
  else unit_.Run(InitSelectIcon());
}
// Init has long returned when the bar arrives, so the bar is set up here. If the asset is missing,
// the handle stays empty and the next Init tries again.
Task<> UnitLooks::InitHpBar() {
  auto bar = co_await Managers::Resource().LoadAsyncGameObject("sceneparts/mainscene", "ingame_hp_bar.prefab");
  if (!bar) co_return;
  auto& made = bar->Create(&unit_.node());
  made.SetActive(true);
  made.position = {0, unit_.statSo->hpBarPosY, 0};
  hpBarUI = made.GetInChildren<IIngameHpbarUI>(Hidden::Include);
  if (hpBarUI) hpBarUI->Init(unit_, unit_.MonsterGrade());
}
Task<> UnitLooks::InitSelectIcon() {
  auto icon = co_await Managers::Resource().LoadAsyncGameObject("player/unit/common", "UnitSelectIcon.prefab");
  if (!icon) co_return;
  selectIcon = icon->Create(&unit_.node()).GetInChildren<IUnitSelectIcon>(Hidden::Include);
  if (selectIcon) selectIcon->Init(unit_);
}
void UnitLooks::InvisibleHpBar() {
  if (hpBarUI) hpBarUI->node().SetActive(false);
}
void UnitLooks::InvisibleOnlyHpBar() {
  if (hpBarUI) hpBarUI->OffHpBar();
}

// Its picture ---------------------------------------------------------------------------------------

void UnitLooks::FrameMove(float delta) {
  if (unitRenderer) unitRenderer->FrameMove(delta);
  // Steps on even for a unit without a picture.
  criticalNumbers.Step();
}
void UnitLooks::SetFlip(bool isLeft) {
  if (unitRenderer && !unit_.ignoreFlip) unitRenderer->SetFlip(isLeft);
}
void UnitLooks::SetFlip(float directionX) {
  if (directionX != 0) SetFlip(directionX < 0);
}
void UnitLooks::SetFlipAttackTarget(const UnitLogic* lookTarget, bool reverse) {
  if (!lookTarget || lookTarget->X() == unit_.X()) return;
  // The comparison with reverse turns the answer round: a target on the left gives left, with
  // reverse right.
  SetFlip((lookTarget->X() < unit_.X()) != reverse);
}
bool UnitLooks::IsLeft() const { return unitRenderer && unitRenderer->IsLeft(); }
void UnitLooks::SetAnimation(const std::string& name, bool loop, float timeScale, std::function<void()> onComplete) {
  if (unitRenderer) unitRenderer->SetAnimation(name, loop, timeScale, false, std::move(onComplete));
  else if (onComplete) onComplete();
}
void UnitLooks::StopAni(bool stop) {
  if (unitRenderer) unitRenderer->StopAni(stop);
}
void UnitLooks::SetSpecialSkin(bool special) {
  // The form is remembered even without a picture, and the skin changes only when the form does.
  if (std::exchange(isSpecial_, special) != special && unitRenderer) unitRenderer->ChangeSkin(special);
}
void UnitLooks::ResetPrevPosition() {
  if (unitRenderer) unitRenderer->ResetPrevPosition();
}
void UnitLooks::Blood() {
  if (unitRenderer) unitRenderer->Blood();
}
void UnitLooks::SkillLayerUp(EUNIT_STATE state) {
  if (unitRenderer) unitRenderer->SkillLayerUp(state);
}
void UnitLooks::PlayEffectSound(const std::string& assetName) {
  if (unit_.bundlePath.empty() || !Managers::Has<ResourceManager>() || !Managers::Has<SoundManager>()) return;
  // Both strings go in as parameters by value and nothing is captured: the coroutine keeps its
  // parameters across the wait, while the lambda itself is gone by then. It doesn't touch the
  // unit, which may not last until the clip is loaded.
  Start([](std::string bundle, std::string asset) -> Task<> {
    if (auto clip = co_await Managers::Resource().LoadAudioClipAsync(bundle, asset))
      Managers::Sound().Play(clip, Define::Sound::Effect);
  }(unit_.bundlePath + "/sound", assetName));
}

// The camera ----------------------------------------------------------------------------------------

void UnitLooks::ShakeCamera(float seconds) {
  if (auto& camera = unit_.owner->GameData->CameraExntension) camera->ExecuteCameraShake(&unit_, seconds);
}
void UnitLooks::Dazed() {
  auto* camera = Camera::Main();
  // Without a main camera, or without this controller on it, the blur is left out.
  if (auto* blur = camera ? camera->node().Get<ZelvPostProcessingZoomBlurController>() : nullptr)
    blur->SetData(1, 1, ZelvPostProcessingZoomBlurController::KeepCenter);
  if (auto& follows = unit_.owner->GameData->CameraExntension) follows->ClearTarget();
}
