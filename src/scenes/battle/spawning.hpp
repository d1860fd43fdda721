#pragma once
// Units come out of the pool onto a side: single ones, and whole parties.
#include "battle/side.hpp"

namespace GameScene {

inline constexpr int Prologue = 100;       // its last tutorial; before, others fight beside the player

inline Event<> OnChangedParty;             // a side was built anew from its changed party

UnitBaseData Monster(int unitID, int level, int skillLevel, int awake, int statGrade);  // as the tables describe them

// None when there is no such unit, or when the side has gone meanwhile.
Task<UnitRef> SpawnUnit(SideRef side, Vec3 at, bool isLeft, UnitBaseData unit, int slot);

// The units of a party in the order of its slots. Those that the side has already stay, new ones are hidden.
Task<UnitList> ChangeParty(SideRef side, bool isLookLeft, Ref<Party> party);
Task<UnitList> ChangeEnemyParty(SideRef side, bool isLookLeft, Ref<UserFullData> player);  // of another player
Task<> AddWaitChangeParty(Vec3 start, SideRef side, bool isLookLeft, Ref<PartyWaitUnitData> party);  // the reserve, hidden

// The player's own side, with all that its units' numbers are made of.
Task<SideRef> BuildPlayerSide(Component* scene, Ref<Party> party, Vec3 at, bool isLookLeft);
DungeonPlayerInfo& BuildMonsterSide(Component* scene, Vec3 at);  // without monsters

bool IsParty(const DungeonPlayerInfo& side, const Party& party);  // the side has the party's units, each in its slot

// Builds the side anew while the battle goes on; it stands still meanwhile. Explorers gather, refreshed, where
// their leader stands.
Task<> ChangePartyInPlace(SideRef side, Ref<Party> party, bool explores);

struct Busy {                              // a flag that is set while monsters come, also when one fails
  bool& flag;
  explicit Busy(bool& flag) : flag(flag) { flag = true; }
  ~Busy() { flag = false; }
};

}  // namespace GameScene
