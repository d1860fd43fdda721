// The workshop, from the recipe to what the bag holds afterwards.
#include "../equipment/equipment_screen.hpp"
#include "model/popups/items.hpp"
#include "state/bookmarks.hpp"
#include "state/items/recipes.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

namespace {
constexpr std::int64_t BetterStone = 6'001'002, LegendSword = 3'001'005;

struct Workshop : EquipmentScreen {
  Workshop() { world.server.game.rich = true; }
  void OpenFor(std::int64_t item) {
    auto recipe = New<PBItemCraft>();
    recipe->resultType = item;
    Open(EPOPUP_TYPE::PopupItemCraft, recipe);
  }
  // Sees leaves popup at the question, so the screen is kept and put back for the clicks that
  // follow. That happens only once the question has closed; a failed assertion skips it. The
  // button may just as well be the one that refuses.
  void AgreeTo(EPOPUP_TYPE question, const char* button) {
    auto screen = popup;
    ASSERT_TRUE(Sees(question));
    Click(button);
    ASSERT_TRUE(Happens([=] { return !IsOpen(question); }));
    popup = screen;
  }
  void ChooseMaterial(EPOPUP_TYPE choice) {
    Click("itemBtn");
    AgreeTo(choice, "collectionBtn");
    Pass();
  }
  // A label counts only if its text fits and a Toggle stands above it; the same words elsewhere
  // are passed over. If none fits, nothing is clicked and nothing fails here.
  void ClickTab(int text) {
    popup->Walk(Hidden::Skip, [&](Node& node) {
      auto* label = node.Get<Label>();
      auto* toggle = label && label->text.Get() == Text(text) ? node.GetInParents<Toggle>() : nullptr;
      if (toggle) toggle->Click();
      return !toggle;
    });
    Pass();
  }
  void SeeResult(std::string made, std::string failed) {
    auto screen = popup;
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupItemCraftResult));
    EXPECT_EQ(Words("successCountText"), made);
    // The label for failures may be missing when nothing went wrong, so it is looked up before its
    // words are read.
    EXPECT_EQ(Find("failCountText") ? Words("failCountText") : "", failed);
    Click("OkBtn");
    // resultUI is looked for on the workshop's screen, so popup has to go back first.
    popup = screen;
    Pass();
    EXPECT_FALSE(Find("resultUI"));
  }
};
}  // namespace

// The rare ones that can be paid for stand first, and what can't be paid stands last, from the commonest on.
TEST_F(Workshop, PayableRecipesComeFirst) {
  auto recipe = [](int id, std::int64_t item, std::int64_t costs) {
    auto made = New<ItemCraftScript>();
    made->craftID = id, made->resultType = item, made->material6Type = Stone, made->cost6Count = std::int32_t(costs);
    return made;
  };
  std::vector<int> order;
  // 4 and 5 are rare and within reach, 3 is within reach but common; of the two at 200,000 the
  // common 2 stands before the rare 1.
  for (auto& one : Recipes::Sorted({recipe(1, LegendSword, 200'000), recipe(2, Sword, 200'000), recipe(3, Sword, 5),
                                    recipe(4, LegendSword, 5), recipe(5, LegendSword, 0)}))
    order.push_back(one->craftID);
  EXPECT_EQ(order, (std::vector{4, 5, 3, 2, 1}));
}

TEST_F(Workshop, SeveralCraftsAreCountedAndPaidAtOnce) {
  auto gold = Held(Gold), stones = Held(Stone), better = Held(BetterStone);
  auto purse = ZKUserInfo::GetItemInfoByItemType(Gold);
  // Only the count in ZKUserInfo's record is lowered, and only until the button has worked out its
  // number: 1,700 / 500 gives 3, with 200 over. It is put back before the craft, so that the gold
  // compared at the end starts from the true amount.
  auto full = std::exchange(purse->ItemCount, 1'700);  // enough for three, at 500 each
  OpenFor(BetterStone);
  Click("maxBtn");
  EXPECT_EQ(Words("countText"), "×3");
  purse->ItemCount = full;
  world.server.game.luck = {0, 0.95, 0};  // the second one goes wrong
  Click("craftBtn");
  AgreeTo(EPOPUP_TYPE::PopupCraftYesNo, "OkBtn");
  Pass(1);
  Picture("several");
  Click("itemCraftListScrollView/click");  // another recipe waits until this has been seen
  SeeResult("2 worked", "1 went wrong");
  EXPECT_EQ(Held(BetterStone), better + 2 * 10);
  // 90 stones are paid and 10 come back, so 80 are gone.
  EXPECT_EQ(Held(Stone), stones - 3 * 30 + 10);  // a failure gives some back
  EXPECT_EQ(Held(Gold), gold - 3 * 500);
}

TEST_F(Workshop, LuckMakesMoreAndAGuardianSavesWhatGoesWrong) {
  auto better = Held(BetterStone);
  auto saves = New<AccountStatData>();
  saves->statType = EStatType::SeaFishCraftAgain, saves->totalVal = 50'000;  // 5%
  // Written into the server's record of the player, before any craft is sent.
  world.server.players.Find(ZKUserInfo::GetAccountID())->data->accountStatData.push_back(saves);
  OpenFor(BetterStone);
  Click("upBtn");
  Click("upBtn");
  // Five draws for three crafts, as a failure here takes a second one: 0.04 is under the 5% and
  // saves it, 0.06 is over and doesn't.
  world.server.game.luck = {0.85, 0.95, 0.04, 0.95, 0.06};  // splendid; wrong, but saved; wrong
  Click("craftBtn");
  AgreeTo(EPOPUP_TYPE::PopupCraftYesNo, "OkBtn");
  SeeResult("2 (+1) worked", "1 went wrong");
  EXPECT_EQ(Held(BetterStone), better + 2 * 10 + 10);
}

TEST_F(Workshop, APieceOfEquipmentIsChosenAndUsedUp) {
  auto weak = Gain(HeroSword), strong = Gain(HeroSword);
  // ZKUserInfo's record and the one in me->data both get the 5, so that the two don't disagree
  // about which sword will do.
  ZKUserInfo::GetItemInfo(strong)->enhance = ::Find(me->data->items, &ItemData::ItemUID, strong)->enhance = 5;
  OpenFor(LegendSword);
  auto screen = popup;
  Touch("craftBtn");  // nothing is missing but the choice
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPush));
  EXPECT_EQ(Words("textDesc"), Text(39158));
  popup = screen;
  ChooseMaterial(EPOPUP_TYPE::PopupItemCraftEquipItemSelect);  // the weak sword isn't offered
  Click("craftBtn");
  SeeResult("1 worked", "");
  EXPECT_TRUE(ZKUserInfo::GetItemInfo(weak));
  EXPECT_FALSE(ZKUserInfo::GetItemInfo(strong));
  EXPECT_FALSE(Part("craftBtn").IsInteractable());  // the next one needs another
}

