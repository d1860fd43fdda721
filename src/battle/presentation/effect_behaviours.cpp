/*
 * Moves effects along with a boss's bones or with the delay of a hit area, and plays lists of
 * skeleton animations. A flight's Init readies the effect for another use and fixes its start and
 * end; each step then reads the area's progress, and Land swaps the visible parts for the end
 * effect once the delay is over. IsEnd turns true only after that end effect has died down.
 */
#include "battle/presentation/effect_behaviours.hpp"

#include "battle/effects/hit_area.hpp"
#include "battle/unit/boss.hpp"

namespace {

// The effect that a behaviour belongs to: it moves as a whole.
Node& RootOf(const Component& behaviour) {
  auto* effect = behaviour.node().GetInParents<ZRParticle>();
  return effect ? effect->node() : behaviour.node();
}

}  // namespace

void ParticleBossBoneAttachWait::Init(UnitLogic& unit) {
  auto* boss = dynamic_cast<BossUnitLogic*>(&unit);
  auto& root = RootOf(*this);
  auto place = boss ? boss->BonePosition(targetBone) : std::nullopt;
  // Following is decided once, here: if the bone isn't found now, LateUpdate never moves the
  // effect.
  follow_ = place && followBone ? boss : nullptr;
  if (place) root.SetWorldPosition(*place);
}
void ParticleBossBoneAttachWait::LateUpdate() {
  if (auto place = follow_ ? follow_->BonePosition(targetBone) : std::nullopt) RootOf(*this).SetWorldPosition(*place);
}

// Flights -------------------------------------------------------------------------------------------

void ParticleBossBoneFlight::Init(ProjectileLogic& area) {
  auto& root = RootOf(*this);
  effectRoot = &root;
  logic = &area;
  MakeReady();
  auto here = root.WorldPosition();
  auto* boss = dynamic_cast<BossUnitLogic*>(area.parentUnit.get());
  src = boss ? boss->BonePosition(targetBone).value_or(here) : here + Vec3{0, 2, 0};
  // The flight ends one unit from where the effect was placed, on the side of its start. Without a
  // boss, an effect at (0, 0, 0) starts at (0, 2, 0) and ends at (0, 1, 0).
  dest = here + (src - here).Normalized();
  root.SetWorldPosition(src);
}

void ParticleBossBoneFlight::MakeReady() {
  isEnd = false;
  for (auto& part : std::exchange(landed, {})) if (part) part->SetActive(true);
  if (endParticle) endParticle->node().Destroy();
  endParticle = nullptr;
}

bool ParticleBossBoneFlight::IsEnd() const { return isEnd && endParticle && !endParticle->Alive(); }

void ParticleBossBoneFlight::Land() {
  isEnd = true;
  // The parts are hidden before the end effect is created, because that becomes a child of the
  // same node and would be switched off with them. Only parts that were on are noted, so MakeReady
  // doesn't show others.
  for (std::size_t i = 0; i < node().ChildCount(); ++i) {
    auto& part = node().ChildAt(i);
    if (part.ActiveSelf()) landed.push_back(&part);
    part.SetActive(false);
  }
  if (!endEffect.value) return;
  auto& head = endEffect.value->Create(&node()).GetOrAdd<Particles>();
  head.silent = true;
  head.loop = false;
  endParticle = &head;
}

void ParticleBossBoneAttackThrowTransition::Init(ProjectileLogic& area) {
  ParticleBossBoneFlight::Init(area);
  currentWaitTime = 0;
}
void ParticleBossBoneAttackThrowTransition::FixedUpdate() {
  if (isEnd || !logic || !effectRoot) return;
  if (waitTime > currentWaitTime) {
    currentWaitTime += Clock::FixedDelta();
    return;
  }
  // The wait is taken out of both times, so the flight starts at zero when it ends: with a delay
  // of 1, a wait of 0.2 and 0.6 elapsed, t is 0.4 / 0.8 = 0.5. If the wait uses up the whole
  // delay, t is 1 at once.
  float rest = logic->delayTime - currentWaitTime;
  float t = rest > 0 ? (logic->currentDelayTime - currentWaitTime) / rest : 1, height = jumpCurve->At(t);
  t = std::clamp(t, 0.f, 1.f);
  // Sideways the path is straight; the curve alone sets the height, 0 being that of the start and
  // 1 that of the end.
  effectRoot->SetWorldPosition(
      {src.x + t * (dest.x - src.x), (1 - height) * src.y + height * dest.y, src.z + t * (dest.z - src.z)});
  if (logic->DelayRatio() >= 1) Land();
}

void ParticleBossBoneAttatchMoveTransition::Update() {
  if (isEnd || !logic) return;
  node().SetWorldPosition(src + (dest - src) * std::clamp(logic->DelayRatio(), 0.f, 1.f));
  if (logic->DelayRatio() >= 1) Land();
}

// Lists of animations -------------------------------------------------------------------------------

void ParticleSpineAnimation::Start() {
  if (!skeletonAnimation) return;
  auto& figure = skeletonAnimation->node();
  // The skeleton may sit on this very node, which can't become its own child.
  if (&figure == &node()) return;
  figure.SetParent(&node(), false);
  figure.position = {0, 0.15f, -0.2f};
  figure.SetLayer(Define::LAYER_NUM_UNIT);
  baseOrder = skeletonAnimation->order;
}
void ParticleSpineAnimation::OnEnable() { Play(); }
void ParticleSpineAnimation::Update() {
  // A greater z gives a lower order: at z = 0.5 it is 100 below the base.
  if (skeletonAnimation) skeletonAnimation->order = baseOrder - int(node().WorldPosition().z * 200);
}

void ParticleSpineAnimation::Play() {
  isComplete = false;
  ++run;                                     // what plays now, and ends early, doesn't count
  if (!skeletonAnimation) return;
  skeletonAnimation->Stop();
  for (auto& next : listSpineAnimation.value) {
    // Compared by address, so an equal entry earlier in the list isn't taken for the last. With an
    // empty list nothing is queued and isComplete stays false.
    bool last = &next == &listSpineAnimation->back();
    skeletonAnimation->Queue(next.animation, false, next.timeScale,
                             last ? [this, mine = run] { isComplete = mine == run; } : std::function<void()>());
  }
}

static const Registered<ParticleBossBoneAttachWait> attached("ParticleBossBoneAttachWait");
static const Registered<ParticleBossBoneAttackThrowTransition> thrown("ParticleBossBoneAttackThrowTransition");
static const Registered<ParticleBossBoneAttatchMoveTransition> moved("ParticleBossBoneAttatchMoveTransition");
static const Registered<ParticleSpineAnimation> animations("ParticleSpineAnimation");
