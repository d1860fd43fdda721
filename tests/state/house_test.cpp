/*
 * Checks the player's house: its rooms, relic sets and citizen collections, how changes from a
 * result are merged in, and how the daily reward is claimed. The look-ups need only table rows and
 * held items. The claim runs over several frames: it may ask a question, sends a request after a
 * yes, and waits for the reply, so that test has to turn the loop between its steps. The player,
 * the tables and the shown popups are shared, and each step builds on the ones before.
 */
#include "model/popups/house.hpp"
#include "player.hpp"
#include "state/house/agit.hpp"
#include "state/house/citizens.hpp"
#include "state/house/house_catalogue.hpp"

using namespace Defines;
using namespace ZKUserInfo;
using namespace DataManager;

TEST_F(PlayerTest, HouseHasRoomsAndRelics) {
  // A floor's value names a row of the expansion table, and 0 is a closed floor. Level 1 therefore
  // houses 5 + 0 + 3 = 8. Floor 2 is closed at level 1 and opens at level 2; a floor that doesn't
  // exist gives -1.
  Fill(Tables().AgitLevelInfo, "agitLevel floor1Space floor2Space floor3Space\n 1 11 0 31\n 2 1 1 0\n 3 1 2 0");
  Fill(Tables().AgitSpaceExpand, "spaceExpand unitMaxCount\n 11 5\n 31 3");
  EXPECT_EQ(GetAgitUnitCount(1), 8);
  EXPECT_EQ(GetAgitUnitCount(9), 0);
  EXPECT_EQ(GetAgitFloorOpenLevel(2), 2);
  EXPECT_EQ(GetAgitFloorOpenLevel(4), -1);
  // The two types differ only in their leading part, and that decides the tab.
  EXPECT_EQ(GetAgitCollectionTabType(13'002'007), Define::EAGIT_COLLECTION_TAB::FRAME);
  EXPECT_EQ(GetAgitCollectionTabType(3'002'007), Define::EAGIT_COLLECTION_TAB::NONE);

  Fill(Tables().ItemInfo, "ItemType setID rarity\n 21001001 12 4\n 21001002 12 3\n 21001003 9 5");
  Fill(Tables().RelicSetStat, "setID rarity count value\n 12 3 2 70\n 12 3 4 90");
  // Items of one set are counted together under their lowest rarity: 4 and 3 make a Rare set of 2.
  // The item without a row belongs to no set.
  auto sets = GetRericSetCount({Item(21001001), Item(21001003), Item(21001002), Item(5)});
  ASSERT_EQ(sets.size(), 2u);
  EXPECT_EQ(std::tuple(sets[0]->rarity, sets[0]->count), std::tuple(ItemRarity::Rare, 2));
  // The stat needs the set, the rarity and the count. Two pieces reach the row of 2 but not that
  // of 4; set 9 has no row at all.
  EXPECT_EQ(GetAgitRelicSetStat(*sets[0])->value, 70);
  EXPECT_FALSE(GetAgitRelicSetStat(*sets[1]));
}

TEST_F(PlayerTest, CitizensAreRegisteredOnce) {
  Tables().CitizenCollectionInfo.Replace(
      List<Ref<CitizenCollectionInfoScript>>{Make<CitizenCollectionInfoScript>([](auto& row) {
        // The second place is left empty, and the gap must not keep the third from being checked.
        row.citizenCollectionID = 1, row.citizenCollectionCategory = Category(1), row.citizen1ItemType = 5,
        row.citizen1Awake = 2, row.citizen3ItemType = 6, row.citizen3Awake = 2;
      })});
  // Awake 3 is more than the 2 asked for and is enough, but 1 is too low. One citizen short keeps
  // the whole collection closed.
  Hold(5, 1, 3), Hold(6, 1, 1);
  EXPECT_FALSE(CheckForActiveCitizenCollection());
  my.Items[1]->awake = 2;
  EXPECT_TRUE(CheckForActiveCitizenCollection());
  EXPECT_FALSE(CheckForActiveCitizenCollection(Category(2)));
  my.serverEvents = {Make<TimeEvent>([](auto& event) {  // the server has closed it for a while
    event.eventSubID = int(ServerEventType::CitizenCollectionLock), event.eventSubID2 = 1;
    event.endTime = Clock::Utc() + TimeSpan::Days(1);
  })};
  EXPECT_FALSE(CheckForActiveCitizenCollection());
  // The lock has to go first, or it would be the reason for the next answer instead of the
  // registration.
  my.serverEvents = {};
  my.agitData->agitCitizenCollection = {
      Make<AgitCitizenCollectionData>([](auto& data) { data.citizenCollectionID = 1; })};
  EXPECT_FALSE(CheckForActiveCitizenCollection());
}

