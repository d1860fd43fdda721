/*
 * Checks the scratch values that the screens share: which ones Init() puts back, and how a change
 * of party is traced to the unit that came in.
 */
#include "state/local_temp_data.hpp"

#include <gtest/gtest.h>

TEST(LocalTempData, InitResetsResultsAndKeepsSelections) {
  Prefs::DeleteAll();
  LocalTempDataManager data;
  data.FirstMain = true;
  data.SelectChapter = 7;
  data.Init();
  EXPECT_FALSE(data.FirstMain);
  EXPECT_EQ(data.SelectChapter, 7);
  EXPECT_EQ(data.AFKCurFloor, -1);
  EXPECT_EQ(data.GodWarterEnhanceType(), Defines::GodWarterEnhanceType::WaveController);
  // Assigning to an element writes through to Prefs, under the name with the index appended.
  data.NewbieShop[2] = true;
  EXPECT_EQ(Prefs::GetInt("NewbieShop_2"), 1);
}

TEST(LocalTempData, FindsTheUnitThatCameIntoTheParty) {
  struct Case {
    int before, after;
    std::vector<int> list;
    bool changed;
  };
  // A change needs a new unit that is neither 0 nor already listed. With an empty list, 12 in
  // place of 0 counts, but 15 in place of 12 doesn't.
  for (auto& one : {Case{0, 12, {}, true}, Case{12, 15, {}, false}, Case{12, 15, {12, 0, 0}, true},
                    Case{12, 12, {12}, false}, Case{12, 15, {12, 15}, false}, Case{12, 0, {12}, false}})
    EXPECT_EQ(LocalTempDataManager::IsChanged(one.before, one.after, one.list), one.changed)
        << one.before << " " << one.after;
  LocalTempDataManager data;
  Party party;
  party.CharacterType1 = 2;
  party.CharacterType2 = 1;
  party.CharacterType3 = 8;
  // Without earlier units there is nothing to compare with, hence -1.
  EXPECT_EQ(data.GetChangedPartySlotUnitID(party), -1);
  data.SetBeforeUnitIDs({1, 2, 3, 0, 0, 0});  // two changed places, one was replaced
  EXPECT_EQ(data.GetChangedPartySlotUnitID(party), 8);
}
