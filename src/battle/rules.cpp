// The step of a battle, its speed and its end, and the sides by what they are.
#include "battle/rules.hpp"

#include "battle/mode.hpp"
#include "state/user_info.hpp"

namespace {

// Takes the first match in joining order and skips empty handles. The getters and end checks below
// rest on it, so null means that no side fits.
template <class Match>
DungeonPlayerInfo* First(const std::vector<SideRef>& sides, Match&& match) {
  for (auto& side : sides) if (side && match(*side)) return side.get();
  return nullptr;
}
// Walks by index and reads the size anew each turn, so an act that makes the list grow doesn't
// invalidate the walk; the newcomers are visited too.
void EachSide(const std::vector<SideRef>& sides, auto&& act) {
  for (std::size_t i = 0; i < sides.size(); ++i) if (auto* side = sides[i].get()) act(*side);
}
void EachUnit(const std::vector<SideRef>& sides, auto&& act) {
  EachSide(sides, [&](DungeonPlayerInfo& side) {
    for (std::size_t i = 0; i < side.listUnit.size(); ++i) if (auto* unit = side.listUnit[i].get()) act(*unit);
  });
}

}  // namespace

// Setting up ----------------------------------------------------------------------------------------

void DungeonBattleInfo::Start() {
  gameData = CurrentScene<IGameData>();
  characterManager = CurrentScene<ICharacterManager>();
  if (gameData && gameData->Mode().explored) WatchMissions();
}
void DungeonBattleInfo::Init() {
  listPlayer.clear();
  battleStat.Set(EBATTLE_STATE::IDLE);
}
void DungeonBattleInfo::JoinPlayers(const std::vector<SideRef>& sides) {
  for (auto& side : sides) JoinPlayer(side.get());
}
// battleInfo is set before Entry, so the side can reach its battle while its units enter. It is
// listed only afterwards, so lookups made during Entry don't find it yet. Join a side once:
// nothing here looks for duplicates, and a side listed twice would step twice.
void DungeonBattleInfo::JoinPlayer(DungeonPlayerInfo* side) {
  if (!side) return;
  side->node().SetParent(&node());
  side->battleInfo = this;
  side->Entry();
  listPlayer.push_back(side);
}
void DungeonBattleInfo::LeavePlayer(DungeonPlayerInfo& side) {
  std::erase(listPlayer, SideRef(&side));
  side.node().SetActive(false);
}
void DungeonBattleInfo::Clear() {
  // The sides are hidden first, because after the clear below the battle can't reach them any
  // more.
  EachSide(listPlayer, [](auto& side) { side.node().SetActive(false); });
  listPlayer.clear();
  listUnitOrderSpeed.clear();
  removeUnit.clear();
  battleStat.Set(EBATTLE_STATE::IDLE);
}

// Sorts by attack speed, then level, then team, the highest first; full ties keep the joining
// order. Speed 1.5 at level 3 goes before 1.2 at level 12, and that before 1.2 at level 10. The
// result is a snapshot: call it again when speeds or units have changed.
void DungeonBattleInfo::UnitOrderByAtkSpeed() {
  removeUnit.clear();
  std::vector<std::tuple<float, std::int32_t, int, UnitRef>> order;
  EachUnit(listPlayer,
           [&](auto& unit) { order.emplace_back(unit.numbers.GetAtkSpeedPer(), unit.GetLevel(), unit.Team(), &unit); });
  std::ranges::stable_sort(order, [](auto& a, auto& b) {
    return std::tie(std::get<0>(a), std::get<1>(a), std::get<2>(a)) >
           std::tie(std::get<0>(b), std::get<1>(b), std::get<2>(b));
  });
  listUnitOrderSpeed.clear();
  for (auto& entry : order) listUnitOrderSpeed.push_back(std::get<3>(entry));
  if (!order.empty()) orderUnit = true;
}

// The step ------------------------------------------------------------------------------------------

