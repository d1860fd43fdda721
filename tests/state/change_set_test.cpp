/*
 * Applies the server's answers to the player's records and checks what changes, in which order,
 * and who is told. Most tests fill one ResultData, hand it to SetResultData and then compare the
 * records, the requests sent and the popups shown. The result stays in the fixture between calls,
 * so a part that a test doesn't reset is applied again. The last test does the same for
 * SetLoginData, which replaces the state of an earlier session and notifies no subscriber of the
 * two events it watches.
 */
#include "state/change_set.hpp"

#include <nlohmann/json.hpp>

#include "engine/assets/bundle.hpp"
#include "make.hpp"
#include "recorders.hpp"
#include "state/attribution.hpp"
#include "state/bosses/other_boss.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/login.hpp"
#include "state/units/levels.hpp"

using namespace Defines;
using ZKUserInfo::my;

namespace {

Ref<ItemData> Item(std::int64_t uid, std::int64_t type = 0) {
  return Make<ItemData>([&](auto& item) { item.ItemUID = uid, item.ItemType = type; });
}
Ref<ChangeItemData> Changed(Ref<ItemData> item) {
  return Make<ChangeItemData>([&](auto& change) { change.data = item; });
}
Ref<PostData> Post(std::int64_t uid, UserPostRecvType status) {
  return Make<PostData>([&](auto& post) { post.PostUID = uid, post.recv = status; });
}
// Serves both for a player's total and for a single gain, since the result carries the two in the
// same type.
Ref<GameProgressInfo> Experience(std::int64_t exp) {
  return Make<GameProgressInfo>([&](auto& progress) { progress.unitLevelExp = exp; });
}

// Level n takes n * 10 experience.
void SetLevels(int last) {
  auto levels = List<Ref<UnitLevelScript>>::Empty();
  for (int level = 1; level <= last; ++level)
    levels.push_back(Make<UnitLevelScript>([&](auto& row) { row.unitlevel = level, row.unitExp = level * 10; }));
  // The level limit is set together with the rows, so that the last level of the table is also the
  // highest one allowed.
  Tables().UnitLevel.Replace(levels);
  Tables().ConstValue.Replace(List<Ref<ConstValueScript>>{
      Make<ConstValueScript>([&](auto& row) { row.type = ConstDefType::UnitMaxLevel, row.value = last; })});
}

}  // namespace

struct ChangeSet : PlayerTest {
  ResultData result;
  // Sets the least that a result needs to leave the player as he is: his own account, no
  // experience and the current time. The levels must exist because each result looks up the level
  // before and after.
  ChangeSet() {
    SetLevels(250);
    result.accountInfo = my.accountInfo;
    result.gameProgressInfo = Experience(0);
    result.currentTime = now;
  }
};

