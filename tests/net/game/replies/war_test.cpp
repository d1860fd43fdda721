/*
 * Feeds the client the server's answers about the arena, ranker wars, guilds and the data world,
 * then checks the order of the steps that follow and what is left in ZKUserInfo::my. Making a
 * Trace resets that shared player state, so whatever a test sets up by hand has to come after it.
 * Feed returns the steps taken inside the handler, Frames those of later frames, and both empty
 * the list. Where a popup carries a continuation, the test takes it from trace.arg and runs it
 * itself.
 */
#include "../../../tables/fill.hpp"
#include "../trace.hpp"
#include "model/popups/arena.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/arena/series.hpp"
#include "state/guild/guild.hpp"

using Define::EPOPUP_TYPE;
using Steps = Trace::Steps;
using ZKUserInfo::my;

// Uses the same EnumName as Trace does for its error steps, so the expected text also matches for
// a bare number such as Errors(9).
static std::string Named(Errors error) { return std::string(EnumName(error)); }

// The arena -------------------------------------------------------------------------------------

TEST(ArenaReplies, AnotherTierIsCelebratedBeforeTheResult) {
  struct Case { int from, to; bool repeats; Steps steps; };
  // The table puts the border between the tiers at 100 points: 120 to 90 and 90 to 120 cross it,
  // 90 to 95 doesn't. When play repeats, the result comes at once and a crossing is only told by a
  // push, #14054 for up and #14053 for down.
  for (auto& [from, to, repeats, steps] : std::vector<Case>{
           {120, 90, false, {"popup PopupArenaTierUp"}},
           {90, 120, false, {"popup PopupArenaTierUp"}},
           {90, 95, false, {"popup PopupArenaResult"}},
           {90, 120, true, {"popup PopupArenaResult", "popup PopupPush #14054"}},
           {120, 90, true, {"popup PopupArenaResult", "popup PopupPush #14053"}},
           {90, 95, true, {"popup PopupArenaResult"}}}) {
    Trace trace;
    // Tier 2 starts at 100 points and tier 3 at 0, so the smaller number is the higher tier.
    Fill(Tables().ArenaTierInfo, "tier arenaScore rank\n2 100 -1\n3 0 -1");
    my.arenaPlayRankData = New<ArenaPlayRankData>();
    // The score before the packet. The handler compares the new one with it, so it has to be set
    // before Feed.
    my.arenaPlayRankData->arenaScore = from;
    Chosen<LocalTempArena> = {.arenaRepeatCount = repeats};
    auto expected = steps;
    // The event closes the list in every case, after the popups.
    expected.push_back("event OnEndArenaPlayAck S_OK");
    EXPECT_EQ(trace.Feed("EndArenaPlayAck", fmt::format(R"({{"arenaPlayData": {{"arenaScore": {}}}}})", to)), expected)
        << from << " to " << to;
    // Holds only where the border is crossed without repeating; for the other popups the cast
    // gives null and the check is skipped.
    if (auto tier = dynamic_cast<PBArenaTierUp*>(trace.arg.get())) {
      EXPECT_EQ(tier->TierUp, to > from);
      // The result popup hangs on this continuation, which opens it at once, without a frame in
      // between.
      tier->subject();
      EXPECT_EQ(trace.Take(), Steps{"popup PopupArenaResult"});
      // The change keeps its sign: 90 to 120 gives 30, 120 to 90 gives -30.
      EXPECT_EQ(Ref<PBArenaResult>(trace.arg)->changeScore, to - from);
    }
  }
}

// The ranker wars -------------------------------------------------------------------------------

TEST(RankerWarReplies, AChallengeLeadsToTheBattle) {
  struct Case { const char* message; const char* scene; Errors outdated; };
  // Both kinds of war take the same path and differ only in the scene they load and in the error
  // that marks outdated opponents.
  for (auto& [message, scene, outdated] :
       {Case{"RankerWarChallengeDataAck", "scene RankerWar", Errors::E_RankerWarChallengeData_NotMatchAccountID},
        {"WorldRankerArenaChallengeDataAck", "scene WorldRankerWar",
         Errors::E_WorldRankerArenaChallengeData_NotMatchAccountID}}) {
    Trace trace;
    // Adds up both lists so that one check serves both messages, whichever list a message fills.
    auto opponents = [] {
      return my.rankWarData->rankerWarmatchUsers.size() + my.rankWarData->totalRankerWarmatchUsers.size();
    };
    auto event = "event On" + std::string(message);
    // The error is shown, but the packet that came with it still counts: its two opponents are
    // taken over.
    EXPECT_EQ(trace.Feed(message, R"({"matchUsers": [{}, {}]})", outdated),
              (Steps{"error " + Named(outdated), event + "_NotMatchAccountID " + Named(outdated)}));
    EXPECT_EQ(opponents(), 2u);
    EXPECT_EQ(trace.Feed(message, R"({"matchUsers": [], "matchAccountData": {"accountID": 8}})"),
              (Steps{event + " S_OK", "popup PopupConnectDummyDedicated"}));
    EXPECT_EQ(opponents(), 2u);                       // none came: those shown before still stand
    // Only confirming the popup starts the battle; until then no scene is loaded.
    Ref<PBAction>(trace.arg)->action();
    // The scene follows with a delay, and seven frames of 0.1 seconds leave enough time for it.
    EXPECT_EQ(trace.Frames(7), Steps{scene});
  }
}

