// Pets, from the screen to what the player holds of them.
#include "model/popups/pets.hpp"
#include "../equipment/equipment_screen.hpp"
#include "state/clock.hpp"
#include "state/pets/pets.hpp"
#include "state/record_setters.hpp"
#include "ui/pets/pet_inventory.hpp"

namespace {
// Plays the pet popups from the first click to what ZKUserInfo holds afterwards: fusing,
// affection, boosts, letting go, and jewels in their sockets. Tests open PopupPetInfo on a pet,
// click parts by name and wait for the server's answer where one is needed. They share popup, the
// screen in which parts are looked up. Sees moves it to a popup that has just come up, so whoever
// wants to go on with the screen below keeps the old value and puts it back.
constexpr std::int64_t Otter = 28'000'001, Fox = 28'000'003, Puddle = 28'000'004, Moss = 28'000'005,
                       Tarnvel = 6'020'000;

struct Pets : EquipmentScreen {
  // The constructor runs before SetUp, so the server is rich by the time the fixture is set up.
  Pets() { world.server.game.rich = true; }
  // A jewel's UID opens the popup with that jewel already chosen; the default of -1 names none.
  void OpenOn(std::int64_t pet, std::int64_t jewel = -1) {
    auto arg = New<PBPetInfo>();
    arg->petItemType = pet;
    arg->petJewelUID = jewel;
    Open(EPOPUP_TYPE::PopupPetInfo, arg);
  }
  // Handles a popup that lies over the current screen: waits for it, clicks, waits until it is
  // gone and returns to the screen below. An ASSERT that fails here ends only this function, not
  // the test that called it.
  void Answer(EPOPUP_TYPE question, const char* button) {
    auto screen = popup;
    ASSERT_TRUE(Sees(question));
    Click(button);
    ASSERT_TRUE(Happens([=] { return !IsOpen(question); }));
    popup = screen;
    Pass();
  }
  static std::vector<std::int64_t> Jewels() {
    std::vector<std::int64_t> jewels;
    // The millions of an item type tell its kind: 29 for jewels, whereas Fox, 28'000'003, gives 28
    // and is left out. The order is that of the player's items.
    for (auto& item : ZKUserInfo::my.Items)
      if (item->ItemType / 1'000'000 == 29) jewels.push_back(item->ItemUID);
    return jewels;
  }
  // Zero stands for an empty socket.
  static std::int64_t InSocket(ItemRarity socket) { return ZKUserInfo::GetEquipedJewelSocket(1, socket); }
};
}  // namespace

TEST_F(Pets, FourOfAKindBecomeTheNext) {
  OpenOn(Puddle);
  Picture("pet");
  Click("fusionToggle");
  Picture("petfusion");
  Click("fusionBtn");
  ASSERT_TRUE(Happens([] { return Held(Puddle) == 1 && Held(Moss) == 6; }));
  ASSERT_TRUE(Happens([this] { return !Find("fusionEffectObj"); }));
  // One Puddle is left, and a fusion takes four.
  EXPECT_FALSE(Part("fusionBtn").IsInteractable());
  Click("fusionAllBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPetFusion));
  Click("higherToggle");
  // Only whole groups of four are chosen, so of six Moss two stay behind. Those can't be fused
  // either, which is why the button is dead at the end.
  EXPECT_EQ(Words("pieceCountText"), "4");  // of six
  Picture("petsfusion");
  Click("fusionBtn");
  Answer(EPOPUP_TYPE::PopupGetReward, "OkBtn");
  EXPECT_EQ(Held(Moss), 2);
  EXPECT_FALSE(Part("fusionBtn").IsInteractable());
}

TEST_F(Pets, WhatIsChosenOfOthersWhileSomeAreFusedStaysChosen) {
  Gain(Moss, 4);
  Open(EPOPUP_TYPE::PopupPetFusion, New<PBPetFusion>());
  // Nothing waits between these clicks: the tab changes and a pet is chosen before the reward of
  // the first fusion is seen. Its arrival must not clear that choice.
  Part("fusionBtn").Click();
  Part<Toggle>("higherToggle").Click();
  Find("scrollView")->GetInChildren<PetInventoryScrollViewItem>()->node().Get<Button>()->Click();
  Leave(EPOPUP_TYPE::PopupGetReward, "OkBtn");
  EXPECT_EQ(Words("pieceCountText"), "4");  // of eight
}

TEST_F(Pets, AffectionAndABoostMakeItStronger) {
  OpenOn(Otter);
  Click("affectionBtn");
  Picture("affection");
  Click("useBtn");
  auto screen = popup;
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPetLoveEffectGet));
  Pass(1.5);
  Picture("love");
  // The button comes only some time after the popup itself, so it has to be awaited before the
  // click.
  ASSERT_TRUE(Happens([this] { return Find("OkBtn"); }));
  Click("OkBtn");
  popup = screen;
  Pass();
  EXPECT_EQ(ZKUserInfo::GetItemInfoByItemType(Otter)->enhance, 1);
  // The level shown is one above the stored enhance: 1 reads as level 2.
  EXPECT_EQ(Words("affectionUI/resultLevel"), "2");
  Stack().GetActivePopupBox(EPOPUP_TYPE::PopupPetInfo)->PressBackButton();  // to the pet, not out
  Pass();
  auto cost = Held(Tarnvel);
  Click("boostBtn");
  Picture("boost");
  Click("boostUI/boostBtn");
  Leave(EPOPUP_TYPE::PopupEquipItemResult, "OkBtn");
  EXPECT_LT(Held(Tarnvel), cost);
  // A reference into the client's data, because the end of the boost is moved through it below.
  auto& end = ZKUserInfo::GetPetEquipJewelData(1)->boostTime;
  EXPECT_GT(end, Clock::Utc() + TimeSpan::Minutes(50));

  constexpr auto Fast = TimeSpan::Hours(2);                 // the clock of the device
  ZKUserInfo::SetCurrentTime(Clock::Utc() - Fast);
  // The game's time and the end of the boost both go back two hours, so the boost still runs by
  // the game's time. One with 55 minutes left would have ended 65 minutes ago by the device's
  // clock, and a screen that asked the device would hide it.
  end = end - Fast;
  Stack().CloseAllPopupBox();
  OpenOn(Otter);
  EXPECT_TRUE(Find("boostTimeParent"));
}

