// The party editor, from the training field, with the sample server behind it.
#include "../../scenes/training_field.hpp"
#include "../../ui/bare.hpp"
#include "core/game_connection.hpp"
#include "model/operations.hpp"
#include "model/popups/party.hpp"
#include "model/rules/parties.hpp"
#include "screens/party/formation_panel.hpp"
#include "screens/party/party_panels.hpp"
#include "screens/party/party_skills.hpp"
#include "screens/party/striker_slot.hpp"
#include "state/change_set.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/party/party_skills.hpp"
#include "state/party/party_types.hpp"
#include "state/record_setters.hpp"
#include "state/units/skills.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

using namespace Defines;

namespace {

// Uses the party editor as a player would, over the training field, and checks the party in the
// client's state and sometimes the units on the field. Open enters the field if that hasn't
// happened, starts the editing and keeps the window's node, in which the other helpers look up
// their members. A change counts only when the server has answered, so tests poll for it with Is
// or Happens. The last test does without the window: its parts stand alone and follow an Editor
// that only passes choices on and notes which skills are taken off.
struct PartyEditor : InTraining {
  Node* editor = nullptr;

  void Open(PartyType type = PartyType::AFKTraning) {
    // A test may call Enter itself first, to change the world or the client's state before the
    // editor reads it.
    if (!scene) Enter();
    Start(ZKUserInfo::EditParty(type));
    // The condition assigns as it looks, so editor is set as soon as the window is found.
    ASSERT_TRUE(Happens([&] { return editor = Scene::FindNode("PopupPartyInfo"); }));
    Loop::Frames(3, 0.05);
  }
  Node& Part(const char* member) { return *editor->Find(member); }
  void Press(const char* member) { Part(member).Get<Button>()->Click(); }
  // Slots count from 0 and their nodes from 1: slot 0 is "slot1".
  void PressSlot(int slot) { Press(("slot" + std::to_string(slot + 1)).c_str()); }
  // Protagonists have a list of their own, so the unit decides which of the two is searched. It
  // has to be in that list, even if the player doesn't own it.
  void Choose(int unitID) {
    auto& list =
        *Part(DataManager::IsZub(unitID) ? "zubListScrollView" : "unitInfoScrollView").Get<UnitInfoScrollView>();
    auto* item = list.Find(unitID);
    ASSERT_TRUE(item) << unitID;
    item->node().Get<Button>()->Click();
  }
  static std::vector<int> Units(PartyType type = PartyType::AFKTraning) {
    std::vector<int> units;
    // Empty places are kept as 0, so an index in the result is the number of the slot.
    for (auto& [slot, unit] : ExtendedHelper::GetPartyUnitListWithNone(*ZKUserInfo::GetPartyInfo(type)))
      units.push_back(unit);
    return units;
  }
  static bool Is(std::vector<int> units) { return Happens([&] { return Units() == units; }); }
};

// An editor of which nothing is seen.
struct Editor final : IPopupPartyManage {
  std::vector<SkillSlot> emptied;
  void Select(int unitID) override { selectUnit.Set(unitID); }
  void AddParty(int) override {}
  void ReleaseParty(int) override {}
  // A skill of 0 means that the slot is emptied, and only that is noted.
  void WearSkill(SkillSlot slot, int skillID) override { if (!skillID) emptied.push_back(slot); }
  bool CheckFixUnit(int) const override { return false; }
  int GetTeamClassBuff() const override { return -1; }
};

}  // namespace

