// What a guild does day by day: its board and letters, its mark and rules, donations and missions.
#include "../answer.hpp"
#include "../guilds.hpp"
#include "../mail.hpp"
#include "engine/utf16.hpp"
#include "model/rules/texts.hpp"
#include "state/guild/guild_levels.hpp"
#include "state/guild/guild_missions.hpp"

namespace sample {

// Keeps a guild's daily life on records that the handlers share: board posts in the world's list,
// running counts on the guild, claims and donations on the member. Days are opened lazily:
// GuildToday opens the guild's day and BeginGuildDay the member's, so a handler that reads daily
// counts has to call them first. Donations and attendance raise the mission counts through
// HelpGuild, and Claim turns those counts into rewards step by step. Changes to notice, info and
// mark, as well as messages and attendance, go through WriteOnBoard, and BoardSince gives clients
// the posts they have not seen.
static constexpr auto counts = NUMBERED(GuildInfo, typeCnt, 9);
static constexpr auto starts = NUMBERED(GuildInfo, typeStartCnt, 9);
static constexpr auto clears = NUMBERED(GuildMemberInfo, typeClearCnt, 10);

// The board -------------------------------------------------------------------------------------

void WriteOnBoard(Visit& my, const GuildInfo& guild, GuildBoardType type, const std::string& text, const Player* by) {
  // Without by, the post is written in the name of the visiting player.
  auto& world = my.hub.players.world;
  auto& writer = *(by ? by : my.player)->data->accountInfo;
  auto post = New<GuildBoardInfo>();
  post->guildUID = guild.guildUID;
  // Numbers rise in the order of the list. BoardSince needs that, both to tell new posts from
  // known ones and to drop the oldest.
  post->boardUID = ++world.Number("lastGuildPost");
  post->AccountID = (by ? by : my.player)->Id();
  post->nickName = writer.NickName;
  post->profileUnit = writer.profileUnit;
  post->profileBorder = writer.profileBorder;
  post->boardType = type;
  post->boardMessage = text;
  post->regTime = Clock::Utc();
  world.All<GuildBoardInfo>().push_back(post);
}
List<Ref<GuildBoardInfo>> BoardSince(Visit& my, const GuildInfo& guild, std::int64_t lastPost) {
  auto posts = FindAll(my.hub.players.world.All<GuildBoardInfo>(), &GuildBoardInfo::guildUID, guild.guildUID,
                       [=](auto& post) { return post.boardUID > lastPost; });
  auto most = std::size_t(GetConstValue(ConstDefType::GuildBoardSelectCount));
  // The oldest stand in front and go first: with 30 new posts and a limit of 20, the first 10 are
  // erased. The size check keeps end minus limit from pointing before the beginning.
  if (posts.size() > most) posts.Make().erase(posts.Make().begin(), posts.Make().end() - std::ptrdiff_t(most));
  return posts;
}

// Days ------------------------------------------------------------------------------------------

// The guild's own day begins with the first thing that any member does.
static GuildInfo& GuildToday(const Visit& my) {
  auto& guild = *my.player->guild->guildInfo;
  // The exchange stamps the day while it compares, so the reset below runs once a day.
  if (std::exchange(guild.updateDaySeason, my.Today()) == my.Today()) return guild;
  guild.totalDonationCount = guild.totalAttendanceCount = 0;
  // The running counts are not reset, their value at daybreak is noted instead. A count of 12 that
  // has grown to 15 means 3 since the day began.
  for (int mission = 1; mission <= counts.size(); ++mission) *starts.Find(guild, mission) = counts.Get(guild, mission);
  return guild;
}
void HelpGuild(Visit& my, GuildMissionClearType mission, int by) {
  // GuildToday has to run before the addition, or the first help of a day would be swallowed by
  // the morning's note. A player without a guild changes nothing.
  if (my.player->guild) *counts.Find(GuildToday(my), int(mission)) += by;
}
void BeginGuildDay(Visit& my) {
  // The guild's day is opened before the member's, as it sets the attendance total to zero. Opened
  // later, by HelpGuild, it would wipe the attendance just counted below.
  auto& guild = GuildToday(my);
  auto& member = *my.player->guild->guildMemberInfo;
  if (std::exchange(member.updateDaySeason, my.Today()) == my.Today()) return;
  member.donationCount = 0;
  for (auto count : clears) member.*count = 0;
  ++guild.totalAttendanceCount;
  HelpGuild(my, GuildMissionClearType::GuildAttendance);
  WriteOnBoard(my, guild, GuildBoardType::Attendence, my->accountInfo->NickName);
}
void RewardAttendance(Visit& my) {
  auto row = Tables().GuildDonationInfo.Find(&GuildDonationInfoScript::donationType, GuildDonationType::Attendance);
  // Without a row the day is not marked as rewarded. The mark lies with the player and not with
  // the member record, so a change of guild brings no second reward on the same day. The caller
  // must make sure that there is a guild.
  if (!row || std::exchange(my.Number("guildRewardedOn"), my.Today()) == my.Today()) return;
  my.player->guild->guildInfo->guildExp += row->rewardGuildExp;
  my.Gain(row->rewardType, row->rewardCount);
}

namespace {

ANSWER(GetGuildBoardList) {
  say.boards = BoardSince(my, *OwnGuild(my, E_GetGuildBoardList_NotGuildMember).guildInfo, ask.lastBoardUID);
}

// A letter of the guild is one text: what is said, a mark (text 621 of the service), and who wrote it.
void SendToAll(Visit& my, const GuildInfo& guild, const std::string& text) {
  auto letter = text + " ✎ " + my->accountInfo->NickName.str();
  for (auto* member : my.hub.players.MembersOf(guild.guildUID))
    Send(my, *member, {.title = "", .text = letter, .type = UserPostType::GuildMessage});
}
ANSWER(AddGuildBoard) {
  bool letter = ask.boardType == GuildBoardType::GuildPostMessage;
  Need(letter || ask.boardType == GuildBoardType::Message, E_AddGuildBoard_NotBoardType);
  auto& guild = *OwnGuild(my, E_AddGuildBoard_NotGuildMember).guildInfo;
  // Called only for its check: messages are open to members, letters to managers.
  if (letter) OwnGuildAsManager(my, E_AddGuildBoard_NotManager);
  // Counted in UTF-16 units and not in bytes: a Korean syllable is one unit but three bytes of
  // UTF-8.
  Need(engine::Utf16Length(ask.strBoard) <= std::size_t(GetConstValue(letter ? ConstDefType::GuildPostMessasgeStringMax
                                                                             : ConstDefType::GuildBoardStringMax)),
       E_AddGuildBoard_MessageMax);
  if (letter) {
    // One time for the whole guild, so its managers share the wait. It is set only after the
    // check, and a refused letter does not prolong it. With a last letter at 1000 and a wait of
    // 60, 1059 is refused and 1060 passes.
    auto& last = my.hub.players.world.Number(fmt::format("guildLetter{}", guild.guildUID));
    auto now = Clock::Utc().Unix();
    Need(last + GetConstValue(ConstDefType::GuildPostMessageCheckTime) <= now, E_AddGuildBoard_MessagesFrequent);
    last = now;
    SendToAll(my, guild, ask.strBoard);
  }
  WriteOnBoard(my, guild, ask.boardType, ask.strBoard);
  say.boards = BoardSince(my, guild, ask.lastBoardUID);
  // The newest post moves to the front and the others keep their order: 5, 6, 7 becomes 7, 5, 6.
  // An empty list has no last post to move.
  if (letter && !say.boards.empty())
    std::ranges::rotate(say.boards.Make(),
                        say.boards.Make().end() - 1);  // whether it was sent is told by the first one
}

// Rules and mark --------------------------------------------------------------------------------

ANSWER(ChangeGuildNotice) {
  auto guild = OwnGuildAsManager(my, E_ChangeGuildNotice_NotManager).guildInfo;
  Need(Extension::CountDbString(ask.guildNotice) <= GetConstValue(ConstDefType::GuildNoticeLenthMax),
       E_ChangeGuildNotice_NoticeLenthMax);
  guild->guildNotice = ask.guildNotice;
  WriteOnBoard(my, *guild, GuildBoardType::ChangeGuildNoticeInfo, "");
  say.changeGuildInfo = guild;
}
ANSWER(ChangeGuildInfo) {
  auto guild = OwnGuildAsMaster(my, E_ChangeGuildInfo_NotMaster).guildInfo;
  Need(engine::Utf16Length(ask.guildIntro) <= std::size_t(GetConstValue(ConstDefType::GuildIntroLenthMax)),
       E_ChangeGuildInfo_IntroLenthMax);
  CopySame(ask, *guild);
  WriteOnBoard(my, *guild, GuildBoardType::ChangeGuildInfo, "");
  say.changeGuildInfo = guild;
}
ANSWER(ChangeGuildEmblem) {
  auto guild = OwnGuildAsMaster(my, E_ChangeGuildEmblem_NotMaster).guildInfo;
  // Paid before the mark is touched, so that a master without enough gold keeps the old one.
  my.Pay(Gold, GetConstValue(ConstDefType::ChangeGuildEmblemGold), E_ChangeGuildEmblem_NoneCost);
  CopySame(ask, *guild);
  WriteOnBoard(my, *guild, GuildBoardType::ChangeGuildEmblemInfo, "");
  say.changeGuildInfo = guild;
}

// Donations and missions ------------------------------------------------------------------------

template <class Reply>
void Tell(Visit& my, Reply& say) {
  say.guildInfo = my.player->guild->guildInfo;
  say.guildMemberInfo = CardOf(my.hub, *my.player);
}

ANSWER(GuildDonation) {
  auto& own = OwnGuild(my);
  auto row = Tables().GuildDonationInfo.Find(&GuildDonationInfoScript::donationType, ask.durationType);
  Need(row && ask.durationType != GuildDonationType::Attendance,
       E_GuildDonation_DonationType);  // that one comes by itself
  // The day must begin before the limits are read, or yesterday's full counts would refuse today's
  // first donation.
  BeginGuildDay(my);
  auto& guild = *own.guildInfo;
  auto& member = *own.guildMemberInfo;
  Need(member.donationCount < GetConstValue(ConstDefType::GuildDonationCountMax),
       E_GuildDonation_GuildMemberDonationCountMax);
  // The guild's limit for a day is the number of members its level allows. With 30, the
  // thirty-first donation is refused, whoever makes it.
  Need(guild.totalDonationCount < DataManager::GetGuildLevelInfo(guild.guildExp)->guildMemberMax,
       E_GuildDonation_GuildDonationCountMax);
  my.Pay(row->costType, row->costVal, E_GuildDonation_Cost);
  my.Gain(row->rewardType, row->rewardCount);
  ++member.donationCount;
  ++guild.totalDonationCount;
  member.guildExp += row->rewardGuildExp;
  guild.guildExp += row->rewardGuildExp;
  HelpGuild(my, GuildMissionClearType::GuildDonation);
  my.Count(CollectionType::UnitCollection, 7);
  my.Count(CollectionType::MissionCustomCollection1, 4, row->rewardGuildExp);
  Tell(my, say);
}

// The next step of a mission, if the guild has come so far.
bool Claim(Visit& my, const GuildMissionScript& mission) {
  auto& member = *my.player->guild->guildMemberInfo;
  auto state = StateOf(mission, *my.player->guild->guildInfo, member);
  if (!state.Claimable()) return false;
  my.Gain(mission.rewardType, DataManagerExtension::GetRewardCount(mission, state.step));
  // This moves the next StateOf one step on, which is what ends the loop of GuildMissionRewardAll.
  // The reward above was measured by the step before.
  ++*clears.Find(member, int(mission.guildMissionType));
  my.Count(CollectionType::MissionClearCollection, 3);
  return true;
}
ANSWER(GuildMissionReward) {
  OwnGuild(my);
  BeginGuildDay(my);
  auto mission = Need(Tables().GuildMission.Find(&GuildMissionScript::guildMissionType, ask.guildMissionType),
                      E_GuildMissionReward_GetGuildMissionInfo);
  Need(Claim(my, *mission), E_GuildMissionReward_GetGuildMissionCount);
  Tell(my, say);
}
ANSWER(GuildMissionRewardAll) {
  OwnGuild(my);
  BeginGuildDay(my);
  // One mission may have several steps due, so it is claimed until Claim refuses.
  // GuildMissionClear is left out and has to be claimed by itself. With nothing due the answer is
  // still a success.
  for (auto& mission : Tables().GuildMission)
    if (mission->guildMissionType != GuildMissionClearType::GuildMissionClear)
      while (Claim(my, *mission)) {
      }
  Tell(my, say);
}

}  // namespace
}  // namespace sample
