/*
 * Checks lookups that join static tables with the player's own state. A test fills the tables it
 * needs from short text, a line of column names and then rows, then puts events, units, items or
 * missions into the shared player data and compares what the lookup gives back. Rows often stand
 * out of order and beside rows of another type or rarity, so an answer that merely took the first
 * or last row would fail. Some lookups read DataManager::indexes instead of the table, so those
 * fields are set by hand. State builds up within a test, which makes the order of its steps
 * matter.
 */
#include "../state/make.hpp"
#include "../state/recorders.hpp"
#include "fill.hpp"
#include "state/bosses/boss_levels.hpp"
#include "state/bosses/data_world.hpp"
#include "state/dungeons/waves.hpp"
#include "state/equipment/growth_needs.hpp"
#include "state/events/boosting.hpp"
#include "state/events/event_contents.hpp"
#include "state/gods/god_levels.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/missions/package_missions.hpp"
#include "state/shop/memberships.hpp"
#include "state/story/chapters.hpp"
#include "state/units/constellations.hpp"
#include "state/units/effect_texts.hpp"
#include "state/units/friendship_grades.hpp"

using namespace Defines;
using namespace DataManager;

namespace {

using Numbers = std::vector<std::int32_t>;

// The indexes are global and would carry over from one test to the next, so they are emptied here.
// A test whose lookup depends on one has to set it after filling the table it is taken from.
struct Lookups : PlayerTest {
  Lookups() { DataManager::indexes = {}; }

  // Adds a running server event: the kind of lock goes in eventSubID, the locked chapter, level or
  // item type in eventSubID2. The end lies an hour ahead, so the lock holds for the rest of the
  // test. Expectations without the lock must therefore come before this call.
  static void Lock(ServerEventType kind, int value) {
    ZKUserInfo::my.serverEvents.push_back(Make<TimeEvent>([=](auto& event) {
      event.eventSubID = int(kind), event.eventSubID2 = value, event.endTime = now + TimeSpan::Hours(1);
    }));
  }
  static void Own(std::int32_t unit, std::int32_t awake = 0, std::int32_t revolution = 0,
                  std::int32_t friendshipGrade = 0) {
    // A list that isn't there differs from an empty one, so it is made before the first unit goes
    // in. Later calls add to the same list, which lets a test own several units.
    if (!ZKUserInfo::my.Units.Present()) ZKUserInfo::my.Units.Make();
    ZKUserInfo::my.Units.push_back(Make<UnitData>([=](auto& data) {
      data.UnitID = unit, data.awake = awake, data.revolution = revolution,
      data.friendshipGrade = friendshipGrade;
    }));
  }
  // The rewarded count doubles as the step of a level mission: 0 points at the row with clearCount
  // 0, 1 at the next.
  static Ref<MissionData> Mission(std::int32_t id, MissionClearStateType state, std::int64_t rewarded = 0) {
    return Make<MissionData>([=](auto& mission) {
      mission.missionID = id, mission.clearState = state, mission.rewardClearCount = rewarded;
    });
  }
};

// The value for a row, or -1 for none.
template <class Row, class F>
std::int64_t Of(const Ref<Row>& row, F Row::* field) {
  // Widening to 64 bits lets fields of different integer types be compared with the same expected
  // numbers.
  return row ? std::int64_t((*row).*field) : -1;
}

}  // namespace

