#pragma once
// How a unit shows itself. Its picture moves with battle time only.
#include "battle/types.hpp"
#include "core/custom_timer.hpp"
#include "engine/world/figure.hpp"

class IUnitRender : public Component {
 public:
  virtual void SetFlip(bool isLeft) = 0;
  virtual bool IsLeft() const = 0;
  // The end is told once, also when the animation is missing or cut short.
  virtual void SetAnimation(const std::string& name, bool loop, float timeScale = 1, bool forced = false,
                            std::function<void()> onComplete = {}) = 0;
  virtual void StopAni(bool stop) = 0;       // holds it
  virtual void FrameMove(float delta) = 0;
  virtual void ResetPrevPosition() = 0;      // it didn't walk here
  virtual void SetPrevPosition(Vec3 position) = 0;
  virtual void ChangeSkin(bool specialSkin) = 0;
  virtual void ChangeSkin(const std::string& name) = 0;
  virtual std::string GetSkinName() const = 0;
  virtual void Blood() = 0;                  // it was hit
  virtual void SkillLayerUp(EUNIT_STATE state) = 0;
  virtual Figure* GetSpine() const = 0;      // none for bosses drawn as models
};

class UnitRenderSpine final : public IUnitRender {
 public:
  void SetFlip(bool isLeft) override;
  bool IsLeft() const override;
  void SetAnimation(const std::string& name, bool loop, float timeScale, bool forced,
                    std::function<void()> onComplete) override;
  void StopAni(bool stop) override;
  void FrameMove(float delta) override;
  void ResetPrevPosition() override;
  void SetPrevPosition(Vec3 position) override;
  void ChangeSkin(bool specialSkin) override;
  void ChangeSkin(const std::string& name) override;
  std::string GetSkinName() const override;
  void Blood() override;
  void SkillLayerUp(EUNIT_STATE state) override;
  Figure* GetSpine() const override { return skeletonAnimation.get(); }
  Vec2 GetSize() const;

 private:
  void Awake() override;
  void LateUpdate() override;                // the order in which units are drawn
  void ShowHit();
  void ChooseAnimation();
  void LookWhereItGoes(float x);

  Handle<Figure> skeletonAnimation;
  UnitRef logic;
  std::string aniName;                       // asked for last
  float aniTimeScale = 1;
  bool stopAni = false, isLookAtLeft = false, isPolymoph = false, ignoreFlip = false, forceUpdate = false;
  Vec3 prevPosition = Nowhere;
  float timer = 0, distance = 0;             // to the next look at what it does; moved since
  int bloodTime = 0, skillTime = 0, firstSkillTime = 0;  // in steps
  std::optional<CustomTimer> waitTimer;
  Tween punchTween;
};

// A boss: a figure whose bones are named points. Nobody turns it: it looks at whom it is after.
class UnitRender3D final : public IUnitRender {
 public:
  void SetFlip(bool) override {}
  bool IsLeft() const override { return false; }
  void SetAnimation(const std::string& name, bool loop, float timeScale, bool forced,
                    std::function<void()> onComplete) override;
  void StopAni(bool) override {}
  void FrameMove(float delta) override;
  void ResetPrevPosition() override {}
  void SetPrevPosition(Vec3) override {}
  void ChangeSkin(bool) override {}
  void ChangeSkin(const std::string&) override {}
  std::string GetSkinName() const override { return {}; }
  void Blood() override { bloodTime = 0.035f; }
  void SkillLayerUp(EUNIT_STATE) override {}
  Figure* GetSpine() const override { return nullptr; }

 private:
  void Awake() override;
  void Aim();
  Handle<Figure> animator;
  Handle<BossUnitLogic> logic;
  std::string aniName;
  float bloodTime = 0;
};

// The shadow on the ground under a unit.
class UnitShadowRenerer final : public Component {
 public:
  Setting<float> min{this, "min", 0.4f}, max{this, "max", 0.8f}, speed{this, "speed", 1},
      defaultValue{this, "defaultValue", 1};

 private:
  void Start() override;
  void Update() override;
  Handle<UnitRenderSpine> targetBody;
  UnitRef logic;
};
