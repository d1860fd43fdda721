// The equipment screen: a sword is worn, grows and is taken apart, with the sample server behind it.
#include "equipment_screen.hpp"
#include "engine/ui/scroll.hpp"
#include "model/popups/equipment.hpp"
#include "state/equipment/forge.hpp"
#include "state/party/parties.hpp"

TEST_F(EquipmentScreen, AUnitWearsASwordAndTakesItOff) {
  auto sword = Gain(Sword);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  Choose(sword);
  Click("equipBtn");
  ASSERT_TRUE(Happens([=] { return Worn() == sword; }));
  Pass();
  // The two buttons change places: what is worn offers to be taken off and not to be put on.
  EXPECT_FALSE(Find("equipBtn"));
  Click("unEquipBtn");
  EXPECT_TRUE(Happens([] { return Worn() == 0; }));

  Gain(HeroSword);
  Click("autoEquipBtn");
  // Worn is asked first, because until the answer comes it is 0 and there is no item to look up.
  EXPECT_TRUE(Happens([] { return Worn() && ZKUserInfo::GetItemInfo(Worn())->ItemType == HeroSword; }));
  Pass();
  EXPECT_FALSE(Part("autoEquipBtn").interactable);             // nothing better to find until something changes
  constexpr std::int64_t LegendSword = 3'001'005;
  Gain(LegendSword);                                           // from a box, perhaps
  Pass(1);
  Click("autoEquipBtn");
  EXPECT_TRUE(Happens([] { return ZKUserInfo::GetItemInfo(Worn())->ItemType == LegendSword; }));
  Pass();
  // Not a popup but the menu of the field. Words looks wherever popup points, so this lets the
  // test read the power there, which has to follow the sword just put on.
  popup = Scene::FindNode("IngameMainMenuUI");
  EXPECT_EQ(Words("powerText"), Format("Power {0:#,##0}", ZKUserInfo::GetPartyBattlePoint(PartyType::AFKTraning)));
}

TEST_F(EquipmentScreen, ExperienceFromARewardIsSeenInTheCornerOfTheField) {
  popup = Scene::FindNode("IngameMainMenuUI");
  // The bar's fill is a width, so growing experience shows as a wider rectangle. The level itself
  // isn't looked at.
  auto bar = [this] { return Part<RectTransform>("currentExpPercent").Width(); };
  auto before = bar();
  Gain(2'001'000, 30);
  Pass(0.5);
  EXPECT_GT(bar(), before);
}

TEST_F(EquipmentScreen, ASwordGrowsUntilTheServerRefuses) {
  auto sword = Gain(Sword);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  Choose(sword);
  Click("enhanceToggle");
  auto stones = Held(Stone);
  world.server.game.luck = {0};
  Click("delayButton");
  Leave(EPOPUP_TYPE::PopupEquipItemResult, "OkBtn");
  EXPECT_EQ(ZKUserInfo::GetItemInfo(sword)->enhance, 1);
  // The first level costs 2 stones, so of 10'000 there are 9'998 left.
  EXPECT_EQ(Held(Stone), stones - 2);
  EXPECT_EQ(Words("equipItemEnhanceUpUI/nextEnhanceText"), "+2");

  Click("awakeToggle");
  Click("delayButton");
  Leave(EPOPUP_TYPE::PopupEquipItemResult, "OkBtn");
  EXPECT_EQ(ZKUserInfo::GetItemInfo(sword)->awake, 1);
  EXPECT_TRUE(Find("conditionText"));                          // the next awakening needs another level first
  EXPECT_FALSE(Find("delayButton"));

  Click("enhanceToggle");
  // Taken from the server's copy alone. The client still believes it can pay and sends the
  // request, and only so can the server's refusal be tested.
  RemoveAll(me->data->items, &ItemData::ItemType, Stone);  // the client doesn't know yet
  Click("delayButton");
  // A refusal has to open the button again, with the level unchanged and no result shown.
  EXPECT_TRUE(Happens([this] { return bool(Part("delayButton").interactable); }));
  EXPECT_EQ(ZKUserInfo::GetItemInfo(sword)->enhance, 1);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupEquipItemResult));
  auto& stack = Managers::Get<PopupStack>();
  EXPECT_FALSE(stack.IsOpenBlockInputPopup());

  Pass(1);                                                     // so long it takes no other press
  // Pressed on the button itself and checked at once, while the request is still under way and
  // input is blocked.
  Part("delayButton").Click();                                 // who leaves before the answer can go on at once
  EXPECT_TRUE(stack.IsOpenBlockInputPopup());
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupEquipInfo);
  Pass(), Pass();
  // The screen that was waiting is gone, so the block must go with it, whether or not the answer
  // has come.
  EXPECT_FALSE(stack.IsOpenBlockInputPopup());
}

TEST_F(EquipmentScreen, AForgedSwordCanBeForgedAnew) {
  Gain(6'008'000, 100);
  auto sword = Gain(HeroSword);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  Choose(sword);
  Click("forgeToggle");
  Click("delayButton");
  // First the client's data, then the text: the forging is known before the screen has been
  // redrawn for it.
  ASSERT_TRUE(Happens([=] { return bool(ZKUserInfo::GetForgeDataByItemUID(sword)); }));
  EXPECT_TRUE(Happens([this] { return Words("forgeText") == Text(25593); }));
  EXPECT_TRUE(Find("changeForgeStoneBtn"));                    // another stone can keep some of its stats
}

