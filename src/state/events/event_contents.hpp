#pragma once
// Contents of events and seasons: score dungeons, newcomers, season passes, dialogues, stamps, summer.
#include "client.hpp"

namespace DataManager {

// Ancients that can be chosen
List<Ref<AncientSelectInfoScript>> GetAncientSelectInfoList();
Ref<AncientSelectInfoScript> GetAncientInfo(std::int32_t index);
Ref<AncientSelectInfoScript> GetLastestAncientInfo();

// Score dungeon
using ScoreRewards = List<Ref<EventScoreDungeonRewardScript>>;
std::pair<Define::EBUFF_TYPE, float> GetEventScoreDungeonBuff(const Ref<EventScoreDungeonInfoScript>& dungeon);
ScoreRewards GetEventScoreRewardListByDugeonID(std::int64_t dungeonID);  // by score
// The last reward that the score has reached, or the first one
Ref<EventScoreDungeonRewardScript> GetEventScoreReward(std::int32_t dungeonID, Defines::EventScoreRewardType type,
                                                       std::int64_t score);
Ref<EventScoreDungeonRewardScript> GetEventScoreRewardProgressReceived(std::int32_t dungeonID,
                                                                       Defines::EventScoreRewardType type,
                                                                       std::int64_t score);
inline auto GetEventScoreDungeonInfoList(Defines::EventScoreDungeon type) {
  return Tables().EventScoreDungeonInfo.All(&EventScoreDungeonInfoScript::dungeonType, type);
}

// Newcomers
inline auto GetNewbieShopGoodsList(std::int32_t shopIndex) {
  return Tables().MaxLevelNewbieShopGoods.All(&MaxLevelNewbieShopGoodsScript::index, shopIndex);
}
inline auto GetNewbieShopInfo(std::int32_t shopIndex) {
  return Tables().MaxLevelNewbieShopInfo.Find(&MaxLevelNewbieShopInfoScript::index, shopIndex);
}
inline const auto& GetNewbieMinigameRewardInfoList() { return Tables().NewbieMiniGameRewardInfo; }
std::int32_t GetMinigameBestClearCount();  // -1 when there are no rewards

// Event dungeons, dialogues and season passes
inline auto GetEventDungeonInfoByStoryUID(std::int64_t storyUID) {
  return Tables().EventDungeonInfo.Find(&EventDungeonInfoScript::eventStoryUID, storyUID);
}
inline auto GetEventDungeonInfoBySubUID(std::int64_t subUID) {
  return Tables().EventDungeonInfo.Find(&EventDungeonInfoScript::eventSubID, subUID);
}
inline const auto& GetDialogueEventScripts() { return Tables().DialogueEvent; }
List<Ref<DialogueEventScript>> GetDialogueEventScripts(std::int32_t bundle, Defines::TimeEventType type);
Defines::SeasonPassFormType GetSeasonpassFormType(std::int32_t eventSubID);
Ref<EventInfoScript> GetSeasonpassEventInfo(std::int32_t eventSubID);
inline auto GetRandomShoopWeeksByEventID(std::int32_t eventID) {
  return Tables().RandomShopWeek.All(&RandomShopWeekScript::eventID, eventID);
}

// Summer, stamps and the community's rewards
inline auto GetSummerDungeonInfo(std::int32_t dungeonID) {
  return Tables().SummerDungeonInfo.Find(&SummerDungeonInfoScript::dungeonID, dungeonID);
}
List<Ref<SummerEventDialogueScript>> GetSummerEventDialoguesByDay(std::int32_t summerEventID, std::int32_t day);
// By day; absent when no stamps have any.
List<Ref<EventStampRewardScript>> GetEventStampRewardsByStampID(std::int32_t stampID);

}  // namespace DataManager