TEST_F(Lookups, FriendshipHasLevelsGradesAndPartners) {
  Fill(Tables().FriendshipLevel,
       "unitRarity friendshipLevel friendshipPoint\n 4 3 300\n 4 1 0\n 4 2 100\n 5 9 0");
  // Grade 1 stops at level 2, so 999 points give level 2 although they are enough for level 3.
  // Grade 0 has no row and leaves the level uncapped. A threshold counts once it is met: 99 points
  // are level 1, 100 are level 2.
  Fill(Tables().FriendshipGrade, "friendshipGrade friendshipLevel\n 1 2");
  struct {
    std::int32_t grade;
    std::int64_t points;
    std::int32_t level;
  } cases[] = {{0, 99, 1}, {0, 100, 2}, {0, 999, 3}, {1, 999, 2}, {1, 0, 1}};
  for (auto& c : cases)
    EXPECT_EQ(GetUnitFriendshipLevel(ItemRarity::Hero, c.grade, c.points), c.level) << c.points;

  Fill(Tables().UnitLearnSkill,
       "unitRarity skillLevel friendShipActiveSkill friendShipPassiveSkill\n 4 5 1 2\n 4 7 1 2\n 4 6 1 3");
  // The highest skillLevel among the rows with this rarity and skill number wins, here 7 out of 5
  // and 7, even though it isn't the last row. The skill type chooses which of the two columns is
  // compared.
  EXPECT_EQ(GetFriendShipSkillMaxLevel(ItemRarity::Hero, 1, SkillType::FriendShip), 7);
  EXPECT_EQ(GetFriendShipSkillMaxLevel(ItemRarity::Hero, 3, SkillType::FriendShipPassive), 6);
  // Two kinds of failure are kept apart: -1 when no row has this number in the column, and 0 when
  // the number is 0 or the type isn't a friendship skill.
  EXPECT_EQ(GetFriendShipSkillMaxLevel(ItemRarity::Hero, 3, SkillType::FriendShip), -1);
  EXPECT_EQ(GetFriendShipSkillMaxLevel(ItemRarity::Hero, 0, SkillType::FriendShip), 0);
  EXPECT_EQ(GetFriendShipSkillMaxLevel(ItemRarity::Hero, 1, SkillType::Passive), 0);

  Fill(Tables().FriendshipUnit, "unitID friendshipUnit friendShipSkillID\n -5 20 77\n 6 21 78");
  // The row holds unit -5, and a question about 5 finds it only with the last argument set.
  // Callers that pass false see just the rows with the plain number.
  EXPECT_TRUE(CheckFriendShipUnit(5, 20, true));
  EXPECT_FALSE(CheckFriendShipUnit(5, 20, false));
  DataManager::indexes.zubList = {4, 5};
  // With one argument the units of zubList are searched for this partner. Unit 5 is in the list
  // and its row, stored as -5, names 20. Partner 21 belongs to unit 6, which isn't listed.
  EXPECT_TRUE(CheckFriendShipUnit(20));
  EXPECT_FALSE(CheckFriendShipUnit(21));
  Own(20, 0, 0, 3);
  // Goes from the skill to its row, from there to the partner, and then to the player's own unit:
  // 77 leads to 20, owned with grade 3. Skill 78 leads to 21, which isn't owned, so the grade is
  // 0.
  EXPECT_EQ(GetFriendShipUnitGradeBySkillID(77), 3);
  EXPECT_EQ(GetFriendShipUnitGradeBySkillID(78), 0);
}

TEST_F(Lookups, GodInventoryLevelsAreReachedByCountAndExperience) {
  constexpr auto category = GodInventoryCategory(1);
  Fill(Tables().GodInventoryCategoryInfo,
       "godInventoryCategory level collectionCount\n 1 1 0\n 1 2 10\n 1 3 30\n 2 9 1");
  Fill(Tables().GodInventoryEnhanceInfo, "godInventoryCategory level enhanceExp\n 1 1 100\n 1 2 300");
  // collectionCount is the count at which a level begins, so 10 is already level 2 and 29 still
  // is. Beyond the last row the level stays at 3. The row of category 2 needs just 1 and would win
  // if categories were mixed.
  for (auto [count, level] : {std::pair{9, 1}, {10, 2}, {29, 2}, {30, 3}, {99, 3}}) {
    EXPECT_EQ(GetGodInventoryGroupLevel(category, count), level) << count;
    EXPECT_EQ(GetGodInventoryCategoryInfo(category, count)->level, level) << count;
  }
  // enhanceExp works the other way round, as the experience that ends a level: 50 is below 100 and
  // stays at level 1, 150 is past it and at level 2. At 300 there is no further row, so level 2
  // remains.
  for (auto [exp, level] : {std::pair{50, 1}, {150, 2}, {300, 2}})
    EXPECT_EQ(GetGodInventoryEnhanceInfoLevel(category, exp), level) << exp;
  // A category without rows counts as level 1, not as an error.
  EXPECT_EQ(GetGodInventoryGroupLevel(GodInventoryCategory(3), 5), 1);
  auto progress = GetGodInventoryGroupLevelUpProgressCount(category, 2, 20);
  // Progress runs between the thresholds of this level and the next: (20 - 10) / (30 - 10) = 0.5.
  EXPECT_EQ(progress.percent, 0.5f);
  EXPECT_EQ(progress.text, "2 10");
  // Level 3 has no next row to count towards, so the placeholder in the text stays unfilled.
  EXPECT_EQ(GetGodInventoryGroupLevelUpProgressCount(category, 3, 40).text, "27220 {0}");

  Fill(Tables().GodWaterSlotStat, "enhanceType slot statType\n 2 1 5");
  Fill(Tables().GodWaterLevelStat, "statType level statVal\n 5 3 70");
  // Two tables are chained: enhance type 2 and slot 1 give stat type 5, which is DEF, and stat 5
  // at level 3 gives 70. Slot 2 breaks the chain at the first table and yields the value 0.
  EXPECT_EQ(GetGodWaterStat(GodWarterEnhanceType::Revavovez, 1, 3),
            std::pair(EStatType::DEF, std::int64_t(70)));
  EXPECT_EQ(GetGodWaterStat(GodWarterEnhanceType::Revavovez, 2, 3).second, 0);
}

