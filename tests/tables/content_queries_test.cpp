/*
 * Checks the lookups that turn game tables and the player's state into answers about stories,
 * rankings, shop goods, collections, the house, bosses and progress. A test writes small tables
 * with Fill, puts matching play data into ZKUserInfo::my, asks a query and compares. Fill replaces
 * a table's whole content, so a second Fill of the same table drops the earlier rows, while the
 * other tables keep theirs. Some answers also hang on the clock, the season or server events, so
 * these are changed between two calls of the same query.
 */
#include "../state/make.hpp"
#include "../state/recorders.hpp"
#include "../state/small_store.hpp"
#include "fill.hpp"
#include "state/arena/rankings.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/content_state.hpp"
#include "state/gods/god_groups.hpp"
#include "state/guild/guild.hpp"
#include "state/guild/guild_levels.hpp"
#include "state/holders.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/minigames/vending_machine.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/story/hard_story.hpp"
#include "state/story/story_places.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/account_stats.hpp"
#include "state/units/revolution_road.hpp"
#include "ui/extension/goods_price.hpp"

using namespace Defines;
using namespace DataManager;
using namespace DataManagerExtension;

namespace {

struct ContentQueries : PlayerTest {
  // indexes is global and outlives a test, so whatever an earlier test left in it is dropped
  // before new rows are filled in.
  ContentQueries() { indexes = {}; }
  // Adds a server event that doesn't run out, as endTime is the latest date there is. The kind
  // goes into eventSubID and the thing it locks into eventSubID2, such as chapter 5 for
  // NormalStoryLock.
  static void Lock(ServerEventType kind, int value) {
    ZKUserInfo::my.serverEvents.push_back(Make<TimeEvent>([=](auto& event) {
      event.eventSubID = int(kind), event.eventSubID2 = value, event.endTime = DateTime::Max();
    }));
  }
  static Ref<ItemData> Item(std::int64_t itemType, int awake = 0) {
    return Make<ItemData>([=](auto& item) { item.ItemType = itemType, item.awake = awake; });
  }
};

}  // namespace

TEST_F(ContentQueries, StoryGoesOnFromWhereItStands) {
  // The digits carry the place: chapter times 10'000, stage times 100 and the save point in the
  // last two, so 3, 5 and 23 end in 30'523. Season and difficulty stand above them.
  EXPECT_EQ(ConvertStoryUid(1, 1, 3, 5), 101'030'500);
  EXPECT_EQ(std::tuple(GetStorySeason(101'030'523), GetDifficult(101'030'523), GetChapter(101'030'523),
                       GetStage(101'030'523), GetSavePoint(101'030'523)),
            std::tuple(1, 1, 3, 5, 23));
  Fill(Tables().Substoryinfo, "subStoryUID\n 101030100\n 101030101\n 101030200\n 101040100\n 102010100");
  EXPECT_EQ(GetNextStage(3, 1)->subStoryUID, 101'030'101);  // a later save point of the same stage
  EXPECT_EQ(GetNextStage(3, 2)->subStoryUID, 101'040'100);
  // The row ending in 101 is a save point within stage 1, so the list has one entry for each of
  // the chapter's two stages.
  EXPECT_EQ(Column(GetSubStoryList(1, 3), &SubstoryinfoScript::subStoryUID),
            (std::vector<std::int64_t>{101'030'100, 101'030'200}));
  EXPECT_EQ(GetChapterList(1).size(), 2u);

  // EventID is matched with the last two digits of the story's place. After 100 comes event 5 of
  // the same stage, so the stage doesn't change; after 105 comes stage 2, so it does.
  Fill(Tables().SubScenarioEventInfo,
       "Chapter Stage EventID Difficult\n 3 1 0 1\n 3 1 5 1\n 3 2 0 2\n 5 1 0 1");
  EXPECT_FALSE(CheckChangeStage(101'030'100));
  EXPECT_TRUE(CheckChangeStage(101'030'105));
  EXPECT_EQ(GetNextSubStoryEvent(101'030'105)->Stage, 2);  // whatever its difficulty
  EXPECT_FALSE(GetSubStoryEvent(101'030'200));             // but only a normal one plays
  EXPECT_EQ(GetNextSubStoryEvent(101'030'200)->Chapter, 5);
  Lock(ServerEventType::NormalStoryLock, 5);
  EXPECT_FALSE(GetNextSubStoryEvent(101'030'200));

  Fill(Tables().Storyreward,
       "subStoryUID rewardType rewardValue\n 101030500 7 1\n 101030510 8 2\n 101030600 9 3");
  EXPECT_EQ(GetCompleteStoryReward(7, 101'030'523).size(), 2u);
  // The furthest row whose saveStoryValue lies strictly below the story wins: 100 isn't past 100
  // and gives -1, 101 gives tutorial 3. Type 0 and a value of -1 don't take part, or tutorials 9
  // and 8 would turn up for 100.
  Fill(Tables().TutorialInfo, "tutorialID tutorialType saveStoryValue\n 3 1 100\n 5 1 200\n 9 0 50\n 8 1 -1");
  for (auto [story, index] : {std::pair{100, -1}, {101, 3}, {201, 5}})
    EXPECT_EQ(GetLocalSaveTutorialIndex(story), index);
}

