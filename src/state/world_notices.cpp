/*
 * Tells the chat server about deeds of the player. Each public function first decides whether
 * there is anything to tell, then builds the text and passes it to Tell, which adds the sender's
 * ids. Those come from my.accountInfo, so it has to be set by then.
 */
#include "state/world_notices.hpp"

#include "core/chat_connection.hpp"
#include "core/option.hpp"
#include "state/local_temp_data.hpp"
#include "state/other_boss.hpp"
#include "state/user_info.hpp"
#include "tables/queries/bosses.hpp"
#include "tables/queries/units.hpp"
#include "ui/text/game_texts.hpp"

using Defines::BroadCastType, Defines::UserNoticeType;

namespace ZKUserInfo {

static void Tell(UserNoticeType type, const std::string& text) {
  ChatServerHubClient::UserNoticeReq(Managers::Chat().Connection(), my.accountInfo->UserUID, my.accountInfo->AccountID, type, text);
}

void RankerEnterPush(int tier) {
  // Only an option value of 0 lets the notice out.
  if (Managers::Option().GetGamePlayOption(Defines::GamePlayOption::Push, 5) != 0) return;
  Tell(UserNoticeType::WorldRankerArenaWinnerJoin, GameTexts::GetUserNoticeMsgToSend(UserNoticeType::WorldRankerArenaWinnerJoin, tier, -1, -1));
}

void OpenOtherBossrPush() {
  auto whom = Managers::LocalTempData().otherBossOpenType;
  if (whom == BroadCastType::None) return;
  Ref<OtherBossDungeonInfo> latest;
  // The highest bossCreateCount among the bosses this account opened marks the latest: of 3, 7 and
  // 5 it takes 7.
  for (auto& boss : my.otherBossInfo->GetMyDungeonDataList())
    if (boss->openAccountID == GetAccountID() && (!latest || boss->bossCreateCount > latest->bossCreateCount)) latest = boss;
  // A missing boss, row or unit carries on as null to the single check below, and nothing is sent.
  auto row = latest ? DataManager::GetOtherBossInfo(latest->otherBoss, latest->dungeonLevel) : nullptr;
  auto unit = row ? DataManager::GetUnitInfo(row->bossUnitID) : nullptr;
  if (!unit) return;
  // None has already returned, so whatever is neither guild nor friend goes to all.
  auto type = whom == BroadCastType::OtherWorldBossGuild    ? UserNoticeType::OtherWorldBossGuild
              : whom == BroadCastType::OtherWorldBossFriend ? UserNoticeType::OtherWorldBossFriend
                                                            : UserNoticeType::OtherWorldBossAll;
  Tell(type, GameTexts::GetUserNoticeMsgToSend(type, -1, row->dungeonLevel, unit->nameID));
}

}  // namespace ZKUserInfo
