#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/presentation/effect_behaviours.hpp"

void ParticleBossBoneAttachWait::Init(UnitLogic& unit) { NotBuiltYet(); }
void ParticleBossBoneFlight::Init(ProjectileLogic& area) { NotBuiltYet(); }
bool ParticleBossBoneFlight::IsEnd() const { NotBuiltYet(); }
void ParticleBossBoneFlight::Land() { NotBuiltYet(); }
void ParticleBossBoneAttackThrowTransition::FixedUpdate() { NotBuiltYet(); }
void ParticleBossBoneAttatchMoveTransition::Update() { NotBuiltYet(); }
void ParticleSpineAnimation::Play() { NotBuiltYet(); }
void ParticleSpineAnimation::Start() { NotBuiltYet(); }
void ParticleSpineAnimation::OnEnable() { NotBuiltYet(); }
void ParticleSpineAnimation::Update() { NotBuiltYet(); }
