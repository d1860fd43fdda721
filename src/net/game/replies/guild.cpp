// Guilds.
#include "model/rules/one_of.hpp"
#include "net/game/replies/reply.hpp"
#include "state/guild/guild.hpp"

using Define::EPOPUP_TYPE;
using Member = Ref<GuildMemberAccountInfo>;

// Stands in for Failed in answers that only a guild member should get. It returns true on failure,
// and callers then stop; for errors that mean the player is no longer in the guild, it also drops
// the membership held here.
bool FailedInGuild(Errors error) {
  if (!Failed(error)) return false;
  using enum Errors;                             // many requests have a number of their own for it
  bool sentAway = IsOneOf(
      error, E_GetMyGuildInfo_WithdrawalGuildMember, E_GetGuildBoardList_NotGuildMember, E_AddGuildBoard_NotGuildMember,
      E_GetApplyGuildMember_NotGuildMember, E_ApprovalGuildMember_NotGuildMember, E_RefusalGuildMember_NotGuildMember,
      E_WithdrawalGuildMember_NotGuildMemeber, E_GuildDonation_NotGuildMember, E_GuildMissionReward_NoneGuild,
      E_GetGuildDungeonData_NoneGuild, E_StartGuildDungeon_NoneGuild, E_EndGuildDungeon_NoneGuild,
      E_GetGuildDungeonPlayLog_NoneGuild, E_GetGuildDungeonReward_NoneGuild);
  if (sentAway) {
    // An empty membership replaces the old one before the event fires, so listeners that look at
    // Guild() already see a player without a guild.
    Guild().SetMyGuildInfo(New<GuildMemberInfo>());
    ZKUserInfo::my.OnChangeResult.Fire();        // what shows his guild closes
  }
  return true;
}

namespace {

// Keeps three places in step: the guild, the player's own account record and his entry in the
// member list. The record is dereferenced, so me must not be null.
void SetOwn(const Ref<GuildInfo>& guild, const Member& me) {
  Guild().guildInfo = guild;
  Guild().SetMyGuildAccountInfo(*me);
  Guild().SetGuildMemberInfo(me);
}

// Finds the highest boardUID whatever the order of the posts: 4, 9, 7 gives 9. An empty list gives
// 0.
std::int64_t LastPost(const List<Ref<GuildBoardInfo>>& posts) {
  std::int64_t last = 0;
  for (auto& post : posts) last = std::max<std::int64_t>(last, post->boardUID);
  return last;
}

// The gained items are taken by value because the coroutine goes on after the wait, when the
// caller's list may be gone. The window is not opened again if it is already up, nor while
// looksAgain is set.
Task<> OpenGuild(List<Ref<ItemData>> gained) {
  if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupGuild) && !Guild().looksAgain)
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGuild);
  // The half second lets the guild window come up before the reward is laid over it.
  co_await Seconds(0.5);
  if (gained.empty()) co_return;
  auto arg = New<PBGetReward>();
  arg->resourceItemDataList = gained;
  arg->titleStringID = 25709;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, arg);
}

void MissionReward(const Ref<GuildInfo>& guild, const Member& me, const Ref<ResultData>& changes) {
  // Rewards are shown and the guild stored before the changes are applied. Both callers fire their
  // own event only after this returns, so their listeners find everything updated.
  if (!ItemsOf(changes).empty()) ShowRewards(ItemsOf(changes));
  SetOwn(guild, me);
  Apply(changes);
}

}  // namespace

// Finding and joining one -----------------------------------------------------------------------

