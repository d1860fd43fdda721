#pragma once
// Bosses of the other world: one player opens a boss, others attack it while it lasts. A boss is known
// by who opened it and by how many that player had opened before.
#include "client.hpp"
#include "state/chosen.hpp"

struct OtherBossFight {
  std::int64_t openAccountID = 0;
  int bossCreateCount = 0;
  std::int64_t score = 0;  // that it brought
};

struct OtherBossInfo : engine::Shared {
  using Bosses = List<Ref<OtherBossDungeonInfo>>;
  using Attackers = List<Ref<OtherBossDungeonUserDataRanking>>;

  Bosses myDungeonDatas = Bosses::Empty();  // the player's own and those of others
  Attackers userRankingDataList = Attackers::Empty();
  Ref<OtherBossDungeonReward> dailyRewardData = New<OtherBossDungeonReward>();
  Defines::BroadCastType otherBossOpenType{};  // who hears of a boss that the player opens

  Ref<OtherBossDungeonInfo> GetDungeonData() const;  // the boss being fought
  Bosses GetMyDungeonDataList()
      const;  // the player's own, those to attack, then the latest that were attacked
  bool IsOpenMyOtherBoss() const;
  std::int64_t GetOtherBossDeal(std::int64_t openAccountID, int bossCreateCount) const;
  std::int64_t GetCurrentHP(std::int64_t openAccountID, int bossCreateCount, std::int64_t maxHP) const;

  Attackers GetuserRankingData(std::int64_t openAccountID, int createCount) const;
  void AddUserRankingData(const Attackers& attackers);  // of bosses that are being played
  void AddUserRankingData(const Ref<OtherBossDungeonUserDataRanking>& attacker);

  int GetRemainDailyRewardCount() const;
  static Defines::PartyType GetOtherBossPartyType(Defines::OtherBoss boss);
};

namespace DataManager {

Ref<OtherDungeonBossInfoScript> GetOtherBossInfo(Defines::OtherBoss boss, std::int32_t level);
List<Ref<OtherDungeonRewardScript>> GetOtherBossReward(Defines::OtherWorldBossDungeonRewardType type,
                                                       Defines::OtherBoss boss, std::int32_t level);

}  // namespace DataManager
