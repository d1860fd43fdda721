// The popups that grow a thing in other ways than step by step.
#include "equipment_screen.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/gods.hpp"
#include "model/popups/items.hpp"
#include "state/equipment/auto_forge.hpp"
#include "state/equipment/forge.hpp"
#include "state/gods/god_inventory.hpp"

namespace {
// These are types and not uids. Gain takes a type and gives the uid of what came of it, and the
// uid is what Choose and GetItemInfo go by.
constexpr std::int64_t Ring = 3'007'001, RingStone = 6'003'001, SureStone = 6'034'001, BetterStone = 6'034'003,
                       LegendSword = 3'001'005, Hammer = 6'040'001, ForgeStone = 6'008'000, KeepStone = 6'043'000;

// What came of it can't be fetched, and the player doesn't wait for it.
struct UnseenResults : EquipmentScreen {
  // The content is downloaded here, so the popups' files are asked of the sample server, where the
  // hook below can withhold them.
  UnseenResults() : EquipmentScreen(Content::Downloaded) {
    world.server.game.rich = true;
    world.server.sent = [](auto& call, auto& answer) {
      // Only the roots of the two result popups are answered with 404, such as
      // /linux/popup/popupequipitemresult/root. All else arrives, so the screens themselves still
      // open.
      for (auto* popup : {"equipitemresult", "itemcraftresult"})
        if (call.path == fmt::format("/linux/popup/popup{}/root", popup)) answer = {.status = 404};
    };
  }
};
}  // namespace

TEST_F(UnseenResults, LetAThingGrowOn) {
  auto bag = New<PBEquipInfo>();
  bag->itemUID = Gain(HeroSword);
  // Opens the screen on the enhancing side at once, so no toggle has to be pressed before
  // delayButton.
  bag->uiType = PopupEquipInfo_EEQUIP_UI_TYPE::ENHANCE;
  Open(EPOPUP_TYPE::PopupEquipInfo, bag);
  Click("delayButton");
  // The result popup can't be loaded, and the player is asked about it. Declining must not leave
  // the screen waiting for a popup that won't come.
  EXPECT_TRUE(Decide("Not now"));
  // The button is shut while an enhancement is under way, so its coming back shows that the screen
  // has finished with it.
  EXPECT_TRUE(Happens([this] { return Part("delayButton").IsInteractable(); }));
}
TEST_F(UnseenResults, LeaveTheWorkshopOpen) {
  auto recipe = New<PBItemCraft>();
  // The next kind of stone, 6'001'002, made from what the guest has plenty of.
  recipe->resultType = Stone + 1;
  Open(EPOPUP_TYPE::PopupItemCraft, recipe);
  Click("craftBtn");
  // Sees turns popup to the question about crafting, so the workshop is remembered to be looked at
  // afterwards.
  auto workshop = popup;
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupCraftYesNo));
  Click("OkBtn");
  EXPECT_TRUE(Decide("Not now"));
  popup = workshop;
  // The craft itself went through; only its result can't be shown. The workshop has to be there
  // with its button, ready for another.
  EXPECT_TRUE(Happens([this] { return Find("craftBtn"); }));
}

TEST_F(EquipmentScreen, AGoalEndsWhereThePlayerCantPay) {
  auto ring = Gain(Ring);
  Gain(RingStone, 2);                                          // for one level
  Open(EPOPUP_TYPE::PopupEquipInfo);
  // The ring is among the accessories, and Choose finds only cards that the bag shows.
  Click("filterAcceessory");
  Choose(ring);
  Click("enhanceToggle");
  Click("appointedEnhanceBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEquipAppointedEnhance));
  EXPECT_EQ(Words("targetLevel"), "+1");
  Gain(RingStone, 3);                                          // from the shop, which opens over it
  // The popup was opened with 2 stones, and 3 more came while it stood there. It has to reckon
  // with all 5, or the goal would stay at +1.
  Click("plusButton");
  EXPECT_EQ(Words("targetLevel"), "+2");
  // Two levels take 4 of the 5 stones, and the one left doesn't pay for a third. The press changes
  // nothing.
  Click("plusButton");
  EXPECT_EQ(Words("targetLevel"), "+2");
  Click("growBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEquipItemResult));
  // The popup for the goal closes itself when the result comes, so the player returns to the
  // equipment screen.
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupEquipAppointedEnhance));
  EXPECT_EQ(ZKUserInfo::GetItemInfo(ring)->enhance, 2);
  EXPECT_EQ(Held(RingStone), 1);
}