TEST_F(ChangeSet, TellsOfEachChangeAtItsPlaceInTheOrder) {
  // By the level table 10 experience is level 1, and the 25 that comes with the result is level 2.
  my.gameProgressInfo = Experience(10);
  my.Posts = {Post(1, UserPostRecvType::New), Post(2, UserPostRecvType::New)};
  Strings log;
  // The sizes are read at the moment of the event, so the log shows not only the order of the
  // events but also how much had been applied by then.
  auto note = [&](std::string what) {
    log.push_back(what + " items " + std::to_string(my.Items.size()) + " events " +
                  std::to_string(my.userTimeEventList.size()));
  };
  my.OnUserLevelUp.Subscribe([&](int before, int after) {
    note(fmt::format("level {} {} of {}", before, after, ZKUserInfo::GetUserLevel()));
  });
  my.OnAddSeasonPassPoint.Subscribe([&] { note("pass"); });
  my.OnPostNew.Subscribe([&](int count) { note("posts " + std::to_string(count)); });
  my.OnChangeUnit.Subscribe([&](int unit) { note("unit " + std::to_string(unit)); });
  my.OnChangeResource.Subscribe([&] { note("resource"); });
  my.OnChangeUserTimeEvent.Subscribe([&] { note("time events"); });
  // Adds the last request sent, which proves that the missions are asked for before the result is
  // announced.
  my.OnChangeResult.Subscribe([&] { note("result after " + (server.sent.empty() ? "" : server.sent.back())); });

  result.gameProgressInfo = Experience(25);
  result.changeGameProgressInfo = {Experience(15)};
  // Items 1 and 3 are of the type that gives season pass points, so "pass" is told while the list
  // holds one item and again at three. Item 2 passes silently.
  result.changeItems = {Changed(Item(1, 7'003'000)), Changed(Item(2, 5)), Changed(Item(3, 7'003'000))};
  // Item 2 is added and removed by the same result. Removal comes later: the posts are still told
  // with three items, the next event with two.
  result.removeItems = {2};
  result.changePost = {Post(3, UserPostRecvType::New)};
  // The new post is counted before post 1 goes, hence "posts 3".
  result.removePost = {1};
  result.changeUnits = {Make<ChangeUnitData>([](auto& change) { change.data = New<UnitData>(); })};
  // An event of type mission is what causes the MissionListReq. Its subscribers are told before
  // the event is in the list, and only the final line shows it there.
  result.userTimeEvent = {Make<UserTimeEvent>([](auto& event) { event.eventType = TimeEventType::mission; })};
  ZKUserInfo::SetResultData(result);

  EXPECT_EQ(log, (Strings{
                     "level 1 2 of 2 items 0 events 0",
                     "unit -1 items 0 events 0",
                     "pass items 1 events 0",
                     "pass items 3 events 0",
                     "posts 3 items 3 events 0",
                     "unit -1 items 2 events 0",
                     "resource items 2 events 0",
                     "time events items 2 events 0",
                     "result after MissionListReq items 2 events 1",
                 }));
  EXPECT_EQ(server.sent, Strings{"MissionListReq"});
  // The same event comes again with the answer. It is known by now and must not lead to another
  // request, or each answer would ask for the next.
  ZKUserInfo::SetResultData(result);  // the answer
  EXPECT_EQ(server.sent.size(), 1u);
  EXPECT_EQ(popups.Last<PBLevelUpResult>().beforeLevel, 1);
}

TEST_F(ChangeSet, MakesNobodyOfThePlayer) {        // a battle would look for his side in vain
  auto me = my.accountInfo = Make<AccountInfo>([](auto& account) { account.AccountID = 7; });
  // Neither a missing account nor one with number 0 may replace the account that is there.
  for (auto other : {Ref<AccountInfo>(), New<AccountInfo>()}) {
    result.accountInfo = other;
    ZKUserInfo::SetResultData(result);
    EXPECT_EQ(my.accountInfo, me);
  }
}

TEST_F(ChangeSet, WhoWearsAnItemThatGrowsChanges) {
  my.itemEquipInfo = {Make<ItemEquipInfo>([](auto& worn) { worn.itemUID = 1, worn.unitID = 5; })};
  int told = 0;
  my.OnChangeUnit.Subscribe([&](int) { ++told; });
  // Nobody wears item 2, so its growth concerns no unit.
  result.changeItems = {Changed(Item(2, 3'001'005))};
  ZKUserInfo::SetResultData(result);
  EXPECT_EQ(told, 0);
  result.changeItems = {Changed(Item(1, 3'001'005))};
  ZKUserInfo::SetResultData(result);
  EXPECT_EQ(told, 1);
  // Without this item 1 would be applied again and could account for the call that the stats have
  // to cause.
  result.changeItems = {};
  result.changeStatData = {New<AccountStatData>()};    // it counts for all of them
  ZKUserInfo::SetResultData(result);
  EXPECT_EQ(told, 2);
}

