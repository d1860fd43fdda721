#pragma once
// What is seen of a unit: its picture, the bar and the ring at it, and how its numbers pile up. The rules tell it what
// happens and know nothing of figures, widgets and cameras. Who has no picture, like a unit of a test, shows nothing.
#include "battle/types.hpp"
#include "battle/unit/number_stack.hpp"

class IUnitRender;     // battle/presentation/unit_render.hpp
class IIngameHpbarUI;  // battle/hud.hpp
class IUnitSelectIcon;

class UnitLooks {
 public:
  explicit UnitLooks(UnitLogic& unit) : unit_(unit) {}
  void DrawFigure();  // once: a figure, if it has one,
  void DrawModel();   // or the model of a boss
  void Init();        // whenever the unit is set up

  Handle<IUnitRender> unitRenderer;
  Handle<IIngameHpbarUI> hpBarUI;
  Handle<IUnitSelectIcon> selectIcon;
  NumberStack criticalNumbers;

  void FrameMove(float delta);  // each step, as fast as it moves
  void SetFlip(bool isLeft);
  void SetFlip(float directionX);  // 0 changes nothing
  void SetFlipAttackTarget(const UnitLogic* lookTarget, bool reverse = false);
  bool IsLeft() const;
  void SetAnimation(const std::string& name, bool loop, float timeScale = 1, std::function<void()> onComplete = {});
  void StopAni(bool stop);            // holds it
  void SetSpecialSkin(bool special);  // the form that it has for a while
  void ResetPrevPosition();           // it didn't walk here
  void Blood();                       // it was hit
  void SkillLayerUp(EUNIT_STATE state);
  void PlayEffectSound(const std::string& assetName);  // from the unit's own bundle
  void InvisibleHpBar();
  void InvisibleOnlyHpBar();

  void ShakeCamera(float seconds);
  void Dazed();  // the player's leader is stunned

 private:
  Task<> InitHpBar();
  Task<> InitSelectIcon();
  UnitLogic& unit_;
  bool marked_ = true, isSpecial_ = false;
};
