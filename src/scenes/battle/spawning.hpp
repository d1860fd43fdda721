#pragma once
// Units come out of the pool onto a side: single ones, and whole parties.
#include "battle/side.hpp"

namespace GameScene {

inline constexpr int Prologue = 100;       // its last tutorial; before, others fight beside the player

inline Event<> OnChangedParty;             // a side was built anew from its changed party

UnitBaseData Monster(int unitID, int level, int skillLevel, int awake, int statGrade);  // as the tables describe them

// None when there is no such unit, or when the side has gone meanwhile.
Task<UnitRef> SpawnUnit(SideRef side, Vec3 at, bool isLeft, UnitBaseData unit, int slot);

// The monsters of a table's rows, whatever it calls its columns
struct MonsterRow {
  int wave = 0, slot = 0;
  UnitBaseData unit;
};
using MonsterRows = std::vector<MonsterRow>;
template <class Row>
MonsterRow MonsterOf(const Row& row);
template <class Rows>
MonsterRows MonstersOf(const Rows& rows) {
  MonsterRows monsters;
  for (auto& row : rows) monsters.push_back(MonsterOf(*row));
  return monsters;
}

// They join the running fight one after the other, in formation around a place. None comes after its end.
Task<> Reinforce(SideRef side, MonsterRows monsters, Vec3 place);

void Strengthen(const DungeonPlayerInfo& side, int buffType, int value);  // without end; a type of 0 does nothing
void SetHitPoints(UnitLogic& unit, std::int64_t most, std::int64_t now);  // in place of what its numbers say

// The units of a party in the order of its slots. Those that the side has already stay, new ones are hidden.
Task<UnitList> ChangeParty(SideRef side, bool isLookLeft, Ref<Party> party);
Task<UnitList> ChangeEnemyParty(SideRef side, bool isLookLeft, Ref<UserFullData> player);  // of another player
// Adds the units that wait to change places with others, hidden.
Task<> AddWaitChangeParty(Vec3 start, SideRef side, bool isLookLeft, Ref<PartyWaitUnitData> party);

void Describe(DungeonPlayerInfo& side, const Party& party);  // who it is: units, formation, pet

// The player's own side, with all that its units' numbers are made of in the scene's mode.
Task<SideRef> BuildPlayerSide(Component* scene, Ref<Party> party, Vec3 at, bool isLookLeft);
DungeonPlayerInfo& BuildMonsterSide(Component* scene, Vec3 at);  // without monsters

bool IsParty(const DungeonPlayerInfo& side, const Party& party);  // the side has the party's units, each in its slot

// Builds the side anew while the battle goes on; it stands still meanwhile. Explorers gather, refreshed, where
// their leader stands.
Task<> ChangePartyInPlace(SideRef side, Ref<Party> party, bool explores);

template <class Row>
MonsterRow MonsterOf(const Row& row) {
  MonsterRow monster;
  int id, level, grade;
  if constexpr (requires { row.MonsterID; }) id = row.MonsterID, monster.slot = row.MonsterIdx;
  else id = row.monsterID, monster.slot = row.monsterIdx;
  if constexpr (requires { row.MonsterLevel; }) level = row.MonsterLevel;
  else level = row.monsterLevel;
  if constexpr (requires { row.AccountStatGrade; }) grade = row.AccountStatGrade;
  else grade = row.accountStatGrade;
  if constexpr (requires { row.Wave; }) monster.wave = row.Wave;
  else if constexpr (requires { row.wave; }) monster.wave = row.wave;
  monster.unit = Monster(id, level, row.skillLevel, row.awaken, grade);
  return monster;
}

// What a killed monster leaves flies up around the place, by its grade.
void ShowDrop(Vec3 around, float radius, int grade, float delay = 0);

struct Busy {                              // a flag that is set while something goes on, however that ends
  bool& flag;
  explicit Busy(bool& flag) : flag(flag) { flag = true; }
  ~Busy() { flag = false; }
};

}  // namespace GameScene