TEST_F(Workshop, AThingForOneUnitAsksForHim) {
  constexpr std::int64_t Gauntlets = 3'004'006;  // they serve people of the capital
  constexpr int Ra = 111, Mir = 101;
  OpenFor(Gauntlets);
  ChooseMaterial(EPOPUP_TYPE::PopupItemCraftEquipItemSelect);
  Click("craftBtn");  // nobody is chosen: the list opens
  auto choose = [this](int unit) {
    Picture("craftunits");
    // The choice is set on the list itself, without a touch on an entry, and the half second lets
    // the list go away.
    Part<UnitInfoScrollView>("unitScrollView").selectUnit.Set(unit);
    Pass(0.5);
    EXPECT_FALSE(Find("unitScrollView"));
  };
  choose(Mir);
  Pass(1);
  Click("craftBtn");
  // Refusing leaves the craft undone but the material chosen, so only the unit is picked anew.
  AgreeTo(EPOPUP_TYPE::PopupCraftUnitSelect, "CancelBtn");  // he is from elsewhere
  Click("unitSelectBtn");
  choose(Ra);
  Picture("craftfor");
  Pass(1);
  Click("craftBtn");
  Picture("crafting");
  SeeResult("1 worked", "");
  auto made = ZKUserInfo::my.equipmentUnitStats;
  EXPECT_TRUE(Has(made, &EquipmentUnitStat::unitID, Ra));
}

// What that costs depends on how far the thing was enhanced.
TEST_F(Workshop, AThingIsChangedIntoAnotherOfItsKind) {
  constexpr std::int64_t DuskSword = 3001007;
  // Each sword is an entry of its own, so entries are counted here and not an ItemCount.
  auto count = [](std::int64_t sword) { return CountOf(ZKUserInfo::my.Items, &ItemData::ItemType, sword); };
  auto before = count(LegendSword), others = count(DuskSword);
  auto gold = Held(Gold);
  Open(EPOPUP_TYPE::PopupItemCraft);
  ClickTab(931015);
  Click("itemCraftListScrollView/click");
  Pass();
  Click("transmissionMaterialBtn");
  auto screen = popup;
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupTransmissionMaterialInfo));
  Click("closeBtn");
  popup = screen;
  ChooseMaterial(EPOPUP_TYPE::PopupCraftTransmissionMaterialSelect);
  Picture("transmission");
  Click("craftBtn");
  SeeResult("1 worked", "");
  EXPECT_EQ(count(LegendSword), before - 1);
  EXPECT_EQ(count(DuskSword), others + 1);
  EXPECT_EQ(Held(Gold), gold - 10'000);
}

// Items lead to their recipes, and only those that have one.
TEST_F(Workshop, ItemsKnowWhetherTheyCanBeMade) {
  for (auto& item : Tables().ItemInfo) {
    // Compared both ways: a recipe that no source tells of fails, and so does a source without a
    // recipe. Other sources of the item don't count.
    bool made = bool(Tables().ItemCraft.Find(&ItemCraftScript::resultType, item->ItemType)),
         told = bool(Tables().ItemDropInfo.Find(&ItemDropInfo::itemType, item->ItemType, [](auto& source) {
           return source.dropType == Define::EItemDropType::ITEM_CRAFT;
         }));
    EXPECT_EQ(made, told) << item->ItemType;
  }
}

TEST_F(Workshop, FavouritesAreKept) {
  OpenFor(BetterStone);
  constexpr std::int64_t BestStone = BetterStone + 1;  // stands first
  auto* recipe = Tables().ItemCraft.Find(&ItemCraftScript::resultType, BestStone).get();
  // The button found is that of the first recipe, BestStone, though the screen was opened for
  // BetterStone.
  Click("favorite");
  EXPECT_TRUE(Happens([=] { return ZKUserInfo::IsItemCraftBookMark(recipe->craftID); }));
  Click("favorite");
  EXPECT_TRUE(Happens([=] { return !ZKUserInfo::IsItemCraftBookMark(recipe->craftID); }));
}
