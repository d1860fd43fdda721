// The arena's popups, on records that no duel has made.
#include "../state/recorders.hpp"
#include "../tables/fill.hpp"
#include "state/arena/series.hpp"

using namespace Defines;
using enum ArenaSeries::Condition;

struct ArenaSeriesRules : PlayerTest {
  ArenaSeriesRules() {
    // The floors put the starting score of 1500 in tier 2, so 900 drops to tier 3 and 2100 climbs
    // to tier 1.
    Fill(Tables().ArenaTierInfo, "tier arenaScore rank\n1 2000 -1\n2 1000 -1\n3 0 -1");
    // This 500 is the figure that the one case with coins reaches exactly, which is enough to end
    // its series.
    Fill(Tables().ConstValue, "type value\n44 500");
    ZKUserInfo::my.arenaPlayRankData = New<ArenaPlayRankData>();
  }
  // Gives a series that goes on by itself, with 2 of 5 duels done, so a case has to set only the
  // flag that it is about.
  static LocalTempArena Series(std::function<void(LocalTempArena&)> with) {
    LocalTempArena series;
    series.arenaRepeatCount = 5, series.arenaCurrentRepeatCount = 2, series.arenaStartPoint = 1500;
    with(series);
    return series;
  }
};

// Several cases set two reasons at once to fix their order: a full count goes before isStop, and
// isStop before a defeat. A condition that is switched on but not met leaves REPEAT_ING, as when
// the defeat flag is set and the duel was won.
TEST_F(ArenaSeriesRules, TheFirstReasonEndsASeries) {
  struct Case { std::function<void(LocalTempArena&)> with; bool won; int score, coins; ArenaSeries::Condition stop; };
  using S = LocalTempArena;
  for (auto& [with, won, score, coins, stop] : std::vector<Case>{
           {[](S& s) { s.arenaRepeatCount = 0; }, true, 1500, 0, REPEAT_NONE},
           {[](S& s) { s.arenaCurrentRepeatCount = 5, s.isStop = true; }, true, 1500, 0, REPEAT_STOP_COUNT},
           {[](S& s) { s.isStop = s.arenaLoseCondition = true; }, false, 1500, 0, REPEAT_STOP_INGAME},
           {[](S& s) { s.arenaLoseCondition = true; }, false, 1500, 0, REPEAT_STOP_arenaLoseCondition},
           {[](S& s) { s.arenaLoseCondition = true; }, true, 1500, 0, REPEAT_ING},
           {[](S& s) { s.arenaMaxOverMedalEndCondition = true; }, true, 1500, 500,
            REPEAT_STOP_arenaMaxOverMedalEndCondition},
           {[](S& s) { s.arenaGradeDownEndCondition = true; }, true, 900, 0, REPEAT_STOP_arenaGradeDownEndCondition},
           {[](S& s) { s.arenaGradeDownEndCondition = true; }, true, 2100, 0, REPEAT_ING},
           {[](S& s) { s.arenaGradeUpEndCondition = true; }, true, 2100, 0, REPEAT_STOP_arenaGradeUpEndCondition},
           {[](S& s) { s.arenaGradeUpEndCondition = true; }, true, 900, 0, REPEAT_ING}}) {
    // Score and coins are read from the player's global records, so they must be in place before
    // Stop runs.
    ZKUserInfo::my.arenaPlayRankData->arenaScore = score;
    ZKUserInfo::my.gameProgressInfo->arenaCoinDailyMax = coins;
    EXPECT_EQ(ArenaSeries::Stop(Series(with), won), stop) << int(stop) << " at " << score;
  }
}
