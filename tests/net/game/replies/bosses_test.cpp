/*
 * Feeds boss replies as JSON to their handlers and compares the steps that Trace records, such as
 * popups, events and scene changes. The tests first put the earlier state into `my`, `Chosen` or
 * the tables, because many replies are judged against it. What follows a popup is run by hand
 * through `trace.arg` or `trace.confirm` and collected with Take, while steps that wait for the
 * loop need Frames.
 */
#include "../../../tables/fill.hpp"
#include "../trace.hpp"
#include "model/popups/guild.hpp"
#include "state/bosses/boss_score.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/chosen.hpp"
#include "state/guild/guild.hpp"
#include "state/tables/indexes.hpp"

using Define::EPOPUP_TYPE, Defines::OtherScoreBossType, Defines::WorldBossDungeonType;
using Steps = Trace::Steps;

using ZKUserInfo::my;

// Guild dungeon ---------------------------------------------------------------------------------

TEST(GuildDungeonReplies, TellWhetherTheLevelChanged) {
  struct Case { int held, now; bool changed; };
  // Held 0 stands for no earlier data. Level 3 isn't above the last stage 3, so 3 to 4 counts as a
  // change; level 4 is above it, so neither 4 to 4 nor 4 to 1 does.
  for (auto [held, now, changed] : {Case{0, 4, false}, {3, 4, true}, {4, 4, false}, {4, 1, false}}) {
    Trace trace;
    DataManager::indexes.guildDungeonLastStage = 3;   // a guild that begins above it has no season to compare with yet
    my.guildData->myGuilmemberInfo = New<GuildMemberInfo>();
    my.guildData->guildDungeonData = nullptr;
    if (held) {
      my.guildData->guildDungeonData = New<GuildDungeonData>();
      my.guildData->guildDungeonData->guildDungeonLevel = held;
    }
    auto steps =
        trace.Feed("GetGuildDungeonDataAck",
                   fmt::format(R"({{"guildDungeonData": {{"guildDungeonLevel": {}}}, "addDatas": {{}}}})", now));
    EXPECT_EQ(steps, (Steps{"state OnChangeResult", fmt::format("event OnGetGuildDungeonDataAck S_OK {}", changed)}))
        << held << " to " << now;
    // The new level is stored in all four cases, whatever the event says.
    EXPECT_EQ(my.guildData->guildDungeonData->guildDungeonLevel, now);
  }
}

TEST(GuildDungeonReplies, ThatItIsClosedMattersOnlyToWhoLooksAtIt) {
  Trace trace;
  auto closed = Errors::E_GuildDungeon_GuildDungeonLock;
  auto told = "event OnGetGuildDungeonDataAck " + std::string(EnumName(closed)) + " false";
  EXPECT_EQ(trace.Feed("GetGuildDungeonDataAck", "{}", closed), Steps{told});
  // The open popup is the only difference to the call before, and it adds the error message in
  // front of the event.
  trace.open = {EPOPUP_TYPE::PopupGuildDungeonBossSelectUI};
  EXPECT_EQ(trace.Feed("GetGuildDungeonDataAck", "{}", closed),
            (Steps{"error " + std::string(EnumName(closed)), told}));
}

TEST(GuildDungeonReplies, RewardsThatComeWithTheSignInWaitForTheField) {
  for (bool arrived : {false, true}) {
    Trace trace;
    ZKUserInfo::my.FirstMain = arrived;
    auto steps = trace.Feed("GetGuildDungeonDataAck", R"({"guildDungeonData": {}, "rewards": [{}]})");
    // Only the kind of the first step matters; "popup P" and "reserve" are both seven characters
    // long.
    EXPECT_EQ(steps.front().substr(0, 7), arrived ? "popup P" : "reserve");
  }
}