TEST_F(PlayerTest, ChangedFloorsOfTheHouseAreReplacedWhole) {
  auto object = [](int floor, std::int64_t uid) {
    return Make<AgitArrangement>([&](auto& data) { data.agitFloor = floor, data.objectUID = uid; });
  };
  auto& house = *my.agitData;
  house.agitData = New<AgitData>();
  house.agitArrangements = {object(1, 1), object(2, 2), object(2, 3)};
  // A result without changes must leave the house data and all three objects as they are.
  ResultData result;
  house.SetData(result);
  EXPECT_TRUE(house.agitData);
  EXPECT_EQ(house.agitArrangements.size(), 3u);
  // Only floor 2 is named, so both its objects give way to the new ones, while object 1 on floor 1
  // stays.
  result.changeAgitArrangements = {object(2, 4), object(2, 5)};
  house.SetData(result);
  EXPECT_EQ(Values(house.agitArrangements, &AgitArrangement::objectUID), (std::vector<std::int64_t>{1, 4, 5}));
}

TEST_F(PlayerTest, ACitizenAwakensInOneLine) {
  auto change = [](std::int64_t type, int steps, int awake) {
    return Make<ChangeItemData>([&](auto& data) {
      data.data = Make<ItemData>([&](auto& item) { item.ItemType = type, item.awake = awake; });
      data.changeData = Make<ItemData>([&](auto& item) { item.awake = steps; });
    });
  };
  // The two changes of 26'001'001 become one line with 1 + 2 = 3 steps and the last awake level,
  // 5. The type 3'001'001 is no citizen and is left out, so two lines remain.
  List<Ref<ChangeItemData>> changes{change(26'001'001, 1, 3), change(3'001'001, 1, 1),
                                    change(26'001'002, 1, 1), change(26'001'001, 2, 5)};
  // If the sum were written into the items passed in, the second round would start from 3 and show
  // 5 steps.
  for (int time = 0; time < 2; ++time) {  // the same list twice shows the same
    UserAgitData::CheckAgitCitizenAwake(changes);
    auto& shown = popups.Last<PBAgitCitizenAwakeResult>().itemList;
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_EQ(shown[0]->changeData->awake, 3);
    EXPECT_EQ(shown[0]->data->awake, 5);
  }
  popups.shown.clear();
  // Without a citizen in the list no popup opens at all.
  UserAgitData::CheckAgitCitizenAwake({changes[1]});
  EXPECT_TRUE(popups.shown.empty());
}

TEST_F(PlayerTest, TheDailyRewardOfTheHouseIsClaimedOnceAndNeverStaysDead) {
  SetSeason(SeasonType::Day, 5);
  auto& house = *my.agitData;
  house.agitData = New<AgitData>();
  static int resumed;                      // a question may be answered after the test
  resumed = 0;
  // The callback lets the caller go on, so each way a claim can end has to call it. `resumed`
  // counts these calls.
  auto claim = [&] { house.SendAgitCitizenDayRewardReq([&] { ++resumed; }); };
  claim();
  EXPECT_EQ(popups.notices, Strings{"33944 {0}"});  // nobody lives there
  EXPECT_EQ(resumed, 1);

  // One citizen lives in a house with room for 2.
  house.agitArrangements = {Make<AgitArrangement>([](auto& data) { data.agitObjectType = AgitObjectType::Citizen; })};
  Tables().AgitLevelInfo.Replace(
      List<Ref<AgitLevelInfoScript>>{Make<AgitLevelInfoScript>([](auto& row) { row.floor1Space = 1; })});
  Tables().AgitSpaceExpand.Replace(List<Ref<AgitSpaceExpandScript>>{
      Make<AgitSpaceExpandScript>([](auto& row) { row.spaceExpand = 1, row.citizenMaxCount = 2; })});
  claim();  // there is room for another one: a question
  ASSERT_EQ(popups.shown.size(), 1u);
  Loop::Frames(2, 0.01);
  // The caller goes on while the question is still open. Only the request waits for the answer.
  EXPECT_EQ(resumed, 2);
  popups.open.clear();  // it goes without an answer, as on a scene change
  Loop::Frames(2, 0.01);
  EXPECT_TRUE(server.sent.empty());

  claim();
  // A yes sends the request a few frames later, even though the popup is gone by then.
  popups.Last<PBYesNo>().subjectYes();
  popups.open.clear();
  Loop::Frames(3, 0.01);
  EXPECT_EQ(server.sent, Strings{"AgitCitizenDayRewardReq"});
  resumed = 0;
  // While the reply is awaited, a claim only calls back: no question and no second request.
  claim();  // the answer is still out
  EXPECT_EQ(resumed, 1);
  // The reply arrives as a failure and must end the waiting. The next claim opens the third
  // question; the one made in between opened none.
  server.replies[EPGameServer::AgitCitizenDayRewardAck] = false;
  Loop::Frames(3, 0.01);
  claim();
  EXPECT_EQ(popups.shown.size(), 3u);  // it failed: the player may try again
  house.agitData->citizenRewardDaySeason = 5;
}
