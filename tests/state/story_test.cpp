/*
 * Checks how the story finds its way: which chapters are open, what comes after a place, how
 * progress is packed into numbers and how a stage is started again. Most tests fill small tables,
 * set the player's progress and ask the lookup functions. A place in the story is one number made
 * of season, difficulty, chapter, stage and save point, and many of the expected values are such
 * numbers. Locks are added halfway through some tests, so the checks before and after them depend
 * on their order.
 */
#include "player.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/minigames/vending_machine.hpp"
#include "state/story/chapters.hpp"
#include "state/story/hard_story.hpp"
#include "state/story/story.hpp"
#include "state/story/story_places.hpp"
#include "state/story/story_run.hpp"

using namespace Defines;
using namespace ZKUserInfo;
using namespace DataManager;
using namespace DataManagerExtension;

TEST_F(PlayerTest, ClosedChaptersAreNotFound) {
  Fill(Tables().Chapterinfo, "season difficulty chapterID openAccountLevel\n 1 1 4 10\n 2 1 3 20\n 1 1 5 30");
  Fill(Tables().HardStoryChapterInfo, "ChapterID\n 2\n 1\n 3");
  Fill(Tables().HardStoryStageInfo, "Chapter Stage ClearRewardType2 ClearRewardValue2\n 1 10 7 70\n 2 1 0 0\n 3 1 0 0");
  Fill(Tables().StoryVideoInfo, "season chapter\n 1 4\n 2 5\n 1 5");
  EXPECT_TRUE(GetChapterInfo(5));
  EXPECT_EQ(GetStoryHardLastChapter()->ChapterID, 3);
  EXPECT_EQ(GetStoryVideoInfoList(1, -1).size(), 2u);
  // The number stands for season 2, difficulty 1, chapter 3, and that row opens at level 20. The
  // next check finds no row for difficulty 2 and gets -1.
  EXPECT_EQ(CheckStoryStartChapter(201'030'500), 20);
  EXPECT_EQ(CheckStoryStartChapter(1, 2, 4), -1);
  EXPECT_EQ(GetStoryHardNextStageInfo(1, 9)->Stage, 10);
  // Stage 10 is the last of chapter 1, so the search goes on in chapter 2.
  EXPECT_EQ(GetStoryHardNextStageInfo(1, 10)->Chapter, 2);
  EXPECT_EQ(GetStoryHardRewardList(1, 10), (std::vector{std::pair<std::int64_t, std::int64_t>{7, 70}}));

  Lock(ServerEventType::NormalStoryLock, 5);
  Lock(ServerEventType::NormalStoryLock, 1);  // only the first one counts
  Lock(ServerEventType::HardStoryLock, 3);
  EXPECT_EQ(GetChapterInfoAllList().size(), 2u);
  EXPECT_FALSE(GetChapterInfo(5));
  EXPECT_EQ(GetStoryVideoInfoList(1, -1).size(), 1u);
  // With chapter 3 locked the last one is 2, although row 1 stands below it in the table: the ID
  // decides, not the order of rows.
  EXPECT_EQ(GetStoryHardLastChapter()->ChapterID, 2);
  EXPECT_FALSE(GetStoryHardStageInfo(3, 1));

  Fill(Tables().SubScenarioEventInfo, "Chapter Stage EventID Difficult\n 0 1 1 1\n 0 2 3 1\n 1 1 1 1\n 0 9 9 2");
  // Chapter 0, stage 2, event 3. The row with stage 9 has another difficulty, and the one with
  // chapter 1 is past the prologue.
  EXPECT_EQ(GetPrologueLastScenarioUID(), 101'000'203);
}