TEST_F(EquipmentScreen, WhatIsTakenApartComesBackInPart) {
  auto plain = Gain(Sword), fine = Gain(HeroSword);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  auto stones = Held(Stone);
  Click("decompositionBtn");
  for (auto sword : {plain, fine}) Choose(sword);
  // The filters are shut while things are being chosen for taking apart.
  EXPECT_FALSE(Part<Toggle>("filterAcceessory").interactable);
  Click("equipItemDecompositionUI/decompositionBtn");
  // The question comes because of the hero sword. In WhoTakesThingsApartFurtherDownStaysThere a
  // plain one goes without it.
  Leave(EPOPUP_TYPE::PopupYesNo, "OkBtn");                    // one of them is valuable
  ASSERT_TRUE(Happens([=] { return !ZKUserInfo::GetItemInfo(fine); }));
  EXPECT_FALSE(ZKUserInfo::GetItemInfo(plain));
  // One stone for the plain sword and four for the hero sword, 5 in all.
  EXPECT_EQ(Held(Stone), stones + 1 + 4);
}

TEST_F(EquipmentScreen, WhoLooksFurtherDownStaysThereWhenSomethingIsFound) {
  for (int i = 0; i < 60; ++i) Gain(Sword);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  auto& view = *Find("itemScrollView")->GetInChildren<ScrollView>();
  // Halfway down, so that a jump to either end would be noticed.
  view.SetNormalizedPosition({0, 0.5f});
  Pass();
  // The position itself is compared and not the normalized one, as that changes when the list
  // grows longer even if the view stays where it is.
  auto place = view.content->AnchoredPosition();
  auto found = Gain(Sword);                                    // the training brings it
  Pass(0.5);
  EXPECT_EQ(view.content->AnchoredPosition(), place);
  // The new sword lies at the bottom, and 0 is the lower end. Choose sees only cards that are
  // shown, so the list has to be there first.
  view.SetNormalizedPosition({0, 0});
  Pass();
  Choose(found);                                               // the last one
}

TEST_F(EquipmentScreen, WhoTakesThingsApartFurtherDownStaysThere) {
  for (int i = 0; i < 60; ++i) Gain(Sword);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  Click("decompositionBtn");
  auto& view = *Find("itemScrollView")->GetInChildren<ScrollView>();
  view.SetNormalizedPosition({0, 0.5f});
  Pass();
  auto place = view.content->AnchoredPosition();
  auto held = ZKUserInfo::my.Items.size();
  // The first button under the content, whichever sword it belongs to. Its uid isn't known, so the
  // test waits for the number of items to fall.
  ClickIn("itemScrollView/Content", 0);
  Click("equipItemDecompositionUI/decompositionBtn");
  ASSERT_TRUE(Happens([=] { return ZKUserInfo::my.Items.size() < held; }));
  Pass(0.5);
  EXPECT_EQ(view.content->AnchoredPosition(), place);
}

TEST_F(EquipmentScreen, WhoLooksForAnotherCompanionStaysThereWhenHisOwnGrow) {
  Open(EPOPUP_TYPE::PopupEquipInfo);
  // The third companion, so the screen isn't on the one it would show by itself.
  ClickIn("unitScrollView/Content", 2);
  auto& view = *Find("unitScrollView")->GetInChildren<ScrollView>();
  view.movement = ScrollMovement::Free;                        // these few would all fit
  view.MoveContent({0, 90});
  Pass();
  ZKUserInfo::my.OnChangeUnit.Fire(-1);                        // the training reaches a level
  Pass(0.5);
  // The event redraws the list of companions. Had it been built from the start, the content would
  // be back at 0.
  EXPECT_EQ(view.content->AnchoredPosition(), Vec2(0, 90));
}

TEST_F(EquipmentScreen, ACompanionIsBookmarkedAndFreedWhereverHeIsListed) {
  Open(EPOPUP_TYPE::PopupEquipInfo);
  Click("unitScrollView/bookmarkButtonFromSelectObj");
  // Bookmarking asks for confirmation. Freeing him, two lines on, doesn't, so a single press is
  // enough there.
  Leave(EPOPUP_TYPE::PopupUnitBookmarkConfirm, "confirmButton");
  EXPECT_TRUE(Happens([this] { return Find("unitScrollView/bookmarkOnIconFromSelectObj"); }));
  Click("unitScrollView/bookmarkButtonFromSelectObj");
  EXPECT_TRUE(Happens([this] { return Find("unitScrollView/bookmarkOffIconFromSelectObj"); }));
}

TEST_F(EquipmentScreen, WhoComesAgainForAnEmptySlotFindsNothingOfWhatHeLeft) {
  auto sword = Gain(Sword);
  auto ring = New<PBEquipInfo>();                              // from a companion, over this screen
  ring->selectUnit = ZKUserInfo::my.Units[0];
  ring->slotType = int(ItemEquipType::Ring);
  // Two things that can be left behind: a tab that is no longer the first, and the mode for taking
  // things apart.
  for (auto* left : {"enhanceToggle", "decompositionBtn"}) {
    Open(EPOPUP_TYPE::PopupEquipInfo);
    Choose(sword);
    Click(left);
    // Opened again while the screen still stands, now for a ring slot. The sword that was chosen
    // and the state it was in must not show through.
    Open(EPOPUP_TYPE::PopupEquipInfo, ring);
    Pass(1);
    EXPECT_EQ(Words("barName"), Text(11097)) << left;
    EXPECT_TRUE(Find("unitStatUI") && Find("itemSelectNotice")) << left;
    // Leads away from the rings, so the next round can find the sword in the bag again.
    Click("filterEquip");
  }
}
