#pragma once
// The data world: areas that players and guilds conquer in a season.
#include "client.hpp"

struct DataWorldInfo : engine::Shared {
  using Rankings = List<Ref<DataWorldRankingInfo>>;
  using Parties = List<Ref<DataWorldParty>>;

  Rankings myDataWorldSuccessRankInfo = Rankings::Empty();       // conquered areas
  Rankings myDataWorldFailRankInfo = Rankings::Empty();
  Rankings myGuildDataWorldSuccessRankInfo = Rankings::Empty();
  Rankings myGuildDataWorldFailRankInfo = Rankings::Empty();
  Rankings areaRankingInfo = Rankings::Empty();                  // of the area last opened
  Rankings myGuildUserBattleLogDatas = Rankings::Empty();
  Parties myDataWorldPartyAttackInfo = Parties::Empty();         // parties in use
  Parties myDataWorldPartyFailInfo = Parties::Empty();
  Rankings dataWorldAreaPreTopRanker = Rankings::Empty();        // of earlier seasons
  List<Ref<DataWorldRandomArea>> randomBuffAreaList = List<Ref<DataWorldRandomArea>>::Empty();
  Ref<DataWorldGuildTarget> recommendAreaList = New<DataWorldGuildTarget>();
  Ref<DataWorldBuffUnit> buffUnitList = New<DataWorldBuffUnit>();
  Ref<DataWorldGoodPoint> goodPointData = New<DataWorldGoodPoint>();
  Ref<DataWorldEvilPoint> evilPointData = New<DataWorldEvilPoint>();
};