TEST_F(Lookups, YsolaMissionsFollowTheirEvent) {
  Fill(Tables().MissionInfo, "missionID missionType eventsubID\n 1 6 30\n 2 6 30\n 3 6 31\n 4 4 0\n 5 4 7");
  DataManager::indexes.ysolaMissionList = Tables().MissionInfo.Rows();
  // Without a running event the special list exists but is empty, so callers can loop over it
  // without a check. The daily list takes mission 4, whose eventsubID is 0, and leaves out 5,
  // which is tied to event 7.
  EXPECT_TRUE(GetYsolaMission(MissionType::YsolaMissionSpecial).Present());
  EXPECT_TRUE(GetYsolaMission(MissionType::YsolaMissionSpecial).empty());
  EXPECT_EQ(Column(GetYsolaMission(MissionType::YsolaMissionDay), &MissionInfoScript::missionID), Numbers{4});
  EXPECT_EQ(YsolaSpecialMissionState().state, MissionClearStateType::Ready);
  // The info is a blank row here, not null, so its fields can be read even when no mission was
  // found.
  EXPECT_EQ(YsolaSpecialMissionState().info->missionID, 0);

  ZKUserInfo::my.userTimeEventList.push_back(Make<UserTimeEvent>([](auto& event) {
    event.eventType = TimeEventType::YsolaMissionSpecial, event.eventSubID = 30,
    event.endTime = now + TimeSpan::Hours(1);
  }));
  missions.missionList = {Mission(2, MissionClearStateType::Ready), Mission(3, MissionClearStateType::Going)};
  // A mission must belong to the running event and also be in the player's list. Mission 1 is of
  // event 30 but not in the list, 3 is in the list but of event 31, so 2 remains.
  EXPECT_EQ(Column(FindYsolaSpecialMission(), &MissionInfoScript::missionID), Numbers{2});
  EXPECT_EQ(YsolaSpecialMissionState().state, MissionClearStateType::Ready);
  missions.clearMissionIDs = {2};
  // The list of cleared IDs outranks the state stored in the mission, which still says Ready.
  EXPECT_EQ(YsolaSpecialMissionState().state, MissionClearStateType::Clear);
  EXPECT_EQ(YsolaSpecialMissionState().info->missionID, 2);

  Fill(Tables().MissionReward, "missionID rewardType\n 1 500\n 1 501");
  Lock(ServerEventType::ItemTypeLock, 500);
  // The lock on item type 500 takes that reward out of the list. The lookup for a single reward
  // ignores the lock and returns the first row, 500.
  EXPECT_EQ(Column(GetMissionRewards(1), &MissionRewardScript::rewardType), (std::vector<std::int64_t>{501}));
  EXPECT_EQ(GetMissionReward(1)->rewardType, 500);
}

TEST_F(Lookups, MissionPackagesFollowEachOther) {
  Fill(Tables().MissionPackageInfo,
       "packageID missionType goodsID packageCashItemType\n 30 13 3 0\n 10 13 1 31000001\n 20 13 2 0\n 5 13 "
       "9 0");
  Fill(Tables().MissionPackage,
       "packageID RewardIndex missionID\n 10 1 1\n 20 1 2\n 20 2 3\n 20 3 4\n 30 1 5");
  missions.clearMissionIDs = {1, 2};
  // Package 30 stands first in the table and its mission 5 is open too, yet 20 is chosen, so file
  // order doesn't decide. A package stays current while any of its missions is uncleared: 2 is
  // done, but 3 and 4 aren't.
  EXPECT_EQ(GetCurrentOpenMissionPackageInfo(MissionType::MissionPackage)->packageID,
            20);  // 5 has no missions, 10 is done
  missions.clearMissionIDs = {1, 2, 3, 4, 5};
  EXPECT_FALSE(GetCurrentOpenMissionPackageInfo(MissionType::MissionPackage));

  Fill(Tables().MissionInfo, "missionID openValue\n 2 20\n 3 0");
  DataManager::indexes.packageMissionList = Tables().MissionInfo.Rows();
  // openValue splits the missions of a package: 2 has 20 and is a cash mission, 3 has 0 and is a
  // normal one. Mission 4 has no row in packageMissionList and appears in neither list.
  EXPECT_EQ(Column(GetMissionPackageCashMissionList(20), &MissionPackageScript::missionID), Numbers{2});
  EXPECT_EQ(Column(GetMissionPackageNormalMissionList(20), &MissionPackageScript::missionID), Numbers{3});
  Fill(Tables().GoodsRewardGroup, "goodsID rewardType\n 1 1001000\n 1 31000001");
  // Goods 1 pays out item 31000001, which is the packageCashItemType of package 10.
  EXPECT_EQ(GetMissionPackageInfoByGoodsID(1)->packageID, 10);
}

