// What others ask a side.
#include "battle/side.hpp"
#include "model/rules/one_of.hpp"
#include "model/rules/stats.hpp"
#include "state/party/formations.hpp"
#include "state/units/unit_catalogue.hpp"

namespace {

// Walks the list in order and gives null when nobody matches. Units that are gone read as none and
// are skipped before match is called, so the conditions below may use their unit without a test.
template <class Match>
UnitLogic* First(const UnitList& units, Match&& match) {
  for (auto& unit : units) if (unit && match(*unit)) return unit.get();
  return nullptr;
}
DamageLog LogOf(const UnitLogic& unit) {
  return {unit.UnitID(), unit.damageLog, unit.defenseLog, unit.healLog, unit.GetHpRatio()};
}

}  // namespace

bool DungeonPlayerInfo::IsAllDie() const {
  // Units still waiting in addUnit keep the side alive. With both lists empty the answer is true.
  return addUnit.empty() && !First(listUnit, [](auto& unit) { return unit.state != EUNIT_STATE::DESTORY; });
}
bool DungeonPlayerInfo::IsAllPreDie() const {
  // A unit still in DIE already counts as fallen here, so this turns true no later than IsAllDie.
  return addUnit.empty() && !First(listUnit, [](auto& unit) {
           return unit.state != EUNIT_STATE::DESTORY && unit.state != EUNIT_STATE::DIE;
         });
}

// A protagonist leads even when dead, else the first who lives.
UnitLogic* DungeonPlayerInfo::GetLeader() const {
  auto* zub = First(listUnit, [](auto& unit) { return DataManager::IsZub(unit.UnitID()); });
  // Still null when there is no protagonist and nobody lives, so callers have to test the result.
  return zub ? zub : FirstAlive();
}
UnitLogic* DungeonPlayerInfo::FirstAlive() const {
  return First(listUnit, [](auto& unit) { return !unit.IsDie(); });
}
UnitLogic* DungeonPlayerInfo::AnyUnit() const {
  // The draw is made over the whole list, gone units included, so the result can be null even
  // while others stand.
  return listUnit.empty() ? nullptr : listUnit[std::size_t(Random::Range(0, int(listUnit.size())))].get();
}
// Whoever was summoned has his summoner's number, but is none of the party.
UnitLogic* DungeonPlayerInfo::GetUnitFromID(std::int32_t unitID) const {
  return First(listUnit, [&](auto& unit) { return !unit.isSummoned && unit.UnitID() == unitID; });
}
// The index counts the units that exist, ordered by formationPosition; it is neither a list index
// nor a slot. With units at positions 4, 0 and 2, index 1 gives the one at position 2. The stable
// sort keeps list order among equal positions.
UnitLogic* DungeonPlayerInfo::GetUnitFromIndex(std::size_t index) const {
  std::vector<UnitLogic*> units;
  for (auto& unit : listUnit) if (unit) units.push_back(unit.get());
  std::ranges::stable_sort(units, {}, &UnitLogic::formationPosition);
  return index < units.size() ? units[index] : nullptr;
}
UnitLogic* DungeonPlayerInfo::GetUnitBossMonsterGrade() const {
  return First(listUnit, [](auto& unit) { return unit.MonsterGrade() == 4; });
}
UnitLogic* DungeonPlayerInfo::GetRightPositionUnit() const {
  UnitLogic* right = nullptr;
  // With equal X the later unit in the list wins, because of >=.
  for (auto& unit : listUnit) if (unit && (!right || unit->X() >= right->X())) right = unit.get();
  return right;
}
// Takes the target of the first unit in list order that has one. UnitAggro::JoinFights uses it to
// draw idle units into the fight.
UnitLogic* DungeonPlayerInfo::GetEnemy() const {
  auto* fighter = First(listUnit, [](auto& unit) { return bool(unit.aggro.target); });
  return fighter ? fighter->aggro.target.get() : nullptr;
}

std::int32_t DungeonPlayerInfo::GetPartyDataUnitID(std::size_t index) const {
  // An index past the end gives -1, while an empty slot inside the list gives its stored 0.
  return index < playerData.partyData.size() ? playerData.partyData[index].unitID : -1;
}
// Works on a copy, so playerData keeps its empty slots. The indexes move up: IDs 7, 0, 9 become 7,
// 9, and no longer match those of GetPartyDataUnitID.
std::vector<PartySlotData> DungeonPlayerInfo::GetIngamePartyData() const {
  auto party = playerData.partyData;
  std::erase_if(party, [](auto& slot) { return slot.unitID == 0; });
  return party;
}
std::vector<DamageLog> DungeonPlayerInfo::GetLog() const {
  // Copied so that the entries of units still in the list are added to the answer only; written to
  // listLog they would pile up with each call.
  auto log = listLog;
  for (auto& unit : listUnit) if (unit && !unit->isSummoned) log.push_back(LogOf(*unit));
  return log;
}

// Formations give shares, while most sums of buffs are percentages.
static float AsBuffValue(EBUFF_TYPE type, float value) {
  // The two types named here keep their value even if they count as percentages. For the other
  // percentage types a share of 0.15 becomes 15.
  bool isShare =
      ExtendedHelper::IsPercentageArg(type) && !IsOneOf(type, EBUFF_TYPE::REFELECT, EBUFF_TYPE::BUFF_HIT_RATE_UP_PER);
  return isShare ? value * 100 : value;
}
std::vector<std::pair<EBUFF_TYPE, float>> DungeonPlayerInfo::GetFormationBuff(const UnitLogic& unit) const {
  std::vector<std::pair<EBUFF_TYPE, float>> buffs;
  // A slot without a row in this formation leaves the list empty.
  if (auto row = DataManager::TryGetPartyFormationType(playerData.partyFormation, unit.formationPosition))
    DataManager::TryGetPartyFormationBuff(playerData.partyFormation, playerData.formationLevel, *row,
                                          *unit.unitInfoScript, buffs);
  for (auto& [type, value] : buffs) value = AsBuffValue(type, value);
  return buffs;
}
std::int32_t DungeonPlayerInfo::GetSkillLevel(std::int32_t skillID, std::int32_t level) const {
  // The given level is only the fallback for a side without skill data. Once there is such data, a
  // skill missing from it has level 0, whatever was passed in.
  if (!dicSkillData) return level;
  auto known = dicSkillData->find(skillID);
  return known == dicSkillData->end() ? 0 : known->second;
}
bool DungeonPlayerInfo::CheckOffMetamorphosisSkill(std::int32_t slot) const {
  return slot >= 0 && std::size_t(slot) < autoData.isOffMetamorphosisSkillChar.size() &&
         autoData.isOffMetamorphosisSkillChar[std::size_t(slot)];
}
