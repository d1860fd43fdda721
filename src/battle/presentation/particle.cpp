/*
 * Takes a pooled effect from its delay to its return. Init gathers what the carrier holds and
 * starts the clock anew; Update then counts the delay, shows the carrier, counts the time and
 * looks for the end. PushPool hands the particle back, while one that is hidden from outside gets
 * onto removeList.
 */
#include "battle/presentation/particle.hpp"

#include "battle/pools.hpp"
#include "battle/presentation/camera.hpp"
#include "battle/side.hpp"

std::vector<Handle<ZRParticle>>& ZRParticle::particleList() {
  static std::vector<Handle<ZRParticle>> list;
  return list;
}
std::vector<Handle<ZRParticle>>& ZRParticle::removeList() {
  static std::vector<Handle<ZRParticle>> list;
  return list;
}

void ZRParticle::Init(bool autoRelease) {
  auto& carrier = *particleParent;
  effectBase = carrier.GetInChildren<EffectBase>(Hidden::Include);
  particleSpineAnimation_ = carrier.GetInChildren<Figure>(Hidden::Include);
  playAniName_ = particleSpineAnimation_ ? particleSpineAnimation_->animation.value : "";
  // A figure with this name counts as no figure, so the other end tests apply.
  if (playAniName_ == "<empty>") {
    playAniName_.clear();
    particleSpineAnimation_ = nullptr;
  }
  head_ = carrier.GetInChildren<Particles>(Hidden::Include);
  // Own speeds are read at the first use only. Later uses multiply those, so 2 at a speed of 1.5
  // gives 3 each time and doesn't grow.
  if (ownSpeed_.empty())
    for (auto* part : carrier.GetAllInChildren<Particles>(Hidden::Include)) ownSpeed_.emplace_back(part, part->speed);
  for (auto& [part, own] : ownSpeed_) if (part) part->speed = own * speed;
  autoRelese = autoRelease;
  currentTime = 0;
  visibleEvent_ = false;
  init_ = true;
}

void ZRParticle::SetOwner(UnitLogic* unit) { effectOwner = unit; }
void ZRParticle::PushPool() { Managers::Get<BattlePools>().PushParticle(*this); }

void ZRParticle::Update() {
  if (auto* unit = effectOwner.get()) {
    if (unit->state == EUNIT_STATE::DIE || unit->state == EUNIT_STATE::DESTORY) return PushPool();
    // Stands before the delay and the clock, so neither runs on while the side is halted.
    if (!unit->speedorigin && unit->owner && unit->owner->gameSpeed == 0) return;  // its side stands still
  }
  if (!init_) return;
  if (delay > 0) {
    delay -= Clock::Delta();
    return;
  }
  if (!visibleEvent_) {
    visibleEvent_ = true;
    particleParent->SetActive(true);
    if (particleSpineAnimation_) {
      if (playAniName_.empty()) return;
      particleSpineAnimation_->Play(playAniName_);
    }
  }
  if (durationTime) {
    currentTime += Clock::Delta();
    if (currentTime > *durationTime) return PushPool();
  }
  if (lookAtCamera) FaceCamera(*particleParent);
  RefreshLayerOrder();
  CheckEndParticle();
}

// Who is lifted out of the crowd takes its effects along.
void ZRParticle::RefreshLayerOrder() {
  using enum Define::RelativeLayerType;
  if (!effectOwner || relativeLayer == NONE) return;
  auto* leader = relativeLayer == TARGET ? effectTarget.get() : &effectOwner->node();
  // Comparing the top node alone spares the walk over the parts while the layer is unchanged.
  if (!leader || leader->layer == node().layer) return;
  node().Walk(Hidden::Skip, [&](Node& part) { part.layer = leader->layer; return true; });
}

void ZRParticle::CheckEndParticle() {
  // An effect with a figure doesn't end here; it goes by its duration or its owner.
  if (particleSpineAnimation_) return;
  bool over = (effectBase && effectBase->IsEnd()) || (head_ && !head_->Alive());
  // With neither a behaviour nor a particle system there is nothing to wait for, so it goes back
  // even without auto release.
  if ((autoRelese && over) || (!effectBase && !head_)) PushPool();
}

// Reset clears init_, so a particle the pool has already taken back isn't listed again.
void ZRParticle::OnDisable() { if (init_) removeList().push_back(this); }

static const Registered<ZRParticle> registered("ZRParticle");
