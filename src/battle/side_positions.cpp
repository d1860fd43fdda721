#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/side.hpp"

void DungeonPlayerInfo::SetPosition(Vec3 position) { NotBuiltYet(); }
Vec3 DungeonPlayerInfo::GetPosition(Vec3 center, std::int32_t slot) const { NotBuiltYet(); }
Vec3 DungeonPlayerInfo::GetCenterPosition() const { NotBuiltYet(); }
Vec3 DungeonPlayerInfo::TryGetFormationPositionWithoutLeader(std::int32_t slot, Vec3 center, bool isLeft) const { NotBuiltYet(); }
bool DungeonPlayerInfo::TryGetFormationPosition(std::int32_t slot, Vec3& position) const { NotBuiltYet(); }
void DungeonPlayerInfo::SetFormation(const UnitList& units, Vec3 center, bool isLeft) { NotBuiltYet(); }
