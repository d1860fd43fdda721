#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/presentation/particle.hpp"

#include "battle/unit/unit.hpp"

void ZRParticle::Init(bool autoRelease) { NotBuiltYet(); }
void ZRParticle::SetOwner(UnitLogic* unit) { effectOwner = unit; }
void ZRParticle::PushPool() { NotBuiltYet(); }
void ZRParticle::RefreshLayerOrder() { NotBuiltYet(); }
void ZRParticle::CheckEndParticle() { NotBuiltYet(); }
std::vector<Handle<ZRParticle>>& ZRParticle::particleList() { NotBuiltYet(); }
std::vector<Handle<ZRParticle>>& ZRParticle::removeList() { NotBuiltYet(); }
void ZRParticle::Update() { NotBuiltYet(); }
void ZRParticle::OnDisable() { NotBuiltYet(); }
