// What the player reads when he touches something.
#include "../tables/fill.hpp"
#include "model/popups/common.hpp"
#include "model/popups/house.hpp"
#include "model/popups/items.hpp"
#include "model/popups/pets.hpp"
#include "open_popups.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "ui/widgets/reward_cell.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

using Define::ETOOLTIP_TYPE, Defines::EStatType;

namespace {

constexpr std::int64_t Sword = 3'001'005;

// Clears the player before entering the sample one, so that items, parties and units which a test
// adds do not reach the next test.
struct Tooltips : OpenPopups {
  Tooltips() {
    ZKUserInfo::my = {};
    ShowRoom::EnterPlayer();
  }
  // All texts that are seen below an object, in their order
  static std::vector<std::string> Texts(const Node& node) {
    std::vector<std::string> texts;
    // Empty labels are left out, so the expected lists hold just what can be read. Their order is
    // that of the nodes, and moving a label within a layout changes it.
    for (auto* label : node.GetAllInChildren<Label>())
      if (!label->text->empty()) texts.push_back(label->text);
    return texts;
  }
  Node* ShowItem(std::int64_t itemType, std::function<void(PBDetailToolTipCommon&)> fill = {}) {
    auto arg = New<PBDetailToolTipCommon>();
    arg->itemType = itemType;
    // Runs after the item type is set and before the popup opens, so a caller can replace any
    // field while the popup still sees the final values.
    if (fill) fill(*arg);
    return Show(EPOPUP_TYPE::PopupDetailToolTipCommon, arg);
  }
  // Frames run both after the press and after the release, so that the popup gets to see each of
  // them.
  static void TouchOutside() {
    Input::PressPointer({20, 20});
    Loop::Frames(3, 0.02);
    Input::ReleasePointer({20, 20});
    Loop::Frames(3, 0.02);
  }
};
using Lines = std::vector<std::string>;

}  // namespace

TEST_F(Tooltips, EachKindTellsItsStoryUntilTheTouchBesideIt) {
  const std::pair<ETOOLTIP_TYPE, Lines> kinds[] = {
      {ETOOLTIP_TYPE::PopupToolTipCommon,
       {"Weapon Stone I", "You have 12,500", "Enhances weapons.", "Battles", "Equipment taken apart", "Shop",
        "Crafting", "Craft", "Trade", "×"}},
      {ETOOLTIP_TYPE::PopupSkillTooltip,
       {"Ember Cut", "Level 1+1", "Deals 168% of ATK to one enemy. Ground Breaker is ready 2 s sooner.", "×"}},
      {ETOOLTIP_TYPE::PopupClassTypeInfo, {"Scout", "Moves fast and strikes weak spots."}},
      {ETOOLTIP_TYPE::PopupRelicTooltip,
       {"Hillkeeper's Bell", "Attack 40", "Silence of the Hills", "Damage", "5%", "×"}},
      {ETOOLTIP_TYPE::PopupPetJewelTooltip, {"Ember Jewel", "[Aren] Attack 120", "Pets", "×"}},
      {ETOOLTIP_TYPE::PopupItemShortcutTooltip, {"Shop", "Craft"}},
      {ETOOLTIP_TYPE::PopupGuildMemberChange, {"Guild master", "Deputy", "Member"}}};
  // One popup type serves all kinds: the tooltip's type chooses the panel. The name of the kind is
  // added to a failure, since the line alone would not tell which round it was.
  for (auto& [kind, texts] : kinds) {
    auto* popup = Show(EPOPUP_TYPE::PopupToolTipTouchOff, ShowRoom::Tooltip(kind));
    Pass(0.3);                             // or the touch would be the second one of a double click
    EXPECT_EQ(Texts(*popup), texts) << EnumName(kind);
    TouchOutside();
    EXPECT_FALSE(stack.IsShowPopup()) << EnumName(kind);
  }
}

