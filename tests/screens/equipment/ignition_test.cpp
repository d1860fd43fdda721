// Ignition weapons, from the screen to who wears them and what became of their pieces.
#include "state/equipment/ignition.hpp"
#include "../../ui/bare.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "equipment_screen.hpp"
#include "model/popups/equipment.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/record_setters.hpp"
#include "ui/items/equip_item_stat_info.hpp"
#include "ui/items/fusion_bench.hpp"

namespace {
// AnyLegendPiece is the common piece that can pay for an awakening of Torchblade when none of its
// own pieces are left.
constexpr std::int64_t Torchblade = 3'009'002, OfRegion2 = 3'009'003, AnyLegendPiece = 6'042'000;

// Opens the ignition window on one weapon, drives it through its buttons and then reads the
// outcome from the player's records in ZKUserInfo. The constructor makes the player rich before
// gtest calls SetUp(). Clicks act on the window held in popup, so a helper that answers a box on
// top has to put the former window back. The tests at the end go without that window: they set up
// single panels or the fusion bench by hand.
struct Ignition : EquipmentScreen {
  Ignition() { world.server.game.rich = true; }
  void OpenOn(std::int64_t weapon) {
    auto arg = New<PBIgnitionInfo>();
    arg->ignitionItemType = weapon;
    Open(EPOPUP_TYPE::PopupIgnitionInfo, arg);
  }
  // Sees() turns popup to the question box, so the screen is remembered first and put back after
  // the click. Without that, the next Click or Find of the test would look in the box that has
  // just closed.
  void Answer(const char* button) {
    auto screen = popup;
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
    Click(button);
    popup = screen;
    Pass();
  }
  // Units refer to their weapon by ItemUID, so the type is first turned into the player's own
  // item. The weapon must be held, since the result is used without a check for null.
  static int Wearers(std::int64_t weapon) {
    auto held = ZKUserInfo::GetItemInfoByItemType(weapon);
    return CountOf(ZKUserInfo::my.Units, &UnitData::ignitionWeapon, held->ItemUID);
  }
};
}  // namespace

TEST_F(Ignition, AWeaponIsForAllWhomItServes) {
  OpenOn(OfRegion2);
  // The expected number comes from the same rule that decides who may wear the weapon. A unit
  // without a row in UnitInfo doesn't count.
  int able = CountOf(ZKUserInfo::my.Units, [](auto& unit) {
    auto row = Tables().UnitInfo.Find(&UnitInfoScript::unitID, unit.UnitID);
    return row && DataManager::MayWearIgnitionWeapon(*row, OfRegion2);
  });
  // With more than one able unit and at least one that isn't, a button that served a single unit
  // or simply everybody would give another number.
  ASSERT_GT(able, 1);
  ASSERT_LT(able, int(ZKUserInfo::my.Units.size()));
  Click("ignitionEquipAllBtn");
  Answer("OkBtn");
  ASSERT_TRUE(Happens([=] { return Wearers(OfRegion2) == able; }));
  Pass();
  EXPECT_FALSE(Find("ignitionEquipAllBtn"));
  Click("ignitionEquipBtn");
  Click("ignitionUnequipAllBtn");
  Answer("OkBtn");
  EXPECT_TRUE(Happens([] { return Wearers(OfRegion2) == 0; }));
}

TEST_F(Ignition, AWeaponGrowsByItsOwnPieces) {
  OpenOn(Torchblade);
  // A function, not a stored item, so that each check looks the weapon up anew after the step
  // before it.
  auto weapon = [] { return ZKUserInfo::GetItemInfoByItemType(Torchblade); };
  auto piece = DataManager::PieceOfIgnitionWeapon(Torchblade);
  auto pieces = Held(piece);
  Click("ignitionInfoUI/enhanceToggle");
  Click("enhanceUI/delayButton");
  Leave(EPOPUP_TYPE::PopupEquipItemResult, "OkBtn");
  EXPECT_EQ(weapon()->enhance, 1);
  Click("awakeToggle");
  Click("awakeUI/delayButton");
  Leave(EPOPUP_TYPE::PopupEquipItemResult, "OkBtn");
  EXPECT_EQ(weapon()->awake, 1);
  // The count was taken before both steps, so this shows that enhancing took none of the pieces
  // and awakening took one.
  EXPECT_EQ(Held(piece), pieces - 1);
  EXPECT_FALSE(Find("awakeUI/delayButton"));  // the next awakening wants it at +2
}

