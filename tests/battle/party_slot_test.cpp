// The places of the party over a fight, which are the buttons for its skills, too.
#include "../scenes/arena_fight.hpp"
#include "engine/ui/pointer.hpp"
#include "state/tables/indexes.hpp"

namespace {

struct PartySlots : InArena {
  static Node* Gauge() {                     // of the first place
    for (auto* part : Scene::FindAll<Component>(Hidden::Include))
      if (part->node().name == "metamorphosisGaugeObj") return &part->node();
    return nullptr;
  }
};

TEST_F(PartySlots, AHoldForAFallenUnitLeavesNothingBehind) {
  SignIn(Defines::PartyType::RicePot);
  Enter(StartChallengeRicePotReq(1, false));
  Rules().testGodModeType = {};
  auto* gauge = Gauge();
  auto* slot = gauge ? gauge->GetInParents<PressHandler>() : nullptr;
  ASSERT_TRUE(slot);
  auto& side = *Rules().GetLocalPlayer();
  auto& unit = *side.GetUnitFromID(side.GetPartyDataUnitID(0));
  unit.skills.isUseableMetamorphosisSkill = true;
  side.autoData.isAutoMoveAndUltimateSkill = false;
  ASSERT_TRUE(Happens([&] { return side.AddSP(DataManager::damage.MaxSP), unit.skills.IsUseMetamorphosisSkill(); }));
  PointerEvent finger;
  slot->OnPointerDown(finger);
  ASSERT_TRUE(Happens([&] { return gauge->ActiveSelf(); }));
  unit.hp = 0;
  ASSERT_TRUE(Happens([&] { return unit.IsDie(); }));
  slot->OnPointerUp(finger);
  Loop::Frames(2, 0.05);
  EXPECT_FALSE(gauge->ActiveSelf());
}

}  // namespace
