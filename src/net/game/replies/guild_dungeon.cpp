// The guild dungeon.
#include "model/popups/guild.hpp"
#include "net/follow_ups.hpp"
#include "net/game/replies/reply.hpp"
#include "state/guild/guild.hpp"
#include "state/guild/guild_dungeon.hpp"

using Define::EPOPUP_TYPE;

namespace {

// Does nothing for an empty list, so callers can pass their rewards unchecked.
void ShowClear(const List<Ref<ItemData>>& rewards) {
  if (rewards.empty()) return;
  auto arg = New<PBGetReward>();
  arg->resourceItemDataList = rewards;
  constexpr auto popup = EPOPUP_TYPE::PopupGuildDungeonClear;
  if (ZKUserInfo::my.FirstMain) Managers::Popup().ShowPopupBox(popup, arg);
  else Managers::Popup().ReservationPopup(popup, arg);       // it came with the sign-in
}

// Replaces the dungeon, its level data and its members together, so that no reader finds the
// members of one state beside the level of another.
void Store(const Ref<GuildDungeonData>& dungeon, const Ref<GuildDungeonDealData>& level,
           const List<Ref<GuildDungeonUserData>>& members) {
  Guild().guildDungeonData = dungeon;
  Guild().guildDungeonDealData = level;
  Guild().guildDungeonMemberDataList = members;
}

}  // namespace

void GameServerClient::GetGuildDungeonDataAck(
    Errors error, const Ref<GuildDungeonData>& dungeon, const Ref<GuildDungeonDealData>& levelData,
    const List<Ref<GuildDungeonUserData>>& members, const List<Ref<GuildDungeonUserDealData>>& dealData,
    const List<Ref<GuildDungeonRankData>>& guildRanks, const List<Ref<GuildDungeonRankData>>& allRanks,
    const List<Ref<ItemData>>& rewards, const Ref<ResultData>& changes) {
  // The error is compared directly because a locked dungeon is passed over quietly unless the boss
  // selection is open. Other errors go through FailedInGuild, which may also end the membership.
  if (error != Errors::S_OK) {               // that it is closed matters only to who looks at it
    if (error != Errors::E_GuildDungeon_GuildDungeonLock ||
        Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupGuildDungeonBossSelectUI))
      FailedInGuild(error);
    // Listeners are told of a failure too, with the error and with no change of level.
    return OnGetGuildDungeonDataAck.Fire(error, false);
  }
  // Must be taken before Store puts the new data in its place; the reference keeps the old data
  // alive for the comparisons below.
  auto before = Guild().guildDungeonData;
  int level = dungeon->guildDungeonLevel;
  // True when a known level gives way to another that is not 1. Going from 3 to 4 counts; 5 to 1
  // does not, nor does the first data received.
  bool changed = before && before->guildDungeonLevel != level && level != 1;
  ShowClear(rewards);
  // Checked while Guild() still holds the earlier data, as Store comes later. The level must be
  // past the last stage: if that is 10, then 11 passes and 10 does not.
  if (before && level > DataManager::GetGuildDungeonLastStage() && Guild().CheckGuildDungeonJoinable())
    ZKUserInfo::CheckGuildDungeonMissionAutoClear();
  Store(dungeon, levelData, members);
  Guild().guildDungeonUserDealDataList = dealData;
  Guild().guildDungeonRankList = guildRanks;
  Guild().guildDungeonTotalServerRankList = allRanks;
  Apply(changes);
  OnGetGuildDungeonDataAck.Fire(Errors::S_OK, changed);
}

void GameServerClient::StartGuildDungeonAck(Errors error, Defines::GuildBoss bossType, Defines::PartyType partyType) {
  if (!FailedInGuild(error)) {
    // The boss and party are set before the scene is handed over, so they are in place when the
    // fight starts.
    Chosen<GuildBossFight> = {.boss = bossType, .party = partyType};
    HandOver(Define::Scene::GuildBoss);
  }
  // Fires on failure as well, so listeners must look at the error.
  OnStartGuildDungeonAck.Fire(error);
}
void GameServerClient::EndGuildDungeonAck(Errors error, bool saveData, const Ref<GuildDungeonData>& dungeon,
                                          const Ref<GuildDungeonDealData>& levelData,
                                          const List<Ref<GuildDungeonUserData>>& members,
                                          const Ref<ResultData>& changes) {
  if (FailedInGuild(error)) return;
  Store(dungeon, levelData, members);
  Apply(changes);
  OnEndGuildDungeonAck.Fire(Errors::S_OK, saveData);
}
void GameServerClient::ResetGuildDungeonAck(Errors error, const Ref<GuildDungeonData>& dungeon,
                                            const Ref<GuildDungeonDealData>& levelData,
                                            const List<Ref<GuildDungeonUserData>>& members,
                                            const Ref<ResultData>& changes) {
  if (FailedInGuild(error)) return;
  Store(dungeon, levelData, members);
  Apply(changes);
}

void GameServerClient::GetGuildDungeonPlayLogAck(Errors error, const List<Ref<GuildDungeonPlayLog>>& logs) {
  if (FailedInGuild(error)) return;
  Guild().guildDungeonPlayLogs = logs;
  OnGuildDungeonPlayLogAck.Fire(Errors::S_OK);
}

// The place in the last season is rewarded first.
void GameServerClient::GetGuildDungeonRewardAck(
    Errors error, const Ref<GuildDungeonData>& dungeon, const Ref<GuildDungeonUserData>& userData,
    const List<Ref<ItemData>>& rewards, const Ref<GuildDungeonData>& lastSeason, const List<Ref<ItemData>>& rankRewards,
    const Ref<ResultData>& changes) {
  if (FailedInGuild(error)) return;
  // Both the last season and rewards for it are needed for the ranking popup; otherwise the clear
  // rewards are shown straight away.
  if (lastSeason && !rankRewards.empty()) {
    auto arg = New<PBGuildDungeonRankingReward>();
    arg->preWeekData = lastSeason;
    arg->rewards = rankRewards;
    // The rewards are copied into the callback, as it runs after this method has returned. If
    // there are none, ShowClear ends the chain without a popup.
    arg->otherwise = arg->subjectYes = [rewards] { ShowClear(rewards); };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGuildDungeonRankingReward, arg);
  } else {
    ShowClear(rewards);
  }
  // The new state is stored at once and does not wait for the popups to be answered.
  Guild().guildDungeonData = dungeon;
  Guild().AddGuildDungeonUserData(userData);
  Apply(changes);
}