void GameServerClient::GetRecommendedGuildAck(Errors error, const List<Ref<RecomGuildInfo>>& guilds) {
  if (Failed(error)) return;
  // Recommended guilds and search results share this one list, so each answer replaces what the
  // other left.
  Guild().FindGuild = guilds;
  OnGetRecommendedGuiildAck.Fire(Errors::S_OK);
}
void GameServerClient::FindGuildInfoAck(Errors error, const List<Ref<RecomGuildInfo>>& guildInfo) {
  if (Failed(error)) return;
  Guild().FindGuild = guildInfo;
  OnFindGuildInfoAck.Fire(Errors::S_OK);
}
void GameServerClient::GetGuildInfoAck(Errors error, const Ref<GuildInfo>& guildInfo, const List<Member>& members) {
  if (Failed(error)) return;
  // A guild that is merely looked at is kept apart from the player's own, which stays in
  // guildInfo.
  Guild().guildTempInfo = guildInfo;
  Guild().guildMemberTempInfos = members;
  // Members go into the player's own list only if the guild looked at is his. Without the
  // comparison, another guild's members would end up among his.
  if (guildInfo && guildInfo->guildUID == Guild().myGuilmemberInfo->guildUID) Guild().SetGuildMemberInfo(members);
  OnGetGuildInfoAck.Fire(members);
}
void GameServerClient::CreateGuildAck(Errors error, const Ref<GuildInfo>& guild, const Member& master,
                                      const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  Guild().guildInfo = guild;
  Guild().SetMyGuildAccountInfo(*master);
  OnCreateGuildAck.Fire(Errors::S_OK);
}
void GameServerClient::ApplyGuildAck(Errors error, const Ref<ApplyGuildInfo>& applyInfo) {
  if (Failed(error)) return;
  Guild().SetApplyGuildInfo(applyInfo);
  OnApplyGuildAck.Fire(Errors::S_OK);
}
void GameServerClient::GetApplyGuildsAck(Errors error, const List<Ref<ApplyGuildInfo>>& applyInfos) {
  if (Failed(error)) return;
  Guild().applyGuildInfos = applyInfos;
  // GetMyGuildInfoAck sends the request for this when the player turns out to have no guild, so
  // the list of guilds opens in place of the guild window.
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGuildList);  // he has none yet
  OnGetApplyGuildsAck.Fire(Errors::S_OK);
}
void GameServerClient::JoinGuildAck(Errors error, const Ref<GuildInfo>& guildInfo, const List<Member>& guildMembers) {
  if (Failed(error)) return;
  Guild().guildInfo = guildInfo;
  Guild().SetGuildMemberInfo(guildMembers);
  OnJoinGuildAck.Fire(Errors::S_OK);
}

// Members ---------------------------------------------------------------------------------------

void GameServerClient::GetApplyGuildMemberAck(Errors error, const List<Ref<ApplyGuildAccountInfo>>& applyInfos) {
  if (FailedInGuild(error)) return;
  Guild().guildApplyMemberInfos = applyInfos;
  OnGetApplyGuildMemberAck.Fire(Errors::S_OK);
}
void GameServerClient::ApprovalGuildMemberAck(Errors error, const Member& member) {
  if (FailedInGuild(error)) return;
  // The applicant moves from one list to the other. Both steps are needed, or he would still be
  // offered for approval after becoming a member.
  Guild().SetGuildMemberInfo(member);
  Guild().RemoveGuildApplyMemberInfo(member->AccountID);
  OnApprovalGuildMemberAck.Fire(Errors::S_OK);
}
void GameServerClient::RefusalGuildMemberAck(Errors error, std::int64_t accountID) {
  if (FailedInGuild(error)) return;
  Guild().RemoveGuildApplyMemberInfo(accountID);
  OnRefusalGuildMemberAck.Fire(Errors::S_OK);
}
void GameServerClient::ExpulsionGuildMemberAck(Errors error, std::int64_t accountID) {
  if (FailedInGuild(error)) return;
  Guild().RemoveGuildMemberInfo(accountID);
  OnExpulsionGuildMemberAck.Fire(Errors::S_OK);
}
void GameServerClient::ChangeGuildMemberAck(Errors error, const Member& member) {
  if (FailedInGuild(error)) return;
  Guild().SetGuildMemberInfo(member);
  OnChangeGuildMemberAck.Fire(member);
}
void GameServerClient::AppointmentGuildMasterAck(
    Errors error, const Ref<GuildInfo>& guild, const Member& master, const Member& member) {
  if (FailedInGuild(error)) return;
  // Here member is the player's own new record and master is the one who takes over. Swapping them
  // would store the other's account as the player's; master only goes into the member list.
  SetOwn(guild, member);
  Guild().SetGuildMemberInfo(master);
  OnAppointmentGuildMasterAck.Fire(Errors::S_OK);
}
// Those who hear of it still find the guild as it was.
void GameServerClient::WithdrawalGuildMemberAck(
    Errors error, const Ref<GuildMemberInfo>& me, const Ref<ResultData>& changes) {
  if (FailedInGuild(error)) return;
  Apply(changes);
  OnWithdrawalGuildMemberAck.Fire(Guild().IsGuildMaster());
  Guild().SetMyGuildInfo(me);
}

// The guild itself ------------------------------------------------------------------------------

