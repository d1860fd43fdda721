#pragma once
// Where decorations fit in a room: cells, counted from the lower left, that each hold one thing at most. What
// stands on the floor is placed by its lower left cell, what hangs by its upper left one.
#include <optional>
#include <vector>

#include "client.hpp"

struct Cell {
  int x = 0, y = 0;
  friend Cell operator+(Cell a, Cell b) { return {a.x + b.x, a.y + b.y}; }
  bool operator==(const Cell&) const = default;
};

class DecorationGrid {
 public:
  static constexpr float CellSize = 0.25f;  // in the world
  using Kind = Defines::AgitDecoType;
  struct Piece {
    Cell at;
    Kind kind = Kind::AgitDecoFloor;
    int width = 1, height = 1;
  };

  explicit DecorationGrid(int width = 0, int height = 0)
      : width_(width), height_(height), taken_(std::size_t(width * height)) {}
  int Width() const { return width_; }
  int Height() const { return height_; }

  bool Fits(const Piece& piece) const;
  bool AreFree(const std::vector<Cell>& cells) const;
  // The first free place: on walls the highest row, everywhere the leftmost column.
  std::optional<Cell> FreePlace(Kind kind, int width, int height) const;
  void Take(const Piece& piece) { Mark(piece, true); }
  void Leave(const Piece& piece) { Mark(piece, false); }
  bool Taken(Cell cell) const { return taken_[std::size_t(cell.y * width_ + cell.x)]; }
  bool Belongs(Cell cell, Kind kind) const;  // the row is for such decorations

 private:
  bool Inside(Cell cell) const { return cell.x >= 0 && cell.x < width_ && cell.y >= 0 && cell.y < height_; }
  void Mark(const Piece& piece, bool taken);

  int width_, height_;
  std::vector<bool> taken_;
};