TEST_F(PartyEditor, UnitsChangePlacesLeaveAndTheFieldTakesTheNewPartyIn) {
  Open();
  auto before = Units();
  ASSERT_EQ(std::ranges::count(before, 0), 1);         // five of six
  // Picks two slots beside the protagonist's. If he stands in slot 0 they are 1 and 2, if in slot
  // 1 they are 0 and 2, otherwise 0 and 1.
  int zub = ZKUserInfo::GetPartyZubUnitSlotIndex(PartyType::AFKTraning), first = zub == 0 ? 1 : 0,
      second = first + 1 == zub ? first + 2 : first + 1;
  PressSlot(first);                                     // chooses who stands there
  PressSlot(second);
  auto after = before;
  std::swap(after[first], after[second]);
  ASSERT_TRUE(Is(after));

  Choose(after[first]);
  Part(("slot" + std::to_string(first + 1)).c_str()).Find("removeBtn")->Get<Button>()->Click();
  after[first] = 0;
  ASSERT_TRUE(Is(after));

  Press("closeBtn");
  // One of five has left, so the field must have four once the editor is closed.
  EXPECT_TRUE(Happens([&] { return Rules().GetLocalPlayer()->listUnit.size() == 4; }));
}

TEST_F(PartyEditor, WhileItsPartyIsMadeNothingElseCanBeOpened) {
  Enter();
  auto& stack = Managers::Get<PopupStack>();
  // The party must be missing, as only then does the editor have to wait for the server to make
  // one.
  ASSERT_FALSE(ZKUserInfo::GetPartyInfo(PartyType::DataWorldDungeon3));
  world.server.game.delay = 3;
  Start(ZKUserInfo::EditParty(PartyType::DataWorldDungeon3));
  // No frame has passed since Start, so the block has to be there before the task first waits.
  EXPECT_TRUE(stack.IsOpenBlockInputPopup());
  ASSERT_TRUE(Happens([&] { return Scene::FindNode("PopupPartyInfo"); }));
  EXPECT_FALSE(stack.IsOpenBlockInputPopup());
}

TEST_F(PartyEditor, AnotherProtagonistTakesThePlaceOfTheFirst) {
  constexpr int WaveAren = 32, StormAren = 45;
  Enter();
  ResultData changes;
  // Gain changes the server's player only, as its changes go nowhere. The next line gives the new
  // unit to the client.
  world.server.players.All()[0]->Gain(changes, 4'032'000, 1);
  ZKUserInfo::SetUnitInfo(Find(world.server.players.All()[0]->data->units, &UnitData::UnitID, WaveAren));
  Open();
  Part("ZubListBtn").Get<Toggle>()->Click();
  auto party = Units();
  int slot = ZKUserInfo::GetPartyZubUnitSlotIndex(PartyType::AFKTraning);
  Choose(StormAren);                                   // he isn't there yet
  PressSlot(slot);
  Choose(WaveAren);
  PressSlot(slot);
  // Only this place may differ: choosing StormAren and pressing the slot must have left the party
  // as it was.
  party[std::size_t(slot)] = WaveAren;
  ASSERT_TRUE(Is(party));
  Press("closeBtn");
  EXPECT_TRUE(Happens([&] { return Rules().GetLocalPlayer()->GetUnitFromID(WaveAren); }));
}

TEST_F(PartyEditor, AModeWithoutAPartyGetsOneAndTheFormationStays) {
  Open(PartyType::RicePot);
  EXPECT_EQ(Units(PartyType::RicePot), Units(PartyType::Story));
  Press("formSelectBtn");
  Loop::Frames(10, 0.05);
  EXPECT_TRUE(Part("battleFormUI").Active());
  EXPECT_FALSE(Part("unitTab").Active());
  BackKey::Press();                                    // back to the units, not out of the editor
  Loop::Frames(10, 0.05);
  EXPECT_TRUE(Part("unitTab").Active());

  Press("formSelectBtn");
  // No frame lies between the click and the key, so the way back starts while the way there is
  // still under way. The units have to win.
  BackKey::Press();                                    // before the panels have changed places
  Loop::Frames(10, 0.05);
  EXPECT_TRUE(Part("statUI").Active());
  EXPECT_FALSE(Part("battleFormUI").Active());
}

