#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/presentation/markers.hpp"

void AggroLookParticle::Init(const Node& from, const Node& to) { NotBuiltYet(); }
void AggroLookParticle::Update() { NotBuiltYet(); }
void AggroIconParticle::Init(int aggroTargetUnitID) { NotBuiltYet(); }
Task<> AggroIconParticle::LoadProfile(int aggroTargetUnitID) { NotBuiltYet(); }
