// What else is done with equipment: enhanced by itself, kept in sets, bound, worn by many; and artifacts and boxes.
#include "equipment_screen.hpp"
#include "core/tutorial.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/items.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/equipment/enhancing.hpp"
#include "state/equipment/presets.hpp"
#include "state/story/tutorials.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/reward_list.hpp"

namespace {
// ArtifactStone pays for a new option, while ArtifactStone - 1, which is 6'052'000, pays for an
// artifact's levels. The tests gain them separately to tell the two costs apart.
constexpr std::int64_t Artifact = 3'010'001, ArtifactStone = 6'052'001, ChoiceBox = 16'001'001, Pack = 11'001'001;
template <class Arg>
Ref<PopupArg> About(std::int64_t item) {
  auto arg = New<Arg>();
  arg->itemData = ZKUserInfo::GetItemInfo(item);
  return arg;
}
}  // namespace

TEST_F(EquipmentScreen, EnhancingGoesOnUpToItsGoal) {
  auto sword = Gain(Sword);
  auto stones = Held(Stone);
  Open(EPOPUP_TYPE::PopupEquipAutoEnhance, About<PBEquipAutoEnhance>(sword));
  // The goal begins one step above the present level, and each press of plus moves it one further.
  EXPECT_EQ(Words("targetLevel"), "+1");
  Click("plus");
  EXPECT_EQ(Words("targetLevel"), "+2");
  // One draw for each of the two steps, and 0 lets both succeed. With a failure between them, the
  // run would need more tries.
  world.server.game.luck = {0, 0};
  Click("okButton");
  // While it runs, the settings give way, and resultUI comes only at the end.
  EXPECT_FALSE(Find("settingUi"));
  ASSERT_TRUE(Happens([this] { return Find("resultUI"); }));
  EXPECT_EQ(ZKUserInfo::GetItemInfo(sword)->enhance, 2);
  EXPECT_FALSE(Find("errorText"));
  EXPECT_LT(Held(Stone), stones);

  Stack().CloseAllPopupBox();                                  // the step to the highest level counts, too
  // Stones of three kinds, so that the step at the top doesn't fail for want of what it costs.
  for (auto stone : {Stone, Stone + 1, Stone + 2}) Gain(stone, 100);
  int last = int(DataManager::GetEquipMaxEnhance(*ZKUserInfo::GetItemInfo(sword))) - 1;
  // Server and client each hold their own copy of the sword. Both are set, since the popup takes
  // its goal from one and the server grows the other.
  for (auto& item : me->data->items) if (item->ItemUID == sword) item->enhance = last;
  ZKUserInfo::GetItemInfo(sword)->enhance = last;
  Open(EPOPUP_TYPE::PopupEquipAutoEnhance, About<PBEquipAutoEnhance>(sword));
  world.server.game.luck = {0};
  Click("okButton");
  ASSERT_TRUE(Happens([this] { return Find("resultUI"); }));
  // From one below the highest level there is a single step to make. One try shows that it was
  // made and that nothing was tried after it.
  EXPECT_EQ(Words("tryCountText"), Format(Text(905142), 1));

  Stack().CloseAllPopupBox();
  ZKUserInfo::GetItemInfo(sword)->enhance = 99;                // there is nothing left to aim at
  // Shown directly and not through Open, as no popup is to come of it.
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEquipAutoEnhance, About<PBEquipAutoEnhance>(sword));
  Pass();
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupEquipAutoEnhance));
}

