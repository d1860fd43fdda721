/*
 * Runs the shop's rules against small catalogues: when goods open, what they cost, how many can be
 * bought and which packages the client asks the server to open. The fixture registers a server
 * that also keeps the body of the last request, so Asked can decode it and compare the UIDs in
 * their order. Most tests add goods with AddShopInfo, change what the player has bought, opened or
 * reached, and then ask the shop again. Tests of tasks that wait need Loop::Frames to move them
 * on.
 */
#include "model/popups/shop.hpp"
#include "state/shop/shop.hpp"

#include "../tables/fill.hpp"
#include "engine/base64.hpp"
#include "make.hpp"
#include "model/codec.hpp"
#include "recorders.hpp"

using namespace Defines;
using Define::GoodsOpenError;
using ZKUserInfo::my;

namespace {

struct Server : RecordedServer {
  // Hides the record of the same name in RecordedServer: this one is the encoded text as it was
  // sent. It becomes empty when a request has no body.
  std::string packet;                            // of the last request
  std::shared_ptr<SendResult> Send(const std::string& message, std::optional<std::string> with) override {
    packet = with.value_or("");
    return RecordedServer::Send(message, with);
  }
};

struct Shop : PlayerTest {
  // Hides PlayerTest's server, which is why the constructor registers this one in its place.
  Server server;
  // Bound after PlayerTest has reset my. A test must not replace my or its shopData, or this would
  // no longer be the shop that the state uses.
  ShopData& shop = *my.shopData;
  Shop() {
    Managers::Set<GameConnection>(&server);
    // A header without rows leaves the table empty, so no goods count as packages until a test
    // says so.
    Fill(Tables().PopupShop, "goodsID");
  }

  // fill runs after the two IDs are set, so it may change them as well.
  static Ref<ShopInfo> Goods(int uid, std::function<void(ShopInfo&)> fill = {}) {
    return Make<ShopInfo>([&](auto& goods) {
      goods.ShopUID = goods.goodsID = uid;
      if (fill) fill(goods);
    });
  }
  // reset goes into initCount; see the test of rising prices for how it offsets what was bought.
  void Buy(int uid, int count = 1, int reset = 0) {
    shop.AddUserPurchaseInfo(
        Make<UserPurchaseInfo>([=](auto& made) { made.ShopUID = uid, made.buyCount = count, made.initCount = reset; }));
  }
  void Opened(int uid) {
    shop.AddLimitPopupShopInfo(
        {Make<PopupShopData>([=](auto& package) { package.popupShopUID = package.goodsID = uid; })});
  }
  // Gives exactly the experience where the level starts: 300 for level 3. For level 1 it is 100,
  // which is still below the 200 of level 2.
  static void Level(int level) {
    Fill(Tables().UnitLevel, "unitlevel unitExp\n 1 0\n 2 200\n 3 300\n 4 400\n 5 500");
    Fill(Tables().ConstValue, "type value\n 7 100");
    my.gameProgressInfo->unitLevelExp = level * 100;
  }
  // What the last request asked to open, and forgets it.
  template <class Request>
  std::vector<std::int64_t> Asked() {
    // The body of an older request stays in server.packet, so without this check a call that sent
    // nothing would report the previous UIDs again.
    if (std::exchange(server.sent, {}).empty()) return {};
    Ref<Request> request(Decode(Request::Layout, *FromBase64(server.packet)));
    return {request->shopUIDs.begin(), request->shopUIDs.end()};
  }
};
using Uids = std::vector<std::int64_t>;

}  // namespace

