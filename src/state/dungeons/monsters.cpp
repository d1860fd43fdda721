#include "state/dungeons/monsters.hpp"

#include "state/tables/indexes.hpp"

namespace DataManager {

List<Ref<MonsterSpawnInfoScript>> GetMonsterSpawnData(std::int32_t monsterGroup) {
  auto* rows = indexes.dicMonsterSpawnData.Find(monsterGroup);
  return rows ? List(*rows) : List<Ref<MonsterSpawnInfoScript>>();
}
List<Ref<MonsterAccountStatScript>> GetMonsterAccountScript(std::int32_t statGrade) {
  auto* rows = indexes.dicMonsterAccountStat.Find(statGrade);
  return rows ? List(*rows) : List<Ref<MonsterAccountStatScript>>::Empty();
}

}  // namespace DataManager
