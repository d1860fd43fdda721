#pragma once
// A series of duels in the arena goes on by itself until one of these is met. The first of them counts.
#include "state/local_temp_data.hpp"

namespace ArenaSeries {

enum class Condition {
  REPEAT_NONE,                               // a single duel
  REPEAT_STOP_INGAME, REPEAT_STOP_COUNT, REPEAT_STOP_arenaLoseCondition, REPEAT_STOP_arenaMaxOverMedalEndCondition,
  REPEAT_STOP_arenaGradeDownEndCondition, REPEAT_STOP_arenaGradeUpEndCondition,
  REPEAT_ING
};
Condition Stop(const LocalTempArena& series, bool won);

}  // namespace ArenaSeries