TEST_F(PartyEditor, WhoFillsHisPartyTakesTheFormationThatIsShownUnlessHeHasNotLearntIt) {
  Open();
  auto& player = *world.server.players.All()[0]->data;
  // Client and server each keep what has been learnt, and both must know the third formation. The
  // second stays unlearnt, so filling the party while it is shown gives formation 1.
  player.formation->formationLevel3 = ZKUserInfo::my.FormationInfo->formationLevel3 = 1;
  auto formation = [] { return int(ZKUserInfo::GetPartyInfo(PartyType::AFKTraning)->selFormation); };
  auto& shown = Part("battleFormScrollView").Get<BattleFormScrollView>()->selectForm;
  shown.Set(2);
  auto before = Units();
  Press("autoSetBtn");
  ASSERT_TRUE(Happens([&] { return Units() != before; }));
  EXPECT_EQ(formation(), 1);
  // Exchanges two places, so that the party differs again from what the button made of it.
  PressSlot(1);
  PressSlot(2);
  shown.Set(3);
  // 50 frames of 0.05 are 2.5 seconds, time for the exchange to be answered before the party is
  // filled again.
  Loop::Frames(50, 0.05);
  Press("autoSetBtn");
  EXPECT_TRUE(Happens([&] { return formation() == 3; }));
}

TEST_F(PartyEditor, APresetBringsItsFormationAlsoToTheSameUnits) {
  Open();
  auto party = [] { return ZKUserInfo::GetPartyInfo(PartyType::AFKTraning); };
  // A copy, because its ID and formation are changed below and the party in use must keep its own.
  // The units stay equal, so a comparison of units alone would find nothing to do.
  auto preset = CopyInstance(*party());
  preset->PartyID = DataManagerExtension::GetPartyPresetTypeByIndex(PartyType::AFKTraning, 1);
  preset->selFormation = Defines::PartyFormation::formationLevel3;
  world.server.players.All()[0]->data->formation->formationLevel3 = 1;
  ZKUserInfo::SetParty(preset);
  // The button of the preset, not "slot1", which is a place on the board.
  Press("slot1UI");
  EXPECT_TRUE(Happens([&] { return party()->selFormation == preset->selFormation; }));
}

TEST_F(PartyEditor, ASkillIsChosenAgainAfterALookAtThePetsAndPutOn) {
  Open();
  Press("activeSkill1");
  EXPECT_TRUE(Part("skillScrollViewObj").Active());
  Press("skillCloseBtn");
  EXPECT_TRUE(Part("unitTab").Active());
  Press("activeSkill1");
  Press("petOpenBtn");
  Press("petCloseBtn");
  Press("activeSkill1");
  ASSERT_TRUE(Part("skillScrollViewObj").Active());
  auto& skill = *Part("skillScrollView").Get<FriendShipSkillScrollView>()->GetItem().at(0);
  skill.node().Get<Button>()->Click();
  int zub = ZKUserInfo::GetPartyZubUnitID(PartyType::AFKTraning);
  EXPECT_TRUE(Happens([&] {
    return ZKUserInfo::GetZubEquipSkill(zub, ZubEquipSkillSlot::activeSkill1, PartyType::AFKTraning) ==
           skill.infoScript->skillID;
  }));
}

TEST_F(PartyEditor, ASkillThatIsImprovedOverItsListHasTheNewLevelThere) {
  world.server.game.rich = true;                       // he can pay for it
  Open();
  Press("activeSkill1");
  // Looked up at each poll, so the check holds whether the list keeps its rows or makes new ones.
  auto first = [this] { return Part("skillScrollView").Get<FriendShipSkillScrollView>()->GetItem().at(0); };
  auto level = [&] { return std::string(first()->levelText->node().Get<Label>()->text); };
  EXPECT_EQ(level(), "Lv. 1");
  // Sent past the editor, so the open list has to learn of the new level from the answer alone.
  Managers::Server().Send(UnitLearnNormalSkillReq(first()->infoScript->skillID));
  EXPECT_TRUE(Happens([&] { return level() == "Lv. 2"; }));
}

TEST_F(PartyEditor, WhoIsGivenTheRegionOfAFloorCanGoThereAtOnce) {
  constexpr int Ra = 111;
  world.server.game.rich = true;                       // he is there, without a region
  Open(PartyType::RegionFloorFamily);
  auto& list = *Part("unitInfoScrollView").Get<UnitInfoScrollView>();
  EXPECT_FALSE(list.Find(Ra));
  Managers::Server().Send(SelectUnitRegionTypeReq(Ra, UnitRegionType::Family));
  EXPECT_TRUE(Happens([&] { return list.Find(Ra); }));
}

