// Guilds: players found them, find them, come and go. The members hear of it.
#include "../answer.hpp"

namespace sample {
namespace {

using Member = Ref<GuildMemberAccountInfo>;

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

void Enter(Visit& my, const Ref<GuildInfo>& guild, GuildMemberType as) {
  auto me = my.Id();
  auto& membership = *(my.player->guild = New<GuildLoginData>());
  membership.guildInfo = guild;
  membership.guildMemberInfo = New<GuildMemberInfo>();
  membership.guildMemberInfo->AccountID = me;
  membership.guildMemberInfo->guildUID = guild->guildUID;
  membership.guildMemberInfo->memberType = as;
  membership.guildMemberInfo->joinTime = Clock::Utc();
}
void TellOthers(Visit& my, std::int64_t guildUID) {
  PUserChangeDataNot news;
  news.changeType = Defines::UserChangeDataType::GuildMember;
  news.changeAccountID = my.Id();
  for (auto* member : my.hub.players.MembersOf(guildUID))
    if (member != my.player) my.hub.Tell(member->Id(), news);
}

List<Ref<RecomGuildInfo>> Describe(const std::vector<Ref<GuildInfo>>& guilds) {
  auto all = List<Ref<RecomGuildInfo>>::Empty();
  for (auto& guild : guilds) {
    all.push_back(New<RecomGuildInfo>());
    CopySame(*guild, *all[all.size() - 1]);
  }
  return all;
}

ANSWER(CreateGuild) {
  if (my.player->guild) Refuse(E_CreateGuild_GuildMember);
  auto guilds = my.hub.players.Guilds();
  for (auto& other : guilds)
    if (other->guildName == ask.guildName) Refuse(E_CreateGuild_SameGuildName);
  auto guild = New<GuildInfo>();
  Fresh(*guild, my.Id());
  CopySame(ask, *guild);
  guild->guildUID = guild->masterUID = my.Id();
  guild->createGuild = Clock::Utc();
  Enter(my, guild, GuildMemberType::Master);
  say.guild = guild;
  say.master = Card(*my.player);
}

ANSWER(GetRecommendedGuild) {
  say.guilds = Describe(my.hub.players.Guilds());
}
ANSWER(FindGuildInfo) {
  auto guilds = my.hub.players.Guilds();
  std::erase_if(guilds, [&](auto& guild) { return std::string_view(guild->guildName).find(std::string_view(ask.strGuildName)) == std::string_view::npos; });
  say.guildInfo = Describe(guilds);
}

ANSWER(JoinGuild) {
  if (my.player->guild) Refuse(E_JoinGuild_GuildMember);
  auto members = my.hub.players.MembersOf(ask.guildUID);
  if (members.empty()) Refuse(E_JoinGuild_SelectGuildInfo);
  auto guild = members[0]->guild->guildInfo;
  if (guild->joinType != Defines::GuildJoinType::freeJoin) Refuse(E_JoinGuild_FreeJoin);
  Enter(my, guild, GuildMemberType::memeber);
  TellOthers(my, ask.guildUID);
  say.guildInfo = guild;
  say.guildMembers = Members(my.hub.players, ask.guildUID);
}

ANSWER(GetGuildInfo) {
  auto members = my.hub.players.MembersOf(ask.guildUID);
  if (members.empty()) Refuse(E_GetMyGuildInfo_SelectGuildInfo);
  say.guildInfo = members[0]->guild->guildInfo;
  say.members = Members(my.hub.players, ask.guildUID);
}
ANSWER(GetMyGuildInfo) {
  if (!my.player->guild) return;
  say.guildInfo = my.player->guild->guildInfo;
  say.guildMemberInfo = my.player->guild->guildMemberInfo;
  say.members = Members(my.hub.players, say.guildInfo->guildUID);
}

ANSWER(WithdrawalGuildMember) {
  if (!my.player->guild) Refuse(E_WithdrawalGuildMember_NotGuildMemeber);
  auto guildUID = my.player->guild->guildInfo->guildUID;
  bool master = my.player->guild->guildMemberInfo->memberType == GuildMemberType::Master;
  if (master && my.hub.players.MembersOf(guildUID).size() > 1) Refuse(E_WithdrawalGuildMember_GuildMaster);
  my.player->guild = nullptr;
  TellOthers(my, guildUID);
}

}  // namespace

}  // namespace sample
