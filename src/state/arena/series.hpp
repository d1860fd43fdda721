#pragma once
// A duel with another player, or a series of them: in the arena it goes on by itself until the player's condition is
// met.
#include "client.hpp"
#include "state/chosen.hpp"
#include "state/damage_log.hpp"

struct LocalTempArenaResultInfo {
  std::int64_t accountID = 0;
  std::string nick;
  bool isWin = false;
  UnitBattleLogs listBattleLog;
};

struct LocalTempArena {
  bool isStop = false;
  bool arenaGradeUpEndCondition = false, arenaGradeDownEndCondition = false;  // when it stops
  bool arenaMaxOverMedalEndCondition = false, arenaLoseCondition = false;
  int arenaRepeatCount = 0, arenaCurrentRepeatCount = 0;  // duels asked for, and done
  int arenaStartRank = 0, arenaStartPoint = 0;
  int arenaWin = 0, arenaLose = 0;
  int arenaUseTicket = 0, arenaUseCash = 0;
  int myRank = 0, enemyRank = 0;  // before a ranker-war duel
  bool isRankeChange = false;
  std::vector<LocalTempArenaResultInfo> listBattleLog;  // of the last duel

  bool CheckArenaRepeat() const { return arenaRepeatCount >= 1 && arenaRepeatCount > arenaCurrentRepeatCount; }
};

namespace ArenaSeries {

// What ends a series; of several that are met, the first counts.
enum class Condition {
  REPEAT_NONE,                               // a single duel
  REPEAT_STOP_INGAME, REPEAT_STOP_COUNT, REPEAT_STOP_arenaLoseCondition, REPEAT_STOP_arenaMaxOverMedalEndCondition,
  REPEAT_STOP_arenaGradeDownEndCondition, REPEAT_STOP_arenaGradeUpEndCondition,
  REPEAT_ING
};
Condition Stop(const LocalTempArena& series, bool won);

}  // namespace ArenaSeries