TEST_F(PartyEditor, OneBossIsFoughtWithABackup) {
  constexpr auto Type = PartyType::BossScoreDungeon3Type1;
  Open(Type);
  int zub = ZKUserInfo::GetPartyZubUnitSlotIndex(Type), slot = zub == 0 ? 1 : 0, unit = Units(Type)[std::size_t(slot)];
  // Places count from 0 here as well: backUpSlot1 is place 0 and backUpSlot3 is place 2.
  auto waits = [&](int place) { return Happens([=] { return ZKUserInfo::GetPartyWaitUnitID(Type, place) == unit; }); };
  auto press = [&](const char* place) {
    Loop::Frames(8, 0.05);
    Press(place);
  };
  Choose(unit);
  press("backUpSlot1");                                // fights already
  Part(("slot" + std::to_string(slot + 1)).c_str()).Find("removeBtn")->Get<Button>()->Click();
  ASSERT_TRUE(Happens([&] { return Units(Type)[std::size_t(slot)] == 0; }));
  // Read only when the removal has been answered, so the earlier press has had its time and a late
  // effect of it would show.
  EXPECT_FALSE(ZKUserInfo::GetPartyWaitUnitData(Type));
  Choose(unit);
  press("backUpSlot1");
  ASSERT_TRUE(waits(0));
  Choose(unit);
  PressSlot(slot);                                     // who waits doesn't fight
  // The unit moves from the first place to the third, while its old slot among the fighters stays
  // empty in spite of the press before.
  press("backUpSlot3");
  EXPECT_TRUE(waits(2));
  EXPECT_EQ(Units(Type)[std::size_t(slot)], 0);
}

TEST_F(PartyEditor, ThreeUnitsOfARegionStrengthenTheirParty) {
  Open();
  EXPECT_TRUE(ZKUserInfo::GetRegionPartyBuff(PartyType::AFKTraning).empty());
  // Works on a copy, so the client's party changes only through the server's answer.
  auto party = ZKUserInfo::CopyOfParty(PartyType::AFKTraning);
  ResultData changes;
  world.server.players.All()[0]->Gain(changes, 4'111'000, 1);
  party->CharacterType3 = 111;                         // is at home where it wants: with 105 and 108
  // The server must know the unit before its region can be chosen, which is why Gain comes first.
  // With 105 and 108 it makes the three that are counted below.
  Managers::Server().Send(SelectUnitRegionTypeReq(111, UnitRegionType::Regular));
  Managers::Server().Send(SetPartyReq(party));
  ASSERT_TRUE(Happens([] { return !ZKUserInfo::GetRegionPartyBuff(PartyType::AFKTraning).empty(); }));
  EXPECT_EQ(ZKUserInfo::GetRegionPartyBuff(PartyType::AFKTraning)[0]->regionUnitCount, 3);
  auto shown = Scene::FindAll<PartyRegionBuffUI>();
  EXPECT_EQ(std::ranges::count_if(shown, [](auto* buff) { return buff->node().Active(); }), 1);
}

TEST_F(PartyEditor, ASkillThatGrowsAndAnAwakeningCountForItsPowerAtOnce) {
  world.server.game.rich = true;                       // he can pay for it
  Open();
  auto power = [this] { return std::string(Part("teamBattlePointText").Get<Label>()->text); };
  auto before = power();
  for (auto& skill : DataManager::GetSkillList(105)) Managers::Server().Send(UnitLearnNormalSkillReq(skill->skillID));
  EXPECT_TRUE(Happens([&] { return power() != before; }));
  // One request went out for each skill, but the first change already ends the wait. This second
  // lets the other answers in; otherwise a late one could pass for the effect of the awakening.
  Loop::Frames(20, 0.05);
  before = power();
  Managers::Server().Send(UnitAwakeReq(105));
  EXPECT_TRUE(Happens([&] { return power() != before; }));
}