TEST_F(ContentQueries, RanksAndScoresFallIntoBrackets) {
  // The rows needn't be sorted by score: 2500 reaches 0 and 2000 but not 3000, so the highest tier
  // reached is 2.
  Fill(Tables().ArenaTierInfo, "tier arenaScore rank\n 3 0 -1\n 1 3000 -1\n 2 2000 -1");
  EXPECT_EQ(TryGetArenaTierInfo(2500, 1)->tier, 2);
  Fill(Tables().ArenaTierInfo, "tier arenaScore rank\n 1 0 100\n 2 0 -1");
  EXPECT_EQ(TryGetArenaTierInfo(0, 50)->tier, 2);
  EXPECT_EQ(TryGetArenaTierInfo(0, 100)->tier, 1);
  // A bracket runs from its rankRangeStart to the next row's, and the last one has no end. Place 0
  // lies before all of them and gets the last row too, not null.
  Fill(Tables().AdminWarPoint, "rankRangeStart AdminstratorWarPoint\n 1 30\n 11 20\n 101 10");
  for (auto [place, points] : {std::pair{10, 30}, {11, 20}, {5000, 10}, {0, 10}})
    EXPECT_EQ(GetRankerWarPointScript(place)->AdminstratorWarPoint, points) << place;
  // rankRangeEnd is inclusive, and the narrowest range that still holds the place counts: 10 fits
  // both 10 and 100 and gets 9. Beyond 1000 there are no points, and the 77 belongs to the other
  // tier.
  Fill(Tables().Worldrankarenapoint,
       "rankRangeEnd arenaPoint rankTier\n 100 5 1\n 10 9 1\n 1000 1 1\n 10 77 2");
  for (auto [place, points] : {std::pair{10, 9}, {50, 5}, {1000, 1}, {1001, 0}})
    EXPECT_EQ(GetWorldrankarenapoint(place, WorldRankArenaTier::Tier1), points) << place;
  Fill(Tables().BossScoreDailyReward, "BossType Phase TotalDamage\n 1 1 0\n 1 1 1000\n 1 2 500");
  EXPECT_EQ(GetBossScoreGetDayReward(2000, 1, BossScoreDungeonType::ZararAruvOve)->TotalDamage, 1000);
  // The second row ends the walk.
  EXPECT_EQ(GetBossScoreGetDayReward(600, 2, BossScoreDungeonType::ZararAruvOve)->TotalDamage, 0);
  EXPECT_FALSE(GetBossScoreGetDayReward(600, 2, BossScoreDungeonType::Voriruve));
  // guildExp is where a level begins, so exactly 100 is level 2 already. An exp of 0 is below even
  // the first row's 10 and still gives level 1.
  Fill(Tables().GuildLevelInfo, "guildLevel guildExp\n 1 10\n 2 100");
  for (auto [exp, level] : {std::pair{0, 1}, {99, 1}, {100, 2}})
    EXPECT_EQ(GetGuildLevelInfo(exp)->guildLevel, level) << exp;

  Fill(Tables().ItemInfo, "ItemType rarity\n 4010000 4");
  Fill(Tables().ExpeditionRecomUnitList, "groupID unitID6\n 3 10");
  // Unit 10 gets its rarity from item 4010000 and is recommended for group 3, not for group 4. Its
  // awake of 8 still earns the 1 point of the awake6 column.
  auto unit = Make<UnitData>([](auto& unit) { unit.UnitID = 10, unit.awake = 8; });
  // Halves go to the even neighbour.
  for (auto [base, rate, points] : {std::tuple{1233, 150, 1851}, {24, 10, 2}, {14, 10, 2}, {14, 0, 0}}) {
    // For a recommended unit the sum of base and awake points is scaled by the percentage in
    // constant 189: (1233 + 1) * 150 / 100 = 1851. Both 25 * 10 / 100 = 2.5 and 15 * 10 / 100 =
    // 1.5 become 2.
    Fill(Tables().AgitExpeditionUnitPoint, fmt::format("unitRarity basePoint awake6\n 4 {} 1", base));
    Fill(Tables().ConstValue, fmt::format("type value\n 189 {}", rate));
    EXPECT_EQ(GetAgitExpeditionUnitPoint(*unit, 3), points);
    EXPECT_EQ(GetAgitExpeditionUnitPoint(*unit, 4), base + 1);
  }
}

