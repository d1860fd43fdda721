#pragma once
// The event for new players: missions, a short story in four chapters, and a weekly mini-game.
#include "state/pref_flag.hpp"

namespace ZKUserInfo {

bool CheckNewbieRedDot(const Ref<UserTimeEvent>& event);         // of the whole event
bool CheckNewbieMissionRedDot(const Ref<UserTimeEvent>& event);  // of its tabs
bool CheckNewbieStoryRedDot(const Ref<UserTimeEvent>& event);
bool CheckNewbieStoryChapterRedDot(const Ref<UserTimeEvent>& event, int chapter);
bool CheckNewbieMiniGameRedDot(const Ref<UserTimeEvent>& event);

// Those that can be completed now.
std::vector<int> GetClearMission(const List<Ref<MissionInfoScript>>& missions);
bool CheckNewbieStoryDungeon(int eventSubID);  // the dungeon is part of the story
bool IsLocked(const EventScoreDungeonInfoScript& dungeon);   // until a part of the story is over
List<Ref<EventInfoScript>> GetNewbieStoryChapters();           // those that the player has, open or not
bool IsStoryReached(const EventDungeonInfoScript& dungeon);    // what comes before it was cleared

// Of the event's shop (0) and its tabs: this player has seen it.
inline const PrefFlag NewbieShop[] = {"NewbieShop_0", "NewbieShop_1", "NewbieShop_2", "NewbieShop_3", "NewbieShop_4"};
inline void ClearNewbieShopRedDot() {
  for (auto& seen : NewbieShop) if (seen) seen = false;
}

Ref<NewbieMatchingGameData> GetNewbieMatchingGameData(int weekSeasonCount);  // the player's own record
int GetNewbieMinigameDayRewardClearCount();                                  // rewards taken today

}  // namespace ZKUserInfo

namespace DataManager {

inline auto GetNewbieShopGoodsList(std::int32_t shopIndex) {
  return Tables().MaxLevelNewbieShopGoods.All(&MaxLevelNewbieShopGoodsScript::index, shopIndex);
}
inline auto GetNewbieShopInfo(std::int32_t shopIndex) {
  return Tables().MaxLevelNewbieShopInfo.Find(&MaxLevelNewbieShopInfoScript::index, shopIndex);
}
inline const auto& GetNewbieMinigameRewardInfoList() { return Tables().NewbieMiniGameRewardInfo; }
std::int32_t GetMinigameBestClearCount();  // -1 when there are no rewards

}  // namespace DataManager
