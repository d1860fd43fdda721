#pragma once
// Things that a boss holds, throws, or sends to the place of a hit area; and effects that play a list of
// animations.
#include "battle/presentation/particle.hpp"
#include "engine/assets/bundle.hpp"

class ParticleBossBoneAttachWait final : public EffectBase {
 public:
  Setting<std::string> targetBone{this, "targetBone"};
  Setting<bool> followBone{this, "followBone"};
  void Init(UnitLogic& unit) override;

 private:
  void LateUpdate() override;
  Handle<BossUnitLogic> follow_;
};

class ParticleBossBoneFlight : public EffectBase {   // from a bone towards the area, there when it strikes
 public:
  Setting<std::string> targetBone{this, "targetBone"};
  Setting<Ref<Template>> endEffect{this, "endEffect"};
  void Init(ProjectileLogic& area) override;
  bool IsEnd() const override;

 protected:
  void MakeReady();                                  // an effect is used again
  void Land();
  Handle<ProjectileLogic> logic;
  Vec3 src, dest;
  bool isEnd = false;
  std::vector<Handle<Node>> landed;                  // what flew, hidden since
  Handle<Particles> endParticle;
  Handle<Node> effectRoot;
};

class ParticleBossBoneAttackThrowTransition final : public ParticleBossBoneFlight {
 public:
  Setting<float> waitTime{this, "waitTime"};
  Setting<Curve> jumpCurve{this, "jumpCurve"};
  void Init(ProjectileLogic& area) override;

 private:
  void FixedUpdate() override;
  float currentWaitTime = 0;
};
class ParticleBossBoneAttatchMoveTransition final : public ParticleBossBoneFlight {
  void Update() override;
};

struct ParticleSpineAnimationData {
  std::string animation;
  float timeScale = 1;
  template <class V> void Fields(V& v) { v("animation", animation); v("timeScale", timeScale); }
};
class ParticleSpineAnimation final : public Component {
 public:
  Setting<std::vector<ParticleSpineAnimationData>> listSpineAnimation{this, "listSpineAnimation", {{}}};
  Link<Figure> skeletonAnimation{this, "skeletonAnimation"};
  void Play();
  bool IsComplete() const { return isComplete; }

 private:
  void Start() override;
  void OnEnable() override;
  void Update() override;
  bool isComplete = false;
  int baseOrder = 0, run = 0;
};