TEST_F(ContentQueries, PricesAndLimitsOfGoods) {
  SmallStore store;
  Fill(Tables().GoodsIncreaseCost, "buyCodeID buyCount costType costVal\n 4 0 1001000 10\n 4 2 1001000 30");
  Fill(Tables().GoodsInGameCost, "buyIngameCodeID costType costVal\n 4 1002000 7");
  // Purchases are kept by ShopUID. With 2 made, the increasing price takes the row with buyCount
  // 2, and a limit of 5 leaves 3.
  ZKUserInfo::my.shopData->dicUserPurchaseInfo[55] =
      Make<UserPurchaseInfo>([](auto& info) { info.buyCount = 2; });
  auto goods = [](ShopCostType cost) {
    return *Make<ShopInfo>([=](auto& goods) {
      goods.ShopUID = 55, goods.costID = 4, goods.buyCount = 5, goods.costType = cost,
      goods.buyInitType = BuyInitType::Daily;
    });
  };
  EXPECT_EQ(PriceOf(goods(ShopCostType::Cash)).text, "Unknown");
  EXPECT_EQ(PriceOf(goods(ShopCostType::Free)).text, "25938 {0}");
  EXPECT_EQ(PriceOf(goods(ShopCostType::GameItem)).item->ItemCount, 7);
  EXPECT_EQ(PriceOf(goods(ShopCostType::IncreaseCostGameItem)).item->ItemCount, 30);  // the third one
  EXPECT_FALSE(PriceOf(goods(ShopCostType::Advertising)).text ||
               PriceOf(goods(ShopCostType::Advertising)).item);

  auto daily = goods(ShopCostType::Cash);
  auto count = PurchaseCountOf(daily);
  EXPECT_EQ(std::tuple(count->stringID, count->left, count->limit), std::tuple(26188, 3, 5));
  // With these two settings the purchases made aren't taken off, so all 5 are left.
  daily.shopType = ShopType::PopupShop, daily.shopOpenType = ShopOpenType::Lock;
  EXPECT_EQ(PurchaseCountOf(daily)->left, 5);
  daily.buyInitType = BuyInitType::Normal;
  EXPECT_FALSE(PurchaseCountOf(daily));

  // endRank closes a bracket: place 2 lies past 1 and within 3, which allows 4 purchases. Without
  // a matching goodsID the goods' own buyCount of 5 counts.
  Fill(Tables().WorldbossRanking,
       "goodsID endRank buyCount startSeasonState\n 9 1 5 1\n 9 3 4 1\n 9 10 3 1\n 9 100 1 1");
  auto hunt = goods(ShopCostType::Cash);
  EXPECT_EQ(GetNameHuntBuyCount(hunt), 5);
  hunt.goodsID = 9;
  auto rank = Make<WorldBossDungeonRankerUserData>([](auto& ranker) {
    ranker.bossType = WorldBossDungeonType::Tolvak, ranker.playData = New<AccountSimpleData>(),
    ranker.playData->accountID = 7;
  });
  ZKUserInfo::my.worldBossDungeonInfo->rankUserDataList = {rank};
  rank->rank = 1;
  EXPECT_EQ(GetNameHuntBuyCount(hunt), 1);  // before its season
  SetSeason(SeasonType::WorldBossDungeon, 3, 1);
  for (auto [place, limit] : {std::pair{1, 5}, {2, 4}, {5, 3}, {50, 1}}) {
    rank->rank = place;
    EXPECT_EQ(GetNameHuntBuyCount(hunt), limit) << place;
  }
  EXPECT_EQ(GetGoodsOpenErrorString(daily, Define::GoodsOpenError::BossScore), "");
  daily.shopOpenVal = 101'030'500;
  EXPECT_EQ(GetGoodsOpenErrorString(daily, Define::GoodsOpenError::Story), "26277 3");
}

