/*
 * Turns the ten numbered columns of a ForgeOption into a list of wanted stats and back, and holds
 * forged lines against such a list. Empty columns are dropped on the way out, and new records are
 * filled from the first column on, so gaps close on a round trip. The player's stored options are
 * only read here.
 */
#include "state/equipment/auto_forge.hpp"

#include "model/lists.hpp"
#include "model/rules/items.hpp"
#include "model/rules/numbered.hpp"
#include "state/equipment/forge.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

static constexpr auto stats = NUMBERED(ForgeOption, StatType, 10);
static constexpr auto grades = NUMBERED(ForgeOption, forgeGrade, 10);

Ref<ForgeOption> GetAutoForgeOption(ItemEquipType slot, int forgeIndex) {
  return Find(my.forgeAutoOption, &ForgeOption::equipType, slot, &ForgeOption::forgeIndex, forgeIndex);
}
std::vector<WantedStat> ForgeOptionConvertData(const ForgeOption& option) {
  std::vector<WantedStat> wanted;
  // Stat and grade belong together by column number, so both are read with the same i.
  for (int i = 1; i <= stats.size(); ++i)
    if (auto stat = stats.Get(option, i); stat != EStatType::NONE) wanted.emplace_back(stat, grades.Get(option, i));
  return wanted;
}
WantedStat CheckAutoForgeOption(ItemEquipType slot, EStatType stat, int forgeIndex) {
  if (auto option = GetAutoForgeOption(slot, forgeIndex))
    for (auto& wanted : ForgeOptionConvertData(*option))
      if (wanted.first == stat) return wanted;
  return {EStatType::NONE, 1};
}
bool MeetsForgeOption(const ItemData& item, const std::vector<WantedStat>& wanted, int line) {
  auto forged = GetForgeDataByItemUID(item.ItemUID);
  if (!forged) return false;
  auto [stat, value] = DataManager::GetEquipmentForgeStatValue(*forged, line);
  // Only the first entry for a stat counts. If it asks for grade 3, lines of grade 3 and 4 pass
  // and grade 2 fails.
  auto hope = std::ranges::find(wanted, stat, &WantedStat::first);
  return hope != wanted.end() && DataManager::GetEquipForgeStatGrade(
                                     ExtendedHelper::GetItemEquipGroupType(item.ItemType), stat, value) >= hope->second;
}
int GetAutoForgeOptionCount(ItemEquipType slot) {
  // The lowest numbered set that exists answers for the whole slot.
  for (int index = 1; index <= 3; ++index)
    if (auto option = GetAutoForgeOption(slot, index)) return option->optionCount;
  return 0;
}
Ref<ForgeOption> ChangeAutoForgeOptionData(ItemEquipType slot, const std::vector<WantedStat>& wanted, int forgeIndex) {
  auto option = New<ForgeOption>();
  option->accountID = GetAccountID();
  option->equipType = slot;
  option->forgeIndex = forgeIndex;
  int line = 0;
  for (auto [stat, grade] : wanted) {
    // An empty stat is skipped before the line is counted: a stat, NONE and another stat fill
    // columns 1 and 2. Whatever comes after the tenth is dropped.
    if (stat == EStatType::NONE || ++line > stats.size()) continue;
    *stats.Find(*option, line) = stat;
    *grades.Find(*option, line) = grade;
  }
  return option;
}

}  // namespace ZKUserInfo
