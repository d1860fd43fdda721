#pragma once
// The score dungeons of events.
#include "client.hpp"

struct EventScoreFight {
  Defines::EventScoreDungeon dungeonType{};
  Defines::PartyType partyType{};
  int dungeonIndex = 0;
  std::int64_t dungeonID = 0;
  // What it brought, and the best before it
  std::int64_t lastestEventScore = 0, eventScorePrebestScore = 0;
  std::int64_t lastestEventBonusScore = 0, eventScorePrebestBonusScore = 0;
};

struct EventScoreDungeonInfo : engine::Shared {
  List<Ref<EventScoreDungeonData>> eventScoreDungeonDatas = List<Ref<EventScoreDungeonData>>::Empty();

  void SetEventScoreDungeonData(const List<Ref<EventScoreDungeonData>>& datas);
  Ref<EventScoreDungeonData> GetEventScoreDungeonData(std::int64_t dungeonID,
                                                      Defines::EventScoreRewardType reward) const;
  Ref<EventScoreDungeonData> GetEventScoreDungeonData(std::int64_t dungeonID) const;  // today's
  std::int64_t GetTodayBestScore(std::int64_t dungeonID) const;
  std::int64_t GetBestScore(std::int64_t dungeonID, Defines::EventScoreRewardType reward) const;
  float GetRewardProgressPercent(std::int64_t dungeonID) const;  // of both kinds of rewards together
  // Today's best can still be raised to the best at once.
  bool CheckImmediatelyClearCondition(std::int64_t dungeonID) const;
  bool CheckTodayClearDungeon(std::int64_t dungeonID) const;  // not played yet today
  bool CheckScoreDungeonRedDot(Defines::EventScoreDungeon type) const;
};

namespace DataManager {

using ScoreRewards = List<Ref<EventScoreDungeonRewardScript>>;
inline auto GetEventScoreDungeonInfoList(Defines::EventScoreDungeon type) {
  return Tables().EventScoreDungeonInfo.All(&EventScoreDungeonInfoScript::dungeonType, type);
}
std::pair<Define::EBUFF_TYPE, float> GetEventScoreDungeonBuff(const Ref<EventScoreDungeonInfoScript>& dungeon);
ScoreRewards GetEventScoreRewardListByDugeonID(std::int64_t dungeonID);  // by score
// The last reward that the score has reached, or the first one
Ref<EventScoreDungeonRewardScript> GetEventScoreReward(std::int32_t dungeonID, Defines::EventScoreRewardType type,
                                                       std::int64_t score);
Ref<EventScoreDungeonRewardScript> GetEventScoreRewardProgressReceived(std::int32_t dungeonID,
                                                                       Defines::EventScoreRewardType type,
                                                                       std::int64_t score);

}  // namespace DataManager
