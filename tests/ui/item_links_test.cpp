// Where the texts, rows and buttons around an item lead.
#include "../state/make.hpp"
#include "../state/recorders.hpp"
#include "../tables/fill.hpp"
#include "bare.hpp"
#include "core/service_info.hpp"
#include "model/popups/dungeons.hpp"
#include "model/popups/shop.hpp"
#include "model/popups/units.hpp"
#include "state/missions/mission_progress.hpp"
#include "state/shop/shop.hpp"
#include "ui/items/item_farming_ui.hpp"
#include "ui/popup/tooltip_panel.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

using Define::EItemDropType, Define::EPOPUP_TYPE, Defines::ShopType, Defines::ShortCut;

namespace {

// Builds on the player fixture and its recorders: a test clicks a widget or follows a shortcut,
// then looks at which popups, notices and requests were recorded.
struct ItemLinks : PlayerTest {
  ResourceManager resources;
  ServiceInfoManager service;
  ItemLinks() {
    Managers::Set<ResourceManager>(&resources);
    Managers::Set<ServiceInfoManager>(&service);
    // With all of the story completed, nothing is locked by progress unless a test sets this back.
    ZKUserInfo::my.gameProgressInfo->completeStoryUID = INT64_MAX;
  }
  // The widgets are roots or children of roots in the shared scene. They are destroyed here, while
  // the managers held as members still exist, since members go after this body has run.
  ~ItemLinks() override {
    for (auto* root : Scene::Active().Roots()) root->DestroyNow();
  }
  // One frame passes before the widget is handed over, so that its start-up is done when a test
  // calls Init.
  template <class T>
  T& Plain(const char* type) {
    auto& made = Bare<T>(type);
    Loop::Frame(0.02);
    return made;
  }
  // What opened, or what the player was told
  std::string Outcome() {
    // Popup names come first, then notices, with nothing between them. Reading also empties the
    // lists and marks all popups as closed, so the next outcome starts afresh; what was closed is
    // left for the caller to check.
    std::string outcome;
    for (auto& popup : popups.shown) outcome += std::string(EnumName(popup.type));
    for (auto& notice : popups.notices) outcome += notice;
    popups.shown.clear(), popups.open.clear(), popups.notices.clear();
    return outcome;
  }
  std::string Follow(EItemDropType from, std::int64_t goods = 0) {
    auto& row = Plain<ItemFarmingUI>("ItemFarmingUI");
    row.Init(
        Make<ItemDropInfo>([&](auto& source) { source.itemType = 7, source.dropType = from, source.arg1 = goods; }),
        true);
    // Outcome doesn't clear this list, so it is emptied here to count just what the click closes.
    popups.closed.clear();
    row.moveBtn->Click();
    return Outcome();
  }
};

}  // namespace

TEST_F(ItemLinks, EachSourceOfAnItemLeadsThere) {
  using enum EItemDropType;
  for (auto [source, opened] : {std::pair(FIELD, "PopupItemWhereToGet"),
                                {GUILD_DUNGEON, "PopupItemWhereToGet"},
                                {ITEM_CRAFT, "PopupItemCraft"},
                                {INGNITION_DECOMP, "PopupEquipInfo"},
                                {PET_DECOMP, "PopupPetInfo"}}) {
    EXPECT_EQ(Follow(source), opened);
    EXPECT_EQ(popups.closed.size(), source == ITEM_CRAFT ? 3u : 2u) << opened;  // both tooltips, and an open workshop
  }
  // No goods are on sale yet, so the player gets a notice and the tooltips stay open.
  EXPECT_EQ(Follow(SHOP), "28924 {0}");
  EXPECT_TRUE(popups.closed.empty());
  // While the result of crafting is open, the workshop isn't opened and a notice is shown instead.
  popups.open = {EPOPUP_TYPE::PopupItemCraftResult};
  EXPECT_EQ(Follow(ITEM_CRAFT), "70877 {0}");
  // A stage now exists and the story progress is back to 0, which locks the way to the field. The
  // table is cleared afterwards because it is shared with other tests.
  Fill(Tables().SubScenarioEventInfo, "Chapter Stage Difficult\n0 1 1");
  ZKUserInfo::my.gameProgressInfo->completeStoryUID = 0;
  EXPECT_EQ(Follow(FIELD), "41400 {0}");
  Tables().SubScenarioEventInfo.Clear();
}

