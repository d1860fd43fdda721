#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/rules.hpp"

void DungeonBattleInfo::AddDamageParticle(const DamageParticleData& notice) { NotBuiltYet(); }
void DungeonBattleInfo::AddHealParticle(const HealParticleData& notice) { NotBuiltYet(); }
void DungeonBattleInfo::AddTextDotNotice(Vec3 position, EDOT_DAMAGE_TYPE kind) { NotBuiltYet(); }
void DungeonBattleInfo::AddTextCCNotice(Vec3 position, CcType kind) { NotBuiltYet(); }
void DungeonBattleInfo::AddAggroLookParticle(const Node& from, const Node& to, Color color) { NotBuiltYet(); }
void DungeonBattleInfo::AddAggroIconParticle(Vec3 position, int aggroTargetUnitID) { NotBuiltYet(); }
void DungeonBattleInfo::SendPushMessage(int stringID) { NotBuiltYet(); }
Node& DungeonBattleInfo::GetParticleParentObject() { NotBuiltYet(); }
void DungeonBattleInfo::ClearParticle() { NotBuiltYet(); }
void DungeonBattleInfo::Update() {
  if (!damageParticleInfo.empty() || !dotParticleInfo.empty() || !ccParticleInfo.empty() || !healParticleInfo.empty()) NotBuiltYet();
}