TEST_F(Ignition, AWeaponThatHasJustComeIsNoLongerGray) {
  auto own = ZKUserInfo::GetItemInfoByItemType(Torchblade);
  ZKUserInfo::RemoveItemInfo(own->ItemUID);
  OpenOn(Torchblade);
  auto count = Words("ignitionCountText");
  // A material on the image is what makes it gray; once the weapon is held, the image must have
  // none.
  EXPECT_TRUE(Part<Image>("ignitionInfoUI/ignitionImage").material.Get());
  ZKUserInfo::SetItemInfo(own);
  // The weapon was put straight into the records without an answer from the server, so the test
  // itself tells the open window of the change.
  ZKUserInfo::my.OnChangeResult.Fire();
  Pass();
  EXPECT_FALSE(Part<Image>("ignitionInfoUI/ignitionImage").material.Get());
  EXPECT_NE(Words("ignitionCountText"), count);
}

TEST_F(Ignition, CommonPiecesStandInAfterAQuestion) {
  // The count is emptied in both records that share this ItemUID. If one still had pieces, they
  // could pay and the question wouldn't come.
  auto own = ZKUserInfo::GetItemInfoByItemType(DataManager::PieceOfIgnitionWeapon(Torchblade));
  ::Find(me->data->items, &ItemData::ItemUID, own->ItemUID)->ItemCount = own->ItemCount = 0;
  auto common = Held(AnyLegendPiece);
  OpenOn(Torchblade);
  Click("awakeToggle");
  Click("awakeUI/delayButton");
  Answer("CancelBtn");
  // A refused question must cost nothing; the same button then asks again, and consent takes one
  // common piece in place of the missing one.
  EXPECT_EQ(Held(AnyLegendPiece), common);
  Click("awakeUI/delayButton");
  Answer("OkBtn");
  EXPECT_TRUE(Happens([=] { return Held(AnyLegendPiece) == common - 1; }));
}

