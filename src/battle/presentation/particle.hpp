#pragma once
// A pooled effect of the battle: when it shows, whom it follows, and when it goes back.
#include "battle/types.hpp"
#include "engine/world/figure.hpp"
#include "engine/world/particles.hpp"

class EffectBase : public Component {        // a behaviour that an effect brings along
 public:
  virtual void Init(ProjectileLogic&) {}
  virtual void Init(UnitLogic&) {}
  virtual bool IsEnd() const { return false; }
};

class ZRParticle final : public Component {
 public:
  Link<Node> particleParent{this, "particleParent"};  // carries the effect
  std::string key;                           // bundle path, "/", asset name
  bool autoRelese = false;
  std::optional<float> durationTime;         // none: no limit
  float currentTime = 0, speed = 1, delay = 0;
  UnitRef effectOwner;
  Handle<Node> effectTarget;
  Define::RelativeLayerType relativeLayer{};
  bool lookAtCamera = false;
  Handle<EffectBase> effectBase;

  void Init(bool autoRelease);
  void SetOwner(UnitLogic* unit);
  void PushPool();
  void RefreshLayerOrder();
  void CheckEndParticle();
  void Reset() { init_ = false; }            // the pool takes it back

  static std::vector<Handle<ZRParticle>>& particleList();  // all that are out of the pool
  // Hidden by somebody else: the pool takes them in its next frame.
  static std::vector<Handle<ZRParticle>>& removeList();

 private:
  void Update() override;
  void OnDisable() override;
  Handle<Figure> particleSpineAnimation_;
  std::string playAniName_;
  Handle<Particles> head_;                   // of its particle systems
  std::vector<std::pair<Handle<Particles>, float>> ownSpeed_;
  bool visibleEvent_ = false, init_ = false;
};