TEST(RankerWarReplies, RewardsOfTheLastSeasonWaitForTheLobby) {
  Trace trace;
  // The text in rest goes straight behind the userRewards list, so it is either empty or starts
  // with a comma.
  auto fetch = [&](const char* rest) {
    return trace.Feed("GetRankerWarDataAck", fmt::format(R"({{"userRewards": [{{}}] {}}})", rest));
  };
  EXPECT_EQ(fetch(R"(, "preSeasonRank": {"warRank": 4})"), Steps{"event OnGetRankerWarDataAck"});
  // The reward has arrived, but PopupRankerwar isn't open yet, so it keeps waiting.
  EXPECT_EQ(trace.Frames(5), Steps{});
  trace.open = {EPOPUP_TYPE::PopupRankerwar};
  EXPECT_EQ(trace.Frames(2), Steps{"popup PopupRankerWarSeasonReward"});
  EXPECT_EQ(Ref<PBRankerWarSeasonReward>(trace.arg)->preRank, 4);
  fetch("");                                          // no place, no reward
  // PopupRankerwar still counts as open here, so the silence means that nothing was queued, not
  // that something is waiting.
  EXPECT_EQ(trace.Frames(5), Steps{});

  trace.Feed("GetWorldRankerArenaPlayerDataAck",
             R"({"myRank": {"pointRanking": 2}, "userRewards": [{}], "likeRewards": [{}, {}]})");
  trace.open = {EPOPUP_TYPE::PopupTotalRankerwar};
  // The season reward comes first, then one popup for both like rewards together.
  EXPECT_EQ(trace.Frames(2), (Steps{"popup PopupRankerWarSeasonReward", "popup PopupGetReward items 2"}));
}

TEST(RankerWarReplies, WhatIsClosedMayBeAnOldSeasons) {
  for (auto message : {"GetRankerWarDataAck", "GetRankerWarMatchingDataAck", "GetWorldRankerArenaPlayerDataAck",
                       "GetWorldRankerArenaDataAck", "GetWorldRankerArenaMatchingDataAck"}) {
    Trace trace;
    // After showing the error each handler asks for the season data, which brings a client that
    // still holds an old season up to date.
    EXPECT_EQ(trace.Feed(message, "{}", Errors(9)), (Steps{"error " + Named(Errors(9)), "request GetSeasonDataReq"}))
        << message;
  }
}

TEST(RankerWarReplies, APlaceThatChangedMeanwhileIsNoError) {
  Trace trace;
  auto moved = Errors::E_CheckRankerWarPointData_CurrentRank;
  // This error gives a push instead of an error box, and the packet is still read: the place
  // becomes 12.
  EXPECT_EQ(trace.Feed("CheckRankerWarPointDataAck", R"({"myRankData": {"warRank": 12}, "changeData": {}})", moved),
            (Steps{fmt::format("popup PopupPush error #{}", int(moved)),
                   "event OnCheckRankerWarPointDataAck_ChangeCurrentRank"}));
  EXPECT_EQ(my.rankWarData->rankerWarPlayData->warRank, 12);
  // Without myRankData the ordinary path still runs to its end, and the reward popup opens even
  // with 0 items.
  EXPECT_EQ(trace.Feed("CheckRankerWarPointDataAck", R"({"changeData": {}})"),
            (Steps{"state OnChangeResult", "popup PopupGetReward items 0", "event OnCheckRankerWarPointDataAck"}));
}

TEST(RankerWarReplies, WhoWasBeatenStandsWhereTheOtherOneStood) {
  Trace trace;
  // Puts the player on place 2, the place that the log entries below say was attacked.
  trace.Feed("CheckRankerWarPointDataAck", R"({"myRankData": {"warRank": 2}, "changeData": {}})");
  // An attack from place 10 on place 2, with the player's own account as the defender. The flag is
  // printed as true or false, which is valid JSON.
  auto duel = [&](bool won) {
    return fmt::format(R"({{"attackerWin": {}, "warRankAttackRank": 10, "warRankDeffenceRank": 2,
                           "warRankDeffenceAccountID": {}}})", won, ZKUserInfo::GetAccountID());
  };
  // The failed attack goes first, while the player still stands on 2 and has to stay there. The
  // successful one then moves the player to 10, where the attacker stood.
  for (bool won : {false, true}) {
    trace.Feed("GetRankerWarLogAck", fmt::format(R"({{"rankWarlogs": [{}]}})", duel(won)));
    EXPECT_EQ(my.rankWarData->rankerWarPlayData->warRank, won ? 10 : 2);
  }
}

