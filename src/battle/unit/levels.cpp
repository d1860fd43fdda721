// The levels of a unit's attack and defence, against which those of others count.
#include "battle/mode.hpp"
#include "battle/unit/operations.hpp"

namespace {

// The level at which a unit usually has such an attack or defence, with the share to the next one.
float LevelOf(std::int32_t DamageCalcLevelScript::*column, std::int64_t value) {
  Ref<DamageCalcLevelScript> row;
  for (auto& next : Tables().DamageCalcLevel) {
    if (row && (*next).*column > value) break;
    row = next;
    if ((*row).*column > value) break;
  }
  if (!row) return 1;
  auto next = Tables().DamageCalcLevel.Find(&DamageCalcLevelScript::Lv, row->Lv + 1);
  float level = float(row->Lv);
  auto low = (*row).*column, high = next ? (*next).*column : low;
  if (high != low && value <= high) level += float(value - low) / float(high - low);
  return std::max(1.f, level);
}

}  // namespace

void UnitLogic::LevelUp(std::int32_t level) {
  unitBaseData.level = level;
  hp = numbers.GetFullHp();
  defLevel = LevelOf(&DamageCalcLevelScript::Def, numbers.GetOriginalDef());
  attackLevel = LevelOf(&DamageCalcLevelScript::Atk, numbers.GetOriginalAtk());
}
void UnitLogic::SetLevelByContent(float attack, float defence) {
  if (!owner->GameData->Mode().levelsByContent) return;
  defLevel = std::max(1.f, defence);
  attackLevel = std::max(1.f, attack);
}
void UnitLogic::SetUnitDataMonsterStat(const UnitBaseData& data) {
  if (!unitBaseData.monsterStat.Present()) return;
  unitBaseData = data;
  stat.Set(unitBaseData, *unitInfoScript, *owner, owner->GameData->Mode());
}