TEST_F(PlayerTest, StoryGoesOnFromWhereItStands) {
  // Two digits each for difficulty, chapter, stage and save point, behind the season: 1 01 03 05
  // 00.
  EXPECT_EQ(ConvertStoryUid(1, 1, 3, 5), 101'030'500);
  EXPECT_EQ(std::tuple(GetStorySeason(101'030'523), GetDifficult(101'030'523), GetChapter(101'030'523),
                       GetStage(101'030'523), GetSavePoint(101'030'523)),
            std::tuple(1, 1, 3, 5, 23));
  Fill(Tables().Substoryinfo, "subStoryUID\n 101030100\n 101030101\n 101030200\n 101040100\n 102010100");
  EXPECT_EQ(GetNextStage(3, 1)->subStoryUID, 101'030'101);  // a later save point of the same stage
  EXPECT_EQ(GetNextStage(3, 2)->subStoryUID, 101'040'100);
  // 101'030'101 is missing because a stage is listed once, with its first save point.
  EXPECT_EQ(Column(GetSubStoryList(1, 3), &SubstoryinfoScript::subStoryUID),
            (std::vector<std::int64_t>{101'030'100, 101'030'200}));
  // Chapters 3 and 4. The row 102'010'100 has difficulty 2 and doesn't count.
  EXPECT_EQ(GetChapterList(1).size(), 2u);

  Fill(Tables().SubScenarioEventInfo, "Chapter Stage EventID Difficult\n 3 1 0 1\n 3 1 5 1\n 3 2 0 2\n 5 1 0 1");
  // Event 5 of the same stage follows event 0, so the stage stays. After event 5 the next row is
  // stage 2, so it changes.
  EXPECT_FALSE(CheckChangeStage(101'030'100));
  EXPECT_TRUE(CheckChangeStage(101'030'105));
  EXPECT_EQ(GetNextSubStoryEvent(101'030'105)->Stage, 2);  // whatever its difficulty
  EXPECT_FALSE(GetSubStoryEvent(101'030'200));             // but only a normal one plays
  EXPECT_EQ(GetNextSubStoryEvent(101'030'200)->Chapter, 5);
  Lock(ServerEventType::NormalStoryLock, 5);
  // The only event that follows lies in chapter 5, which is now locked.
  EXPECT_FALSE(GetNextSubStoryEvent(101'030'200));

  Fill(Tables().Storyreward, "subStoryUID rewardType rewardValue\n 101030500 7 1\n 101030510 8 2\n 101030600 9 3");
  // Save point 23 has passed the rewards at 00 and 10; the third belongs to stage 6.
  EXPECT_EQ(GetCompleteStoryReward(7, 101'030'523).size(), 2u);
  Fill(Tables().TutorialInfo, "tutorialID tutorialType saveStoryValue\n 3 1 100\n 5 1 200\n 9 0 50\n 8 1 -1");
  // A tutorial counts once the story is past its value, so 100 isn't enough for the one at 100.
  // Row 9 would fit by its 50 but has type 0.
  for (auto [story, index] : {std::pair{100, -1}, {101, 3}, {201, 5}})
    EXPECT_EQ(GetLocalSaveTutorialIndex(story), index);
}