TEST_F(Tooltips, StandOnTheCanvasAndStayWhenTheyAreTouched) {
  auto item = ShowRoom::Tooltip(ETOOLTIP_TYPE::PopupToolTipCommon);
  // The point lies near the upper right of the canvas, so the panel opens towards the lower left:
  // its upper right corner is 50 away from the point on both axes, at 1150 and 550.
  Ref<PBToolTipTouchOff>(item)->position = {1200, 600, 0};
  auto* popup = Show(EPOPUP_TYPE::PopupToolTipTouchOff, item);
  Pass();
  auto& panel = *popup->Child("PopupToolTipCommon");
  EXPECT_TRUE(panel.Active());
  EXPECT_NEAR(panel.rect()->Corners()[2].x, 1150, 1);
  EXPECT_NEAR(panel.rect()->Corners()[2].y, 550, 1);
  // A touch on the panel itself must not count as one beside it.
  Pointers::Tap(panel);
  Pass();
  EXPECT_TRUE(stack.IsShowPopup());
  // Without a panel to show, the popup has to close by itself, or an empty one would stay on the
  // stack.
  Ref<PBToolTipTouchOff>(item)->type = {};  // names no panel
  stack.ClearPopupBox();
  stack.ShowPopupBox(EPOPUP_TYPE::PopupToolTipTouchOff, item);
  Pass();
  EXPECT_FALSE(stack.IsShowPopup());
}

TEST_F(Tooltips, ATouchOnARewardTellsOfThatVeryItem) {
  auto sword = New<ItemData>();
  sword->ItemType = Sword;
  sword->ItemCount = 1;
  // The enhancement is what tells this sword from any other of its type; a tooltip opened by type
  // alone would show other stats.
  sword->enhance = 7;
  auto reward = New<PBGetReward>();
  reward->resourceItemDataList.push_back(sword);
  auto* popup = Show(EPOPUP_TYPE::PopupGetReward, reward);
  Pass(2);
  auto* cell = popup->GetInChildren<ResourceRewardUI>();
  ASSERT_TRUE(cell);
  Pointers::Tap(cell->defaultUI->node());
  Pass(0.5);
  auto* tooltip = stack.GetActivePopupBox(EPOPUP_TYPE::PopupDetailToolTipCommon);
  ASSERT_TRUE(tooltip);
  // The texts are read before the stack is cleared, because the same kind of popup is then opened
  // by hand for comparison.
  auto told = Texts(tooltip->node());
  stack.ClearPopupBox();
  // The tooltip reached by touch must read the same as one opened directly with the same
  // enhancement and no item of the player's behind it.
  EXPECT_EQ(told, Texts(*ShowItem(Sword, [](auto& arg) { arg.itemUID = 0, arg.enhance = 7; })));
}