void DungeonBattleInfo::FrameMove(float delta) {
  auto now = battleStat.Get();
  // The end is looked for before anybody moves, so the step that finds it moves no one. SORT isn't
  // tested, so a battle can't end while the sides walk in. The scene's own condition is asked only
  // if the rules' one doesn't hold.
  if (IsCheckDungeonClearCondition && (now == EBATTLE_STATE::IDLE || now == EBATTLE_STATE::BATTLE) &&
      (IsEndCondition() || (condition && condition->IsDungeonEndCondition()))) {
    battleStat.Set(EBATTLE_STATE::END);
    // Ends a running slow-down, as the steps that would let it fade stop with END.
    SetGameSpeed(1, 1);
    return;
  }
  if (now == EBATTLE_STATE::STOP || now == EBATTLE_STATE::END) return;

  if (orderUnit) {
    for (auto& unit : listUnitOrderSpeed) {
      // These are the tests that a side makes in its own step; here the battle moves the units in
      // its place, so it has to make them itself.
      if (!unit || !unit->node().Active() || !unit->owner || unit->owner->isLockFrame) continue;
      // Only noted here: erasing from the list inside this loop would invalidate it. The unit
      // still gets its move, in which its state may change, hence the second look below.
      if (unit->state == EUNIT_STATE::DESTORY) removeUnit.push_back(unit);
      unit->owner->MoveUnit(*unit, delta);
    }
    for (auto& gone : removeUnit)            // who was called back to life meanwhile goes on
      if (gone && gone->state == EUNIT_STATE::DESTORY) std::erase(listUnitOrderSpeed, gone);
    removeUnit.clear();
  }
  // Runs in both orders. With orderUnit the sides don't move their units again, but still recover
  // speed, work off their queues and move their areas.
  EachSide(listPlayer, [&](auto& side) { side.FrameMove(delta, orderUnit); });
}

bool DungeonBattleInfo::IsEndCondition() const { return IsRealPlayerTeamDie(); }
// Looks for a player side that still stands. With no player side in the list there is none, so the
// answer is true; IsDieEnemy is likewise true without monsters.
bool DungeonBattleInfo::IsRealPlayerTeamDie() const {
  return !First(listPlayer, [](auto& side) { return !side.IsMonster && !side.IsAllDie(); });
}
bool DungeonBattleInfo::IsDieEnemy() const {
  return !First(listPlayer, [](auto& side) { return side.IsMonster && !side.IsAllDie(); });
}
// The first side that is all dead is the loser, and any other account has won. If the side of
// account 9 is down, 7 gets true and 9 false. Nobody has won while all sides stand; if two are
// down, the one that joined first counts as the loser.
bool DungeonBattleInfo::CheckWinner(std::int64_t accountID) const {
  auto* loser = First(listPlayer, [](auto& side) { return side.IsAllDie(); });
  return loser && loser->playerData.accountID != accountID;
}

// Starting sets autoData.battle, which makes MoveUnit ignore the player's direction, and drops old
// walking targets through SetIdle. Stopping makes the units idle and resets them if asked; reset
// has no effect on a start.
void DungeonBattleInfo::SetBattle(bool isBattle, bool reset) {
  battleStat.Set(isBattle ? EBATTLE_STATE::BATTLE : EBATTLE_STATE::IDLE);
  EachSide(listPlayer, [&](auto& side) {
    side.autoData.battle = isBattle;
    if (isBattle) side.SetIdle();
  });
  if (isBattle) return;
  EachUnit(listPlayer, [&](auto& unit) {
    unit.SetState(EUNIT_STATE::IDLE);
    if (reset) unit.Reset();
  });
}
// While forcedMove is set, SearchUnit passes the units over. MoveLockRelease takes back the flag
// but not the SORT state, which the caller has to change.
void DungeonBattleInfo::SetMoveLock() {
  battleStat.Set(EBATTLE_STATE::SORT);
  EachUnit(listPlayer, [](auto& unit) { unit.place.forcedMove = true; });
}
void DungeonBattleInfo::MoveLockRelease() {
  EachUnit(listPlayer, [](auto& unit) { unit.place.forcedMove = false; });
}
// Every side stores the direction, but MoveUnit hands it on only for player sides outside a fight.
void DungeonBattleInfo::SetMoveDirection(Vec2 direction) {
  EachSide(listPlayer, [&](auto& side) { side.MoveDirection = direction; });
}
void DungeonBattleInfo::PlayScenario() {
  EachUnit(listPlayer, [](auto& unit) { if (!unit.IsDie()) unit.SetState(EUNIT_STATE::IDLE); });
}
void DungeonBattleInfo::PlayEvent(Ref<Timeline> timeline) {
  // Without a director the timeline is skipped, yet the living units still go idle.
  if (auto* director = gameData->GetDirector()) director->PlayScenario(timeline);
  gameData->BattleInfo->PlayScenario();
}
void DungeonBattleInfo::SetGameSpeed(float speed, float duration) {
  EachSide(listPlayer, [&](auto& side) {
    side.gameSpeed = speed;
    side.gameSpeedDuration = duration;
  });
}

