/*
 * Sends what follows from state that is already stored: missions to clear go to the game server,
 * news goes to the chat server. The mission checks gather the missions of a list that are still
 * open and send them in one request. The news goes through Tell, which names the player by
 * my.accountInfo, so an account must be there first.
 */
#include "net/follow_ups.hpp"

#include "core/chat_connection.hpp"
#include "core/game_connection.hpp"
#include "core/missions.hpp"
#include "core/option.hpp"
#include "model/lists.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/guild/guild.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;

namespace ZKUserInfo {

// Missions --------------------------------------------------------------------------------------

static List<std::int32_t> Unfinished(const List<Ref<MissionInfoScript>>& missions) {
  auto ids = List<std::int32_t>::Empty();
  // Rows whose mission is unknown are skipped: of 1, 2 and 3, with 2 cleared and 3 unknown, only 1
  // is returned.
  for (auto& row : missions)
    if (auto mission = Managers::Mission().GetMission(row->missionID);
        mission && !Managers::Mission().ConfirmClearMission(*mission))
      ids.push_back(row->missionID);
  return ids;
}
static void ClearAutomatically(const List<std::int32_t>& missions) {
  // With nothing left to clear, no request goes out.
  if (!missions.empty()) Managers::Server().Send(ClearAutoMissionReq(missions));
}
void CheckFriendshipMissionAutoClear() {
  if (DataManager::GetFriendshipAllClearLevel()) ClearAutomatically(Unfinished(DataManager::GetgiftCountMissionList()));
}
// Has no condition of its own: whoever calls it has decided that the missions may be cleared.
void CheckGuildDungeonMissionAutoClear() {
  ClearAutomatically(Unfinished(DataManager::GetguildDungeonCountMissionList()));
}

// News ------------------------------------------------------------------------------------------

static void Tell(UserNoticeType type, const std::string& message) {
  Managers::Chat().Send(UserNoticeReq(my.accountInfo->UserUID, my.accountInfo->AccountID, type, message));
}

void RankerEnterPush(int tier) {
  // Only the value 0 lets the news out. In the text's arguments, -1 stands where this notice has
  // no dungeon level or name to give.
  if (Managers::Option().GetGamePlayOption(GamePlayOption::Push, 5) == 0)
    Tell(UserNoticeType::WorldRankerArenaWinnerJoin,
         GameTexts::GetUserNoticeMsgToSend(UserNoticeType::WorldRankerArenaWinnerJoin, tier, -1, -1));
}

// None would end up in the default and be told to all, so the caller has to sort it out first.
static UserNoticeType NoticeOf(BroadCastType choice) {
  switch (choice) {
    case BroadCastType::OtherWorldBossGuild: return UserNoticeType::OtherWorldBossGuild;
    case BroadCastType::OtherWorldBossFriend: return UserNoticeType::OtherWorldBossFriend;
    default: return UserNoticeType::OtherWorldBossAll;
  }
}
void OpenOtherBossrPush() {
  auto choice = my.otherBossInfo->otherBossOpenType;
  if (choice == BroadCastType::None) return;
  // The list can hold bosses opened by others; only the player's own are news.
  auto own = FindAll(my.otherBossInfo->myDungeonDatas, &OtherBossDungeonInfo::openAccountID, GetAccountID());
  // The negated key puts the highest count first: for 3, 7 and 5 the keys are -3, -7 and -5, so
  // the boss with 7 is taken. Without an own boss, or when a table lacks its row or unit, the
  // chain ends in null and nothing is told.
  auto latest = Find(SortedByKey(own, [](auto& boss) { return -boss.bossCreateCount; }));
  auto row = latest ? DataManager::GetOtherBossInfo(latest->otherBoss, latest->dungeonLevel) : nullptr;
  auto unit = row ? DataManager::GetUnitInfo(row->bossUnitID) : nullptr;
  if (unit)
    Tell(NoticeOf(choice), GameTexts::GetUserNoticeMsgToSend(NoticeOf(choice), -1, row->dungeonLevel, unit->nameID));
}

}  // namespace ZKUserInfo