TEST_F(Tooltips, EquipmentTellsWhatItCanDo) {
  auto stats = [](Node* popup) { return Texts(Part(*popup, "statUI")); };
  auto held = ZKUserInfo::GetItemInfo(1);
  auto* popup = ShowItem(Sword, [&](auto& arg) { arg.itemData = held; });
  // The first number is the total and the second the part gained by enhancing: 475 holds 175 on
  // top of 300, and 45 holds 30 on top of 15. The plain sword further down shows just 300 and 15.
  EXPECT_EQ(stats(popup), (Lines{"Attack", "475", "+175", "Attack", "45", "+30", "Dawn set", "Attack", "50", "2 pieces",
                                 "Health", "750", "4 pieces"}));
  EXPECT_EQ(Texts(Part(*popup, "forgeOptionUI")),
            (Lines{"Forged stats", "up to 3", "Attack", "35", "Damage", "2%", "Empty"}));
  EXPECT_EQ(Words(popup, "tradeCountText"), "Trades left: 99");
  EXPECT_EQ(Part(*popup, "Window/transcendObj").Parent()->GetAllInChildren<Image>().size(), 3u);

  stack.ClearPopupBox();
  // Changes the held item in place. A bound item gets an addition to its title and no longer tells
  // how many trades are left.
  held->bindType = Defines::ItemBindType::Bind;
  popup = ShowItem(Sword, [&](auto& arg) { arg.itemData = held; });
  EXPECT_EQ(Words(popup, "textTitle"), "Dawn Sword" + Managers::String().GetString(27374));
  EXPECT_FALSE(Part(*popup, "tradeCountObj").Active());

  // Nobody's: neither enhanced nor forged
  stack.ClearPopupBox();
  // With -1 no item of the player's is looked at, so the gains and forged stats seen above must
  // not appear.
  popup = ShowItem(Sword, [](auto& arg) { arg.itemUID = -1; });
  EXPECT_EQ(stats(popup), (Lines{"Attack", "300", "Attack", "15", "Dawn set", "Attack", "50", "2 pieces", "Health",
                                 "750", "4 pieces"}));
  EXPECT_EQ(Texts(Part(*popup, "forgeOptionUI")), (Lines{"Forged stats", "Not forged yet"}));

  stack.ClearPopupBox();
  // Here the awakening comes from the argument, not from a held item. This equipment belongs to
  // one unit, so it names that unit's skill and has no set.
  popup = ShowItem(3'009'002, [](auto& arg) { arg.awake = 2; });
  EXPECT_EQ(stats(popup), (Lines{"Attack", "260", "From the start: 17% more damage for 5 s after the transformation",
                                 "Awakening options", "Attack", "40", "Critical", "25", "ATK rises by 5.5%."}));
  EXPECT_EQ(Texts(Part(*popup, "unitObj")), (Lines{"Aren's skill"}));

  stack.ClearPopupBox();
  // The tooltip finds the artifact's stats through the UID in the player's own list, so the entry
  // has to be there before the popup opens.
  auto artifact = New<ArtifactData>();
  artifact->itemUID = 9;
  artifact->statType1 = EStatType::ATK;
  artifact->statValue1 = 60;
  ZKUserInfo::my.artifactData.push_back(artifact);
  popup = ShowItem(3'010'001, [](auto& arg) { arg.itemUID = 9; });
  // Only the first stat is filled in; the other four rows still appear, marked as empty.
  EXPECT_EQ(Texts(Part(*popup, "artifactOptionUI")),
            (Lines{"Artifact stats", "Attack", "60", "Empty", "Empty", "Empty", "Empty"}));
}

TEST_F(Tooltips, CompareWithWhatUnitsWear) {
  auto second = New<ItemData>();
  // UID 40 links the item to the unit: the unit's weapon field holds the UID, not the type.
  second->ItemUID = 40;
  second->ItemType = 3'001'001;
  second->awake = 1;
  ZKUserInfo::my.Items.push_back(second);
  ZKUserInfo::my.Units[1]->weapon = 40;
  auto* popup = ShowItem(Sword);
  auto& worn = Part(*popup, "compareTooltip");
  // Counts anew at each call, since the stars are drawn again for every unit that is chosen.
  auto stars = [&] { return Part(worn, "transcendObj").Parent()->GetAllInChildren<Image>().size(); };
  Click(popup, "compareBtn");
  Pass();
  auto& list = Part(*popup, "unitScrollView/Content");
  // The children of the list stand one further than the units: Units[1], which wears the second
  // sword, is child 2.
  list.ChildAt(1).Get<Button>()->Click();
  Pass();
  EXPECT_EQ(Words(&worn, "textTitle"), "Dawn Sword");
  EXPECT_EQ(stars(), 3u);
  list.ChildAt(2).Get<Button>()->Click();
  Pass();
  EXPECT_EQ(Words(&worn, "textTitle"), "Iron Sword");
  // The single star comes from awake = 1 of the sword added above.
  EXPECT_EQ(stars(), 1u);
  // Closing hides only the comparison; the list stays and can be used again.
  Click(&worn, "closeBtn");
  EXPECT_FALSE(worn.Active());
  list.ChildAt(2).Get<Button>()->Click();  // the same one once more
  EXPECT_TRUE(worn.Active());
}

