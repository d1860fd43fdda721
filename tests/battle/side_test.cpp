/*
 * Checks what one side keeps for itself: its game speed, its reserve, the places of its formation,
 * the buffs from it, and its SP. A helper puts units into chosen slots, and from these slots the
 * side works out who leads, where each one stands and which place is free. Speed changes and
 * removals take effect in FrameMove, so those tests step it, while the others read the result at
 * once.
 */
#include "../tables/fill.hpp"
#include "arena.hpp"
#include "state/tables/indexes.hpp"

namespace {

struct Sides : Arena {
  UnitLogic& In(std::int32_t slot, Vec3 at = {}) {
    auto& unit = Unit(us, at);
    unit.formationPosition = slot;
    return unit;
  }
};

}  // namespace

TEST_F(Sides, ASlowDownLastsAndThenFades) {
  auto& steady = Unit(us);
  steady.speedorigin = true;
  us.SetSpeed(0.5f, 3);
  EXPECT_EQ(them.gameSpeed, 0.5f);  // everybody slows down
  // 149 steps make 2.98 s, just inside the 3 s of the slowdown. The 80 steps after them cover its
  // end and the fade back to full speed.
  for (int step = 0; step < 149; ++step) us.FrameMove(0.02f, false);
  EXPECT_EQ(us.gameSpeed, 0.5f);
  EXPECT_TRUE(steady.speedorigin);
  for (int step = 0; step < 80; ++step) us.FrameMove(0.02f, false);
  EXPECT_EQ(us.gameSpeed, 1);
  EXPECT_EQ(us.currentTime, 0);
  // The mark stays through the whole slowdown and is cleared only when the speed is back.
  EXPECT_FALSE(steady.speedorigin);
  us.SetSpeed(2, 3);  // faster than full speed is over at once
  us.FrameMove(0.02f, false);
  EXPECT_EQ(us.gameSpeed, 1);
}

TEST_F(Sides, TheReserveTakesTheFirstFreeSlot) {
  // The slots 0, 1 and 3 leave 2 free, 0 to 2 leave 3, and an empty side leaves 0.
  for (std::vector<std::int32_t> taken : {std::vector{0, 1, 3}, {0, 1, 2}, {}}) {
    us.listUnit.clear();
    for (auto slot : taken) In(slot);
    // It stands in slot 0 too, yet in the last round that slot must still count as free.
    In(0).isSummoned = true;                 // a man of straw needs none
    auto& reserve = Unit(them);
    us.AddWaitParty(reserve);
    EXPECT_EQ(reserve.state, EUNIT_STATE::WAIT);
    // Every slot starts switched off, so the check below shows that joining clears the flag of the
    // slot taken.
    us.autoData.isOffMetamorphosisSkillChar.fill(true);
    us.JoinWaitUnit();
    std::int32_t free = taken.empty() ? 0 : taken.back() == 3 ? 2 : 3;
    EXPECT_EQ(reserve.formationPosition, free);
    EXPECT_FALSE(us.CheckOffMetamorphosisSkill(free));
    EXPECT_EQ(us.playerData.partyData.back().slot, free);
    // 4, 4 and 1 entries: they do not pile up over the rounds, and the summoned unit gets none.
    EXPECT_EQ(us.playerData.partyData.size(), taken.size() + 1);
    EXPECT_TRUE(us.listWaitUnit.empty());
  }
}

TEST_F(Sides, WhoRisesInHisLastMomentStays) {
  auto &risen = In(0), &gone = In(1);
  for (auto* one : {&risen, &gone}) {
    one->state = EUNIT_STATE::DESTORY;
    // This only asks for the removal. The next FrameMove decides by the state the unit has then,
    // so one that rose in between stays.
    us.RemoveUnitObject(*one);
  }
  risen.Alive();
  us.FrameMove(0.02f, false);
  EXPECT_EQ(us.listUnit, (UnitList{&risen}));
}

TEST_F(Sides, TheFallenKeepTheirSlotInAPartyWithGaps) {
  us.playerData.partyData = {{0, 2}, {2, 101}};
  EXPECT_EQ(us.GetIngamePartyData().at(1).slot, 2);  // which may transform goes by it
}

