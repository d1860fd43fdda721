#pragma once
// The world boss.
#include "client.hpp"
#include "state/chosen.hpp"

struct WorldBossFight {
  Defines::WorldBossDungeonType boss{};
  Defines::PartyType party{};
  std::int64_t damageBefore = 0, damageAfter = 0;  // to the main boss, by all of the player's parties
};

// Of the season's present phase; the last one goes on until the season is over.
inline DateTime EndOfWorldBossPhase(const SeasonData& season) {
  bool last = season.seasonState == int(Defines::WorldBossDungeonSeasonState::ViewResult);
  return last ? season.endTime : season.stateTime;
}

struct WorldBossDungeonInfo : engine::Shared {
  List<Ref<WorldBossDungeonData>> bossDataList = List<Ref<WorldBossDungeonData>>::Empty();
  List<Ref<WorldBossDungeonUserData>> userDataList = List<Ref<WorldBossDungeonUserData>>::Empty();
  List<Ref<WorldBossDungeonRankerUserData>> rankUserDataList = List<Ref<WorldBossDungeonRankerUserData>>::Empty();
  List<Ref<WorldBossDungeonRankerUserData>> worldBossPeriodUserDatas =
      List<Ref<WorldBossDungeonRankerUserData>>::Empty();
  List<Ref<WorldBossDungeonRespawnPointRankerUserData>> respawnPointRankerUserDatas =
      List<Ref<WorldBossDungeonRespawnPointRankerUserData>>::Empty();
  Ref<WorldBossMyData> worldBossMyData = New<WorldBossMyData>();
  Ref<WorldBossDungeonPeriodData> periodBossData = New<WorldBossDungeonPeriodData>();
  DateTime periodEndTime;

  void SetWorldBossDungeonData(const Ref<WorldBossDungeonData>& data);
  void SetWorldBossDungeonUserData(const Ref<WorldBossDungeonUserData>& data);
  Ref<WorldBossDungeonData> GetWorldBossDungeonData(Defines::WorldBossDungeonType boss) const;
  std::int64_t GetWorldBossDungeonDeal(Defines::WorldBossDungeonType boss) const;
  // The season's day on which the boss came back
  int GetWorldBossDungeonOpenSeason(Defines::WorldBossDungeonType boss) const;
  int GetWorldBossDungeonSeason() const;

  // The player's own record of this season, and what it says
  Ref<WorldBossDungeonUserData> GetWorldBossDungeonUserData(Defines::WorldBossDungeonType boss) const;
  std::int64_t GetWorldBossDungeonUserDeal(Defines::WorldBossDungeonType boss) const;
  int GetSubBossDayPlayAbleCount(Defines::WorldBossDungeonType boss) const;
  static int GetSubBossDayMaxPlayCount(Defines::WorldBossDungeonType) { return 1; }
  int GetMainWorldBossDungeonPlayCount() const;  // of any season

  // By the server's clock; TimeSpan::Min() when it is not the time for it
  static TimeSpan WorldBossRemainSeasonTime();     // while the bosses are fought
  static TimeSpan WorldBossRemainSeasonEndTime();  // after that
};
WorldBossDungeonInfo& WorldBosses();  // the player's own

namespace DataManager {

constexpr auto MainWorldBoss = Defines::WorldBossDungeonType::Tolvak;  // awake after the others
inline auto GetWorldBossInfoScript(Defines::WorldBossDungeonType boss) {
  return Tables().WorldBossInfo.Find(&WorldBossInfoScript::BossType, boss);
}
// What everybody's damage to it reaches, one after the other
List<Ref<WorldBossSectionRewardScript>> GetWorldBossSections(Defines::WorldBossDungeonType boss);
Ref<WorldBossScoreRewardScript> GetWorldBossScoreRewardScriptByTotalDamage(std::int64_t damage);

}  // namespace DataManager

namespace DataManagerExtension {

bool IsWorldBossDie(const WorldBossInfoScript& boss);
// Its hit points of this period are used up.
bool IsMainWorldBossCurrentSeason(const WorldBossInfoScript& boss);
bool IsMainWorldBossDie(const WorldBossInfoScript& boss);  // that, and a new season has begun
bool IsWorldSubBossEnd();                                  // the season belongs to the main boss

}  // namespace DataManagerExtension