TEST_F(ItemLinks, TheShopOpensAtTheFirstOpenTabThatSellsIt) {
  // An entry is stored by its uid, so selling again under the same uid replaces the earlier goods.
  auto sell = [](int uid, int goods, ShopType type, int tab, Defines::ShopOpenType open = {}) {
    ZKUserInfo::my.shopData->dicShopInfo[uid] = Make<ShopInfo>([&](auto& info) {
      info.ShopUID = uid, info.goodsID = goods, info.shopType = type, info.subTab = tab, info.shopOpenType = open;
    });
  };
  // Goods 50 and 51 both contain item 7, so the shop has to be found by way of the goods and not
  // by the item.
  Fill(Tables().GoodsRewardGroup, "goodsID rewardType\n50 7\n51 7");
  constexpr int HuntCoins = 24;
  sell(1, 50, ShopType::InGame, HuntCoins);
  sell(2, 51, ShopType::WorldBossSpecial, 30);
  sell(3, 51, ShopType::Normal, 0);  // on no tab
  sell(4, 51, ShopType::EventShop, 1, Defines::ShopOpenType::Event);
  auto& row = Plain<ItemFarmingUI>("ItemFarmingUI");
  row.Init(Make<ItemDropInfo>([](auto& source) { source.itemType = 7, source.dropType = EItemDropType::SHOP; }), true);
  row.moveBtn->Click();
  EXPECT_EQ(popups.Last<PBShopData>().selectMainType, ShopType::InGame);
  EXPECT_EQ(int(popups.Last<PBShopData>().selectSubType), HuntCoins);
  Outcome();
  // This event locks the hunt tab for an hour. The search moves on to the goods in entry 2, which
  // belong to another main tab.
  ZKUserInfo::my.serverEvents = {Make<TimeEvent>([](auto& lock) {
    lock.eventSubID = int(Defines::ServerEventType::NameHuntLock);
    lock.endTime = now + TimeSpan::Hours(1);
  })};
  row.moveBtn->Click();
  EXPECT_EQ(popups.Last<PBShopData>().selectMainType, ShopType::ContentShop);
  Outcome();
  // Entry 2 no longer sells the item, the hunt tab is locked, and entries 3 and 4 don't serve as a
  // target, so a notice is left.
  sell(2, 0, ShopType::WorldBossSpecial, 30);  // something else
  EXPECT_EQ(Follow(EItemDropType::SHOP), "71092 {0}");
  // Without the reward table nothing links item 7 to goods. The shop can then be found only
  // through the goods number in the source.
  Tables().GoodsRewardGroup.Clear();
  EXPECT_EQ(Follow(EItemDropType::SHOP, 51), "PopupShop");  // the goods that the source names
}

TEST_F(ItemLinks, ShortcutsOpenTheirScreenOnce) {
  // The empty outcomes differ: Guild sends a request first, as checked below, while DataWorld
  // opens and sends nothing.
  for (auto [to, opened] : {std::pair(ShortCut::TrialTower, "PopupRicePot"),
                            {ShortCut::GodInventory, "PopupGodInventory"},
                            {ShortCut::RicepotHard, "PopupSelectRicepotHard"},
                            {ShortCut::Guild, ""},
                            {ShortCut::Story, "PopupScenarioUI"},
                            {ShortCut::None, "26560 {0}"},
                            {ShortCut::MainAFK, "28676 {0}"},
                            {ShortCut::DataWorld, ""}}) {
    MissionProgress().MissionShortcut(to, -1);
    EXPECT_EQ(Outcome(), opened);
  }
  EXPECT_EQ(server.sent, Strings{"GetMyGuildInfoReq"});  // he may have been let into one since
  // The second argument arrives as the floor. The outcome isn't read here, so the popup still
  // counts as open for the next call, which therefore adds a notice instead of a second popup.
  MissionProgress().MissionShortcut(ShortCut::TrialTower, 37);
  EXPECT_EQ(popups.Last<PBRicePot>().floor, 37);
  MissionProgress().MissionShortcut(ShortCut::TrialTower, 37);
  EXPECT_EQ(Outcome(), "PopupRicePot28676 {0}");
  // The last Outcome has cleared the open popups, so this refusal comes from the scene and not
  // from a tower that is already open.
  scenes.LoadScene(Define::Scene::Arena);
  MissionProgress().MissionShortcut(ShortCut::TrialTower, 37);
  EXPECT_EQ(Outcome(), "27831 {0}");
}