TEST_F(ChangeSet, ReportsEveryMilestoneThatALevelUpPasses) {
  LocalAttribution attribution;
  // The service has to be in place before StartAdjust and the level-ups that report to it.
  Managers::Set<AttributionService>(&attribution);
  // With such tokens a report can be compared directly with the number of its event.
  auto tokens = Json::array();  // an event's token is its number
  for (int event = 0; event < 100; ++event)
    tokens.push_back({{"AdjustEventID", event}, {"Korean", std::to_string(event)}});
  // The random part keeps test runs at the same time from writing to one file.
  auto file = fs::temp_directory_path() / ("attribution" + Random::NewGuid());
  WriteBundle(file, "builtin", {{"zelvadjust", tokens.dump()}});
  // The token table is found through the opened bundle, so this has to come before StartAdjust.
  Resources::Open(file);
  ZKAdjust::StartAdjust();
  struct Case {
    int before, after;
    bool gained;
    Strings events;
    bool popup;
  };
  // From 9 to 31 three milestones are passed at once and each is reported. From 199 to 200
  // reaching one is enough, and from 181 to 185 there is none, though the popup still comes. The
  // last two cases show that both a gain and a higher level are needed: either alone brings
  // neither report nor popup.
  for (auto& one : {Case{9, 31, true, {"25", "26", "27"}, true}, Case{179, 181, true, {"72"}, true},
                    Case{181, 185, true, {}, true}, Case{199, 200, true, {"73"}, true},
                    Case{9, 31, false, {}, false}, Case{12, 12, true, {}, false}}) {
    // Level n begins at n * 10 experience, so this puts the player exactly on the level.
    my.gameProgressInfo = Experience(one.before * 10);
    result.gameProgressInfo = Experience(one.after * 10);
    // Two gains in one result still make one popup.
    result.changeGameProgressInfo = one.gained ? List<Ref<GameProgressInfo>>{Experience(0), Experience(1)}
                                               : List<Ref<GameProgressInfo>>();
    attribution.reports.clear();
    // Both recorders keep what earlier cases left, so they are emptied before each one.
    popups.shown.clear();
    ZKUserInfo::SetResultData(result);
    Strings events;
    for (auto& report : attribution.reports) events.push_back(report.token);
    EXPECT_EQ(events, one.events) << one.before;
    EXPECT_EQ(popups.shown.size(), one.popup) << one.before;
  }
}

TEST_F(ChangeSet, WholeValuesAreReplacedOnlyWhereItSays) {
  auto shop = my.limitedRandomShopInfo = Make<LimitedRandomShopInfo>([](auto& info) { info.accountID = 7; });
  my.pointData = New<PointData>();
  // The result brings no advertising data, and here that means an empty list. For pointData and
  // choiceAncientDatas the same absence means no change.
  my.AdvertisingData = {New<AdvertisingData>()};
  my.choiceAncientDatas = {New<ChoiceAncientData>()};
  auto gacha = [](int id, int item) {
    return Make<MultiSelectGachaData>([&](auto& data) { data.eventSubID = id, data.itemType1 = item; });
  };
  result.limitedRandomShopInfo = New<LimitedRandomShopInfo>();  // account 0: nothing changed
  // Both have eventSubID 1. As the player's list is still empty they are taken over without a
  // search for equals.
  result.changeMultiSelectGachaData = {gacha(1, 1), gacha(1, 2)};
  ZKUserInfo::SetResultData(result);
  EXPECT_EQ(my.limitedRandomShopInfo, shop);
  EXPECT_TRUE(my.pointData);
  EXPECT_TRUE(my.AdvertisingData.empty());
  EXPECT_EQ(my.choiceAncientDatas.size(), 1u);
  EXPECT_EQ(my.multiSelectGachaData.size(), 2u);  // an empty list takes all
  // Now the entries are merged by eventSubID: 9 replaces the first with number 1, the second keeps
  // its 2, and the unknown number 2 is appended.
  result.changeMultiSelectGachaData = {gacha(1, 9), gacha(2, 3)};
  ZKUserInfo::SetResultData(result);
  EXPECT_EQ(Values(my.multiSelectGachaData, &MultiSelectGachaData::itemType1), (std::vector<std::int64_t>{9, 2, 3}));
}

TEST_F(ChangeSet, MissionsFollowTheirState) {
  missions.Add(1, false), missions.Add(2, false);
  // Mission 5 is touched by nothing below and shows that the other cleared ones survive.
  missions.clearMissionIDs = {1, 2, 5};
  auto mission = [](int id, MissionClearStateType state) {
    return Make<MissionData>([&](auto& data) { data.missionID = id, data.clearState = state; });
  };
  // Mission 1 is both removed and changed. Removal goes first, so it comes back at the end of both
  // lists; the other way round it would be lost.
  result.removeMissions = {1};
  result.changeMissions = {mission(1, MissionClearStateType::Clear), mission(2, MissionClearStateType::Going),
                           mission(3, MissionClearStateType::Ready)};
  ZKUserInfo::SetResultData(result);
  EXPECT_EQ(Values(missions.missionList, &MissionData::missionID), (std::vector{2, 1, 3}));
  // Going takes mission 2 out of the cleared ones, and Ready is not enough to put 3 in.
  EXPECT_EQ(std::vector(missions.clearMissionIDs.begin(), missions.clearMissionIDs.end()), (std::vector{5, 1}));
}

