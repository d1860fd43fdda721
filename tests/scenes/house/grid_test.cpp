/*
 * Checks on a grid of 6 by 5 where each kind of decoration may go, and that taken cells are passed
 * over until the piece is removed.
 */
#include "scenes/house/grid.hpp"

#include <gtest/gtest.h>

using Kind = DecorationGrid::Kind;
using enum Defines::AgitDecoType;
using Place = std::optional<Cell>;

TEST(DecorationGrid, EachKindHasItsPlace) {
  DecorationGrid grid(6, 5);
  // Rows count from 0 at the floor, so the top one is 4.
  EXPECT_EQ(grid.FreePlace(AgitDecoCeiling, 1, 1), Place({0, 4}));
  EXPECT_EQ(grid.FreePlace(AgitDecoCeiling, 1, 2), Place());  // nothing hangs down from there
  EXPECT_EQ(grid.FreePlace(AgitDecoWall, 2, 2), Place({0, 2}));
  EXPECT_EQ(grid.FreePlace(AgitDecoFloor, 3, 2), Place({0, 0}));
  EXPECT_EQ(grid.FreePlace(AgitDecoFloor, 1, 6), Place());
  EXPECT_TRUE(grid.Fits({{0, 0}, AgitDecoWall}));
  EXPECT_FALSE(grid.Fits({{0, 3}, AgitDecoWall}));
  EXPECT_FALSE(grid.Fits({{-1, 0}, AgitDecoFloor}));
  // Three wide from column 4 would need column 6, but the last is 5.
  EXPECT_FALSE(grid.Fits({{4, 0}, AgitDecoFloor, 3, 1}));
  EXPECT_FALSE(grid.Fits({{0, 0}, AgitDecoFloor, INT32_MAX, INT32_MAX}));  // and that is seen at once
}

TEST(DecorationGrid, TakenCellsArePassedOverUntilTheyAreLeft) {
  DecorationGrid grid(6, 5);
  DecorationGrid::Piece picture{{0, 2}, AgitDecoWall, 2, 2}, shelf{{0, 0}, AgitDecoFloor, 1, 2};
  grid.Take(picture);
  EXPECT_FALSE(grid.Fits(shelf));  // the picture hangs down to row 1
  EXPECT_TRUE(grid.AreFree({Cell{0, 0}, Cell{2, 1}}));
  EXPECT_FALSE(grid.AreFree({Cell{0, 0}, Cell{1, 1}}));
  EXPECT_FALSE(grid.AreFree({Cell{6, 0}}));
  // The picture covers columns 0 and 1, so the next one starts at 2.
  EXPECT_EQ(grid.FreePlace(AgitDecoWall, 2, 2), Place({2, 2}));
  grid.Leave(picture);
  EXPECT_TRUE(grid.Fits(shelf));
}