TEST_F(Lookups, LevelMissionsGoStepByStep) {
  // Stands in for the mission manager, notes which clearVal it is asked about and accepts values
  // from 200 up. The notes show which step a lookup chose, which the returned bool alone can't.
  struct Confirming : MissionManager {
    std::vector<std::int64_t> asked;
    bool ConfirmClearLevelMission(const MissionData&, std::int64_t value) const override {
      // The overridden method is const, so recording needs the cast. That is allowed because the
      // object itself isn't const.
      const_cast<Confirming*>(this)->asked.push_back(value);
      return value >= 200;
    }
  } confirming;
  // From here on the lookups ask this manager, so missions go into confirming.missionList and not
  // into the fixture's own missions.
  Managers::Set<MissionManager>(&confirming);
  Fill(Tables().MissionInfo, "missionID achieveType\n 1 4\n 2 4\n 3 1");
  Fill(Tables().LevelMissionInfo,
       "missionID clearCount clearVal missionType\n 1 0 100 0\n 1 1 200 1\n 2 0 300 1");
  constexpr auto boosting = MissionAchieveType(4);
  // The tables have matching steps, but the player has no missions yet, so there is nothing to
  // clear.
  EXPECT_FALSE(CheckCanClearLevelMissionIsActivated(boosting, true, BoostingServerMissionType::Grow));
  confirming.missionList = {Mission(1, MissionClearStateType::Going),
                            Mission(2, MissionClearStateType::Going, 1)};
  EXPECT_FALSE(CheckCanClearLevelMissionIsActivated(boosting, true, BoostingServerMissionType::Grow));
  EXPECT_EQ(confirming.asked, (std::vector<std::int64_t>{100}));  // the second mission is past its last step
  confirming.missionList[0]->rewardClearCount = 1;
  // Mission 1 now stands at step 1, whose missionType is 1. That is Summon, so Grow finds no step
  // to ask about, while Summon asks with 200 and is accepted.
  EXPECT_FALSE(CheckCanClearLevelMissionIsActivated(boosting, false, BoostingServerMissionType::Grow));
  EXPECT_TRUE(CheckCanClearLevelMissionIsActivated(boosting, false, BoostingServerMissionType::Summon));

  // The list is missing when no level mission has the type at all. When the type has rows but none
  // fits the achieve type, as with Grow and 2, the list is still made.
  EXPECT_FALSE(
      GetMissionInfoListByLevelMissionType(BoostingServerMissionType::Production, boosting).Present());
  EXPECT_TRUE(
      GetMissionInfoListByLevelMissionType(BoostingServerMissionType::Grow, MissionAchieveType(2)).Present());
  EXPECT_EQ(Column(GetMissionInfoListByLevelMissionType(BoostingServerMissionType::Summon, boosting),
                   &MissionInfoScript::missionID),
            (Numbers{1, 2}));
  Fill(Tables().LevelMissionReward, "missionID clearCount rewardType\n 1 1 10\n 1 3 11\n 1 3 12\n 1 2 13");
  // Takes every reward of the highest clearCount, here 3, although the row for count 2 comes last
  // in the table.
  EXPECT_EQ(Column(GetLastLevelMissionRewardList(1), &LevelMissionRewardScript::rewardType),
            (std::vector<std::int64_t>{11, 12}));
}