TEST_F(Shop, GoodsOpenWhenThePlayerHasComeSoFar) {
  Level(3);
  collection.value = 0;
  Fill(Tables().ItemInfo, "ItemType rarity\n 4001000 5\n 4002000 5\n 4003000 4");
  // Makes unit 1 the one that first awakenings leave out. Its awake of 6 would otherwise satisfy
  // each case below.
  DataManager::indexes.zubList = {1};
  my.gameProgressInfo->completeStoryUID = 500;
  my.Units = {Make<UnitData>([](auto& unit) { unit.UnitID = 1, unit.awake = 6; }),
              Make<UnitData>([](auto& unit) { unit.UnitID = 2, unit.awake = 2; })};
  // Awake 1 is too little for the case that needs 2, while the case that asks for the weapon
  // itself passes.
  my.Items = {Make<ItemData>(
      [](auto& item) { item.ItemUID = 1, item.ItemType = 3'009'001, item.ItemCount = 1, item.awake = 1; })};
  // Just stage 10 has a result. The case for 102'020'900 asks for stage 9, which has none, so it
  // fails although a later stage is done.
  my.storyHardPlayDatas = {
      Make<StoryHardChapterPlayData>([](auto& chapter) { chapter.chapter = 2, chapter.stage10 = 1; })};
  struct { ShopOpenType type; std::int64_t what, needed; GoodsOpenError error; } cases[] = {
      {ShopOpenType::Story, 0, 500, GoodsOpenError::None},
      {ShopOpenType::Story, 0, 501, GoodsOpenError::Story},
      {ShopOpenType::Level, 0, 3, GoodsOpenError::None},
      {ShopOpenType::Level, 0, 4, GoodsOpenError::Level},
      {ShopOpenType::AwakeUnit, 2, 2, GoodsOpenError::None},
      {ShopOpenType::AwakeUnit, 2, 3, GoodsOpenError::AwakeUnit},
      {ShopOpenType::SummonUnit, 3, 0, GoodsOpenError::SummonUnit},
      {ShopOpenType::AwakeIgnitionWeapon, 3'009'001, 2, GoodsOpenError::AwakeIgnitionWeapon},
      {ShopOpenType::SummonIgnitionWeapon, 3'009'001, 0, GoodsOpenError::None},
      {ShopOpenType::Gacha, 0, 1, GoodsOpenError::Gacha},
      {ShopOpenType::FirstSummonUnit, 0, 0, GoodsOpenError::None},
      {ShopOpenType::FirstAwakeUnit, 0, 2, GoodsOpenError::None},
      {ShopOpenType::FirstAwakeUnit, 0, 3, GoodsOpenError::FirstAwake},          // the protagonist doesn't count
      {ShopOpenType::HardStory, 0, 102'021'000, GoodsOpenError::None},           // chapter 2, stage 10
      {ShopOpenType::HardStory, 0, 102'020'900, GoodsOpenError::HardStory},
      {ShopOpenType::HardStory, 0, 102'020'000, GoodsOpenError::HardStory},      // no stage
      {ShopOpenType::FirstPayment, 0, 0, GoodsOpenError::FirstPayment},
      {ShopOpenType::Lock, 0, 99, GoodsOpenError::None}};
  // Each case gets fresh goods with a single condition, and the message names the type and the
  // value of a case that fails.
  for (auto& one : cases)
    EXPECT_EQ(shop.CheckGoodsOpenCondition(*Goods(1, [&](auto& goods) {
      goods.shopOpenType = one.type, goods.shopOpenCondition = one.what, goods.shopOpenVal = one.needed;
    })), one.error) << EnumName(one.type) << " " << one.needed;
}

TEST_F(Shop, AChainIsSoldOneAfterTheOther) {
  auto link = [](int uid, int place) {
    return Goods(uid, [=](auto& goods) {
      goods.relayPackageType = RelayPackageType::Package, goods.relayPackageID = 7, goods.relayPackageIndex = place,
      goods.buyCount = 1;
    });
  };
  // The first link has the higher UID and is added last, so the order can come from
  // relayPackageIndex alone.
  auto first = link(9, 0), second = link(5, 1);
  shop.AddShopInfo({second, first});
  EXPECT_EQ(shop.CheckGoodsOpenCondition(*first), GoodsOpenError::None);
  EXPECT_EQ(shop.CheckGoodsOpenCondition(*second), GoodsOpenError::PreRelayPackage);
  // The limit is one purchase, so this uses up the first link and opens the second at the same
  // time.
  Buy(9);
  EXPECT_EQ(shop.CheckGoodsOpenCondition(*first), GoodsOpenError::RemainPurchaseCount);
  EXPECT_EQ(shop.CheckGoodsOpenCondition(*second), GoodsOpenError::None);
}

