/*
 * Checks how a time span is put into words, whether a content is open or new for the player's
 * progress, and whether a list of contents shows a red dot. The tests write the player's state
 * into the shared data and then call free functions that read it. Texts and notices are compared
 * as whole strings.
 */
#include "player.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/content_open.hpp"
#include "state/red_dots.hpp"
#include "state/time_texts.hpp"

using namespace Defines;
using namespace ZKUserInfo;

TEST_F(PlayerTest, RemainingTimeIsToldInItsLargestUnits) {
  // 24LL carries the sum in 64 bits; span(1, 2, 5) is ((24 + 2) * 60 + 5) * 60 = 93900 seconds.
  auto span = [](int days, int hours, int minutes, int seconds = 0) {
    return TimeSpan{(((days * 24LL + hours) * 60 + minutes) * 60 + seconds) * TimeSpan::PerSecond};
  };
  // Echoing the id and leaving unused placeholders in place shows which string was chosen and how
  // many numbers were put in.
  struct Texts : NumberedStrings {
    std::string GetString(int id) const override { return std::to_string(id) + ": {0} {1} {2}"; }
  } texts;
  Managers::Set<StringManager>(&texts);
  // The edges differ by function: a span of -3 days is told as 0, while -5.5 seconds keeps its
  // sign. Exactly 60 seconds are still told in seconds, 60.5 as 1 minute 0.
  std::pair<std::string, std::string> cases[] = {
      {GetTimeOverString(span(0, 23, 59)), "12200: 23 {1} {2}"},
      {GetTimeOverString(span(0, 0, 0, 59)), "12201: 0 {1} {2}"},
      {GetTimeOverString(span(-3, 0, 0)), "12201: 0 {1} {2}"},
      {GetTimeOverStringVer2(span(1, 23, 0)), "25730: 1 {1} {2}"},
      {GetHoursMinutesString(span(1, 2, 5)), "29181: 26 5 {2}"},
      {GetLeftTimeString(span(1, 0, 30)), "13843: 1 0 {2}"},
      {GetLeftTimeString(span(0, 5, 40)), "13844: 5 40 {2}"},
      {GetLeftTimeStringVer2(span(0, 0, 0, 1)), "16468: 0 0 0"},
      {GetLeftTimeStringVer2(span(0, 0, 0, 2)), "16468: 0 0 2"},
      {GetLeftTimeStringVer2(span(1, 1, 0)), "61427: 1 1 0"},
      {GetLeftMinuteSecondString(60), "25966: 60 {1} {2}"},
      {GetLeftMinuteSecondString(60.5), "25965: 1 0 {2}"},
      {GetLeftMinuteSecondString(-5.5), "25966: -5 {1} {2}"},
  };
  for (auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST_F(PlayerTest, ContentOpensWithProgress) {
  using enum ContentsOpenConditionType;
  my.gameProgressInfo->completeStoryUID = 100;
  my.ricePotPlayData = Make<RicePotPlayData>([](auto& data) { data.completeFloorID = 5; });
  my.locaTutorialCompleteIndex = 20;
  collection.value = 5;
  struct Case {
    ContentsOpenConditionType condition;
    std::int64_t value;
    int tutorial;
    bool open, isNew;
  };
  // A content is new only when its value equals the progress exactly and its tutorial lies beyond
  // index 20. Collection 5 is therefore new, while 4 is merely open, and Story 100 with tutorial
  // 20 is no longer new.
  for (auto& one :
       {Case{Story, 100, 30, true, true}, Case{Story, 101, 30, false, false}, Case{Story, 100, 20, true, false},
        Case{Collection, 6, 30, false, false}, Case{Collection, 5, 30, true, true},
        Case{Collection, 4, 30, true, false}, Case{RicePot, 6, 30, false, false},
        Case{AFKTrainingFloor, 0, 30, false, false}, Case{None, 9, 30, true, false}}) {
    auto state = CheckContentOpen(Make<LockContentsNewScript>(
        [&](auto& row) { row.openCondition = one.condition, row.openVal = one.value, row.tutorialID = one.tutorial; }));
    EXPECT_TRUE(state.open == one.open && state.isNew == one.isNew) << int(one.condition) << " " << one.value;
  }
  EXPECT_FALSE(CheckClearTutorial(1000));
  ShowPushForlockContent(Make<LockContentsNewScript>(
      [](auto& row) { row.openCondition = UserLevel, row.openVal = 30, row.lockStringID = 8; }));
  EXPECT_EQ(popups.notices, Strings{"8 30"});
}

TEST_F(PlayerTest, RedDotsOfSeveralContentsOverruleOneAnother) {
  using enum ContentsType;
  // The wrapper gives the braced lists a type, so that dots({}) means an empty vector.
  auto dots = [&](std::vector<ContentsType> contents) { return CheckRedDot(contents); };
  EXPECT_FALSE(dots({}));
  EXPECT_FALSE(dots({OtherWorldBoss}));
  my.otherBossInfo->myDungeonDatas = {Make<OtherBossDungeonInfo>([](auto& boss) { boss.openAccountID = 7; })};
  EXPECT_TRUE(dots({OtherWorldBoss}));
  EXPECT_FALSE(dots({OtherWorldBoss, RegionFloor}));     // the regions decide alone
  EXPECT_FALSE(dots({OtherWorldBoss, OtherBossScore}));  // a later one without tickets takes it back
  // This dot comes from the server's list, and unlike the boss above it survives a RegionFloor
  // after it.
  my.redDotContentsList = {GuildBoss};
  EXPECT_TRUE(dots({GuildBoss, RegionFloor}));
  // While this event runs, the boss gives no dot although its dungeon is still listed.
  my.serverEvents = {Make<TimeEvent>(
      [](auto& event) { event.eventSubID = int(ServerEventType::OtherBoss), event.endTime = DateTime::Max(); })};
  EXPECT_FALSE(dots({OtherWorldBoss}));
}