TEST_F(Lookups, ClosedChaptersAreNotFound) {
  Fill(Tables().Chapterinfo, "season difficulty chapterID openAccountLevel\n 1 1 4 10\n 2 1 3 20\n 1 1 5 30");
  Fill(Tables().HardStoryChapterInfo, "ChapterID\n 2\n 1\n 3");
  Fill(Tables().HardStoryStageInfo,
       "Chapter Stage ClearRewardType2 ClearRewardValue2\n 1 10 7 70\n 2 1 0 0\n 3 1 0 0");
  Fill(Tables().StoryVideoInfo, "season chapter\n 1 4\n 2 5\n 1 5");
  EXPECT_TRUE(GetChapterInfo(5));
  // The highest ChapterID counts, not the last row: once chapter 3 is locked further down the
  // answer is 2, though 1 stands after it.
  EXPECT_EQ(GetStoryHardLastChapter()->ChapterID, 3);
  // A chapter of -1 means any chapter of the season, so both videos of season 1 are found.
  EXPECT_EQ(GetStoryVideoInfoList(1, -1).size(), 2u);
  // The scenario number carries its place in its digits: 2, 01 and 03 lead to season 2, difficulty
  // 1, chapter 3, which opens at account level 20. A combination without a row gives -1.
  EXPECT_EQ(CheckStoryStartChapter(201'030'500), 20);
  EXPECT_EQ(CheckStoryStartChapter(1, 2, 4), -1);
  EXPECT_EQ(GetStoryHardNextStageInfo(1, 9)->Stage, 10);
  // After the last stage of a chapter the search moves on to the next chapter: there is no stage
  // 11 in chapter 1, so stage 1 of chapter 2 follows.
  EXPECT_EQ(GetStoryHardNextStageInfo(1, 10)->Chapter, 2);
  // Type and value columns are read in pairs, and pairs left unset are dropped, so just the second
  // pair remains.
  EXPECT_EQ(GetStoryHardRewardList(1, 10), (std::vector{std::pair<std::int64_t, std::int64_t>{7, 70}}));

  Lock(ServerEventType::NormalStoryLock, 5);
  Lock(ServerEventType::NormalStoryLock, 1);  // only the first one counts
  Lock(ServerEventType::HardStoryLock, 3);
  // Chapters 4 and 3 are left. The same lock makes chapter 5 come back null and removes its video
  // from season 1.
  EXPECT_EQ(GetChapterInfoAllList().size(), 2u);
  EXPECT_FALSE(GetChapterInfo(5));
  EXPECT_EQ(GetStoryVideoInfoList(1, -1).size(), 1u);
  EXPECT_EQ(GetStoryHardLastChapter()->ChapterID, 2);
  EXPECT_FALSE(GetStoryHardStageInfo(3, 1));

  Fill(Tables().SubScenarioEventInfo,
       "Chapter Stage EventID Difficult\n 0 1 1 1\n 0 2 3 1\n 1 1 1 1\n 0 9 9 2");
  // The last scenario of chapter 0 at difficulty 1 is stage 2, event 3, written as the ending 00,
  // 02, 03. Stage 9 has difficulty 2 and the remaining row is chapter 1, so neither counts.
  EXPECT_EQ(GetPrologueLastScenarioUID(), 101'000'203);
}