TEST_F(Tooltips, PlacesOfAnItemAreListedByKindOfFight) {
  // Drop types 11 and 12 share the daily tab and differ in whether the drop is certain or by
  // chance. In their rows arg2 is the level, while for 15 arg1 is the floor.
  Fill(Tables().ItemDropInfo, R"(
    itemType dropType arg1 arg2
    3001005  11       1    4
    3001005  12       1    2
    3001005  15       37   0
  )");
  auto arg = New<PBItemWhereToGet>();
  arg->itemType = Sword;
  auto* popup = Show(EPOPUP_TYPE::PopupItemWhereToGet, arg);
  auto places = [&] { return Texts(Part(*popup, "scrollView")); };
  EXPECT_EQ(Texts(Part(*popup, "tabs")), (Lines{"Daily", "Tower of Trials"}));
  // Opening the popup chooses no tab, so the list is empty until one is clicked.
  EXPECT_EQ(places(), Lines{});
  Part(*popup, "dailyDungeonToggle").Get<Toggle>()->Click();
  // Level 2 comes before level 4 although the table names them the other way round.
  EXPECT_EQ(places(), (Lines{"The Crown Game, level 2 (by chance)", "Go", "The Crown Game, level 4 (certain)", "Go"}));
  Part(*popup, "ricePotToggle").Get<Toggle>()->Click();
  EXPECT_EQ(places(), (Lines{"Tower of Trials, floor 37", "Go"}));
}

TEST_F(Tooltips, AJewelComesOutOnlyForItsGold) {
  std::string answers;
  auto gold = New<ItemData>();
  gold->ItemType = 1'001'000;
  ZKUserInfo::my.Items.push_back(gold);
  auto ask = New<PBUnequipJewel>();
  ask->costInfo = New<PetJewelUnEquipCostScript>();
  ask->costInfo->GoldCost = 500;
  ask->subjectYes = [&] { answers += "yes "; };
  ask->subjectNo = [&] { answers += "no "; };
  // The price is 500, so 500 is just enough and 499 is one short. The item is shared with the
  // player's list, and setting its count changes what the player holds.
  for (int held : {500, 499}) {
    gold->ItemCount = held;
    Click(Show(EPOPUP_TYPE::PopupUnequipJewel, ask), "OkBtn");
    Pass();
    // Too little gold opens another popup instead, and neither callback runs, so the second round
    // leaves no trace in answers.
    EXPECT_EQ(stack.IsPopupActive(EPOPUP_TYPE::PopupConfirm), held < 500);
    stack.ClearPopupBox();
  }
  Show(EPOPUP_TYPE::PopupUnequipJewel, ask);
  // Leaving with the back key counts as a no.
  BackKey::Press();
  EXPECT_EQ(answers, "yes no ");
}

TEST_F(Tooltips, SwitchedOffTransformationsAreKeptForTheParty) {
  auto party = New<Party>();
  party->PartyID = Defines::PartyType::Story;
  // The second place of the party stays free, so the second unit listed in the popup is the third
  // of the party.
  party->CharacterType1 = 2;
  party->CharacterType3 = 101;
  ZKUserInfo::my.Partys.push_back(party);
  // The choice must be kept both when the popup is closed by its button and when the whole stack
  // is cleared.
  for (bool newScene : {false, true}) {
    ZKUserInfo::my.metamorphosisDataList = {};
    auto* popup = Show(EPOPUP_TYPE::PopupMetamorphosisInfo, PopupArg::empty());
    auto& units = *Part(*popup, "skillIcon").Parent();
    ASSERT_EQ(units.ChildCount(), 3u);  // the original, and two
    Part(units.ChildAt(2), "onoffToggle").Get<Toggle>()->isOn.Set(false);
    // While the popup is open nothing is written; the list is filled only as it closes.
    EXPECT_TRUE(ZKUserInfo::my.metamorphosisDataList.empty());
    newScene ? stack.ClearPopupBox() : Click(popup, "CancelBtn");
    Pass();
    ASSERT_EQ(ZKUserInfo::my.metamorphosisDataList.size(), 1u);
    // The flag follows the place in the party, not the position in the popup: child 2 belongs to
    // place 3.
    EXPECT_TRUE(ZKUserInfo::my.metamorphosisDataList[0]->TFOff3);
  }
}