TEST(GuildDungeonReplies, TheLastSeasonIsRewardedFirst) {
  Trace trace;
  ZKUserInfo::my.FirstMain = true;
  // `rest` is pasted in behind the last field, so it has to be empty or begin with a comma.
  auto reward = [&](const char* rest) {
    return trace.Feed(
        "GetGuildDungeonRewardAck",
        fmt::format(R"({{"userData": {{"accountID": 7}}, "preGuildDungeonData": {{}}, "preRankRewards": [{{}}] {}}})",
                    rest));
  };
  EXPECT_EQ(reward(R"(, "rewards": [{}, {}])"), Steps{"popup PopupGuildDungeonRankingReward"});
  // Confirming the ranking popup brings the ordinary rewards, here two items; without any, as in
  // the second call, nothing follows.
  Ref<PBGuildDungeonRankingReward>(trace.arg)->subjectYes();
  EXPECT_EQ(trace.Take(), Steps{"popup PopupGuildDungeonClear items 2"});
  reward("");
  Ref<PBGuildDungeonRankingReward>(trace.arg)->subjectYes();
  EXPECT_EQ(trace.Take(), Steps{});
}

// World boss ------------------------------------------------------------------------------------

struct SlowPopups : Trace {  // they open when the test says so
  bool IsWaitPopup(EPOPUP_TYPE) const override { return true; }
};

TEST(WorldBossReplies, RewardsOfOneKindWaitForEachOther) {
  SlowPopups trace;
  EXPECT_EQ(trace.Feed("GetWorldBossDugeonRewardDataAck", R"({"worldBossRewards": [
                {"bossType": 1}, {"bossType": 2}, {"bossType": 100, "rewardType": 3}, {"bossType": 100, "rewardType": 2}]})"),
            Steps{"event OnGetWorldBossDugeonDataAck"});
  EXPECT_EQ(trace.Frames(5), Steps{"popup PopupWorldBossDungeonClear"});
  // The popup for boss 1 is open now, and the one for boss 2 is of the same kind, so it has to
  // wait until the first is closed.
  trace.open = {EPOPUP_TYPE::PopupWorldBossDungeonClear};
  EXPECT_EQ(trace.Frames(5), Steps{});
  trace.open = {};
  EXPECT_EQ(trace.Frames(5), Steps{"popup PopupWorldBossDungeonClear"});
  // The next reward has a popup of another kind, so it is enough that this one has opened; it
  // needn't close.
  trace.open = {EPOPUP_TYPE::PopupWorldBossDungeonClear};
  EXPECT_EQ(trace.Frames(5), Steps{"popup PopupWorldBossMainBossKillReward"});
  trace.open.insert(EPOPUP_TYPE::PopupWorldBossMainBossKillReward);
  EXPECT_EQ(trace.Frames(5), Steps{"popup PopupWorldBossRankReward"});
}

TEST(WorldBossReplies, TheMainBossRemembersTheScoreBeforeAndAfter) {
  Trace trace;
  my.seasonData = {New<SeasonData>()};
  my.seasonData[0]->seasonType = Defines::SeasonType::WorldBossDungeon;
  my.seasonData[0]->seasonCount = 5;
  // Returns the damage before and after. The total adds up the single deals: a deal of 20 and the
  // fixed 1 of bestBossDeal4 make 21, which is then the "before" of the next fight.
  auto end = [&](int deal) {
    trace.Feed("EndWorldBossDungeonAck",
               fmt::format(R"({{"worldBossDungeonData": {{"bossType": 100}}, "worldBossDungeonUserData":
        {{"accountID": 7, "worldBossSeasonCount": 5, "bossType": 100, "bestBossDeal1": {}, "bestBossDeal4": 1}}}})",
                           deal));
    return std::pair(Chosen<WorldBossFight>->damageBefore, Chosen<WorldBossFight>->damageAfter);
  };
  Chosen<WorldBossFight> = {WorldBossDungeonType::Tolvak};
  EXPECT_EQ(end(20), std::pair(0L, 21L));
  EXPECT_EQ(end(30), std::pair(21L, 31L));
  // The packet still speaks of boss 100, but another boss was chosen, so both numbers stay 0.
  Chosen<WorldBossFight> = {WorldBossDungeonType::VivAzo};
  EXPECT_EQ(end(40), std::pair(0L, 0L));
  // Three replies for the same boss and season replace one entry instead of adding more.
  EXPECT_EQ(my.worldBossDungeonInfo->userDataList.size(), 1u);
}

