#pragma once
// The two duel modes: the ranker war and the world ranker arena ("total").
#include "client.hpp"

struct UserRankerWar : engine::Shared {
  Ref<RankerWarAccountData> rankWarAccountData;
  Ref<RankerWarPlayData> rankerWarPlayData;
  Ref<ArenaDefenceData> rankerwarDefenceData;
  Ref<ArenaDefenceData> totalRankerwarDefenceData;
  List<Ref<RankerWarMatchAccountData>> rankerWarmatchUsers;  // the offered opponents
  Ref<RankerWarMatchAccountData> rankerWarmatchUser;         // the one being fought
  List<Ref<RankerWarLog>> rankWarLog;
  List<Ref<RankerWarGuildData>> rankerWarGuildRankData;
  List<Ref<RankerWarGuildAccountData>> rankWarGuildMembers;
  List<Ref<RankerWarPlayAccountData>> rankerWarPlayAccountDatas;
  Ref<RankerWarGuildData> rankerWarMyGuildData;
  List<Ref<RankerWarGuildData>> rankerWarPreSeasonGuildDatas;
  List<Ref<RankerWarGuildData>> rankerWarcurrentSeasonDataGuildDatas;
  std::int64_t ricepotTaxData = 0;
  DateTime rankerWarInfoGetTime;
  Ref<WorldRankerArenaPlayAllData> totalRankerWarPlayData;  // once the player takes part
  Ref<WorldRankerArenaPlayAccountData> preSeasonNumberOne;
  Ref<WorldRankerArenaPlayAccountData> findPlayer;
  Ref<WorldRankerArenaRankingChange> myRankChange = New<WorldRankerArenaRankingChange>();
  List<Ref<WorldRankerArenaBettingData>> bettingDatas;
  List<Ref<WorldRankerArenaMatchAccountData>> totalRankerWarmatchUsers;
  Ref<WorldRankerArenaMatchAccountData> totalRankerWarmatchUser;
  List<Ref<WorldRankerArenaLog>> totalRankWarLog;
  List<Ref<WorldRankerArenaPlayAccountData>> totalRankerWarRankerDatas;
  List<Ref<WorldRankerArenaPlayAccountData>> totalPointrankingData;
  Defines::WorldRankArenaTier selectRankTier{};  // of the world ranker arena: the one on view
  std::map<Defines::WorldRankArenaTier, Ref<LBanResult>> dicBanInfo;

  void SetRankerWarMatchAccountData(const Ref<RankerWarMatchAccountData>& opponent);
  List<Ref<ZubEquipSkill>> GetRankerMatchUserZubEquipSkillsPartyType()
      const;  // what the opponent's protagonist brings
  List<Ref<ZubEquipSkill>> GetTotalRankerMatchUserZubEquipSkillsPartyType() const;
  Ref<LBanResult> TryGetBanInfo(Defines::WorldRankArenaTier tier) const;  // none when none came
  void AddBanList(Defines::WorldRankArenaTier tier, Ref<LBanResult> ban) { dicBanInfo[tier] = std::move(ban); }
  bool CheckTotalRankerwarUser() const { return bool(totalRankerWarPlayData); }
  void InitTotalRankChangeInfo() { myRankChange = New<WorldRankerArenaRankingChange>(); }

  // What the ranker war has for the player today
  static int FreeTickets();
  bool HasDailyReward() const;                     // for his rank
  static bool HasBestRankReward();                 // his best rank has reached a further range

  static bool CheckRankerWarOpen();                // tells the player when it isn't
  static bool CheckTotalRankerWarOpen();           // the same
  bool CheckSendPacketTotalwarrankChange() const;  // whether the rank was asked for
};
UserRankerWar& War();  // the player's own
