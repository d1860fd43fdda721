#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/map/team_manage.hpp"

void DungeonManageInfo::Start() { NotBuiltYet(); }
void DungeonManageInfo::Update() { NotBuiltYet(); }
UnitCommander* DungeonManageInfo::PickCommander(const Ray& ray) { NotBuiltYet(); }