TEST_F(PlayerTest, ProgressIsPackedInBits) {
  // A page takes 20 bits, so three pages fit into one field.
  Fill(Tables().ConstValue, "type value\n 157 20");
  Fill(Tables().EventVendingMachine, "subEventID movePageItemRewardIndex lastPage\n 5 2 4");
  // Page 1 has the bits 0b10, page 2 has 0b11, and the shift by 40 fills the third page of tab 7,
  // which is page 21.
  auto play = Make<EventVendingMachinePlayData>([](auto& play) {
    play.subEventID = 5, play.tab1Data = 0b10 | 0b11ll << 20, play.tab7Data = VendingMachineAllClearBitFlag << 40;
  });
  ZKUserInfo::my.eventVendingMachineDatas = {play};
  EXPECT_TRUE(CheckGetRewardVendingMachinePage(*play, 2, 1));
  // Asks for the lowest bit of tab1Data, which is 0.
  EXPECT_FALSE(CheckGetRewardVendingMachinePage(*play, 1, 1));
  EXPECT_EQ(CheckGetRewardCountVendingMachinePage(*play, 21), 20);
  // Page 22 would lie behind the seventh field, so it counts as empty.
  EXPECT_EQ(CheckGetRewardCountVendingMachinePage(*play, 22), 0);
  // The second item of a page opens the next one. Pages 1 and 2 have it and page 3 doesn't, so 3
  // is the last open page although the table goes up to 4.
  EXPECT_EQ(CheckLastOpenVendingMachinePage(5), 3);
  EXPECT_TRUE(CheckOpenVendingMachinePage(5, 3));
  EXPECT_FALSE(CheckOpenVendingMachinePage(5, 4));

  Fill(Tables().HardStoryChapterInfo, "ChapterID OpenAFKTrainingFloor\n 1 0\n 2 0");
  ZKUserInfo::my.traningData->data = New<AFKTraningData>();
  auto chapter = Make<StoryHardChapterPlayData>([](auto& play) { play.chapter = 1, play.stage3 = 7; });
  ZKUserInfo::my.storyHardPlayDatas = {chapter};
  // A result of 7 has three bits set but is worth two stars.
  EXPECT_EQ(GetHardStoryStageStarCollect(*chapter), 2);
  // The empty stages 1 and 2 don't matter; the highest stage with a result counts. That opens
  // stage 4 and not stage 5.
  EXPECT_EQ(LastCompleteStage(*chapter), 3);
  auto stage = [](int chapter, int number) {
    return *Make<HardStoryStageInfoScript>([=](auto& stage) { stage.Chapter = chapter, stage.Stage = number; });
  };
  EXPECT_TRUE(CheckStageOpenCondition(stage(1, 4)));
  EXPECT_FALSE(CheckStageOpenCondition(stage(1, 5)));
  EXPECT_FALSE(CheckStageOpenCondition(stage(2, 1)));
  // Finishing stage 10 is what opens the next chapter.
  chapter->stage10 = 1;
  EXPECT_TRUE(CheckStageOpenCondition(stage(2, 1)));
  EXPECT_FALSE(CheckStageOpenCondition(stage(3, 1)));  // no such chapter
  EXPECT_FALSE(CheckStageOpenCondition(stage(1, 11)));
}

TEST_F(PlayerTest, StagesAskForTheirLevel) {
  // Without chapter rows no level can be asked for, so the request goes out.
  Tables().Chapterinfo.Replace(List<Ref<ChapterinfoScript>>{});
  MoveScene(3, 5);
  EXPECT_EQ(server.sent, Strings{"StartStoryReq"});
  my.gameProgressInfo->currentStoryUID = 101'00'04'00;
  // The tutorial isn't finished yet, so stage 4 of chapter 0 leads to the tutorial's scene. With
  // the index at 100 the same call loads the game scene.
  ScenarioSelectStage();
  my.locaTutorialCompleteIndex = 100;
  ScenarioSelectStage();
  EXPECT_EQ(scenes.loaded, (std::vector{Define::Scene::TUTORIAL_BOSS_RAID, Define::Scene::GameScene}));
  EXPECT_EQ(Chosen<StoryRun>->stage, 4);
}

TEST_F(PlayerTest, AStageIsRepeatedAlsoWhenTheOneBeforeLedThere) {
  auto restart = [](std::int64_t saved, int stage) {
    my.gameProgressInfo->currentStoryUID = saved;
    // The chosen run is shared state, so it is set anew for each call.
    Chosen<StoryRun> = {2, stage};
    RestartStage();
    return std::pair(Chosen<StoryRun>->stage, Chosen<StoryRun>->savePoint);
  };
  // The saved place is chapter 2, stage 4, save point 7. Repeating stage 4 goes on from there,
  // while stage 5 isn't the saved one and starts at 0.
  EXPECT_EQ(restart(101'02'04'07, 4), std::pair(4, 7));
  EXPECT_EQ(restart(101'02'04'07, 5), std::pair(5, 0));
}