TEST(WorldArenaReplies, NewOpponentsShowBeforeTheirPriceIsPaid) {
  Trace trace;
  // The order is the point: the event that shows the opponents comes before changeDatas alters the
  // player's state.
  EXPECT_EQ(trace.Feed("RefrashWorldRankerArenaMatchingDataAck", R"({"changeDatas": {}})"),
            (Steps{"event OnRefrashWorldRankerArenaMatchingDataAck", "state OnChangeResult"}));
}

// Guilds ----------------------------------------------------------------------------------------

TEST(GuildReplies, TheGuildOpensWithWhatItGave) {
  Trace trace;
  const char* packet =
      R"({{"guildMemberInfo": {{"guildUID": {}}}, "boards": [{{"boardUID": 4}}], "changeDatas": {{"changeItems": [
      {{"data": {{"ItemUID": 1}}, "changeData": {{"ItemType": 5, "ItemCount": 1, "UsedCount": {}}}}}]}}}})";
  auto open = [&](int guild, int used) {
    // The format text is held in a pointer, which fmt can't check while compiling, hence
    // fmt::runtime.
    return trace.Feed("GetMyGuildInfoAck", fmt::format(fmt::runtime(packet), guild, used));
  };
  // A guildUID of 0 means no guild: the board in the packet isn't kept, and the last step asks for
  // the guilds applied to.
  auto steps = open(0, 0);
  EXPECT_EQ(steps.back(), "request GetApplyGuildsReq");
  EXPECT_TRUE(my.guildData->guildBoardInfos.empty());
  EXPECT_EQ(open(3, 0).back(), "popup PopupGuild");
  // The reward popup waits a little behind the guild popup: nothing within 0.4 seconds, then it
  // shows before 0.7.
  EXPECT_EQ(trace.Frames(4), Steps{});
  EXPECT_EQ(trace.Frames(3), Steps{"popup PopupGetReward items 1"});
  EXPECT_EQ(open(3, 2).back(), "popup PopupGuild");   // something was only used up
  // Nine frames are more than the seven within which the reward showed above, so a late one would
  // be noticed.
  EXPECT_EQ(trace.Frames(9), Steps{});

  auto expelled = Errors::E_GetMyGuildInfo_WithdrawalGuildMember;
  EXPECT_EQ(trace.Feed("GetMyGuildInfoAck", "{}", expelled),
            (Steps{"error " + Named(expelled), "state OnChangeResult"}));
}

TEST(GuildReplies, AMasterLeavesAsOne) {
  Trace trace;
  my.guildData->myGuilmemberInfo = New<GuildMemberInfo>();
  my.guildData->myGuilmemberInfo->guildUID = 3;
  my.guildData->myGuilmemberInfo->memberType = Defines::GuildMemberType::Master;
  my.guildData->guildMemberInfos = {New<GuildMemberAccountInfo>()};
  // The event carries true although the membership is gone afterwards, so the handler has to find
  // out whether the player was master before it clears the guild.
  EXPECT_EQ(trace.Feed("WithdrawalGuildMemberAck", R"({"guildMemberInfo": {}})"),
            Steps{"event OnWithdrawalGuildMemberAck true"});
  EXPECT_FALSE(my.guildData->IsGuildMaster());
  EXPECT_TRUE(my.guildData->guildMemberInfos.empty());
}

TEST(GuildReplies, OnlyNewerPostsAreAdded) {
  Trace trace;
  struct Case { const char* posts; bool newer; std::size_t held; };
  // The board isn't open.
  EXPECT_EQ(trace.Feed("GetGuildBoardListAck", R"({"boards": [{"boardUID": 1}]})"),
            Steps{"event OnGetGuildBoardListAck false"});
  // One held post is what makes the board count as open; the same message without it gave false
  // above.
  my.guildData->guildBoardInfos = {New<GuildBoardInfo>()};
  my.guildData->guildBoardInfos[0]->boardUID = 4;
  // The rounds share one board, so their order matters. Post 4 is known and an empty list adds
  // nothing, which leaves 1; the last round adds 6 and 5 and makes 3. Post 5 follows 6 and is
  // still added, so it must be measured against the 4 held before.
  for (auto& [posts, newer, held] : {Case{R"({"boardUID": 4})", false, 1},
                                     {"", false, 1},
                                     {R"({"boardUID": 4}, {"boardUID": 6}, {"boardUID": 5})", true, 3}}) {
    EXPECT_EQ(trace.Feed("GetGuildBoardListAck", fmt::format(R"({{"boards": [{}]}})", posts)),
              Steps{fmt::format("event OnGetGuildBoardListAck {}", newer)});
    EXPECT_EQ(my.guildData->guildBoardInfos.size(), held) << posts;
  }
}

// The data world --------------------------------------------------------------------------------

TEST(DataWorldReplies, TheDayOfTheRewardIsRemembered) {
  Trace trace;
  my.seasonData = {New<SeasonData>()};
  my.seasonData[0]->seasonType = Defines::SeasonType::Day;
  my.seasonData[0]->seasonCount = 311;
  trace.Feed("GetDataWorldRankRewardAck");
  // The stored value is the seasonCount of the Day season. Trace gives the player account 7, the
  // number this key ends in.
  EXPECT_EQ(Prefs::GetInt("datawrold_seasonCount_key_7"), 311);
}
