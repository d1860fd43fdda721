#pragma once
// The monsters that battles spawn.
#include "client.hpp"

namespace DataManager {

List<Ref<MonsterSpawnInfoScript>> GetMonsterSpawnData(std::int32_t monsterGroup);     // absent when there is no such group
List<Ref<MonsterAccountStatScript>> GetMonsterAccountScript(std::int32_t statGrade);  // empty when there is no such grade

}  // namespace DataManager