TEST_F(Pets, WhatTheyCostIsPaidWithWhatCameMeanwhile) {
  auto purse = ZKUserInfo::GetItemInfoByItemType(Gold);
  auto full = std::exchange(purse->ItemCount, 0);
  // Changes the gold on the client alone and announces it, as a result from the server would. The
  // popup stays open, so the button has to wake up by itself.
  auto earn = [&](std::int64_t gold) {
    purse->ItemCount = gold;
    ZKUserInfo::my.OnChangeResult.Fire();
    Pass();
  };
  OpenOn(Otter);
  Click("affectionBtn");
  EXPECT_FALSE(Part("useBtn").IsInteractable());
  earn(full);
  EXPECT_TRUE(Part("useBtn").IsInteractable());
}

TEST_F(Pets, OneThatHasJustComeIsWelcome) {
  auto fox = ZKUserInfo::GetItemDataByItemType(Fox);
  // Only the client's list forgets the fox. The item is kept in the variable, and the same one is
  // put back below.
  ZKUserInfo::RemoveItemInfo(fox->ItemUID);
  OpenOn(Fox);
  EXPECT_FALSE(Part("affectionBtn").IsInteractable());
  ZKUserInfo::SetItemInfo(fox);
  ZKUserInfo::my.OnChangeResult.Fire();
  Pass();
  EXPECT_TRUE(Part("affectionBtn").IsInteractable());
}

TEST_F(Pets, SpareOnesAreLetGoAfterAQuestion) {
  OpenOn(Fox);
  auto cost = Held(Tarnvel);
  Click("decomposeBtn");
  // Nothing is chosen yet; maxBtn then takes all five.
  EXPECT_FALSE(Part("decomposeUI/decomposeBtn").IsInteractable());
  Click("decomposeUI/maxBtn");
  Picture("decompose");
  Click("decomposeUI/decomposeBtn");
  Answer(EPOPUP_TYPE::PopupYesNo, "OkBtn");
  Answer(EPOPUP_TYPE::PopupGetReward, "OkBtn");
  EXPECT_EQ(Held(Fox), 0);
  // Five foxes bring ten each.
  EXPECT_EQ(Held(Tarnvel), cost + 5 * 10);
  EXPECT_TRUE(Part("affectionBtn").IsInteractable());  // the player still counts as its friend
}

// A jewel that leaves a socket costs gold by its own rarity, one that goes into an empty one costs nothing.
TEST_F(Pets, JewelsGoIntoSocketsAndOutForAPrice) {
  auto jewels = Jewels();
  auto gold = Held(Gold);
  OpenOn(Otter, jewels[0]);
  Picture("jewels");
  // The popup was opened with this jewel chosen, so a click on the socket is enough to set it.
  Click("heroSocket/socketBtn");
  ASSERT_TRUE(Happens([&] { return InSocket(ItemRarity::Hero) == jewels[0]; }));
  EXPECT_EQ(Held(Gold), gold);
  Pass(1);
  Click("inventory/itemBtn");  // the one that is set stands first: it can't be set twice
  Click("legendSocket/socketBtn");
  Pass();
  EXPECT_EQ(InSocket(ItemRarity::Legend), 0);
  Click("heroSocket/unequipBtn");
  Answer(EPOPUP_TYPE::PopupUnequipJewel, "OkBtn");
  EXPECT_TRUE(Happens([] { return !InSocket(ItemRarity::Hero); }));
  EXPECT_LT(Held(Gold), gold);
}