TEST_F(Lookups, RewardsGrowWithWavesScoresAndDamage) {
  Fill(Tables().SeasonWaveReward, "Wave\n 5\n 10\n 15");
  Fill(Tables().OtherBossTrialReward, "otherBossType clearWave\n 1 5\n 2 7\n 1 10");
  Fill(Tables().EventScoreDungeonReward,
       "dungeonID rewardType score\n 1 1 100\n 1 2 200\n 1 1 300\n 1 1 600");
  Fill(Tables().BossScorePhaseInfo, "bossType phase openFloor limit\n 1 1 10 60\n 1 2 20 30\n 2 1 0 5");
  constexpr auto type = EventScoreRewardType(1);
  // The last row reached is taken: wave 12 gives 10. Below the first threshold the first row is
  // returned all the same, so wave 3 gives 5 and callers get a row to show.
  for (auto [wave, row] : {std::pair{3, 5}, {12, 10}, {40, 15}})
    EXPECT_EQ(GetSeasonWaveReward(wave)->Wave, row) << wave;
  for (auto [wave, row] : {std::pair{0, 5}, {9, 5}, {99, 10}})
    EXPECT_EQ(GetOtherBossTrialReward(OtherScoreBossType(1), wave)->clearWave, row) << wave;
  // The two lookups differ below the first threshold: at 50 points one returns the row for 100,
  // the other returns null because nothing has been earned yet. The 200 row has another reward
  // type and is passed over.
  for (auto [score, row, received] : {std::tuple{50, 100, -1}, {300, 300, 300}, {10'000, 600, 600}}) {
    EXPECT_EQ(Of(GetEventScoreReward(1, type, score), &EventScoreDungeonRewardScript::score), row);
    EXPECT_EQ(Of(GetEventScoreRewardProgressReceived(1, type, score), &EventScoreDungeonRewardScript::score),
              received);
  }
  // Limits add up over the phases that are open: at floor 25 both are, 60 + 30 = 90 seconds. At
  // floor 5 none is open, so the time is 0, while the phase lookup still answers with phase 1.
  for (auto [floor, phase, seconds] : {std::tuple{5, 1, 0}, {10, 1, 60}, {25, 2, 90}}) {
    EXPECT_EQ(GetBossScoreMaxPhaseInfo(BossScoreDungeonType(1), floor)->phase, phase);
    EXPECT_EQ(GetBossScoreLimitTime(BossScoreDungeonType(1), floor), float(seconds));
  }
  EXPECT_FALSE(GetBossScoreMaxPhaseInfo(BossScoreDungeonType(3), 5));

  Fill(Tables().DataWorldAreaReward,
       "index itemType1 itemCount1 itemType3 itemCount3 itemType4 itemCount4\n 8 1 10 3 30 4 40");
  // The fourth item is held back unless the area is among today's random buff areas. Adding area 8
  // to that list below brings the count from two to three.
  EXPECT_EQ(Column(GetDataWorldAreaReward(8), &ItemData::ItemCount), (std::vector<std::int64_t>{10, 30}));
  ZKUserInfo::my.dataWorldInfo->randomBuffAreaList = {
      Make<DataWorldRandomArea>([](auto& area) { area.dungeonIndex = 8; })};
  EXPECT_EQ(GetDataWorldAreaReward(8).size(), 3u);
}

TEST_F(Lookups, GuildDungeonStopsAtTheLockedLevel) {
  Fill(Tables().GuildDungeonBossInfo,
       "guildDungeonType bossPosition dungeonLevel bossUnitID\n 1 0 7 70\n 1 0 5 50\n 1 0 6 60\n 1 1 5 51");
  DataManager::indexes.guildDungeonLastStage = 7;
  constexpr auto dungeon = GuildDungeonType(1);
  // A level above the last stage is brought down to it, so 99 is answered with level 7. This needs
  // guildDungeonLastStage, which isn't derived from the table just filled.
  EXPECT_EQ(GetGuildDungeonBossInfo(dungeon, GuildBoss::MainBoss, 99)->bossUnitID, 70);
  Lock(ServerEventType::GuildDungeonLevelLock, 6);
  // The locked level itself is closed, so a lock on 6 leaves 6 - 1 = 5 as the last stage. The boss
  // for level 99 and the list of levels both follow that limit.
  EXPECT_EQ(GetGuildDungeonLastStage(), 5);
  EXPECT_EQ(GetGuildDungeonBossInfo(dungeon, GuildBoss::MainBoss, 99)->bossUnitID, 50);
  EXPECT_EQ(Column(GetGuildDungeonBossInfo(GuildBoss::MainBoss, dungeon),
                   &GuildDungeonBossInfoScript::dungeonLevel),
            Numbers{5});
}

TEST_F(Lookups, ArenaRanksOutsideAllBandsTakeTheOpenOne) {
  // An endRank of -1 marks a band without an end. Rank 500 belongs there, and so does 0, which
  // lies in no band. Both ends of a closed band are included, so rank 10 is still in 1 to 10.
  Fill(Tables().ArenaInfo, "rankerwarType startRank endRank\n 1 101 -1\n 1 11 100\n 1 1 10\n 2 1 -1");
  for (auto [rank, start] : {std::pair{50, 11}, {500, 101}, {0, 101}, {10, 1}})
    EXPECT_EQ(Column(GetArenaInfoScriptListByRank(WorldRankArenaTier(1), rank), &ArenaInfoScript::startRank),
              Numbers{start})
        << rank;
}

TEST_F(Lookups, MembershipsHaveALimit) {
  Fill(Tables().MonthlyMembershipPk, "membershipType membershipTerm membershipMax\n 1 30 60");
  SetSeason(SeasonType::Day, 100);
  auto membership = Make<MonthlyMembershipData>(
      [](auto& data) { data.membershipType = MembershipType(1), data.endDaySeason = 130; });
  // Buying adds a term of 30 days, and the total counted from today may not exceed 60. Ending on
  // day 130 gives 130 + 30 - 100 = 60, which just fits. Day 131 gives 61, so the player must wait
  // 1 day.
  EXPECT_FALSE(IsMonthlyMembershipMaximum(*membership));
  EXPECT_EQ(GetRemainDayActivationMonthlyMembership(*membership), 0);
  membership->endDaySeason = 131;
  EXPECT_TRUE(IsMonthlyMembershipMaximum(*membership));
  EXPECT_EQ(GetRemainDayActivationMonthlyMembership(*membership), 1);
  membership->membershipType = MembershipType(9);
  // -1 means the membership type has no row, which differs from 0, where a purchase is possible
  // right away.
  EXPECT_EQ(GetRemainDayActivationMonthlyMembership(*membership), -1);

  Fill(Tables().PopupShop, "shopOpenType shopOpenVal\n 22 1000\n 23 5\n 1 0");
  ZKUserInfo::my.pointData = Make<PointData>([](auto& data) { data.totalPoint = 999; });
  // At 999 points the shop asking for 1000 is still closed, and at exactly 1000 it opens. The row
  // with open type 1 isn't a point shop and stays out both times.
  EXPECT_EQ(Column(GetPointPopupShopInfoList(), &PopupShopScript::shopOpenVal),
            (std::vector<std::int64_t>{5}));
  ZKUserInfo::my.pointData->totalPoint = 1000;
  EXPECT_EQ(GetPointPopupShopInfoList().size(), 2u);
}

TEST_F(Lookups, ConstellationsRewardTheGrowthOfTheirUnits) {
  Fill(Tables().ConstValue, "type value\n 10 5");  // awakening ends at 5, transcendence begins
  Fill(Tables().ConstellationGroupInfo,
       "constellationID constellationGroupID node1UnitID node2UnitID node3UnitID\n 1 2 2 5 0\n 1 1 1 0 2\n 1 "
       "2 5 7 2");
  Fill(Tables().ConstellationReward, R"(
    constellationID constellationIndex openType openValue
    1               1                  1        1
    1               2                  2        2
    1               3                  3        10
    1               4                  4        3)");
  auto groups = GetConstellationGroupInfos();
  // The nodes of all rows with the same group are merged: empty nodes are dropped, and 2 and 5,
  // which group 2 has in two rows, are listed once.
  EXPECT_EQ(GetConstellationGroupInfoDic(groups),
            (std::map<std::int32_t, Numbers>{{1, {1, 2}}, {2, {2, 5, 7}}}));
  // Maps a unit to the nodes that follow it. The empty middle node of the second row is skipped,
  // so 1 leads to 2. An empty last node is kept as 0: 5 leads to 0 in the first row and to 7 in
  // the third.
  EXPECT_EQ(GetConstellationConnectionDic(groups),
            (std::map<std::int32_t, Numbers>{{1, {2}}, {2, {5, 0}}, {5, {0, 7}}, {7, {2}}}));

  // Awakening 7 is split at 5 into 5 levels of awakening and 2 of transcendence. With the 4 of
  // unit 5 that makes 9 of awakening, one short of the 10 the third reward wants.
  Own(2, 7, 1);
  Own(5, 4, 2);
  std::string met;
  for (auto& reward : GetConstellationRewards()) met += IsRewardConstellation(groups[0], reward) ? '1' : '0';
  EXPECT_EQ(met, "1101");  // 2 units, 2 levels of transcendence, 9 of awakening, 3 revolutions

  // Claims the rewards whose bits are set, where bit 0 is constellationIndex 1, and returns
  // completion, the next unclaimed index and the red dot together. It replaces the player's
  // constellation data, so the checks without any data must run before the first call.
  auto state = [](std::int64_t claimed) {
    ZKUserInfo::my.constellationDatas = {
        Make<ConstellationData>([=](auto& data) { data.constellationID = 1, data.openBitflag = claimed; })};
    auto state = IsCompleteConstellation(1);
    return std::tuple(state.complete, state.next,
                      IsReddotConstellation(GetConstellationGroupInfos(), GetConstellationRewards(), 1));
  };
  EXPECT_FALSE(IsCompleteConstellation(1).complete);
  EXPECT_TRUE(IsReddotConstellation(groups, GetConstellationRewards(), 1));
  // Index 3 is the unclaimed one, but its condition isn't met, so there is no red dot. With 0b0011
  // index 4 is open as well and its condition is met, which lights the dot although next still
  // says 3.
  EXPECT_EQ(state(0b1011), std::tuple(false, 3, false));
  EXPECT_EQ(state(0b0011), std::tuple(false, 3, true));
  EXPECT_EQ(state(0b1111), std::tuple(true, -1, false));
}

TEST_F(Lookups, EquipmentAsksForItsUnitAndItsForge) {
  Fill(Tables().ItemInfo, "ItemType rarity itemTier\n 3001001 5 2\n 3001002 5 1\n 3009001 4 0");
  Fill(Tables().EquipSubStat,
       "equipID optionIndex statType value unitOnly\n 3001001 1 4 10 1\n 3001002 1 4 10 1");
  Fill(Tables().EquipSubAddStat, "rarity statType\n 5 4");
  Fill(Tables().EquipForgeFixAddStatCount, "equipGroup rarity itemTier addStatCount\n 1 5 2 2\n 1 5 1 4");
  auto weapon = [](std::int64_t type, std::int64_t uid) {
    return Make<ItemData>([=](auto& item) { item.ItemType = type, item.ItemUID = uid; });
  };
  ZKUserInfo::my.Items = {weapon(3'001'001, 1), weapon(3'001'002, 2)};
  // Both weapons have unitOnly set and differ in itemTier, so the tier 1 weapon doesn't ask for a
  // unit. Once a unit stat is stored under the item's UID, the first one stops asking too.
  EXPECT_TRUE(IsSelectUnitEquipItem(ZKUserInfo::my.Items[0]));
  EXPECT_FALSE(IsSelectUnitEquipItem(ZKUserInfo::my.Items[1]));
  ZKUserInfo::my.equipmentUnitStats.push_back(
      Make<EquipmentUnitStat>([](auto& stat) { stat.equipItemUID = 1; }));
  EXPECT_FALSE(IsSelectUnitEquipItem(ZKUserInfo::my.Items[0]));

  auto forge =
      Make<EquipmentForgeData>([](auto& data) { data.equipItemUID = 1, data.statType1 = EStatType::ATK; });
  // The number of lines to expect comes from the item behind equipItemUID: weapon 1 is rarity 5,
  // tier 2, which has 2 lines. Just one is set, so the second is still unidentified. Weapon 2 is
  // tier 1 and has 4.
  EXPECT_TRUE(IsUnidentifiedForgeStat(*forge));
  forge->statType2 = EStatType::DEF, forge->statValue2 = 8;
  EXPECT_FALSE(IsUnidentifiedForgeStat(*forge));
  EXPECT_EQ(GetEquipmentForgeStatValue(*forge, EStatType::DEF).second, 8);
  forge->equipItemUID = 2, forge->statType3 = EStatType::LIFE;
  EXPECT_TRUE(IsUnidentifiedForgeStat(*forge));  // there is no fourth line

  Fill(Tables().TransmissionMaterial, "equipType rarity originTier enhance\n 1 5 2 9\n 1 5 2 3\n 1 5 2 6");
  constexpr auto slot = ItemEquipType::Weapon;
  // Finds the smallest enhance that isn't below the one asked for: 4 leads to 6, although 9 stands
  // first in the table. Above 9 there is none, hence null for 10.
  EXPECT_EQ(GetTransMissionMaterialInfo(slot, ItemRarity::Legend, ItemTier::Tier2, 4)->enhance, 6);
  EXPECT_FALSE(GetTransMissionMaterialInfo(slot, ItemRarity::Legend, ItemTier::Tier2, 10));
  // This constant caps the list, so 9 drops out. The rest comes sorted by enhance and not in file
  // order.
  Fill(Tables().ConstValue, "type value\n 201 6");
  EXPECT_EQ(Column(GetTransMissionMaterialInfoList(slot, ItemRarity::Legend, ItemTier::Tier2),
                   &TransmissionMaterialScript::enhance),
            (Numbers{3, 6}));

  // targetType decides what targetID is compared with: 1 means the unit's ID, 2 its region. The
  // first weapon fits unit 10 by ID, the second fits unit 11 by its region 3.
  Fill(Tables().IgnitionWeaponInfo, "itemType targetType targetID\n 3009001 1 10\n 3009002 2 3");
  Fill(Tables().UnitInfo, "unitID regionType\n 10 1\n 11 3");
  auto& units = Tables().UnitInfo.Rows();
  EXPECT_TRUE(IsEquipUniqueIgnitionWeapon(*units[0], 3'009'001) &&
              IsEquipUniqueIgnitionWeapon(*units[1], 3'009'002));
  EXPECT_FALSE(IsEquipUniqueIgnitionWeapon(*units[1], 3'009'001) ||
               IsEquipUniqueIgnitionWeapon(*units[0], 3'009'002));
}

TEST_F(Lookups, EffectsHaveTextsAndUnitsVoices) {
  static_assert(DataManagerExtension::GetUtilType(Define::EBUFF_TYPE::IGNORE_SELECTED_DEBUFF) ==
                EUTIL_TYPE::IGNORE_DEBUFF_TYPE);
  static_assert(DataManagerExtension::GetUtilType(Define::EBUFF_TYPE::IGNORE_DEBUFF) ==
                EUTIL_TYPE::BUFF_TYPE);
  static_assert(DataManagerExtension::GetUtilType(EStatType::ATK) == EUTIL_TYPE::NONE);
  Fill(Tables().UtilInfo, "utilType enumType nameStr\n 0 5 50\n 6 5 60\n 6 2 61");
  // For IGNORE_DEBUFF_TYPE the last argument is the enumType to look for, so 5 finds 60 and not
  // 61. For BUFF_TYPE it is the middle argument.
  EXPECT_EQ(GetUtilInfoScript(EUTIL_TYPE::IGNORE_DEBUFF_TYPE, 2, 5)->nameStr, 60);
  EXPECT_EQ(GetUtilInfoScript(EUTIL_TYPE::BUFF_TYPE, 5, 2)->nameStr, 50);

  using enum Define::GameVoiceType;
  // -1 means the unit has no special voice, while 0 is a valid entry. Unit 2 therefore keeps the
  // normal line in special mode, as does a voice type without a special counterpart.
  Fill(Tables().UnitVoice, "unitID mainVoice_ex01\n 1 0\n 2 -1");
  auto voice = [](std::int32_t unit, Define::GameVoiceType type, bool special) {
    return GetVoiceTypeBySpecialMode(type, *Make<UnitInfoScript>([=](auto& row) { row.unitID = unit; }),
                                     special);
  };
  EXPECT_EQ(voice(1, uDialogMain_02, true), uDialogMain_ex_02);
  EXPECT_EQ(voice(1, uDialogMain_02, false), uDialogMain_02);
  EXPECT_EQ(voice(2, uDialogMain_02, true), uDialogMain_02);
  EXPECT_EQ(voice(1, uGetUnit, true), uGetUnit);
}