TEST_F(ContentQueries, GodInventoryAsksForItems) {
  // The awake must match exactly: 3 is asked for, while 4 gives -1, the answer for an item that no
  // open collection wants.
  Fill(Tables().GodInventoryItem, "godInventoryID index itemType awake\n 37 1 101 3\n 37 2 101 2");
  Fill(Tables().GodInventoryEventItem, "godInventoryEventID index itemType awake\n 5 1 102 0");
  Fill(Tables().GodInventoryEventInfo, "godInventoryEventID reward1statType\n 5 4");
  EXPECT_EQ(GetRemainCollectionGroupCountByItem(*Item(101, 3)), 1);
  EXPECT_EQ(GetRemainCollectionGroupCountByItem(*Item(101, 4)), -1);
  EXPECT_EQ(GetRemainCollectionGroupCountByItem(*Item(102)), -1);  // its event is closed
  ZKUserInfo::my.userTimeEventList = {Make<UserTimeEvent>([](auto& event) {
    event.eventType = TimeEventType::GodsInventory, event.eventSubID = 5, event.startTime = now,
    event.endTime = now + TimeSpan::Hours(1);
  })};
  EXPECT_EQ(GetRemainCollectionGroupCountByItem(*Item(102)), 1);
  EXPECT_EQ(TryGetGodInventoryCategoryStat(Define::EGOD_INVENTORY_TAB::Event).size(), 1u);
  // The event lasts one hour from now, so two hours later its stats are gone although it is still
  // in the list.
  Clock::SetUtc(now + TimeSpan::Hours(2));
  EXPECT_TRUE(TryGetGodInventoryCategoryStat(Define::EGOD_INVENTORY_TAB::Event).empty());

  Fill(Tables().GodInventoryInfo,
       "godInventoryID godInventoryCategory reward1statType reward1statVal\n 37 1 1 10\n 38 1 1 5");
  Fill(Tables().GodInventoryCategoryInfo,
       "godInventoryCategory level collectionCount reward1statType reward1statVal\n 1 1 0 5 3\n 1 2 2 5 9");
  // In record 3, collectionVal8 stands for ID 37 and collectionVal9 for ID 38. The first is
  // complete and pays its 10, the second pays nothing. One finished collection meets the count of
  // 0 for category level 1 but not the 2 for level 2, so the category adds 3 and not 9.
  auto progress = Make<GodInventoryData>(
      [](auto& data) { data.index = 3, data.collectionVal8 = 3, data.collectionVal9 = 0; });
  List<Ref<AccountStatData>> stats;
  AccountStats::GetGodInventoryStat({progress}, stats);
  EXPECT_EQ(Column(stats, &AccountStatData::totalVal), (std::vector<std::int64_t>{10, 3}));
}

