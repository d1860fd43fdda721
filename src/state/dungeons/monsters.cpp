/*
 * Looks up monster rows by group or grade in the indexes, and turns a monster into an item for
 * display.
 */
#include "state/dungeons/monsters.hpp"

#include "model/rules/item_numbers.hpp"
#include "model/rules/records.hpp"
#include "state/tables/indexes.hpp"

namespace DataManager {

List<Ref<MonsterSpawnInfoScript>> GetMonsterSpawnData(std::int32_t monsterGroup) {
  auto* rows = indexes.dicMonsterSpawnData.Find(monsterGroup);
  // An unknown group gives an absent list, not an empty one, so test it before walking through it.
  return rows ? List(*rows) : List<Ref<MonsterSpawnInfoScript>>();
}
List<Ref<MonsterAccountStatScript>> GetMonsterAccountScript(std::int32_t statGrade) {
  auto* rows = indexes.dicMonsterAccountStat.Find(statGrade);
  return rows ? List(*rows) : List<Ref<MonsterAccountStatScript>>::Empty();
}
Ref<ItemData> GetMonsterItem(std::int32_t monsterID, std::int32_t level) {
  auto item = ExtendedHelper::ItemOf(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, monsterID), -1);
  // The item carries the monster's level in enhance.
  item->enhance = level;
  return item;
}

}  // namespace DataManager