void DungeonBattleInfo::CheatMonsterDie() {
  if (battleStat.Get() != EBATTLE_STATE::BATTLE) return;
  auto* mine = GetLocalPlayer();
  // Without a local side, mine is null and matches nobody, so all sides die.
  EachSide(listPlayer, [&](auto& side) { if (&side != mine && !side.IsAllDie()) side.SetDie(); });
}
bool DungeonBattleInfo::IsGodMode(bool ownerIsMonster) const {
  auto asked = ownerIsMonster ? Define::GodModeType::Enemy : Define::GodModeType::Player;
  // A bit test, so one setting can cover both kinds of side.
  return int(testGodModeType) & int(asked);
}

// Sides and units -----------------------------------------------------------------------------------

DungeonPlayerInfo* DungeonBattleInfo::GetPlayer(int teamIndex) const {
  return First(listPlayer, [&](auto& side) { return side.TeamIndex() == teamIndex; });
}
DungeonPlayerInfo* DungeonBattleInfo::GetPlayerFromAccountId(std::int64_t accountID) const {
  return First(listPlayer, [&](auto& side) { return side.playerData.accountID == accountID; });
}
DungeonPlayerInfo* DungeonBattleInfo::GetLocalPlayer() const {
  return GetPlayerFromAccountId(ZKUserInfo::GetAccountID());
}
DungeonPlayerInfo* DungeonBattleInfo::GetAnotherTeamPlayer() const {
  auto* mine = GetLocalPlayer();
  return mine ? First(listPlayer, [&](auto& side) { return side.TeamIndex() != mine->TeamIndex(); }) : nullptr;
}
DungeonPlayerInfo* DungeonBattleInfo::GetBossPlayer() const {
  // Reads playerData.isMonster, a different field from the side's IsMonster that the end checks
  // use.
  return First(listPlayer, [](auto& side) { return side.playerData.isMonster; });
}
DungeonPlayerInfo* DungeonBattleInfo::GetFirstPlayer() const {
  return First(listPlayer, [](auto&) { return true; });
}
// SetGameSpeed gives all sides the same speed, so the first one answers for the battle; with no
// sides it is full speed.
float DungeonBattleInfo::GetSpeed() const {
  auto* first = GetFirstPlayer();
  return first ? first->gameSpeed : 1;
}
bool DungeonBattleInfo::GetGameSpeedDown() const {
  return First(listPlayer, [](auto& side) { return side.gameSpeed < 1; });
}

// Both teams are searched, and the limit itself counts: from x 5 with distance 2, units at 3 and 7
// are found, one at 7.5 isn't. Height and depth don't matter.
FoundUnits DungeonBattleInfo::SearchUnit(const UnitLogic* except, Vec3 position, float distance) const {
  FoundUnits found;
  for (auto& side : listPlayer)
    if (side)
      for (auto& unit : side->listUnit) {
        if (!unit || unit.get() == except || unit->place.forcedMove || unit->IsDie() ||
            std::abs(unit->X() - position.x) > distance)
          continue;
        // Tested before the write, so the index stays inside the array; further matches are
        // dropped.
        if (found.count == found.units.size()) return found;
        found.units[found.count++] = unit.get();
      }
  return found;
}