TEST_F(ContentQueries, HouseHasRoomsAndRelics) {
  // A floor's number is a spaceExpand key, and 0 means that the floor is closed. Level 1 holds 5 +
  // 0 + 3 = 8 units, and floor 2 opens at level 2, the first with a space there.
  Fill(Tables().AgitLevelInfo,
       "agitLevel floor1Space floor2Space floor3Space\n 1 11 0 31\n 2 1 1 0\n 3 1 2 0");
  Fill(Tables().AgitSpaceExpand, "spaceExpand unitMaxCount\n 11 5\n 31 3");
  EXPECT_EQ(GetAgitUnitCount(1), 8);
  EXPECT_EQ(GetAgitUnitCount(9), 0);
  EXPECT_EQ(GetAgitFloorOpenLevel(2), 2);
  EXPECT_EQ(GetAgitFloorOpenLevel(4), -1);
  EXPECT_EQ(GetAgitCollectionTabType(13'002'007), Define::EAGIT_COLLECTION_TAB::FRAME);
  EXPECT_EQ(GetAgitCollectionTabType(3'002'007), Define::EAGIT_COLLECTION_TAB::NONE);

  Fill(Tables().ItemInfo, "ItemType setID rarity\n 21001001 12 4\n 21001002 12 3\n 21001003 9 5");
  Fill(Tables().RelicSetStat, "setID rarity count value\n 12 3 2 70\n 12 3 4 90");
  // The pieces of set 12 have rarities 4 and 3, and the set counts as the lower one, Rare. Two
  // pieces reach the row for 2 but not the one for 4. Item 5 isn't in the catalogue and forms no
  // set.
  auto sets = GetRericSetCount({Item(21001001), Item(21001003), Item(21001002), Item(5)});
  ASSERT_EQ(sets.size(), 2u);
  EXPECT_EQ(std::tuple(sets[0]->rarity, sets[0]->count), std::tuple(ItemRarity::Rare, 2));
  EXPECT_EQ(GetAgitRelicSetStat(*sets[0])->value, 70);
  EXPECT_FALSE(GetAgitRelicSetStat(*sets[1]));
}

TEST_F(ContentQueries, BossesAndRevolutions) {
  auto boss = Make<WorldBossInfoScript>([](auto& boss) { boss.maxHP = 100; });
  auto& period = *ZKUserInfo::my.worldBossDungeonInfo->periodBossData;
  period.totalBossDeal = 99;
  EXPECT_FALSE(IsMainWorldBossCurrentSeason(*boss));
  // Damage equal to maxHP isn't enough yet: as long as the season count is still the 4 of
  // endSeasonCount, neither query reports an end. Both do once season 5 runs.
  period.totalBossDeal = 100, period.endSeasonCount = 4;
  SetSeason(SeasonType::WorldBossDungeon, 4);
  EXPECT_FALSE(IsMainWorldBossDie(*boss));
  EXPECT_FALSE(IsWorldSubBossEnd());
  ZKUserInfo::my.seasonData[0]->seasonCount = 5, ZKUserInfo::my.seasonData[0]->seasonState = 1;
  EXPECT_TRUE(IsMainWorldBossDie(*boss));
  EXPECT_TRUE(IsWorldSubBossEnd());

  auto row = Make<EventCookiePresentScript>([](auto& row) { row.Present1Value = row.Present2Value = 1; });
  auto presents = Make<EventCookiePresentData>([](auto& data) { data.present3 = 2; });
  EXPECT_EQ(GetPresentProgress(*presents, 3, *row), (PresentProgress{1, 2}));
  EXPECT_TRUE(IsAlreadyData(*presents, 8, 1));

  // Step 2 has no mission, but step 1 asks for 501. So unit 7 isn't complete on StepClear alone,
  // and needs the mission of the earlier step as well.
  Fill(Tables().MemberRevolutionMissioInfo, "unitID revolutionRoadStep missionID\n 7 1 501\n 7 2 0");
  ZKUserInfo::my.memberRevolutionRoadData->SetMemberRevolutionRoadUnitData(
      Make<MemberRevolutionRoadUnitData>([](auto& road) {
        road.unitID = 7, road.revolutionRoadStep = 2,
        road.dungeonClear = MemberRevolutionClearState::StepClear;
      }));
  EXPECT_FALSE(CheckRevolutionComplete(7));
  Managers::Mission().AddClearMissionID(501);
  EXPECT_TRUE(CheckRevolutionComplete(7));
  EXPECT_FALSE(CheckRevolutionComplete(8));
}