TEST_F(EquipmentScreen, WhatASureStoneDidForTheGodsIsToldOnce) {
  Gain(LegendSword), Gain(SureStone);
  auto choice = New<PBGodInventoryItemSelectForUpgrade>();
  // The popup gets the things that fit from the god inventory, so the sword has to be gained
  // before the list is made.
  choice->itemList = GodInventoryInfo::GetFindItemList(LegendSword);
  choice->isEnhanced = true;
  Open(EPOPUP_TYPE::PopupGodInventoryItemSelectForUpgrade, choice);
  Click("fixEnhanceBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEquipFixEnhanceResult));
  Click("collectionBtn");
  // Leave presses OkBtn once and then waits until no such popup is open. A second telling of the
  // same result would keep it from getting there.
  Leave(EPOPUP_TYPE::PopupEquipItemResult, "OkBtn");
}

TEST_F(EquipmentScreen, SureStonesLeadToTheirLevels) {
  auto sword = Gain(LegendSword), other = Gain(LegendSword);
  // Two of each, though one is used: the counts of 1 below show that a single stone and a single
  // hammer were taken.
  Gain(SureStone, 2), Gain(Hammer, 2);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  auto screen = popup;
  Choose(sword);
  Click("enhanceToggle");
  Click("fixEnhanceBtn");                                      // one kind of stone: no choice
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEquipFixEnhanceResult));
  Click("collectionBtn");
  Leave(EPOPUP_TYPE::PopupEquipItemResult, "OkBtn");
  // The stone leads from 0 straight to 10 without the steps between, and no luck is set for it, as
  // nothing is drawn at random.
  EXPECT_EQ(ZKUserInfo::GetItemInfo(sword)->enhance, 10);
  EXPECT_EQ(Held(SureStone), 1);

  Gain(BetterStone);
  // Popup still points at the last popup that was seen, and the bag is on the screen that was
  // remembered.
  popup = screen;
  Choose(other);
  Click("enhanceToggle");
  Click("fixEnhanceBtn");                                      // now there are two
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEquipFixEnhanceSelect));
  // Only the choice was to be seen. The other sword is left as it is, and no stone is spent on it.
  Click("cancelBtn");

  popup = screen;
  Choose(sword);
  Click("awakeToggle");
  Click("fixAwakenBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEquipFixAwakenSelect));
  // The hammer has to be picked from the list first, even if it is the only kind, which differs
  // from the stones above.
  ClickIn("scrollView", 0);
  Click("collectionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEquipFixAwakenResult));
  Click("collectionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEquipItemResult));
  EXPECT_EQ(ZKUserInfo::GetItemInfo(sword)->awake, 3);
  EXPECT_EQ(Held(Hammer), 1);
}

TEST_F(EquipmentScreen, AProtectingStoneKeepsWhatWasChosen) {
  Gain(ForgeStone, 100), Gain(KeepStone);
  // Two lots of luck make the proof: 0.3 for the first forging and 0.6 for the second. With the
  // same draws twice, the old value could come again by chance and look as if it had been kept.
  world.server.game.luck.assign(40, 0.3);                      // nothing so good that it is asked about
  auto sword = Gain(HeroSword);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  Choose(sword);
  Click("forgeToggle");
  Click("delayButton");
  // The text and the button for other stones change once the first forging has reached the screen,
  // and only then is there a stat to keep.
  ASSERT_TRUE(Happens([this] { return Words("forgeText") == Text(25593) && Find("changeForgeStoneBtn"); }));
  // The number is copied out before the second forging, so it can't change along with the client's
  // data.
  auto kept = ZKUserInfo::GetForgeDataByItemUID(sword)->statValue1;
  auto screen = popup;
  Click("changeForgeStoneBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupSelectForgeStone));
  // The second stone in the list, counted from 0. The check of KeepStone further down shows that
  // this is the one that was used.
  ClickIn("contentObj", 1);
  Click("selectBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupProtectedForge));
  ClickIn("optionListObj", 1);
  ClickIn("optionListObj", 0);                                 // one has to change: the first choice is given up
  Click("selectBtn");
  ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupSelectForgeStone); }));
  popup = screen;
  world.server.game.luck.assign(40, 0.6);                      // whatever changes is another stat
  Click("delayButton");
  // The stone's disappearance tells that the answer has arrived. Comparing the stat before that
  // would only find the old data and prove nothing.
  ASSERT_TRUE(Happens([] { return Held(KeepStone) == 0; }));
  EXPECT_EQ(ZKUserInfo::GetForgeDataByItemUID(sword)->statValue1, kept);
}