TEST_F(Shop, RisingPricesAddUpAndOldOffersAreNotListed) {
  // The rows go on past the limit of 3, so a count that isn't cut shows: five would cost 150
  // instead of 60.
  Fill(Tables().GoodsIncreaseCost,
       "buyCodeID buyCount costType costVal\n 4 0 5 10\n 4 1 5 20\n 4 2 5 30\n 4 3 5 40\n 4 4 5 50");
  auto goods = Goods(1, [](auto& goods) {
    goods.costType = ShopCostType::IncreaseCostGameItem, goods.costID = 4, goods.buyInitType = BuyInitType::Daily,
    goods.buyCount = 3;
  });
  // The second entry has the same UID but no price or limit. Lookups by UID below still find the
  // first one.
  shop.AddShopInfo({goods, Goods(1)});
  // Two pieces take the first two rows: 10 + 20.
  EXPECT_EQ(shop.GetCalcGoodsCost(*goods, nullptr, 2), 30);
  EXPECT_EQ(shop.GetCalcGoodsCost(*goods, nullptr, 5), 60);    // no more than the limit
  // Two were bought and two are taken off by the reset, so the count starts at zero: the next
  // costs 10, two cost 30 and three can be bought.
  Buy(1, 2, 2);                                                // a new day
  EXPECT_EQ(shop.GetGoodsCost(1)->ItemCount, 10);
  EXPECT_EQ(shop.GetCalcGoodsCost(*goods, shop.TryGetUserPurchaseInfoByUid(1).get(), 2), 30);
  EXPECT_EQ(shop.GetOnceBuyableCount(1), 3);
  // An end that equals the current time is already over. GetShopInfo still finds the goods, but
  // the lookup for listed goods and the buyable count treat them as gone.
  goods->buyPeriod = BuyPeriod::Time, goods->endTime = now;
  EXPECT_TRUE(shop.GetShopInfo(1));
  EXPECT_FALSE(shop.TryGetShopInfoByUID(1));
  EXPECT_EQ(shop.GetOnceBuyableCount(1), 0);
}

TEST_F(Shop, MissedPackagesComeStepByStep) {
  Fill(Tables().PopupShop, R"(
    goodsID  goodsTypeIndex  priceTier  shopOpenType
    1        1               1          16
    2        2               2          16
    3        0               0          22
    4        0               0          23)");
  auto package = [](int uid, ShopOpenType type, int needed = 0) {
    return Goods(uid, [=](auto& goods) {
      goods.shopType = ShopType::PopupShop, goods.shopOpenType = type, goods.shopOpenVal = needed;
    });
  };
  // The second step is added before the first, yet the first is asked for: the order comes from
  // the table. Package 4 is locked and isn't asked for at any point.
  shop.AddShopInfo({package(2, ShopOpenType::Level), package(1, ShopOpenType::Level),
                    package(3, ShopOpenType::Point, 5000), package(4, ShopOpenType::Lock)});
  auto missed = [&] {
    shop.CheckAndSendLimitPackageThatUserDidntReceive(true);
    return Asked<POpenPopupshopReq>();
  };
  // Package 3 needs 5000 points, and the player has no point data yet.
  EXPECT_EQ(missed(), Uids{1});
  my.pointData = Make<PointData>([](auto& points) { points.totalPoint = 5000; });
  // Package 1 is named again, as asking for it doesn't count as having received it.
  EXPECT_EQ(missed(), (Uids{1, 3}));
  Opened(1), Opened(3);
  // Step 2 waits until step 1 is bought; that it was opened isn't enough.
  EXPECT_EQ(missed(), Uids{});
  Buy(1);
  EXPECT_EQ(missed(), Uids{2});

  // With the level packages, which follow the answer.
  scenes.loaded = {Define::Scene::Arena};
  shop.LimitPackageReceiveOnlyAFK();
  EXPECT_TRUE(server.sent.empty());
  // With no scene loaded the player is back in AFK training, the one place where this call sends
  // something.
  scenes.loaded.clear();
  shop.AddShopInfo({package(2, ShopOpenType::Level), Goods(8, [](auto& goods) {
                      goods.subTab = int(ShopSubTab::StarterPackageGoods), goods.shopOpenType = ShopOpenType::Level,
                      goods.shopOpenVal = 1;
                    })});
  Level(3);
  shop.LimitPackageReceiveOnlyAFK();
  EXPECT_EQ(server.sent, Strings{"OpenPopupshopReq"});
  // The second request waits for this answer. It isn't there after the first call and goes out
  // once the frames have run.
  server.replies[EPGameServer::OpenPopupshopAck] = true;
  Loop::Frames(2);
  EXPECT_EQ(server.sent, (Strings{"OpenPopupshopReq", "OpenStarterPackageReq"}));
}