TEST_F(Tooltips, UnitsThatAreMarkedCantBeChosen) {
  auto* popup = ShowItem(Sword);
  Click(popup, "compareBtn");
  auto& units = *Part(*popup, "unitScrollView").Get<UnitInfoScrollView>();
  constexpr int Aren = 2, Mir = 101;
  // Tries to choose Aren and returns the words of the notice that refuses it, or no lines if none
  // came up. The notice is closed again, so the next call can't read an old one.
  auto refusal = [&] {
    units.Find(Aren)->node().Get<Button>()->Click();
    Pass();
    auto* push = stack.GetActivePopupBox(EPOPUP_TYPE::PopupPush);
    auto texts = push ? Texts(push->node()) : Lines();
    stack.ClosePopupBox(EPOPUP_TYPE::PopupPush);
    Pass();
    return texts;
  };
  auto says = [](int id) { return Lines{Managers::String().GetString(id)}; };
  units.SetDarkUnit({Aren});
  // Redrawing an item must not lose its mark, because the list remembers which units are dark.
  units.ItemUpudateUI(Aren);
  EXPECT_EQ(units.Find(Aren)->image->material, Material::Gray());  // drawn anew, it is as dark as before
  units.SetBanUnit({Aren});
  units.SetOtherPartyUnit({{Aren, 3}});
  // Aren is now dark, banned and in another party at once. The other party is told first, then the
  // ban, then the darkness; the steps below take the reasons away in that order.
  EXPECT_EQ(refusal(), says(32186));  // of several reasons the first
  // A new list replaces the old one, so Aren is no longer counted as being in another party.
  units.SetOtherPartyUnit({{Mir, 3, 4}});
  EXPECT_EQ(refusal(), says(40795));
  units.SetBanUnit({});  // no list, no change
  EXPECT_EQ(refusal(), says(40795));
  // Banning only Mir frees Aren from the ban, which leaves the darkness as the reason.
  units.SetBanUnit({Mir});
  EXPECT_EQ(refusal(), says(14489));
  // None of the refused clicks may have chosen a unit.
  EXPECT_EQ(units.selectUnit, -1);
  units.Find(Aren)->SetDark(false);
  EXPECT_EQ(refusal(), Lines());
  EXPECT_EQ(units.GetSelectUnitViewItem(), units.Find(Aren));
}

TEST_F(Tooltips, ACitizenTellsWhatItEarnsNowAndNext) {
  constexpr std::int64_t Keeper = 26'000'104;
  auto citizen = New<PBAgitCitizenToolTip>();
  citizen->itemData->ItemType = Keeper;
  auto earnings = [&] {
    auto* popup = Show(EPOPUP_TYPE::PopupAgitCitizenToolTip, citizen);
    // Read before the click, which leaves the first page for the second.
    bool absent = Part(*popup, "emptyNotice").Active();
    Click(popup, "arrangementDescBtn");
    EXPECT_FALSE(Part(*popup, "page1").Active());
    auto texts = Texts(Part(*popup, "page2"));
    stack.ClearPopupBox();
    if (absent) texts.insert(texts.begin(), "absent");
    return texts;
  };
  auto held = ZKUserInfo::GetItemInfoByItemType(Keeper);
  // The earnings are 40 for each awakening and 40 more: 40 × 3 = 120 at 2, 160 at 3 and 280 at 6.
  EXPECT_EQ(earnings(), (Lines{"Awakening 2", "120 fish a day", "Awakening 3", "160 fish a day"}));
  held->awake = 6;
  EXPECT_EQ(earnings(), (Lines{"Awakening 6", "280 fish a day", "Fully awakened."}));
  // Turns the player's only Keeper into something else, so the popup shows it as absent, with the
  // values of awakening 0 and no next step.
  held->ItemType = 1;
  EXPECT_EQ(earnings(), (Lines{"absent", "Awakening 0", "40 fish a day"}));
  citizen->itemData->ItemType = 1;  // nobody
  Show(EPOPUP_TYPE::PopupAgitCitizenToolTip, citizen);
  Pass();
  EXPECT_FALSE(stack.IsShowPopup());
}

