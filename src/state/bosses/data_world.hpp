#pragma once
// The data world: areas that players and guilds conquer in a season. The player has five parties; each
// attacks once in a state of the season.
#include "client.hpp"
#include "core/request_guard.hpp"
#include "state/chosen.hpp"

struct DataWorldFight {
  int area = 0;
  Defines::PartyType party{};
};

struct DataWorldInfo : engine::Shared {
  using Ranking = Ref<DataWorldRankingInfo>;
  using Rankings = List<Ranking>;
  using Parties = List<Ref<DataWorldParty>>;

  Rankings myDataWorldSuccessRankInfo = Rankings::Empty();  // conquered areas
  Rankings myDataWorldFailRankInfo = Rankings::Empty();
  Rankings myGuildDataWorldSuccessRankInfo = Rankings::Empty();
  Rankings myGuildDataWorldFailRankInfo = Rankings::Empty();
  Rankings areaRankingInfo = Rankings::Empty();  // of the area last opened
  Rankings myGuildUserBattleLogDatas = Rankings::Empty();
  Parties myDataWorldPartyAttackInfo = Parties::Empty();  // parties in use
  Parties myDataWorldPartyFailInfo = Parties::Empty();
  Rankings dataWorldAreaPreTopRanker = Rankings::Empty();  // of earlier seasons
  List<Ref<DataWorldRandomArea>> randomBuffAreaList = List<Ref<DataWorldRandomArea>>::Empty();
  Ref<DataWorldGuildTarget> recommendAreaList = New<DataWorldGuildTarget>();
  Ref<DataWorldBuffUnit> buffUnitList = New<DataWorldBuffUnit>();
  Ref<DataWorldGoodPoint> goodPointData = New<DataWorldGoodPoint>();
  Ref<DataWorldEvilPoint> evilPointData = New<DataWorldEvilPoint>();

  // Areas
  void SetMyDataWorldSuccessInfo(const Ranking& data);
  void SetMyDataWorldFailInfo(const Ranking& data);
  Ranking GetMySuccessAreaInfoByDungeonID(int dungeonID) const;
  Ranking GetMyGuildSuccessDataByDungeonID(int dungeonID) const;
  bool IsDataWorldGuildConquestArea(int dungeonID) const { return bool(GetMyGuildSuccessDataByDungeonID(dungeonID)); }
  bool IsDataWorldUserConquestArea(int dungeonID) const { return bool(GetMySuccessAreaInfoByDungeonID(dungeonID)); }
  Rankings GetAreaRankingList(int dungeonID) const;
  Rankings GetAreaPreRanker() const;                 // the latest season first
  Rankings GetDataWorldAreaConquestDungeon() const;  // absent until a party has attacked
  Ref<DataWorldRandomArea> GetRandomBuffAreaByDungeonID(int dungeonID) const;
  int GetRecommendAreaDungeonIndex(int index) const;          // the guild's targets 0 to 2; else -1
  int FindSameRecommendArea(int dungeonID) const;             // the other way round
  static bool IsDataWorldBlind(int dungeonID);                // its ranking is hidden now
  static bool IsDataWorldBlindPre(int dungeonID);             // or will be later in the season
  static int GetBlindDayOfWeek(int areaRankBlindStartState);  // a string id

  // Buff units and guild members
  bool IsBuffUnit(int unitID) const;
  int GetBuffUnitCount() const;
  std::int64_t GetGuildUserTotalDealData(std::int64_t accountID) const;  // -1: never fought
  int GetGuildMemberDataWorldPlayCount(std::int64_t accountID) const;
  static bool CheckDataWorldGuildJoinable();  // the player was in the guild before the season began

  // Parties
  static std::int64_t GetTicketCount();
  Ref<DataWorldParty> GetDataWorldPartyAttackInfo(Defines::PartyType party) const;
  Ref<DataWorldParty> GetDataWorldPartyAttackInfoByDugeonID(int dungeonID) const;
  // Of earlier states of the season.
  Ref<DataWorldParty> GetDataWorldPartyFailInfo(Defines::PartyType party) const;
  Ref<DataWorldParty> GetDataWorldPartyFailInfoByDugeonID(int dungeonID) const;
  static std::vector<Defines::PartyType> GetDataWorldPartyList(Defines::PartyType party);  // the four others
  Defines::DataWorldPartyState GetDataWorldPartyState(Defines::PartyType party) const;
  int GetTryablePartyCount() const;
  void ShowPartyStateMessage(Defines::PartyType party) const;  // why it can't attack
  // Calls a party back that has lost its area for the guild. It asks first; true: the party is free.
  Task<bool> SendGuildPartyCancel(Defines::PartyType party, RequestGuard& asked) const;
};

namespace DataManager {

inline auto GetDataWorldAreaInfoListByDungeonID(std::int32_t dungeonID) {
  return Tables().DataWorldAreaInfo.Find(&DataWorldAreaInfoScript::index, dungeonID);
}
// What an area pays. One more while the area has a random buff.
List<Ref<ItemData>> GetDataWorldAreaReward(std::int32_t dungeonID);

}  // namespace DataManager

namespace DataManagerExtension {

std::string GetOpenStateDayString(const DataWorldAreaInfoScript& area);  // the weekday on which it opens

}  // namespace DataManagerExtension