void GameServerClient::ChangeGuildInfoAck(Errors error, const Ref<GuildInfo>& guild) {
  if (FailedInGuild(error)) return;
  Guild().guildInfo = guild;
  OnChangeGuildInfoAck.Fire(Errors::S_OK);
}
void GameServerClient::ChangeGuildNoticeAck(Errors error, const Ref<GuildInfo>& guild) {
  if (FailedInGuild(error)) return;
  Guild().guildInfo = guild;
  OnChangeGuildNoticeAck.Fire(Errors::S_OK);
}
void GameServerClient::ChangeGuildEmblemAck(Errors error, const Ref<GuildInfo>& guild, const Ref<ResultData>& changes) {
  if (FailedInGuild(error)) return;
  Apply(changes);
  Guild().guildInfo = guild;
  OnChangeGuildEmblemAck.Fire(Errors::S_OK);
}

void GameServerClient::GetMyGuildInfoAck(Errors error, const Ref<GuildMemberInfo>& me, const Ref<GuildInfo>& guildInfo,
                                         const List<Member>& members, const List<Ref<GuildBoardInfo>>& boards,
                                         const Ref<ResultData>& changes) {
  if (FailedInGuild(error)) return;
  Guild().SetMyGuildInfo(me);
  Apply(changes);
  // Fires whether or not the player has a guild, and before the guild and its members are stored.
  // A listener can count on the membership and the applied changes, but not yet on guildInfo.
  OnGetMyGuildInfoAck.Fire();
  // A guildUID below 1 means no guild. The window closes and the player's applications are asked
  // for; the rest of the answer is then not stored.
  if (me->guildUID < 1) {
    Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupGuild);
    Ask(GetApplyGuildsReq());
    return;
  }
  Guild().guildInfo = guildInfo;
  Guild().SetGuildMemberInfo(members);
  Guild().AddGuildBoardInfo(boards);             // what is held may have been translated
  if (Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupGuild)) OnGuildDonationAck.Fire();  // all its pages follow that
  Start(OpenGuild(Gained(changes)));
}

void GameServerClient::AddGuildBoardAck(Errors error, const List<Ref<GuildBoardInfo>>& boards) {
  if (FailedInGuild(error)) return;
  Guild().AddGuildBoardInfo(boards);
  OnAddGuildBoardAck.Fire(boards);
}
void GameServerClient::GetGuildBoardListAck(Errors error, const List<Ref<GuildBoardInfo>>& boards) {
  if (FailedInGuild(error)) return;
  auto& held = Guild().guildBoardInfos;
  // The highest post numbers are compared: 12 held against 14 received counts as newer, 12 against
  // 12 does not. If either list is empty the result is false. As held refers to the live list,
  // this must be settled before posts are added to it.
  bool newer = !held.empty() && !boards.empty() && LastPost(boards) != LastPost(held);
  if (newer) Guild().AddGuildBoardInfo(boards);
  // The event fires in both cases, and the flag tells listeners whether anything was added.
  OnGetGuildBoardListAck.Fire(newer);
}

void GameServerClient::GuildDonationAck(Errors error, const Ref<GuildInfo>& guildInfo, const Member& me,
                                        const Ref<ResultData>& changes) {
  if (FailedInGuild(error)) return;
  // A record without a guild leaves the stored guild alone and opens no popup, yet the changes are
  // still applied and the event still fires.
  if (me->guildUID > 0) {
    SetOwn(guildInfo, me);
    if (auto gained = Gained(changes); !gained.empty()) {
      auto arg = New<PBGetReward>();
      arg->resourceItemDataList = gained;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGuildDonationResult, arg);
    }
  }
  Apply(changes);
  OnGuildDonationAck.Fire();
}
void GameServerClient::GuildMissionRewardAck(
    Errors error, const Ref<GuildInfo>& guildInfo, const Member& me, const Ref<ResultData>& changes) {
  if (FailedInGuild(error)) return;
  // Shared with the answer for claiming everything at once; the two differ only in the event they
  // fire.
  MissionReward(guildInfo, me, changes);
  OnGuildMissionRewardAck.Fire();
}
void GameServerClient::GuildMissionRewardAllAck(
    Errors error, const Ref<GuildInfo>& guildInfo, const Member& me, const Ref<ResultData>& changes) {
  if (FailedInGuild(error)) return;
  MissionReward(guildInfo, me, changes);
  OnGuildMissionRewardAllAck.Fire();
}
