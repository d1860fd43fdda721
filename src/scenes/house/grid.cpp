/*
 * Works out which cells a decoration covers and whether it may have them. Fits joins the bounds,
 * the rows of the kind and the taken cells, and FreePlace tries it place by place. Mark writes the
 * cells that Fits reads and looks for no overlap, so Fits has to be asked before a piece is taken.
 */
#include "scenes/house/grid.hpp"

#include <algorithm>

using Kind = DecorationGrid::Kind;

namespace {

constexpr int CeilingRows = 2;  // no picture hangs in them

// Floor pieces grow upwards from their anchor, others downwards: a wall piece 2 wide and 3 high at
// {3, 5} covers columns 3 and 4 in rows 5, 4 and 3.
template <class Call>
void EachCell(const DecorationGrid::Piece& piece, Call call) {
  int up = piece.kind == Kind::AgitDecoFloor ? 1 : -1;
  for (int x = 0; x < piece.width; ++x)
    for (int y = 0; y < piece.height; ++y) call(Cell{piece.at.x + x, piece.at.y + up * y});
}

}  // namespace

// With 10 rows, the ceiling is row 9, walls have rows 0 to 7 and the floor is row 0.
bool DecorationGrid::Belongs(Cell cell, Kind kind) const {
  switch (kind) {
    case Kind::AgitDecoCeiling: return cell.y == height_ - 1;
    case Kind::AgitDecoWall: return cell.y < height_ - CeilingRows;
    case Kind::AgitDecoFloor: return cell.y == 0;
    default: return false;
  }
}

bool DecorationGrid::Fits(const Piece& piece) const {
  if (piece.at.x < 0 || piece.at.y < 0 || piece.width > width_ || piece.height > height_) return false;
  if (piece.kind != Kind::AgitDecoWall && !Belongs(piece.at, piece.kind)) return false;
  bool fits = true;
  EachCell(piece, [&](Cell cell) {
    bool standsHere = piece.kind == Kind::AgitDecoFloor || Belongs(cell, piece.kind);
    // Inside must come before Taken, which indexes the cells without a check.
    fits = fits && Inside(cell) && standsHere && !Taken(cell);
  });
  return fits;
}

bool DecorationGrid::AreFree(const std::vector<Cell>& cells) const {
  return std::ranges::all_of(cells, [this](Cell cell) { return Inside(cell) && !Taken(cell); });
}

std::optional<Cell> DecorationGrid::FreePlace(Kind kind, int width, int height) const {
  if (kind == Kind::AgitDecoAmbience) return Cell{};
  int from = kind == Kind::AgitDecoFloor ? 0 : kind == Kind::AgitDecoWall ? height_ - CeilingRows : height_ - 1;
  int to = kind == Kind::AgitDecoWall ? 1 : from;  // the lowest row of a wall is only taken by hand
  for (int y = from; y >= to; --y)
    for (int x = 0; x < width_; ++x)
      if (Fits({{x, y}, kind, width, height})) return Cell{x, y};
  return {};
}

void DecorationGrid::Mark(const Piece& piece, bool taken) {
  EachCell(piece, [&](Cell cell) {
    if (Inside(cell)) taken_[std::size_t(cell.y * width_ + cell.x)] = taken;
  });
}