TEST_F(EquipmentScreen, AUnitsThingsAreKeptAndPutOnAgain) {
  auto sword = Gain(HeroSword);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  Choose(sword);
  Click("equipBtn");
  // The sword has to be worn before it can be kept, as the preset takes what the unit has on at
  // that moment.
  ASSERT_TRUE(Happens([=] { return Worn() == sword; }));
  auto screen = popup;
  Pass(1);
  Click("equipPresetBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEquipPreset));
  Click("presetScrollView/addBtn");
  Click("presetUpdateConfirmUI/confirmBtn");
  ASSERT_TRUE(Happens([] { return ZKUserInfo::IsSavedEquipPreset(1); }));
  EXPECT_EQ(ZKUserInfo::GetEquipPreset(1)->weapon, sword);
  Pass();
  // Turns the list to overwriting, where the entry offers updateBtn. The gain that follows makes
  // the client report a change, and the list must stay in that state through it.
  Click("saveBtn");
  Gain(Stone);                                                 // news of other things don't end it
  Pass();
  EXPECT_TRUE(Find("presetScrollView/updateBtn"));
  Click("backBtn");
  // Both popups stay open, and the test moves between them by turning popup to one or the other.
  auto presets = popup;
  popup = screen;
  Click("unEquipBtn");
  // With nothing worn, the sword can only come back by way of the preset, which is what the end of
  // the test looks for.
  ASSERT_TRUE(Happens([] { return Worn() == 0; }));
  popup = presets;
  Pass(1);
  Click("presetScrollView/equipBtn");
  Click("presetUpdateConfirmUI/confirmBtn");
  EXPECT_TRUE(Happens([=] { return Worn() == sword; }));
}

TEST_F(EquipmentScreen, AllWhomTheFilterLeavesWearIt) {
  auto arg = New<PBAllEquipFilter>();
  // The popup needs both: the uid for the thing to put on and the type for what it is.
  arg->itemUID = Gain(HeroSword), arg->itemType = HeroSword;
  Open(EPOPUP_TYPE::PopupAllEquipFilter, arg);
  Click("confirmBtn");
  Leave(EPOPUP_TYPE::PopupYesNo, "OkBtn");
  EXPECT_TRUE(Happens([=] {
    // One uid for all: the single sword is worn by every unit at once, so wearing a thing doesn't
    // take it from anyone else.
    return std::ranges::all_of(ZKUserInfo::my.Units, [=](auto& unit) { return unit->weapon == arg->itemUID; });
  }));
}

TEST_F(EquipmentScreen, OneOptionOfAnArtifactIsFoundAnewAndRaised) {
  Gain(Gold, 1'000'000), Gain(ArtifactStone - 1, 1000);        // for its levels
  auto artifact = Gain(Artifact);
  Open(EPOPUP_TYPE::PopupEquipArtifactEnhance, About<PBEquipArtifactEnhance>(artifact));
  Click("growBtn");                                            // as far as it goes: all its options open
  Leave(EPOPUP_TYPE::PopupEquipArtifactResult, "OkBtn");

  Open(EPOPUP_TYPE::PopupArtifactChange, About<PBArtifactChange>(artifact));
  // The guest has stones for the levels but none for changing options yet, so the button is shut.
  EXPECT_FALSE(Part("changeBtn").interactable);
  Gain(ArtifactStone, 1000);                                   // from the shop, which opens over it
  // Checked without any time passing: the popup answers to the news of the gain itself.
  EXPECT_TRUE(Part("changeBtn").interactable);
  auto before = ZKUserInfo::GetArtifactDataByItemUID(artifact);
  auto stones = Held(ArtifactStone);
  Click("changeBtn");                                          // nothing is ticked
  // Time enough for a request sent by mistake to be answered, which would show in the stones.
  Pass(1);
  EXPECT_EQ(Held(ArtifactStone), stones);
  Click("toggleUI/check");
  // The draw depends on the stat that is there: 0 gives attack, the first one, and .99 one from
  // the far end. Whichever it was, the new one differs from it.
  world.server.game.luck = {before->statType1 == EStatType::ATK ? .99 : 0};
  Click("changeBtn");
  ASSERT_TRUE(Happens([=] { return Held(ArtifactStone) == stones - 1; }));
  auto after = ZKUserInfo::GetArtifactDataByItemUID(artifact);
  EXPECT_NE(after->statType1, before->statType1);
  // Only the ticked option is drawn anew. The second one keeps its value.
  EXPECT_EQ(after->statValue2, before->statValue2);
}

TEST_F(EquipmentScreen, AnArtifactTakesThePlaceOfTheOneThatGaveItItsOptions) {
  Gain(Gold, 5'000'000), Gain(ArtifactStone - 1, 5000);
  auto giver = Gain(Artifact);
  // Both artifacts are gained before the first round starts, since the list is made once. Each is
  // then grown to its highest level in turn.
  for (auto artifact : {giver, Gain(Artifact)}) {              // only at their highest level
    Open(EPOPUP_TYPE::PopupEquipArtifactEnhance, About<PBEquipArtifactEnhance>(artifact));
    Click("growBtn");
    Leave(EPOPUP_TYPE::PopupEquipArtifactResult, "OkBtn");
  }
  Open(EPOPUP_TYPE::PopupEquipInfo);
  Click("filterArtifact");
  Choose(giver);
  Click("forgeToggle");
  auto screen = popup;
  Click("artifactOptionKeepBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupArtifactKeep));
  auto gift = popup;
  Click("mainArtifactSelectBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupArtifactSelect));
  // The artifact that receives the options is picked here. The one the screen was opened for gives
  // them and is used up.
  ClickIn("scrollView", 0);
  Click("collectionBtn");
  popup = gift;
  Click("keepBtn");
  Leave(EPOPUP_TYPE::PopupEquipItemResult, "OkBtn");
  popup = screen;
  EXPECT_FALSE(ZKUserInfo::GetItemInfo(giver));
  // The screen showed the giver, which is gone. The button can only be there if the screen has
  // turned to the other artifact without leaving this tab.
  EXPECT_TRUE(Find("artifactOptionKeepBtn"));                  // still among the options
}

TEST_F(EquipmentScreen, BoxesAreOpenedByTheNumber) {
  auto pack = Gain(Pack, 3);
  auto stones = Held(Stone);
  Open(EPOPUP_TYPE::PopupBoxItemRepeatOpen, About<PBBoxItemInfo>(pack));
  // Raises the number from 1 to 2. Each pack holds 20 stones, so 40 come in, and one of the 3
  // packs is left.
  Click("plusBtn");
  Click("confirmBtn");
  ASSERT_TRUE(Happens([=] { return Held(Stone) == stones + 2 * 20; }));
  EXPECT_EQ(Held(Pack), 1);

  auto choice = Gain(ChoiceBox, 2);
  Open(EPOPUP_TYPE::PopupBoxItemSelectReward, About<PBBoxItemInfo>(choice));
  EXPECT_FALSE(Part<Button>("openBtn").interactable);          // what is opened can't be put back
  auto& reward = *Part<ResourceSelectRewardScrollView>("scrollview").GetItem().back();
  // What is held is read before the choice is opened, so that the gain can be told from the stones
  // and things the guest already had.
  auto wanted = reward.itemData->ItemType, held = Held(wanted);
  reward.node().Get<Button>()->Click();
  Click("openBtn");
  EXPECT_TRUE(Happens([=] { return Held(ChoiceBox) == 1 && Held(wanted) > held; }));
}

TEST_F(EquipmentScreen, ABoxTellsFromWhichLevelItOpens) {
  constexpr std::int64_t ExplorersBundle = 11'001'002;
  // The guest is still below level 10, so the popup opens and explains itself but can't be
  // confirmed.
  Open(EPOPUP_TYPE::PopupBoxItemRepeatOpen, About<PBBoxItemInfo>(Gain(ExplorersBundle)));
  EXPECT_EQ(Words("countText"), "It opens from level 10 on.");
  EXPECT_FALSE(Part("confirmBtn").IsInteractable());
}

TEST_F(EquipmentScreen, ArtifactsAreExplainedWhenTheyAreFirstSeen) {
  Gain(Artifact);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  // Opening the screen alone starts nothing, though an artifact is in the bag. It takes the filter
  // that shows it.
  EXPECT_FALSE(Managers::TutorialPlays());
  Click("filterArtifact");
  ASSERT_TRUE(Happens([] { return Managers::TutorialPlays(); }));
  // Gives the button only while it is shown, and null otherwise, so it can be waited for.
  auto leave = [] {                                            // it stands over all popups
    auto* node = Stack().TutorialCanvas().node().Find("nexStepBtn");
    return node && node->Active() ? node->Get<Button>() : nullptr;
  };
  ASSERT_TRUE(Happens([=] { return leave(); }));
  Pass(0.5);
  leave()->Click();
  EXPECT_TRUE(Happens([] { return !Managers::TutorialPlays(); }));
  // The server's list of finished tutorials is what keeps this one from starting again, so the
  // test waits until it is entered there.
  EXPECT_TRUE(Happens([] { return ZKUserInfo::CheckTutorialClearList(905); }));  // once and for all
}

TEST_F(EquipmentScreen, EachAwakeningTellsItsOptions) {
  auto sword = Gain(HeroSword);
  Open(EPOPUP_TYPE::PopupEquipInfo);
  Choose(sword);
  Click("awakeToggle");
  Click("awakeInfoBtn");
  auto now = Words("awakenStatInfoUI/awakeOrigin/stat1ValueText");
  // The third awakening in the list, counted from 0. Its value has to differ from the one shown at
  // first.
  ClickIn("awakenStatInfoUI/scrollview", 2);
  EXPECT_NE(Words("awakenStatInfoUI/awakeOrigin/stat1ValueText"), now);
  // Such news makes the screen refresh itself. The information has to stay open through it, for
  // its closeBtn is pressed right after.
  ZKUserInfo::my.OnChangeResult.Fire();                        // the training goes on
  Pass();
  Click("awakenStatInfoUI/closeBtn");
  EXPECT_FALSE(Find("awakenStatInfoUI"));
  // Opens the information, goes to another tab with it still open and comes back. Changing the tab
  // has to close it.
  for (auto* leaves : {"awakeInfoBtn", "infoToggle", "awakeToggle"}) Click(leaves);
  EXPECT_FALSE(Find("awakenStatInfoUI"));                      // it doesn't wait there for him
}