TEST_F(Tooltips, APetShowsItsSocketsAndGoesAlongWithAParty) {
  auto pet = New<PBPetEquipInfo>();
  auto party = New<Party>();
  party->PartyID = Defines::PartyType::Story;
  ZKUserInfo::my.Partys.push_back(party);
  // The party is the one in the player's data, so setting its PetID decides whether the pet
  // already goes along. A party type of -1 stands for no party and leaves out that button.
  auto look = [&](std::int64_t itemType, int partyType, int petOfParty) {
    pet->itemInfo = DataManager::GetItemInfoScriptData(itemType);
    pet->partyType = Defines::PartyType(partyType);
    party->PetID = petOfParty;
    auto* popup = Show(EPOPUP_TYPE::PopupPetEquipInfo, pet);
    auto shown = Texts(*Part(*popup, "openBtn").Parent());
    for (std::string socket : {"hero", "legend"})
      shown.push_back(Part(*popup, socket + "LockObj").Active()                    ? "locked"
                      : Part(*popup, socket + "Btn").Get<Button>()->IsInteractable() ? "jewel"
                                                                                     : "empty");
    stack.ClearPopupBox();
    return shown;
  };
  constexpr std::int64_t Otter = 28'000'001, Turtle = 28'000'002;
  constexpr int Story = int(Defines::PartyType::Story);
  EXPECT_EQ(look(Otter, -1, 1), (Lines{"All pets", "empty", "jewel"}));
  EXPECT_EQ(look(Otter, Story, 0), (Lines{"Take along", "All pets", "empty", "jewel"}));
  EXPECT_EQ(look(Otter, Story, 1), (Lines{"Leave at home", "All pets", "empty", "jewel"}));
  EXPECT_EQ(look(Turtle, Story, 0), (Lines{"All pets", "locked", "locked"}));  // not the player's
}

TEST_F(Tooltips, ABoxShowsEachNewItemOnce) {
  // What was drawn and what the player really received come in separate lists: the rewards carry
  // no UID, the changes do.
  auto opened = New<PBBoxItemRewardResult>();
  auto add = [](auto& list, std::int64_t uid, std::int64_t type) {
    auto item = New<ItemData>();
    item->ItemUID = uid;
    item->ItemType = type;
    item->ItemCount = 1;
    list.push_back(item);
    return item;
  };
  auto box = New<SeqRewards>();
  for (auto type : {Sword, Sword, Sword}) add(box->reward, 0, type);  // of the third nothing is known
  opened->randomRewardList.push_back(box);
  for (int uid : {11, 12}) {
    auto change = New<ChangeItemData>();
    auto items = List<Ref<ItemData>>::Empty();
    // Here only the returned item matters; the list just satisfies the helper.
    change->changeData = add(items, uid, Sword);
    opened->tempChange.push_back(change);
  }
  add(opened->fixedRewardList, 0, 1'001'000);
  auto* popup = Show(EPOPUP_TYPE::PopupBoxItemRewardResult, opened);
  auto names = Texts(*Part(*popup, "origin").Parent());
  // Three swords were drawn but only two changes name one, so two are shown. The gold from the
  // fixed rewards needs no change.
  EXPECT_EQ(std::ranges::count(names, "Dawn Sword"), 2);
  EXPECT_EQ(std::ranges::count(names, "Gold"), 1);
  BackKey::Press();
  Pass();
  // The back key must not close the result.
  EXPECT_TRUE(stack.IsShowPopup());
}

TEST_F(Tooltips, WhatIsMadeOfAnItemOpensTheWorkshopAnew) {
  ZKUserInfo::my.gameProgressInfo->unitLevelExp = 1'000'000'000;
  ASSERT_TRUE(Show(EPOPUP_TYPE::PopupItemCraft, New<PBItemCraft>()));
  // The id tells one popup object from another of the same kind, which the type alone could not.
  auto before = stack.GetActivePopupBox(EPOPUP_TYPE::PopupItemCraft)->Id();
  auto material = New<PBItemWhereToMake>();
  material->itemType = 6'001'001;
  auto* popup = Show(EPOPUP_TYPE::PopupItemWhereToMake, material);
  EXPECT_EQ(Texts(Part(*popup, "scrollView")),
            (Lines{"Weapon Stone II", "Fine", "Craft", "Dawn Sword", "Legendary I", "Craft"}));
  Part(Part(*popup, "scrollView/Content").ChildAt(1), "moveBtn").Get<Button>()->Click();
  Pass(0.5);
  EXPECT_FALSE(stack.IsPopupActive(EPOPUP_TYPE::PopupItemWhereToMake));
  // Checked with ASSERT because the next line uses the popup that is looked up here.
  ASSERT_TRUE(stack.IsPopupActive(EPOPUP_TYPE::PopupItemCraft));
  EXPECT_NE(stack.GetActivePopupBox(EPOPUP_TYPE::PopupItemCraft)->Id(), before);
}
