#pragma once
// The monsters that battles spawn.
#include "client.hpp"

namespace DataManager {

// Absent when there is no such group.
List<Ref<MonsterSpawnInfoScript>> GetMonsterSpawnData(std::int32_t monsterGroup);
// Empty when there is no such grade.
List<Ref<MonsterAccountStatScript>> GetMonsterAccountScript(std::int32_t statGrade);

Ref<ItemData> GetMonsterItem(std::int32_t monsterID, std::int32_t level);  // as lists of items show it

}  // namespace DataManager