TEST_F(PlayerTest, LoginFillsThePlayerAndIndexesWhatUnitsWear) {
  LoginAccountData login;
  login.accountInfo = my.accountInfo;
  login.gameProgressInfo = New<GameProgressInfo>();
  login.items = {Item(11, 3'001'000), Item(12, 3'001'000), Item(13, 6'001'000)};
  // Both units name weapon 11, and the index keeps an entry for each of them instead of letting
  // the second replace the first.
  login.units = {Make<UnitData>([](auto& unit) { unit.UnitID = 1, unit.weapon = 11; }),
                 Make<UnitData>([](auto& unit) { unit.UnitID = 2, unit.weapon = 11, unit.helmet = 12; })};
  login.userTimeEvent = {Make<UserTimeEvent>([](auto& event) { event.UUID = 5; })};
  login.blockAccountIDs = {9};
  login.missions = {New<MissionData>()};
  login.optionDatas = {New<ClientOptionData>()};
  login.exchangeStringInfo = {New<StringInfo>()};
  login.otherBossDungeonInfos = {New<OtherBossDungeonInfo>()};
  login.choiceAncientDatas = {New<ChoiceAncientData>()};
  // A stored text that can't be read must not stop the login; it leaves a list that is present but
  // empty.
  Prefs::SetString("MetamorphosisData", "damaged");
  // Not part of the login data, so it has to outlast the login.
  my.syncTicks = 3;
  // The index is built anew from the units, so this entry must be gone afterwards.
  my.itemEquipInfo = {Make<ItemEquipInfo>(
      [](auto& worn) { worn.itemUID = 12, worn.unitID = 1; })};  // from before a lost connection
  my.godInventoryInfo->GodInventoryEventList = {New<GodInventoryEventData>()};  // of an event that was on then
  my.chatBlockAccountIDs = {8};  // whom he hears again since
  int told = 0;
  my.OnChangeResult.Subscribe([&] { ++told; });
  my.OnChangeResource.Subscribe([&] { ++told; });

  ZKUserInfo::SetLoginData(login);
  ASSERT_EQ(my.itemEquipInfo.size(), 2u);  // the helmet's place doesn't hold weapon 12
  EXPECT_EQ(Values(my.itemEquipInfo, &ItemEquipInfo::itemUID), (std::vector<std::int64_t>{11, 11}));
  EXPECT_EQ(Values(my.itemEquipInfo, &ItemEquipInfo::unitID), (std::vector{1, 2}));
  EXPECT_EQ(my.Items[0], login.items[0]);
  EXPECT_TRUE(my.godInventoryInfo->GodInventoryEventList.empty());
  EXPECT_EQ(my.userTimeEventList.size(), 1u);
  EXPECT_EQ(my.chatBlockAccountIDs, std::set<std::int64_t>{9});
  // Missions, options and exchanged strings are kept outside the player's record, and login has to
  // pass them on to where they belong.
  EXPECT_EQ(missions.missionList.size(), 1u);
  EXPECT_EQ(option.fromServer.size(), 1u);
  EXPECT_EQ(strings.exchanged.size(), 1u);
  EXPECT_EQ(my.otherBossInfo->myDungeonDatas.size(), 1u);
  EXPECT_EQ(my.choiceAncientDatas.size(), 1u);
  EXPECT_TRUE(my.metamorphosisDataList.Present() && my.metamorphosisDataList.empty());
  EXPECT_EQ(my.locaTutorialCompleteIndex, -1);
  EXPECT_EQ(my.syncTicks, 3);
  // Subscribers would otherwise see a login as a row of changes.
  EXPECT_EQ(told, 0);
}
