#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/operations.hpp"

namespace UnitLogicExtension {

void AddParticleTarget(UnitLogic& unit, ParticleLook look) { NotBuiltYet(); }
void AddParticleObject(UnitLogic& unit, ParticleLook look) { NotBuiltYet(); }
void AddParticleScene(UnitLogic& unit, ParticleLook look) { NotBuiltYet(); }
void AddParticleFixPos(ParticleLook look) { NotBuiltYet(); }
void AddAttackAreaEffect(UnitLogic& unit, Vec3 position, ECOLLIDER_TYPE shape, Vec3 size, float duration) { NotBuiltYet(); }
void AddAttackAreaEffect(UnitLogic& unit, Vec3 position, float coneDistance, float coneAngle, float duration) { NotBuiltYet(); }
void AddMoveAreaDamage(UnitLogic& unit, AttackArea area) { NotBuiltYet(); }
void SummonUnit(UnitLogic& owner, Vec3 position, UnitPlayType playType, std::string prefabName, std::int32_t lifeTime) { NotBuiltYet(); }

}  // namespace UnitLogicExtension
