/*
 * Gives ItemPanel::Sources a table with repeated rows, foreign rows and several places to find the
 * item, and expects item 7's seven rows to shrink to three kinds.
 */
#include "ui/items/item_panel.hpp"

#include <gtest/gtest.h>

#include "../tables/fill.hpp"

TEST(ItemPanel, ListsEachKindOfSourceOnceAndOnePlaceWhereItDrops) {
  Fill(Tables().ItemDropInfo, R"(
    itemType dropType
    7        1
    7        11
    7        13
    7        3
    7        5
    8        0
    7        5
    7        8)");
  EXPECT_EQ(Column(ItemPanel::Sources(7), &ItemDropInfo::dropType),
            (std::vector{Define::EItemDropType::DAILY_DUNGEON_FIX, Define::EItemDropType::EQUIP_DECOMP,
                         Define::EItemDropType::EQUIP_DECOMP_RAND}));
}