// Bosses for a score ----------------------------------------------------------------------------

TEST(BossScoreReplies, TheResultComparesWithWhatStoodBefore) {
  Trace trace;
  trace.Feed("GetTotalBossScoreDungeonDataAck", R"({"bossScoreDungeonDatas": [
      {"raidBossType": 1, "dayData": {"bossRaidType": 1, "bestScore": 50, "phase": 2}, "weekData": {"bestScore": 60, "phase": 3}}, {"raidBossType": 4}]})");
  EXPECT_EQ(my.bossScoreDungeonInfo->bossScoreDungeonRewardList.size(), 2u);
  auto end = [&](int boss, int score) {
    return trace.Feed(
        "EndBossScoreDungeonAck",
        fmt::format(R"({{"dayData": {{"bossRaidType": {}, "bestScore": {}}}, "weekData": {{}}}})", boss, score));
  };
  auto reports = [](const Steps& steps) {
    return std::ranges::count_if(steps, [](auto& step) { return step.starts_with("attribution"); });
  };
  auto& fight = Chosen<BossScoreFight>;
  auto steps = end(1, 21'000);
  EXPECT_EQ(reports(steps), 2);
  EXPECT_EQ(steps.at(1), "popup PopupBossScoreDungeonResult");
  // The fight keeps what the first reply brought, not the 21'000 just scored, so that the popup
  // can show the difference.
  EXPECT_EQ((std::array{fight->day.phase, fight->day.score, fight->week.phase, fight->week.score}),
            (std::array{2L, 50L, 3L, 60L}));
  steps = end(2, 279'999);                            // for the first time
  EXPECT_EQ(reports(steps), 0);
  EXPECT_EQ(steps.at(1), "popup PopupBossScoreDungeonPlusResult");
  EXPECT_EQ(fight->day.score + fight->week.phase, 0);
  // The packets carry no daySeasonCount, so it is 0 there; with 1 stored, the earlier 21'000
  // belongs to another day and counts as 0.
  my.bossScoreDungeonInfo->bossScoreDungeonDatas[0]->dayData->daySeasonCount = 1;  // of another day
  end(1, 40);
  EXPECT_EQ(fight->day.score, 0);
  fight->day.phase = 4;  // of another boss
  trace.Feed("InstantCompletionBossScoreDungeonAck",
             R"({"dayData": {"bossRaidType": 1, "bestScore": 70, "phase": 1}, "weekData": {}})");
  // Neither the 4 left in the fight nor the 1 from this packet may appear: what counts is the
  // phase stored before, which is 0.
  EXPECT_EQ(fight->day.phase, 0);
}

TEST(OtherBossReplies, ABossThatIsGoneBringsTheScreensUpToDate) {
  Trace trace;
  auto gone = Errors::E_StartOtherWorldBoss_RefreshOtherBossDungeonInfo;
  // At first only the error is shown; closing the entrance and refreshing the list wait for the
  // player's confirmation.
  EXPECT_EQ(trace.Feed("StartOtherWorldBossAck", R"({"changeDatas": {}})", gone),
            Steps{"error " + std::string(EnumName(gone))});
  trace.confirm();
  EXPECT_EQ(trace.Take(),
            (Steps{"state OnChangeResult", "close PopupOtherBossEntrance", "event OnGetOtherWorldBossUserDataAck []"}));
}

TEST(OtherBossReplies, ABossWhoHasLeftTheListHasNoResult) {
  for (bool listed : {true, false}) {
    Trace trace;
    Chosen<OtherBossFight> = {7, 1};
    my.otherBossInfo->myDungeonDatas = {New<OtherBossDungeonInfo>()};
    my.otherBossInfo->myDungeonDatas[0]->openAccountID = 7;
    // The owner is the same in both rounds. With count 2 his entry is a newer boss than the chosen
    // one, number 1, so there is no result to show.
    my.otherBossInfo->myDungeonDatas[0]->bossCreateCount = listed ? 1 : 2;
    auto steps = trace.Feed("EndOtherWorldBossAck");
    EXPECT_EQ(std::ranges::count(steps, "popup PopupOtherBossResult"), listed);
  }
}

TEST(OtherBossScoreReplies, TheBossDecidesWhereTheFightIs) {
  struct Case { OtherScoreBossType boss; const char* scene; int wave; };
  // A trial goes on one wave after the last one cleared, so 7 becomes 8; the last boss has no
  // trial waves and starts at 0.
  for (auto& [boss, scene, wave] : {Case{OtherScoreBossType::Boss3, "scene OtherBossTrialDungeon", 8},
                                    {OtherScoreBossType::LastBoss, "scene OtherBossScoreDungeon", 0}}) {
    Trace trace;
    my.otherBossScoreInfo->otherBossScoreData = New<OtherBossScoreData>();
    my.otherBossScoreInfo->otherBossScoreData->clearWaveTrialBoss3 = 7;
    Chosen<OtherScoreFight> = {.bossType = boss};
    EXPECT_EQ(trace.Feed("OtherBossScoreStartAck"), Steps{"popup PopupConnectDummyDedicated"});
    // The reply only opens the connecting popup; its action starts the change of scene, which
    // takes some frames.
    Ref<PBAction>(trace.arg)->action();
    EXPECT_EQ(trace.Frames(7), Steps{scene});
    EXPECT_EQ(Chosen<OtherScoreFight>->curWave, wave);
  }
  Trace trace;
  // A boss outside the known ones gives an error and opens no popup.
  Chosen<OtherScoreFight> = {.bossType = OtherScoreBossType(9)};
  EXPECT_EQ(trace.Feed("OtherBossScoreStartAck"), Steps{"client error E_Client_Unknown"});
}

TEST(OtherBossScoreReplies, LastWeeksRewardComesOnTheWayToTheTrials) {
  Trace trace;
  // Wave 2 is the last one for all four trials, so the packet's open number decides: 2 means that
  // all are cleared and leads to the score dungeon, 1 sends the player back to the trials.
  Fill(Tables().OtherTrialBossInfo, "otherBossType wave\n1 2\n2 2\n3 2\n4 2");
  // The text is held in a variable, so fmt can't check it while compiling and needs fmt::runtime.
  const char* packet =
      R"({{"bossData": {{"clearWaveTrialBoss1": 2, "clearWaveTrialBoss2": 2, "clearWaveTrialBoss3": 2, "clearWaveTrialBoss4": {}}},
      "myInfo": {{}}, "lastSeasonData": {{"rank": 3}}}})";
  trace.open = {EPOPUP_TYPE::PopupOtherBossTrialSelectUI};
  auto steps = trace.Feed("GetOtherBossScoreInfoAck", fmt::format(fmt::runtime(packet), 2));
  EXPECT_EQ(steps.back(), "popup PopupOtherBossScoreDungeon");
  // The trial popup is open, yet no reward popup follows, because this reply led to the score
  // dungeon.
  EXPECT_EQ(trace.Frames(3), Steps{});
  trace.open = {};
  steps = trace.Feed("GetOtherBossScoreInfoAck", fmt::format(fmt::runtime(packet), 1));
  EXPECT_EQ(steps.back(), "popup PopupOtherBossTrialSelectUI");
  // The reward waits until the trial popup has really opened, which the test grants only
  // afterwards.
  EXPECT_EQ(trace.Frames(3), Steps{});
  trace.open = {EPOPUP_TYPE::PopupOtherBossTrialSelectUI};
  EXPECT_EQ(trace.Frames(3), Steps{"popup PopupOtherBossScoreDungeonReward"});
}
