/*
 * Checks how a party's character columns are read and changed as slots, and how a formation turns
 * slots into places on the field.
 */
#include "model/rules/parties.hpp"

using namespace ExtendedHelper;

TEST(Parties, KeepAUnitInOneSlot) {
  Party party;
  party.CharacterType2 = party.CharacterType5 = 7;
  party.CharacterType3 = -2;
  // Slots count from 0, so CharacterType2 is slot 1, and the first of two equal entries is found.
  EXPECT_EQ(GetPartySlot(party, 7), 1);
  EXPECT_EQ(GetPartySlot(party, 8), -1);
  EXPECT_EQ(GetUnitID(party, 6), -1);
  EXPECT_EQ(GetPartyUnitList(party), (std::vector<PartySlot>{{1, 7}, {2, -2}, {4, 7}}));
  EXPECT_EQ(GetPartyUnitCount(party), 2);
  EXPECT_EQ(GetPartySlotCount(party), 3);
  Party other = party;
  // Moving unit 7 to slot 0 also clears slots 1 and 4, so three slots differ.
  ChangeParty(other, 0, 7);
  EXPECT_EQ(CheckPartyChangeIndex(party, other), (std::vector<std::int32_t>{0, 1, 4}));
  ChangeParty(other, 6, 7);  // no such slot: it only leaves
  EXPECT_EQ(GetPartySlot(other, 7), -1);
  EXPECT_FALSE(CompareParty(party, other));
}

TEST(Parties, StandInColumns) {
  using enum Define::EPARTY_FORMATION;
  PartyFormation formation;
  for (auto column : {FOWARD, FOWARD, FOWARD, BACKWARD, CENTER}) {
    formation.listIndex.push_back(New<PartyFormationIndex>());
    formation.listIndex[formation.listIndex.size() - 1]->Position = column;
  }
  auto positions = [&](std::vector<std::int32_t> slots, bool slanted) {
    std::string text;
    for (auto& [slot, at] : GetPartyPositionList(formation, slots, {100, 50}, slanted))
      text += Format("{0}:{1:0.#},{2:0.#} ", slot, at.x, at.y);
    return text;
  };
  EXPECT_EQ(positions({0, 1, 2, 3}, false), "0:100,-50 1:100,0 2:100,50 3:-100,0 ");
  EXPECT_EQ(positions({0, 1, 2, 3}, true), "0:66.7,-50 1:116.7,0 2:166.7,50 3:-100,50 ");
  // The three forward entries have places at -50, 0 and 50. Slot 2 comes first and takes -50, slot
  // 0 gets 0 and the last place stays free.
  EXPECT_EQ(positions({2, 2, 0, 4}, false),
            "0:100,0 2:100,-50 4:0,0 ");  // a repeated slot counts but stands once
  // Five positions make slots 0 to 4.
  EXPECT_THROW(positions({5}, false), Absent);
}