TEST_F(ItemLinks, ScreensOfTheServerOpenWhenItAnswers) {
  // The request goes out at once, but no reply is set. Frames pass without a popup until the
  // answer is there, and the request isn't repeated meanwhile.
  MissionProgress().MissionShortcut(ShortCut::BossScore, -1);
  Loop::Frames(3, 0.02);
  EXPECT_EQ(Outcome(), "");
  EXPECT_EQ(server.sent, Strings{"GetTotalBossScoreDungeonDataReq"});
  server.replies[EPGameServer::GetTotalBossScoreDungeonDataAck] = true;
  Loop::Frames(3, 0.02);
  EXPECT_EQ(Outcome(), "PopupBossScoreDungeon");
}

TEST_F(ItemLinks, AnotherGuildRankIsGivenAfterAYes) {
  PBToolTipTouchOff arg;
  arg.guildMemberinfo = Make<GuildMemberAccountInfo>([](auto& member) {
    member.AccountID = 5, member.NickName = "Rie", member.memberType = Defines::GuildMemberType::subMaster;
  });
  auto& menu = Plain<TooltipPanel>("PopupGuildMemberChange");
  menu.Init(arg);
  // The buttons are looked up from the canvas down, not from the menu's own node.
  auto press = [&](const char* button) {
    menu.node().GetInParents<Canvas>()->node().Find(button)->Get<Button>()->Click();
  };
  press("stateSubMasterBtn");  // the rank that she has
  EXPECT_EQ(Outcome(), "");
  press("stateMasterBtn");
  EXPECT_EQ(popups.Last<PBYesNo>().strDesc, "12656 Rie");
  EXPECT_TRUE(server.sent.empty());
  // Nothing is sent before the yes. The master's rank has a request of its own, the other ranks
  // share ChangeGuildMemberReq.
  popups.Last<PBYesNo>().subjectYes();
  press("stateNormalBtn");
  popups.Last<PBYesNo>().subjectYes();
  EXPECT_EQ(server.sent, (Strings{"AppointmentGuildMasterReq", "ChangeGuildMemberReq"}));
}

TEST_F(ItemLinks, AUnitShowsItsAwakeningsAndThoseWithinReach) {
  // Five is the highest awakening. The player holds 4 pieces, and one piece pays for one step.
  Fill(Tables().ConstValue, "type value\n" + std::to_string(int(Defines::ConstDefType::UnitMaxAwaken)) + " 5");
  Fill(Tables().UnitInfo, "unitID nameID\n2 20");
  Fill(Tables().ItemInfo, "ItemType rarity\n4002000 4");
  ZKUserInfo::my.Items.push_back(
      Make<ItemData>([](auto& pieces) { pieces.ItemType = 5'001'002, pieces.ItemCount = 4; }));
  auto& row = Plain<UnitInfoScrollViewItem>("UnitInfoScrollViewItem");
  // Stars stop at the maximum, and the steps within reach are limited by both the pieces and what
  // is left: 4 from 0, 5 - 3 = 2 from 3, and none from 7.
  for (auto [awake, stars, within] : {std::tuple(0, 0, 4), {3, 3, 2}, {7, 5, 0}}) {
    row.Init(Make<UnitData>([=](auto& unit) { unit.UnitID = 2, unit.awake = awake; }), 0);
    // Copies carry the name of their original, so they are counted by name under the same parent.
    // The original isn't counted itself, or 0 stars would give 1.
    auto shown = [](const Link<Image>& original) {
      auto& name = original->node().name;
      int count = 0;
      for (auto* image : original->node().Parent()->GetAllInChildren<Image>()) count += image->node().name == name;
      return count;
    };
    EXPECT_EQ(shown(row.transcendObj), stars) << awake;
    EXPECT_EQ(shown(row.gradPossibleObj), within) << awake;
  }
  row.bookmarkButtonFromSelectObj->clicked.Fire();
  EXPECT_EQ(popups.shown.back().type, EPOPUP_TYPE::PopupUnitBookmarkConfirm);  // the first one is asked for
  // The request is sent from the confirmation's callback, not by the click on the bookmark.
  popups.Last<PBUnitBookmarkConfirmArg>().confirmCallback();
  EXPECT_EQ(server.sent, Strings{"UnitBookmarkReq"});
}