TEST_F(ContentQueries, ProgressIsPackedInBits) {
  Fill(Tables().ConstValue, "type value\n 157 20");
  Fill(Tables().EventVendingMachine, "subEventID movePageItemRewardIndex lastPage\n 5 2 4");
  // Constant 157 gives a page 20 bits, and a tab holds three pages. Page 1 is the low bits of
  // tab1Data, where 0b10 is reward 2 without reward 1. Page 21 is the third of tab 7, hence the
  // shift by 40.
  auto play = Make<EventVendingMachinePlayData>([](auto& play) {
    play.subEventID = 5, play.tab1Data = 0b10 | 0b11ll << 20,
    play.tab7Data = VendingMachineAllClearBitFlag << 40;
  });
  ZKUserInfo::my.eventVendingMachineDatas = {play};
  EXPECT_TRUE(CheckGetRewardVendingMachinePage(*play, 2, 1));
  EXPECT_FALSE(CheckGetRewardVendingMachinePage(*play, 1, 1));
  EXPECT_EQ(CheckGetRewardCountVendingMachinePage(*play, 21), 20);
  EXPECT_EQ(CheckGetRewardCountVendingMachinePage(*play, 22), 0);
  // Reward 2, named by movePageItemRewardIndex, opens the next page. It is taken on pages 1 and 2
  // but not on 3, so 3 is the last one open.
  EXPECT_EQ(CheckLastOpenVendingMachinePage(5), 3);
  EXPECT_TRUE(CheckOpenVendingMachinePage(5, 3));
  EXPECT_FALSE(CheckOpenVendingMachinePage(5, 4));

  Fill(Tables().HardStoryChapterInfo, "ChapterID OpenAFKTrainingFloor\n 1 0\n 2 0");
  ZKUserInfo::my.traningData->data = New<AFKTraningData>();
  // A 7 in stage3 sets three bits but counts as two stars. It also completes stage 3, which opens
  // stage 4 and not yet stage 5.
  auto chapter = Make<StoryHardChapterPlayData>([](auto& play) { play.chapter = 1, play.stage3 = 7; });
  ZKUserInfo::my.storyHardPlayDatas = {chapter};
  EXPECT_EQ(GetHardStoryStageStarCollect(*chapter), 2);
  EXPECT_EQ(LastCompleteStage(*chapter), 3);
  auto stage = [](int chapter, int number) {
    return *Make<HardStoryStageInfoScript>(
        [=](auto& stage) { stage.Chapter = chapter, stage.Stage = number; });
  };
  EXPECT_TRUE(CheckStageOpenCondition(stage(1, 4)));
  EXPECT_FALSE(CheckStageOpenCondition(stage(1, 5)));
  EXPECT_FALSE(CheckStageOpenCondition(stage(2, 1)));
  // The first stage of a chapter waits for stage 10 of the chapter before it; a 1 without the
  // higher bits is enough.
  chapter->stage10 = 1;
  EXPECT_TRUE(CheckStageOpenCondition(stage(2, 1)));
  EXPECT_FALSE(CheckStageOpenCondition(stage(3, 1)));  // no such chapter
}
