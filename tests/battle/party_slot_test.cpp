// The places of the party over a fight, which are the buttons for its skills, too.
#include "../scenes/arena_fight.hpp"
#include "engine/ui/pointer.hpp"
#include "state/tables/indexes.hpp"

namespace {

struct PartySlots : InArena {
  // Walks the components, hidden ones included, because the gauge is switched off until it is
  // held. A node without components is not found, and no match gives null.
  static Node* First(const char* name) {     // of the first place
    for (auto* part : Scene::FindAll<Component>(Hidden::Include))
      if (part->node().name == name) return &part->node();
    return nullptr;
  }
};

TEST_F(PartySlots, AHoldForAFallenUnitLeavesNothingBehind) {
  SignIn(Defines::PartyType::RicePot);
  Enter(StartChallengeRicePotReq(1, false));
  Rules().testGodModeType = {};
  auto* gauge = First("metamorphosisGaugeObj");
  auto* slot = gauge ? gauge->GetInParents<PressHandler>() : nullptr;
  ASSERT_TRUE(slot);
  auto& side = *Rules().GetLocalPlayer();
  auto& unit = *side.GetUnitFromID(side.GetPartyDataUnitID(0));
  unit.skills.isUseableMetamorphosisSkill = true;
  side.autoData.isAutoMoveAndUltimateSkill = false;
  // The comma adds SP each time the condition is evaluated and hands only the second value to the
  // wait.
  ASSERT_TRUE(Happens([&] { return side.AddSP(DataManager::damage.MaxSP), unit.skills.IsUseMetamorphosisSkill(); }));
  PointerEvent finger;
  slot->OnPointerDown(finger);
  ASSERT_TRUE(Happens([&] { return gauge->ActiveSelf(); }));
  // The unit falls while the finger is still down, so the release reaches a slot whose unit is
  // dead.
  unit.hp = 0;
  ASSERT_TRUE(Happens([&] { return unit.IsDie(); }));
  slot->OnPointerUp(finger);
  Loop::Frames(2, 0.05);
  EXPECT_FALSE(gauge->ActiveSelf());
}

TEST_F(PartySlots, ATapCountsAfterAHoldThatOutlivedItsButton) {
  SignIn(Defines::PartyType::RicePot);
  Enter(StartChallengeRicePotReq(1, false));
  auto* button = First("IngameLeaderFriendShipSkillUI");
  ASSERT_TRUE(button);
  auto& side = *Rules().GetLocalPlayer();
  // Gives the leader's first friendship skill or takes it away, then waits until the button
  // agrees. The cast to void is needed because both branches must have one type, and reset returns
  // nothing.
  auto show = [&](bool knowsSkill) {
    auto& skill = side.GetLeader()->skills.friendship[0].so;
    knowsSkill ? void(skill.emplace()) : skill.reset();
    return Happens([&] { return button->Active() == knowsSkill; });
  };
  // A reference, so that later reads see the switch that the hold flips.
  auto& itself = side.autoData.isAutoFriendShipActiveSkill[0];
  bool before = itself;
  PointerEvent finger{.willClick = true};
  ASSERT_TRUE(show(true));
  Pointers::Send(*button, &PressHandler::OnPointerDown, finger);
  ASSERT_TRUE(Happens([&] { return itself != before; }));
  ASSERT_TRUE(show(false));                  // its leader fell under the finger
  Pointers::Send(*button, &PressHandler::OnPointerUp, finger);
  ASSERT_TRUE(show(true));
  // No frame runs between press and release, which makes this a tap and not a second hold.
  Pointers::Send(*button, &PressHandler::OnPointerDown, finger);
  Pointers::Send(*button, &PressHandler::OnPointerUp, finger);
  EXPECT_TRUE(finger.willClick);
}

}  // namespace