TEST_F(Ignition, PiecesAreFusedInFours) {
  auto piece = DataManager::PieceOfIgnitionWeapon(3'009'004);  // the only common one
  auto pieces = Held(piece);
  Open(EPOPUP_TYPE::PopupIgnitionInfo);
  Click("collectionToggle");
  Click("fusionToggle");
  Click("autoSelectBtn");
  EXPECT_EQ(Words("fusionCountText"), "Fusions: 10");  // as many as there can be at once
  world.server.game.luck.assign(40, 0.99);             // none of them brings a rarer one
  Click("fusionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupIgnitionFusionResult));
  // Ten fusions take 4 pieces each, 40 in all, and each gives back one piece of the same kind, so
  // the stock falls by 30.
  EXPECT_EQ(Held(piece), pieces - 40 + 10);
}

TEST_F(Ignition, TheBagAwakensThemToo) {
  Open(EPOPUP_TYPE::PopupEquipInfo);
  Click("filterIgnition");
  Choose(ZKUserInfo::GetItemInfoByItemType(Torchblade)->ItemUID);
  Click("awakeToggle");
  // Ignition weapons have an awakening panel of their own, so the one for other equipment must
  // stay hidden.
  EXPECT_FALSE(Find("equipItemAwakeUI"));
  Click("ignitionWeaponAwakeUI/delayButton");
  Leave(EPOPUP_TYPE::PopupEquipItemResult, "OkBtn");
  EXPECT_EQ(ZKUserInfo::GetItemInfoByItemType(Torchblade)->awake, 1);
}

// The panel stands alone here, without its popup. The test plays the popup's part: it sets
// currentItem and calls Refresh after the server has answered.
TEST_F(Ignition, TheStepCanBeTakenAtAGlance) {
  EquipSelection screen;
  auto& panel = Bare<GrowthPanel>("IgnitionWeaponItemTranscendUI");
  // Counts the panel's direct children that bear this name and are switched on, since the marks
  // share one name.
  auto marks = [&](const char* name) {
    int seen = 0;
    for (std::size_t i = 0; i < panel.node().ChildCount(); ++i)
      seen += panel.node().ChildAt(i).name == name && panel.node().ChildAt(i).ActiveSelf();
    return seen;
  };
  auto& button = *panel.node().Find("delayButton")->Get<Button>();
  panel.Init(screen);
  Pass();
  screen.currentItem.Set(ZKUserInfo::GetItemInfoByItemType(Torchblade));
  EXPECT_EQ(marks("transcendObj"), 0);
  // The preview shows the awakening after the present one: at 0 there are 0 marks now and 1 next,
  // at 1 there are 1 and 2.
  EXPECT_EQ(marks("nextTranscendObj"), 1);
  button.Click();
  Leave(EPOPUP_TYPE::PopupEquipItemResult, "OkBtn");
  screen.Refresh();
  EXPECT_EQ(marks("transcendObj"), 1);
  EXPECT_EQ(marks("nextTranscendObj"), 2);
  EXPECT_FALSE(button.interactable);          // the next awakening wants it at +2
  // Encoding and decoding makes a separate copy, so the highest awakening can be set without
  // touching the player's own weapon.
  auto last = Decode<ItemData>(Encode(screen.currentItem.Get()));
  last->awake = DataManager::GetEquipMaxAwake(*DataManager::GetItemInfoScriptData(Torchblade));
  screen.currentItem.Set(last);
  EXPECT_FALSE(button.node().Active());
  EXPECT_FALSE(panel.node().Find("stepObj")->Active());
  // Init bound the panel to screen, a local variable, so the panel has to go before screen does.
  panel.node().DestroyNow();
}

TEST_F(Ignition, AShortSheetTellsWhatOpensWhen) {
  auto& sheet = Bare<IgnitionWeaponTranscendStatUI>("IgnitionWeaponTranscendStatUI");
  auto weapon = Decode<ItemData>(Encode(ZKUserInfo::GetItemInfoByItemType(Torchblade)));
  // Exactly on the first threshold: +5 must count as reached while +10 is still closed.
  weapon->enhance = 5;
  sheet.Init(*weapon);
  auto lines = sheet.node().GetAllInChildren<IgnitionTranscendLine>();
  ASSERT_EQ(lines.size(), 2u);                // at +5 and +10
  EXPECT_EQ(lines[0]->ignitionTranscendCount->text()->text, "5");
  // An opened line has the default colour and one still closed has another.
  EXPECT_EQ(lines[0]->ignitionTrascendDesc->text()->color.value, Color());
  EXPECT_NE(lines[1]->ignitionTrascendDesc->text()->color.value, Color());
  EXPECT_EQ(sheet.node().GetAllInChildren<BaseStatDesc>().size(), 1u);
  // The same sheet is filled again with an item that is no ignition weapon, so the lines from the
  // first Init must be cleared away.
  weapon->ItemType = Sword;
  sheet.Init(*weapon);
  EXPECT_TRUE(sheet.node().GetAllInChildren<IgnitionTranscendLine>().empty());
  EXPECT_FALSE(sheet.ignitionActiveLine->Active());
}

TEST_F(Ignition, ASheetTellsWhatASkillDoes) {
  auto& sheet = Bare<EquipItemStatInfoUI>("EquipItemStatInfoUI");
  sheet.Init(*ZKUserInfo::GetItemInfoByItemType(Torchblade), 0);
  auto options = sheet.node().GetAllInChildren<AwakeStatDescUI>();
  ASSERT_EQ(options.size(), 1u);
  EXPECT_EQ(options[0]->stat1TitleText->text()->text, PassiveSkillText(203, 1, "#539D6F"));
  // The skill's text stands in the title, so there is no value to show beside it.
  EXPECT_FALSE(options[0]->stat1ValueText->node().Active());
}

// What lies on the bench: at each place the last thing, and only whole fours go to the server.
TEST_F(Ignition, TheBenchFillsFourPlacesInTurn) {
  FusionBench bench({.most = ConstDefType::ignitionWeaponFusionMaxCount});
  auto stack = [](std::int64_t uid, std::int64_t type, std::int64_t count) {
    auto item = New<ItemData>();
    item->ItemUID = uid, item->ItemType = type, item->ItemCount = count;
    return item;
  };
  // Neither count is a multiple of four: 5 makes one four with 1 over, 9 makes two with 1 over.
  auto common = stack(1, 5'002'004, 5), rare = stack(2, 5'002'006, 9);
  // Three pieces make no four, so Fill lays nothing and says so.
  EXPECT_FALSE(bench.Fill({stack(3, 5'002'004, 3)}));
  for (int i = 0; i < 5; ++i) EXPECT_TRUE(bench.Lay(common));
  EXPECT_FALSE(bench.Lay(common));  // none is left
  // The bench already holds common pieces, and another kind can't join them.
  EXPECT_FALSE(bench.Lay(rare));
  // Five pieces went to places 0, 1, 2, 3 and 0 again, so the first place has two and the last has
  // one.
  EXPECT_EQ(FusionPlace::Count(bench.Laid(), 0), 2);
  EXPECT_EQ(FusionPlace::Count(bench.Laid(), 3), 1);
  // The fifth piece belongs to no whole four and is left out of what is sent.
  EXPECT_EQ(bench.Fours().size(), 4u);
  EXPECT_TRUE(bench.TakeBack(0));
  // Five were laid and one came back, so one of the stack is free again.
  EXPECT_EQ(bench.Left(*common), 1);
  bench.Clear();
  EXPECT_TRUE(bench.Lay(rare));
  EXPECT_TRUE(bench.Fill({common, rare}));  // goes on with what was begun
  // The common stack comes first in the list, but a rare piece already lies there, so Fill takes
  // rare ones: 8 of 9 make two fusions and one stays.
  EXPECT_EQ(bench.Fusions(), 2);
  EXPECT_EQ(bench.Left(*rare), 1);
}
