/*
 * Checks how a table answers by key or by condition, keeps file order, and stays correct when it
 * is filled again or cleared.
 */
#include <gtest/gtest.h>

#include "fill.hpp"

TEST(Table, AnswersInFileOrderAndPassesOverEmptyPlaces) {
  Table<EquipSubStatScript> table("EquipSubStat", "", "");
  EXPECT_FALSE(table.Present());
  EXPECT_FALSE(table.Find(&EquipSubStatScript::equipID, 7));
  table.Clear();
  EXPECT_FALSE(table.Present());  // clearing doesn't make it
  Fill(table, R"(
    equipID  optionIndex  value
    9        1            10
    -
    7        1            20
    7        2            30
    9        2            40)");
  // The dash stands for an empty place. It counts as a row here, but searches must skip it, as the
  // conditions below read fields without a null check.
  EXPECT_EQ(table.Rows().size(), 5u);
  EXPECT_EQ(table.Find(&EquipSubStatScript::equipID, 7)->value, 20);
  EXPECT_EQ(table.Find(&EquipSubStatScript::equipID, 7, [](auto& row) { return row.optionIndex == 2; })->value, 30);
  EXPECT_EQ(Column(table.All(&EquipSubStatScript::equipID, 9), &EquipSubStatScript::value), (std::vector{10, 40}));
  EXPECT_EQ(Column(table.All([](auto& row) { return row.value > 10; }), &EquipSubStatScript::value),
            (std::vector{20, 30, 40}));
  Fill(table, "equipID value\n 7 50");
  EXPECT_EQ(table.Find(&EquipSubStatScript::equipID, 7)->value, 50);  // the index follows
  table.Clear();
  // Once filled, a cleared table is empty but still there, unlike one that was never loaded.
  EXPECT_TRUE(table.Present());
  EXPECT_FALSE(table.Find(&EquipSubStatScript::equipID, 7));
}

TEST(Table, KeyedOnesRefuseAKeyThatStandsTwice) {
  EXPECT_TRUE(Tables().LevelStat.Present());  // there before it is loaded
  Fill(Tables().LevelStat, "level Atk\n 2 20\n 1 10");
  EXPECT_EQ(Tables().LevelStat.Find(1)->Atk, 10);
  // Two rows with level 2 would make Find(2) ambiguous, so filling throws.
  EXPECT_THROW(Fill(Tables().LevelStat, "level Atk\n 2 20\n 2 10"), std::runtime_error);
}
