// Guilds: players found them, find them, come and go. The members hear of it.
#include "game_hub.hpp"

namespace sample {
namespace {

using Visit = GameHub::Visit;
using Defines::GuildMemberType;
using Member = Ref<GuildMemberAccountInfo>;

// The player must be in a guild, since his membership is read without a check. It is copied
// second, so it wins over the player's own card where both have a field of the same name.
Member Card(const Player& player) {
  auto member = New<GuildMemberAccountInfo>();
  CopySame(*player.Card()[0], *member);
  CopySame(*player.guild->guildMemberInfo, *member);
  member->Channel = player.data->accountInfo->Channel;
  member->ChannelGroup = player.data->accountInfo->ChannelGroup;
  return member;
}
List<Member> Members(const Players& players, std::int64_t guildUID) {
  auto cards = List<Member>::Empty();
  for (auto* member : players.MembersOf(guildUID)) cards.push_back(Card(*member));
  return cards;
}

// Gives the visitor a new membership in place of whatever he had, so callers check first that he
// has none. The guild's record itself is shared: each member's guildInfo refers to the same one.
void Enter(Visit& visit, const Ref<GuildInfo>& guild, GuildMemberType as) {
  auto me = visit.player->Id();
  auto& membership = *(visit.player->guild = New<GuildLoginData>());
  membership.guildInfo = guild;
  membership.guildMemberInfo = New<GuildMemberInfo>();
  membership.guildMemberInfo->AccountID = me;
  membership.guildMemberInfo->guildUID = guild->guildUID;
  membership.guildMemberInfo->memberType = as;
  membership.guildMemberInfo->joinTime = Clock::Utc();
}
void TellOthers(Visit& visit, std::int64_t guildUID) {
  PUserChangeDataNot news;
  news.changeType = Defines::UserChangeDataType::GuildMember;
  news.changeAccountID = visit.player->Id();
  // The visitor is left out, as he learns the outcome from his own answer. Tell reaches only
  // members who are connected.
  for (auto* member : visit.hub.players.MembersOf(guildUID))
    if (member != visit.player) visit.hub.Tell(member->Id(), news);
}

List<Ref<RecomGuildInfo>> Describe(const std::vector<Ref<GuildInfo>>& guilds) {
  auto all = List<Ref<RecomGuildInfo>>::Empty();
  for (auto& guild : guilds) {
    all.push_back(New<RecomGuildInfo>());
    CopySame(*guild, *all[all.size() - 1]);
  }
  return all;
}

Errors Found(Visit& visit, const PCreateGuildReq& ask, PCreateGuildAck& say) {
  if (visit.player->guild) return Errors::E_CreateGuild_GuildMember;
  auto guilds = visit.hub.players.Guilds();
  // Names are compared exactly, so two that differ only in case count as different.
  for (auto& other : guilds)
    if (other->guildName == ask.guildName) return Errors::E_CreateGuild_SameGuildName;
  auto guild = New<GuildInfo>();
  Fresh(*guild, visit.player->Id());
  CopySame(ask, *guild);
  // Set after the request's fields are copied, so that the request can't choose them. The guild
  // takes its founder's account ID as its own: account 7 founds guild 7. Leave keeps a master in
  // while others remain, so he can't found a second guild under that number beside them.
  guild->guildUID = guild->masterUID = visit.player->Id();
  guild->createGuild = Clock::Utc();
  // Must come before Card, which reads the membership made here.
  Enter(visit, guild, GuildMemberType::Master);
  say.guild = guild;
  say.master = Card(*visit.player);
  return Errors::S_OK;
}

Errors Recommend(Visit& visit, const PGetRecommendedGuildReq&, PGetRecommendedGuildAck& say) {
  say.guilds = Describe(visit.hub.players.Guilds());
  return Errors::S_OK;
}
Errors Search(Visit& visit, const PFindGuildInfoReq& ask, PFindGuildInfoAck& say) {
  auto guilds = visit.hub.players.Guilds();
  // Keeps guilds whose name contains the text anywhere, with case counting: "ron" finds "Iron" but
  // not "Ronin". An empty text finds every guild.
  std::erase_if(guilds, [&](auto& guild) { return std::string_view(guild->guildName).find(std::string_view(ask.strGuildName)) == std::string_view::npos; });
  say.guildInfo = Describe(guilds);
  return Errors::S_OK;
}

Errors Join(Visit& visit, const PJoinGuildReq& ask, PJoinGuildAck& say) {
  if (visit.player->guild) return Errors::E_JoinGuild_GuildMember;
  auto members = visit.hub.players.MembersOf(ask.guildUID);
  // A guild is found only through its members, so one without any doesn't exist here.
  if (members.empty()) return Errors::E_JoinGuild_SelectGuildInfo;
  // Any member will do, since all of them refer to the same record.
  auto guild = members[0]->guild->guildInfo;
  if (guild->joinType != Defines::GuildJoinType::freeJoin) return Errors::E_JoinGuild_FreeJoin;
  Enter(visit, guild, GuildMemberType::memeber);
  TellOthers(visit, ask.guildUID);
  say.guildInfo = guild;
  say.guildMembers = Members(visit.hub.players, ask.guildUID);
  return Errors::S_OK;
}

Errors Look(Visit& visit, const PGetGuildInfoReq& ask, PGetGuildInfoAck& say) {
  auto members = visit.hub.players.MembersOf(ask.guildUID);
  if (members.empty()) return Errors::E_GetMyGuildInfo_SelectGuildInfo;
  say.guildInfo = members[0]->guild->guildInfo;
  say.members = Members(visit.hub.players, ask.guildUID);
  return Errors::S_OK;
}
Errors LookAtOwn(Visit& visit, const PGetMyGuildInfoReq&, PGetMyGuildInfoAck& say) {
  // Having no guild is no error here: the answer goes out without guild or members.
  if (!visit.player->guild) return Errors::S_OK;
  say.guildInfo = visit.player->guild->guildInfo;
  say.guildMemberInfo = visit.player->guild->guildMemberInfo;
  say.members = Members(visit.hub.players, say.guildInfo->guildUID);
  return Errors::S_OK;
}

Errors Leave(Visit& visit, const PWithdrawalGuildMemberReq&, PWithdrawalGuildMemberAck&) {
  if (!visit.player->guild) return Errors::E_WithdrawalGuildMember_NotGuildMemeber;
  // Kept aside because the membership it is read from is dropped before the others are told.
  auto guildUID = visit.player->guild->guildInfo->guildUID;
  bool master = visit.player->guild->guildMemberInfo->memberType == GuildMemberType::Master;
  // A master may go only as the last member. With 2 members he is refused; with 1 he leaves, and
  // Join and Look then find nobody under that ID.
  if (master && visit.hub.players.MembersOf(guildUID).size() > 1) return Errors::E_WithdrawalGuildMember_GuildMaster;
  visit.player->guild = nullptr;
  TellOthers(visit, guildUID);
  return Errors::S_OK;
}

}  // namespace

// The handlers differ in their request and answer types; Own brings them into one form that fits a
// single list.
Answers GuildAnswers() {
  return {Own(Found), Own(Recommend), Own(Search), Own(Join), Own(Look), Own(LookAtOwn), Own(Leave)};
}

}  // namespace sample