TEST_F(Pets, FourJewelsAreFused) {
  auto count = Jewels().size();
  OpenOn(Otter, Jewels()[count - 5]);       // one of the five commonest is chosen for a socket
  auto screen = popup;
  EXPECT_TRUE(Find("heroSocket/selectableEffect"));
  EXPECT_TRUE(Find("inventory/itemBtn"));
  // The order matters: lockedFalseBtn leaves the list empty, and lockedAllBtn brings the jewels
  // back for the steps that follow.
  for (auto* choice : {"lockedFalseBtn", "lockedAllBtn"}) {   // none is locked
    Click("filterBtn");
    Click(choice);
    Picture("filter");
    Click("filetPopup/confirmBtn");
    Pass(0.5);
    EXPECT_EQ(bool(Find("inventory/itemBtn")), choice == std::string("lockedAllBtn"));
  }
  Click("JewelFusionBtn");
  Click("autoSelectBtn");
  Picture("jewelfusion");
  EXPECT_EQ(Words("fusionCountText"), "Fusions: 1");
  auto gold = ZKUserInfo::GetItemDataByItemType(1'001'000);
  for (bool rich : {false, true}) {                    // the shop opens over it
    // What can be spent is the count less what is used: with both equal nothing is left, with 0
    // used all of it is. The rich round comes last, so that the fusion below can be paid.
    gold->UsedCount = rich ? 0 : gold->ItemCount;
    ZKUserInfo::my.OnChangeResult.Fire();
    EXPECT_EQ(Part("jewelFusionUI/fusionBtn").IsInteractable(), rich);
  }
  Click("jewelFusionUI/fusionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupPetJewelFusionResult));
  // Four jewels go in and one comes out, three fewer in all.
  EXPECT_EQ(Jewels().size(), count - 3);
  Click("resultSkip");
  Picture("jewelsfused");
  Click("confirmBtn");
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupPetJewelFusionResult); }));
  popup = screen;
  // The jewel chosen at the start was among those fused, so no socket may still offer itself for
  // it.
  EXPECT_FALSE(Find("heroSocket/selectableEffect"));
}

TEST_F(Pets, WhatIsChosenStaysWhileMoreComes) {
  OpenOn(Fox);
  Click("decomposeBtn");
  Click("decomposeUI/plusBtn");
  Gain(Fox, 2);
  // The five foxes have become seven, but the one chosen with plusBtn is still one.
  EXPECT_EQ(Words("decomposeUI/itemCountTxt"), "1 of 7");
  Click("socketToggle");
  Click("JewelFusionBtn");
  Click("inventory/itemBtn");
  // Another jewel of a kind already held arrives while one is laid out for fusion. The number laid
  // out stays at one; the total counts the newcomer.
  Gain(ZKUserInfo::GetItemInfo(Jewels()[0])->ItemType);
  EXPECT_EQ(Words("jewelFusionUI/materialCountText"), "×1");
  EXPECT_EQ(Words("jewelCountTxt"), fmt::format("{} of 200 jewels", Jewels().size()));
}

TEST_F(Pets, ASocketOpensWithTheRarityOfThePet) {
  // Asks the rule directly with the pet's row from the item table, so no popup is needed. Otter
  // opens even the Legend socket, Fox stops at Hero, and Moss doesn't get that far.
  auto opens = [](std::int64_t pet, ItemRarity socket) {
    return ZKUserInfo::IsSocketOpen(*Tables().ItemInfo.Find(&ItemInfoScript::ItemType, pet), socket);
  };
  EXPECT_TRUE(opens(Otter, ItemRarity::Legend));
  EXPECT_TRUE(opens(Fox, ItemRarity::Hero));
  EXPECT_FALSE(opens(Fox, ItemRarity::Legend));
  EXPECT_FALSE(opens(Moss, ItemRarity::Hero));
}

TEST_F(Pets, AJewelIsLockedAndShownSoAlsoAfterALostLine) {
  OpenOn(Otter);
  Click("socketToggle");
  auto locked = [&] { return Find("lcokedBtn") != nullptr; };
  ASSERT_FALSE(locked());
  world.server.game.CutAll();
  // The break has to be noticed first. Right after the cut the client may still think itself
  // connected, and the second wait alone would be over at once.
  ASSERT_TRUE(Happens([] { return !Managers::Server().IsConnected(); }));
  ASSERT_TRUE(Happens([] { return Managers::Server().IsConnected(); }));
  Pass(2);
  Click("unlcokedBtn");
  EXPECT_TRUE(Happens(locked));
}
