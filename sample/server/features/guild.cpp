// Guilds: players found them, find them, come and go.
#include "../guilds.hpp"
#include "../mail.hpp"

#include <boost/algorithm/string/predicate.hpp>

#include "../answer.hpp"
#include "../residents.hpp"
#include "account_stats.hpp"
#include "engine/utf16.hpp"
#include "model/rules/texts.hpp"
#include "model/text_forms.hpp"
#include "state/guild/guild_levels.hpp"
#include "state/units/account_stats.hpp"

namespace sample {

// Puts together what others see of a member. The player must be in a guild, as his membership is
// read without a check: callers use it after Enter, and not after Leave. The online state is asked
// of the hub each time, so a card is only true for the moment it is made.
Member CardOf(const GameHub& hub, const Player& player) {
  auto member = New<GuildMemberAccountInfo>();
  auto& progress = *player.data->gameProgressInfo;
  CopySame(*player.Card()[0], *member);
  CopySame(*player.guild->guildMemberInfo, *member);
  member->Channel = player.data->accountInfo->Channel;
  member->ChannelGroup = player.data->accountInfo->ChannelGroup;
  member->TotalBattlePoint = progress.TotalBattlePoint;
  member->PvPPartyBattlePoint = progress.PvPPartyBattlePoint;
  member->playType = hub.IsHere(player.Id()) ? UserPlayType::Connect : UserPlayType::Disconnect;
  return member;
}

// Who joined at exactly that time doesn't count as a member before it, and neither does a player
// without a guild.
bool WasMember(const Player& player, DateTime then) {
  return player.guild && player.guild->guildMemberInfo->joinTime < then;
}
// The reference leads into the player's membership and ends with it: Leave drops that membership,
// so whatever is needed afterwards has to be copied first.
GuildLoginData& OwnGuild(Visit& my, Errors otherwise) { return *Need(my.player->guild, otherwise); }
// Relies on the order of GuildMemberType, where the master has to stand above subMaster to pass as
// well. The error given applies only to a rank that is too low; a player without any guild gets
// the default error of OwnGuild.
GuildLoginData& OwnGuildAsManager(Visit& my, Errors otherwise) {
  auto& own = OwnGuild(my);
  Need(own.guildMemberInfo->memberType >= GuildMemberType::subMaster, otherwise);
  return own;
}
// Asks for exactly the master, so deputies are refused here. As with managers, a missing guild is
// answered with the default error of OwnGuild.
GuildLoginData& OwnGuildAsMaster(Visit& my, Errors otherwise) {
  auto& own = OwnGuild(my);
  Need(own.guildMemberInfo->memberType == GuildMemberType::Master, otherwise);
  return own;
}

namespace {

// What the guild's level gives to each member, whoever raised it; nothing without a guild.
AT(AfterAnswer) {
  auto stats = List<Ref<AccountStatData>>::Empty();
  // Without a guild the list stays empty, but it is set all the same, so that a player who has
  // left doesn't keep the stats of his former guild.
  if (my.player->guild) AccountStats::GetGuildLevelAccountStats(my.player->guild->guildInfo->guildExp, stats);
  SetAccountStats(my, AccountStatType::GuildLevel, stats);
}

List<Member> Members(const Visit& my, std::int64_t guildUID) {
  auto cards = List<Member>::Empty();
  for (auto* member : my.hub.players.MembersOf(guildUID)) cards.push_back(CardOf(my.hub, *member));
  return cards;
}
// The limit follows from the guild's experience and isn't stored, so it grows as soon as guildExp
// reaches the next level. With a limit of 20, the twentieth member is still let in and the next
// one isn't.
bool IsFull(const Visit& my, const GuildInfo& guild) {
  return int(my.hub.players.MembersOf(guild.guildUID).size()) >=
         DataManager::GetGuildLevelInfo(guild.guildExp)->guildMemberMax;
}
bool IsStrongEnough(const Visit& my, const GuildInfo& guild) {
  return my->gameProgressInfo->TotalBattlePoint >= guild.joinLock;
}
// Gives an empty reference when no guild has this number. An application or a request may name
// such a guild, so callers check the result.
Ref<GuildInfo> GuildOf(const Visit& my, std::int64_t guildUID) {
  for (auto& guild : my.hub.players.Guilds())
    if (guild->guildUID == guildUID) return guild;
  return {};
}

// Applications belong to the world: the guild and the player look at the same ones.
List<Ref<ApplyGuildInfo>>& Applications(const Visit& my) { return my.hub.players.world.All<ApplyGuildInfo>(); }
// Drops the player's applications to every guild, not just to the one he enters.
void RemoveApplications(const Visit& my, std::int64_t accountID) {
  RemoveAll(Applications(my), [=](auto& one) { return one.AccountID == accountID; });
}

// What he has had of one guild today counts in the next: who is sent to and fro isn't rewarded again.
void Leave(Player& who) {
  *who.beside.One<GuildMemberInfo>() = *who.guild->guildMemberInfo;
  // The copy above must be made before this, since the membership is gone afterwards.
  who.guild = nullptr;
}
// Who comes fights along at once, but has no part in what the last season brought.
void Enter(Visit& my, Player& who, const Ref<GuildInfo>& guild, GuildMemberType as) {
  // The new membership starts from the copy that Leave put aside. Then everything that belongs to
  // the particular guild is overwritten: contribution, guild, rank and time of joining. Fields not
  // named here carry over.
  auto& membership = *(who.guild = New<GuildLoginData>());
  membership.guildInfo = guild;
  auto& member = *(membership.guildMemberInfo = New<GuildMemberInfo>(*who.beside.One<GuildMemberInfo>()));
  member.guildExp = 0;
  member.AccountID = who.Id();
  member.guildUID = guild->guildUID;
  member.memberType = as;
  member.joinTime = Clock::Utc();
  member.joinGuildDaySeason = my.Today();
  bool founds = as == GuildMemberType::Master;
  // The number of the season before is stored. Joining in season 7 gives 6: StartGuildDungeon lets
  // him fight because 6 is less than 7, while the ranking reward for season 6 needs a number below
  // 6 and is refused. A founder gets 0, which is below any season counted from 1.
  member.joinGuildDungeonSeason = founds ? 0 : my.Season(SeasonType::GuildDungeon)->seasonCount - 1;
  member.joinGuildDataWorldSeason = founds ? 0 : my.Season(SeasonType::DataWorld)->seasonCount - 1;
  // Done for everyone who gets in, by whatever way, so no guild can later approve an application
  // of somebody who already has a guild.
  RemoveApplications(my, who.Id());
}
// Compares with the day that WithdrawalGuildMember notes. Being sent away leaves no such mark, so
// it doesn't keep a player from joining another guild on the same day.
bool LeftOneToday(const Visit& my, Player& who) { return who.beside.Number("leftGuildOn") == my.Today(); }

// Goes to everyone in the guild except the visitor, who learns of the change from his own answer.
void TellOthers(Visit& my, std::int64_t guildUID) {
  PUserChangeDataNot news;
  news.changeType = Defines::UserChangeDataType::GuildMember;
  news.changeAccountID = my.Id();
  for (auto* member : my.hub.players.MembersOf(guildUID))
    if (member != my.player) my.hub.Tell(member->Id(), news);
}

// Shared by players and residents. Name, intro, logo and conditions of joining come from the
// request by their field names; what the server decides is set after that copy, so nothing in the
// request can take its place.
Ref<GuildInfo> Found(Visit& my, Player& founder, const Record& as) {
  auto guild = New<GuildInfo>();
  Fresh(*guild, founder.Id());
  CopySame(as, *guild);
  // The counter is raised before it is used and belongs to the world, so each guild gets a number
  // that none had before.
  guild->guildUID = ++my.hub.players.world.Number("lastGuild");
  guild->masterUID = founder.Id();
  guild->Channel = founder.data->accountInfo->Channel;
  guild->ChannelGroup = founder.data->accountInfo->ChannelGroup;
  guild->createGuild = Clock::Utc();
  guild->updateDaySeason = my.Today();
  Enter(my, founder, guild, GuildMemberType::Master);
  WriteOnBoard(my, *guild, GuildBoardType::CreateGuild, founder.data->accountInfo->NickName, &founder);
  return guild;
}

}  // namespace

// Spreads the residents over two guilds. A single resident with a guild is enough to show that
// this has been done, so calling it again changes nothing.
void FoundGuildsOfResidents(Visit& my) {
  auto people = Residents(my);
  if (std::ranges::any_of(people, [](auto* one) { return bool(one->guild); })) return;
  struct Plan {
    const char *name, *intro;
    GuildJoinType joinType;
    std::int64_t joinLock;
    int logo, back, color, backColor;
    std::int64_t guildExp;
  };
  constexpr Plan plans[] = {{"HarbourWatch", "We keep the lights burning. Everybody is welcome.",
                             GuildJoinType::freeJoin, 0, 12, 1, 2, 1, 4200},
                            {"StoneCircle", "We meet at the old stones. Tell us why you want to come.",
                             GuildJoinType::Admission, 2000, 7, 3, 4, 3, 1500}};
  for (std::size_t i = 0; i < people.size(); ++i) {
    auto& plan = plans[i % 2];
    // The first two found the guilds, and the others join by turns: number 2 goes to the guild of
    // number 0, number 3 to that of number 1, and both become deputies. From number 4 on they are
    // plain members. This needs the founders to come first in the list.
    if (i >= 2) {
      Enter(my, *people[i], people[i % 2]->guild->guildInfo,
            i < 4 ? GuildMemberType::subMaster : GuildMemberType::memeber);
      continue;
    }
    PCreateGuildReq about;
    about.guildName = plan.name, about.guildIntro = plan.intro;
    about.joinType = plan.joinType, about.joinLock = plan.joinLock;
    about.logo = plan.logo, about.back = plan.back, about.color = plan.color, about.backColor = plan.backColor;
    // The experience is set last, because it isn't part of a request to found a guild.
    Found(my, *people[i], about)->guildExp = plan.guildExp;
  }
}

namespace {

// They have read by now who would like to come.
void AskResidents(Visit& my) {
  // Runs at sign-in and again whenever the player looks at his guild, so somebody who has a guild
  // by now must be left alone.
  if (my.player->guild) return;
  for (auto& application : FindAll(Applications(my), &ApplyGuildInfo::AccountID, my.Id())) {
    auto guild = GuildOf(my, application->guildUID);
    auto* master = guild ? my.hub.players.Find(guild->masterUID) : nullptr;
    // Residents answer only for guilds whose master is one of them; where a player is master, the
    // application waits for him. A full guild is passed over too, and the application stays for
    // another time.
    if (!master || !LivesHere(*master) || IsFull(my, *guild)) continue;
    Enter(my, *my.player, guild, GuildMemberType::memeber);
    // The first application that fits decides. The loop has to end here, because the player now
    // has a guild and Enter has removed his other applications.
    return WriteOnBoard(my, *guild, GuildBoardType::Join, my->accountInfo->NickName, master);
  }
}
AT(SignIn) { AskResidents(my); }

// Finding and joining one -----------------------------------------------------------------------

List<Ref<RecomGuildInfo>> Describe(const Visit& my, std::string_view named = {}) {
  auto all = List<Ref<RecomGuildInfo>>::Empty();
  for (auto& guild : my.hub.players.Guilds()) {
    // The search ignores case and finds a part of the name: "stone" finds "StoneCircle". An empty
    // text is part of every name, so without one all guilds are listed.
    if (!boost::icontains(guild->guildName.str(), named)) continue;
    auto shown = New<RecomGuildInfo>();
    CopySame(*guild, *shown);
    shown->memberCount = int(my.hub.players.MembersOf(guild->guildUID).size());
    shown->masterInfo = my.hub.players.Find(guild->masterUID)->data->accountInfo;
    all.push_back(shown);
  }
  return all;
}
ANSWER(GetRecommendedGuild) {
  FoundGuildsOfResidents(my);
  say.guilds = Describe(my);
  auto most = std::size_t(GetConstValue(ConstDefType::RecomGuildCount));
  // Only shortens. Resizing a shorter list would fill it up with empty entries.
  if (say.guilds.size() > most) say.guilds.Make().resize(most);
}
ANSWER(FindGuildInfo) {
  Need(!ask.strGuildName.empty(), E_FindGuildInfo_GuildNameMin);
  say.guildInfo = Describe(my, ask.strGuildName);
}
ANSWER(GetGuildInfo) {
  say.guildInfo = Need(GuildOf(my, ask.guildUID), E_GetGuildInfo_SelectGuildInfo);
  say.members = Members(my, ask.guildUID);
}

// Everything that can be refused is checked before the gold is taken, so a name that is too short
// or already in use costs nothing.
ANSWER(CreateGuild) {
  Need(!my.player->guild, E_CreateGuild_GuildMember);
  Need(!LeftOneToday(my, *my.player), E_CreateGuild_WithdrawDaySeason);
  Need(engine::Utf16Length(ask.guildName) >= std::size_t(GetConstValue(ConstDefType::GuildNameLenthMin)),
       E_CreateGuild_GuildNameMin);
  // The longest name is measured as the database counts it, the shortest in UTF-16 units, so the
  // two limits don't use the same measure.
  Need(Extension::CountDbString(ask.guildName) <= GetConstValue(ConstDefType::GuildNameLenthMax),
       E_CreateGuild_GuildNameMax);
  Need(engine::Utf16Length(ask.guildIntro) <= std::size_t(GetConstValue(ConstDefType::GuildIntroLenthMax)),
       E_CreateGuild_GuildIntroMax);
  for (auto& other : my.hub.players.Guilds()) Need(other->guildName != ask.guildName, E_CreateGuild_SameGuildName);
  my.Pay(Gold, GetConstValue(ConstDefType::GuildCreateGold), E_CreateGuild_Cost);
  say.guild = Found(my, *my.player, ask);
  // Only possible after Found, as the card reads the new membership.
  say.master = CardOf(my.hub, *my.player);
}

ANSWER(JoinGuild) {
  Need(!my.player->guild, E_JoinGuild_GuildMember);
  Need(!LeftOneToday(my, *my.player), E_JoinGuild_WithdrawDaySeason);
  auto guild = Need(GuildOf(my, ask.guildUID), E_JoinGuild_SelectGuildInfo);
  // Guilds that want to decide for themselves are refused here and are reached by ApplyGuild,
  // which in turn refuses the ones open to all.
  Need(guild->joinType == GuildJoinType::freeJoin, E_JoinGuild_FreeJoin);
  Need(!IsFull(my, *guild), E_JoinGuild_GuildMemberMax);
  Need(IsStrongEnough(my, *guild), E_JoinGuild_SelectGuildMemberInfo);
  Enter(my, *my.player, guild, GuildMemberType::memeber);
  WriteOnBoard(my, *guild, GuildBoardType::FreeJoin, my->accountInfo->NickName);
  TellOthers(my, ask.guildUID);
  say.guildInfo = guild;
  // The list is made after Enter, so the newcomer finds himself in it.
  say.guildMembers = Members(my, ask.guildUID);
}
ANSWER(ApplyGuild) {
  Need(!my.player->guild, E_ApplyGuild_GuildMember);
  Need(!LeftOneToday(my, *my.player), E_ApplyGuild_WithdrawDaySeason);
  auto guild = Need(GuildOf(my, ask.guildUID), E_ApplyGuild_SelectGuildInfo);
  Need(guild->joinType == GuildJoinType::Admission, E_ApplyGuild_FreeJoin);
  Need(IsStrongEnough(my, *guild), E_ApplyGuild_SelectGuildMemberInfo);
  // The same guild can't be asked twice, but several guilds may be asked at once; Enter clears the
  // rest when one of them takes him.
  Need(!Has(Applications(my), &ApplyGuildInfo::guildUID, ask.guildUID, &ApplyGuildInfo::AccountID, my.Id()),
       E_ApplyGuild_Apply);
  auto application = New<ApplyGuildInfo>();
  application->guildUID = ask.guildUID;
  application->AccountID = my.Id();
  application->applyTime = Clock::Utc();
  Applications(my).push_back(application);
  say.applyInfo = application;
}
ANSWER(GetApplyGuilds) { say.applyInfos = FindAll(Applications(my), &ApplyGuildInfo::AccountID, my.Id()); }

// The player's own ------------------------------------------------------------------------------

ANSWER(GetMyGuildInfo) {
  // Comes before the check below, so that a player whom residents have just accepted already sees
  // his guild in this answer.
  AskResidents(my);
  if (!my.player->guild) return;                 // he may have been sent away meanwhile
  BeginGuildDay(my);
  RewardAttendance(my);
  say.guildInfo = my.player->guild->guildInfo;
  say.guildMemberInfo = my.player->guild->guildMemberInfo;
  say.members = Members(my, say.guildInfo->guildUID);
  say.boards = BoardSince(my, *say.guildInfo, 0);
}

ANSWER(WithdrawalGuildMember) {
  auto& own = OwnGuild(my, E_WithdrawalGuildMember_NotGuildMemeber);
  // Holds on to the guild, since the membership it is read from disappears with Leave, and the
  // board and the others still have to be told.
  auto guild = own.guildInfo;
  // A master has to hand over his rank with AppointmentGuildMaster first, unless he is the last
  // one left.
  Need(own.guildMemberInfo->memberType != GuildMemberType::Master ||
           my.hub.players.MembersOf(guild->guildUID).size() == 1,
       E_WithdrawalGuildMember_GuildMaster);
  Leave(*my.player);
  my.Number("leftGuildOn") = say.guildMemberInfo->withdrawDaySeason = my.Today();
  WriteOnBoard(my, *guild, GuildBoardType::Withdrawal, my->accountInfo->NickName);
  TellOthers(my, guild->guildUID);
}

// Members ---------------------------------------------------------------------------------------

// Somebody else of the visitor's guild
Player& Fellow(Visit& my, std::int64_t accountID, Errors otherwise) {
  auto* player = my.hub.players.Find(accountID);
  Need(player && player != my.player && player->guild &&
           player->guild->guildInfo->guildUID == my.player->guild->guildInfo->guildUID,
       otherwise);
  return *player;
}
const Text& NameOf(const Player& player) { return player.data->accountInfo->NickName; }

ANSWER(GetApplyGuildMember) {
  auto& own = OwnGuildAsManager(my, E_GetApplyGuildMember_NotManager);
  // An applicant whom the hub can no longer find is left out of the answer.
  for (auto& application : FindAll(Applications(my), &ApplyGuildInfo::guildUID, own.guildInfo->guildUID))
    if (auto* player = my.hub.players.Find(application->AccountID)) {
      auto applicant = New<ApplyGuildAccountInfo>();
      CopySame(*player->Card()[0], *applicant);
      CopySame(*application, *applicant);
      applicant->TotalBattlePoint = player->data->gameProgressInfo->TotalBattlePoint;
      applicant->playType = my.hub.IsHere(player->Id()) ? UserPlayType::Connect : UserPlayType::Disconnect;
      say.applyInfos.push_back(applicant);
    }
}
ANSWER(ApprovalGuildMember) {
  auto guild = OwnGuildAsManager(my, E_ApprovalGuildMember_NotManager).guildInfo;
  auto* player = my.hub.players.Find(ask.accountID);
  // Only somebody who has applied to this very guild can be taken in, so a manager can't pull in
  // players by their number.
  Need(player && Has(Applications(my), &ApplyGuildInfo::guildUID, guild->guildUID, &ApplyGuildInfo::AccountID,
                     ask.accountID),
       E_ApprovalGuildMember_SelectGuildMemberInfo);
  Need(!player->guild, E_ApprovalGuildMember_GuildMember);
  Need(!IsFull(my, *guild), E_ApprovalGuildMember_GuildMemberMax);
  Enter(my, *player, guild, GuildMemberType::memeber);
  WriteOnBoard(my, *guild, GuildBoardType::Join, NameOf(*player));
  // The exchange gives back the old value: 0 the first time, so the gift is sent, and 1 ever
  // after. The mark belongs to the player and not to the guild, so another guild's welcome doesn't
  // pay again.
  if (!std::exchange(player->beside.Number("guildWelcomed"), 1))  // only once: who comes and goes would get rich
    Send(my, *player,
         {Said(*player, {"Welcome to the guild", "Bienvenue dans la guilde", "길드 가입을 환영합니다"}),
          fmt::format("{}: {}", PlainText(guild->guildName),
                      Said(*player, {"you are one of us now.", "vous êtes des nôtres.", "이제 우리와 함께입니다."})),
          {ItemOf(Gold, 1000)}});
  say.guildmember = CardOf(my.hub, *player);
}
ANSWER(RefusalGuildMember) {
  auto guildUID = OwnGuildAsManager(my, E_RefusalGuildMember_NotManager).guildInfo->guildUID;
  // Both conditions are needed: what he has sent to other guilds stays, and so do the other
  // applicants of this one.
  RemoveAll(Applications(my), [&](auto& one) { return one.AccountID == ask.accountID && one.guildUID == guildUID; });
}
ANSWER(ExpulsionGuildMember) {
  auto& own = OwnGuildAsMaster(my, E_ExpulsionGuildMember_NotMaster);
  auto& player = Fellow(my, ask.accountID, E_ExpulsionGuildMember_NotSameGuild);
  Leave(player);
  WriteOnBoard(my, *own.guildInfo, GuildBoardType::Expulsion, NameOf(player));
  Send(my, player,
       {Said(player, {"Your guild has sent you away", "Votre guilde vous a renvoyé", "길드에서 내보내졌습니다"}),
        fmt::format("{}: {}", PlainText(own.guildInfo->guildName),
                    Said(player, {"you are no longer one of us.", "vous n'êtes plus des nôtres.",
                                  "이제 길드원이 아닙니다."}))});
}

ANSWER(ChangeGuildMember) {
  auto guild = OwnGuildAsMaster(my, E_ChangeGuildMember_NotMaster).guildInfo;
  auto& player = Fellow(my, ask.accountID, E_ChangeGuildMember_NotSameGuild);
  bool deputy = ask.memberType == GuildMemberType::subMaster;
  // Nobody becomes master this way; that rank has to move from one to the other, which
  // AppointmentGuildMaster does.
  Need(deputy || ask.memberType == GuildMemberType::memeber, E_ChangeGuildMember_NotChangeType);
  auto deputies = std::ranges::count_if(my.hub.players.MembersOf(guild->guildUID), [](auto* one) {
    return one->guild->guildMemberInfo->memberType == GuildMemberType::subMaster;
  });
  // The limit matters only when somebody is made deputy. With 2 allowed and 2 in office a third is
  // refused, while going back to plain member is possible at any time.
  Need(!deputy || deputies < GetConstValue(ConstDefType::GuildSubMasterCount), E_ChangeGuildMember_SubMasterCountMax);
  player.guild->guildMemberInfo->memberType = ask.memberType;
  WriteOnBoard(my, *guild, deputy ? GuildBoardType::ChangeSubGuildMaster : GuildBoardType::ChangeGuildMember,
               NameOf(player));
  say.guildMember = CardOf(my.hub, player);
}
ANSWER(AppointmentGuildMaster) {
  auto& own = OwnGuildAsMaster(my, E_AppointmentGuildMaster_NotMaster);
  auto& player = Fellow(my, ask.accountID, E_AppointmentGuildMaster_NotSameGuild);
  player.guild->guildMemberInfo->memberType = GuildMemberType::Master;
  own.guildMemberInfo->memberType = GuildMemberType::memeber;
  // The guild names its master as well, and this has to follow the ranks: Describe and
  // AskResidents find the master by this number and not by the members' ranks.
  own.guildInfo->masterUID = player.Id();
  WriteOnBoard(my, *own.guildInfo, GuildBoardType::Appointment, NameOf(player));
  say.changeGuildInfo = own.guildInfo;
  say.guildMaster = CardOf(my.hub, player);
  say.guildMember = CardOf(my.hub, *my.player);
}

}  // namespace
}  // namespace sample