TEST_F(Sides, TheFormationStandsAroundItsLeader) {
  // The leader's own offset is taken off: with him at x 10 and his offset 1, the middle lies at 9.
  // Slot 1 then stands at 9 + 0 and, in depth, at 2 + 0.5.
  us.partyPosition = {{0, {1, 0}}, {1, {0, 0.5f}}, {2, {0, -0.5f}}};
  auto& leader = In(0, {10, 0, 2});
  Vec3 place;
  ASSERT_TRUE(us.TryGetFormationPosition(1, place));
  EXPECT_NEAR(place.x, 9, 1e-5);
  EXPECT_NEAR(place.z, 2.5f, 1e-5);
  EXPECT_FALSE(us.TryGetFormationPosition(7, place));
  EXPECT_NEAR(us.GetCenterPosition().x, 9, 1e-5);
  // Without a leader the offset counts from the given point, and the last argument turns it round,
  // so 1 becomes -1.
  EXPECT_NEAR(us.TryGetFormationPositionWithoutLeader(0, {}, true).x, -1, 1e-5);

  UnitList crowd;
  for (int i = 0; i < 4; ++i) crowd.push_back(&In(1));
  us.SetFormation(crowd, {}, false);  // those of one row fan out
  std::vector<float> depths;
  // Measured from the depth of their slot, 0.5, in rounded hundredths, so that exact comparison
  // works. The units alternate between the sides in steps of 0.15.
  for (auto& unit : crowd) depths.push_back(std::round((unit->place.targetPosition.z - 0.5f) * 100));
  EXPECT_EQ(depths, (std::vector<float>{0, -15, 15, -30}));
  EXPECT_EQ(us.GetLeader(), &leader);
  leader.hp = 0;
  EXPECT_EQ(us.GetLeader(), crowd[0].get());
  DataManager::indexes.zubList = {leader.UnitID()};  // a protagonist leads even when dead
  EXPECT_EQ(us.GetLeader(), &leader);
  // The list is shared by all tests, so it must not keep this unit.
  DataManager::indexes.zubList = {};
}

TEST_F(Sides, AFormationGivesWhatItPromises) {
  auto formation = New<PartyFormation>();
  formation->FormationID = 1;
  formation->listIndex = {New<PartyFormationIndex>()};
  Tables().PartyFormation.Replace(List<Ref<PartyFormation>>{formation});
  Fill(Tables().FormationStatType, "FormationID Stat1Class Stat1Type Stat2Class Stat2Type\n 1 -1 33 -1 11");
  // 150000 parts per million are 15 per cent. The first buff carries this as 15 and the second as
  // the share 0.15.
  Fill(Tables().FormationLevelStat, "FormationID Level BaseStat1PPM BaseStat2PPM\n 1 4 150000 150000");
  us.playerData.partyFormation = 1;
  us.playerData.formationLevel = 4;
  auto buffs = us.GetFormationBuff(In(0));
  ASSERT_EQ(buffs.size(), 2u);
  EXPECT_FLOAT_EQ(buffs[0].second, 15);    // per cent more damage,
  EXPECT_FLOAT_EQ(buffs[1].second, 0.15f); // and a share of it is sent back
}

TEST_F(Sides, OnlyTheDestroyedAreGone) {
  auto& unit = Unit(us);
  // A dying unit already counts for IsAllPreDie but not yet for IsAllDie.
  unit.state = EUNIT_STATE::DIE;
  EXPECT_FALSE(us.IsAllDie());
  EXPECT_TRUE(us.IsAllPreDie());
  unit.state = EUNIT_STATE::DESTORY;
  EXPECT_TRUE(us.IsAllDie());
  us.AddUnitObject(Unit(them));
  EXPECT_FALSE(us.IsAllDie());
}

TEST_F(Sides, SpStaysWithinItsGauge) {
  DataManager::damage.MaxSP = 100;
  us.AddSP(INT32_MAX);
  // The gauge is at 100 by now, so a plain 32-bit sum would overflow before it could be limited.
  us.AddSP(INT32_MAX);
  EXPECT_EQ(us.autoData.sp, 100);
  us.AddSP(-300);
  EXPECT_EQ(us.autoData.sp, 0);
}