TEST_F(PartyEditor, APlaceForASkillOpensWithTheLevelThatTheTrainingReaches) {
  Enter();
  auto& progress = ZKUserInfo::my.gameProgressInfo;
  // Set before Open, so the place is closed when the editor first draws it.
  progress->unitLevelExp = 0;
  Open();
  auto closed = [this] { return Part("passiveSkill2").Find("lockObj")->ActiveSelf(); };
  EXPECT_TRUE(closed());
  ResultData change;
  // A copy again: raising the client's own record would give the new level away before the change
  // arrives.
  change.gameProgressInfo = CopyInstance(*progress);
  change.gameProgressInfo->unitLevelExp = 1'000'000'000;
  change.changeGameProgressInfo.push_back(change.gameProgressInfo);
  ZKUserInfo::SetResultData(change);
  // Asked without a frame in between, so the lock has to go while the change is being taken in.
  EXPECT_FALSE(closed());
}

TEST_F(PartyEditor, PlacesOutsideTheBoardFollowTheEditor) {
  Enter();
  Editor editor;
  auto& striker = Bare<PartyStrikerUI>("PartyStrikerUI");
  int here = ZKUserInfo::my.Units[1]->UnitID, other = ZKUserInfo::my.Units[2]->UnitID;
  striker.Init(editor);
  editor.Select(other);
  EXPECT_TRUE(striker.addObj->ActiveSelf());
  striker.unitData = ZKUserInfo::my.Units[1];
  // Setting unitData tells nobody, and other is chosen already. Force announces the same value
  // again, so the slot draws itself with its unit.
  editor.selectUnit.Force(other);
  EXPECT_FALSE(striker.addObj->ActiveSelf());
  EXPECT_TRUE(striker.swapBtn->ActiveSelf());
  striker.node().Get<Button>()->Click();
  EXPECT_EQ(editor.selectUnit.Get(), other);           // somebody else is chosen
  editor.Select(0);
  striker.node().Get<Button>()->Click();
  EXPECT_EQ(editor.selectUnit.Get(), here);
  EXPECT_TRUE(striker.removeBtn->node().ActiveSelf());

  int zub = ZKUserInfo::GetPartyZubUnitID(PartyType::AFKTraning);
  auto worn = New<ZubEquipSkill>();
  worn->unitID = zub, worn->partyType = PartyType::AFKTraning;
  worn->skillID1 = Tables().FriendshipUnit.Rows()[0]->friendShipSkillID;
  ZKUserInfo::my.ZubEquipSkills = {worn};
  // Makes a slot that stands alone. The index is set first, then the node is copied while
  // inactive, so the copy wakes up already knowing which slot it is. The first node goes at once,
  // and only the copy is tied to the editor.
  auto place = [&](ZubEquipSkillSlot slot) -> FriendShipSkillUI& {
    auto& made = Bare<FriendShipSkillUI>("FriendShipSkillUI");
    made.index.value = slot;
    made.node().SetActive(false);
    auto& node = made.node().Copy(made.node().Parent());
    node.SetActive(true);
    made.node().DestroyNow();
    node.Get<FriendShipSkillUI>()->Init(editor);
    return *node.Get<FriendShipSkillUI>();
  };
  auto &first = place(ZubEquipSkillSlot::activeSkill1), &second = place(ZubEquipSkillSlot::passiveSkill1);
  editor.selectParty.Force(PartyType::AFKTraning);
  EXPECT_TRUE(first.skillObj->ActiveSelf());
  EXPECT_TRUE(second.addObj->ActiveSelf());
  first.node().Get<Button>()->Click();
  EXPECT_TRUE(first.selectObj->ActiveSelf());
  // Choosing the worn skill in one slot has to offer the other slot as a place for it.
  EXPECT_TRUE(second.skillEquipObj->ActiveSelf());
  first.removeBtn->Click();
  EXPECT_EQ(editor.emptied, std::vector{ZubEquipSkillSlot::activeSkill1});
  // The parts were given the local editor, so they have to go before it does.
  for (auto* node : {&striker.node(), &first.node(), &second.node()}) node->DestroyNow();
}
