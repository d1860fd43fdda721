/*
 * Gathers what the client holds about the world boss in one shared record, which does no work of
 * its own.
 */
#pragma once
// The world boss.
#include "client.hpp"

struct WorldBossDungeonInfo : engine::Shared {
  // The lists start present but empty and the two records start as new objects, so code can walk
  // or read them before an answer has filled them.
  List<Ref<WorldBossDungeonData>> bossDataList = List<Ref<WorldBossDungeonData>>::Empty();
  List<Ref<WorldBossDungeonUserData>> userDataList = List<Ref<WorldBossDungeonUserData>>::Empty();
  List<Ref<WorldBossDungeonRankerUserData>> rankUserDataList = List<Ref<WorldBossDungeonRankerUserData>>::Empty();
  List<Ref<WorldBossDungeonRankerUserData>> worldBossPeriodUserDatas = List<Ref<WorldBossDungeonRankerUserData>>::Empty();
  List<Ref<WorldBossDungeonRespawnPointRankerUserData>> respawnPointRankerUserDatas =
      List<Ref<WorldBossDungeonRespawnPointRankerUserData>>::Empty();
  Ref<WorldBossMyData> worldBossMyData = New<WorldBossMyData>();
  Ref<WorldBossDungeonPeriodData> periodBossData = New<WorldBossDungeonPeriodData>();
  DateTime periodEndTime;
};