TEST_F(Shop, TheNearestLevelPackageIsActivated) {
  auto starter = [](int uid, int level) {
    return Goods(uid, [=](auto& goods) {
      goods.subTab = int(ShopSubTab::StarterPackageGoods), goods.shopOpenType = ShopOpenType::Level,
      goods.shopOpenVal = level;
    });
  };
  shop.AddShopInfo({starter(11, 1), starter(13, 3), starter(15, 5)});
  // At level 4 the package for 5 is out of reach, and the one for 3 is the nearest below.
  Level(4);
  shop.CheckAndSendLevelStarterPackage();
  EXPECT_EQ(Asked<POpenStarterPackageReq>(), (Uids{13, 11}));
  // The nearest package is marked with 0 and the lower one with 1, matching their places in the
  // request.
  EXPECT_EQ(Prefs::GetInt("levelpackage_shopuid_key_13", -1), 0);
  EXPECT_EQ(Prefs::GetInt("levelpackage_shopuid_key_11", -1), 1);
  Opened(13);
  shop.CheckAndSendLevelStarterPackage();
  EXPECT_EQ(Asked<POpenStarterPackageReq>(), Uids{});          // none below one that was opened
  Level(5);
  shop.CheckAndSendLevelStarterPackage();
  // Package 15 is now the nearest and hasn't been opened, so asking starts again. 13 is left out
  // because it was opened before.
  EXPECT_EQ(Asked<POpenStarterPackageReq>(), (Uids{15, 11}));
}

TEST_F(Shop, PurchasePointsOpenAPackageAtEachStep) {
  // Steps lie at 10000, 15000, 20000 and so on.
  Fill(Tables().PointPackage, "index startPoint repeatPoint\n 1 10000 5000");
  my.pointData = New<PointData>();
  auto asks = [&](int points) {
    my.pointData->totalPoint = points;
    shop.CheckAndSendPopupShopDataForPoint();
    return !std::exchange(server.sent, {}).empty();
  };
  EXPECT_FALSE(asks(9999));
  EXPECT_TRUE(asks(10000));
  // The package for 10000 has run out already, but it still counts as received: 14999 belongs to
  // the same step and asks for nothing, 15000 is the next one.
  shop.AddLimitPointPackageInfo(
      {Make<PointPackageData>([](auto& package) { package.packagePoint = 10000, package.endTime = now; })});
  EXPECT_FALSE(asks(14999));
  EXPECT_TRUE(asks(15000));
}

TEST_F(Shop, MembershipsTellWhatTheyPayToday) {
  Fill(Tables().MonthlyMembershipPk,
       "goodsID membershipType dailyReward1Type dailyReward1Value dailyReward3Type dailyReward3Value\n 1 1 5 10 6 20\n "
       "2 2 5 30 0 0");
  auto until = [](int goods, int type, int day) {
    return Make<MonthlyMembershipData>(
        [=](auto& data) { data.goodsID = goods, data.membershipType = MembershipType(type), data.endDaySeason = day; });
  };
  SetSeason(SeasonType::Day, 100);
  // The day is 100, so the third membership has no days left and doesn't appear in the popup.
  shop.SetMonthlyMembershipData({until(1, 1, 110), until(2, 2, 101), until(3, 3, 100)});
  shop.SetMonthlyMembershipData({until(1, 1, 130)});           // extended: it goes to the end
  Start(shop.GetMembershipRewardsPopup());
  Loop::Frames(2);
  // The task waits until the reward popup is open, and opening it is up to the test.
  EXPECT_TRUE(popups.shown.empty());
  popups.open = {Define::EPOPUP_TYPE::PopupGetReward};
  Loop::Frames(2);
  auto& rewards = popups.Last<PBGetMonthlyMembershipReward>();
  // Days left are the end less today: 101 - 100 and 130 - 100. Membership 2 comes first because
  // the extended one moved behind it.
  EXPECT_EQ(Values(rewards.membershipRewardDatas, &MembershipRewardData::remainDays), (std::vector{1, 30}));
  // Rewards follow the memberships and aren't added up: the 30 and the 10 are of the same type but
  // stay apart.
  EXPECT_EQ(Values(rewards.resourceItemDataList, &ItemData::ItemCount), (std::vector<std::int64_t>{30, 10, 20}));
}