TEST_F(EquipmentScreen, ForgingGoesOnUntilAHopeComesTrue) {
  Gain(ForgeStone, 17);                                        // five for each time
  auto sword = Gain(HeroSword);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  Choose(sword);
  Click("forgeToggle");
  auto screen = popup;
  Click("autoForgeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAutoForge));
  EXPECT_TRUE(Find("noneOptionText"));
  auto start = popup;
  Click("optionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAutoForgeOption));
  Click("option1List/toggleBtn");                              // the first stat there is: attack
  Click("option1List/heroToggle");
  Click("confirmBtn");
  ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupAutoForgeOption); }));
  // Saved for each kind of equipment and each place: here the first place on weapons, which is the
  // one that was ticked.
  auto saved = ZKUserInfo::GetAutoForgeOption(ItemEquipType::Weapon, 1);
  ASSERT_TRUE(saved);
  EXPECT_EQ(saved->StatType1, EStatType::ATK);
  EXPECT_EQ(saved->forgeGrade1, 2);
  // One hope was ticked, so one has to come true for the forging to stop.
  EXPECT_EQ(saved->optionCount, 1);
  // The choice was made in another popup. The one it was opened from has to take it over, and the
  // notice that nothing is chosen goes away.
  popup = start;
  Pass();
  EXPECT_FALSE(Find("noneOptionText"));

  // Each forging draws a stat and its value for two places. The third time the first is a heroic attack.
  world.server.game.luck = {0, 0, 0, 0, 0, 0, 0, 0, .22, 0, 0, 0};
  // Four draws make one forging, so the first eight are used up by two that fail. The ninth, .22,
  // opens the third, which brings the hope and ends the run.
  Click("autoForgeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAutoForgeResult));
  // Three times five of 17 leaves 2, too few for a fourth. That is also why autoForgeBtn is shut
  // at the end.
  EXPECT_EQ(Held(ForgeStone), 2);
  // The popup that shows the run has to be gone by the time the result stands there.
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupAutoForgeExecute));
  popup = screen;
  EXPECT_FALSE(Part("autoForgeBtn").IsInteractable());         // nothing is left for another run
}

TEST_F(EquipmentScreen, AHopeForTheOnlyPlaceThatMayChangeCounts) {
  auto run = New<PBAutoForge>();
  run->itemData = ZKUserInfo::GetItemInfo(Gain(LegendSword));
  // Two places are kept, so one is left where a forging can change anything.
  run->protectForgeIndex = {{true, 1}, {true, 2}};
  auto hope = ZKUserInfo::ChangeAutoForgeOptionData(ItemEquipType::Weapon, {{EStatType::ATK, 1}}, 3);
  hope->optionCount = 2;                                       // chosen when nothing was kept
  // Put straight into what the client has saved, as if chosen earlier, so the popup finds it on
  // opening.
  ZKUserInfo::my.forgeAutoOption.push_back(hope);
  Open(EPOPUP_TYPE::PopupAutoForge, run);
  EXPECT_FALSE(Find("noneOptionText"));
  // The saved count of 2 can't be reached with one free place. It is shown as 1, or the forging
  // would hope for something that can't happen.
  EXPECT_EQ(Words("optionCountText"), Format(Text(905111), 1));
}
