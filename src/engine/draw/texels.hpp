#pragma once
// Pictures as they are drawn in memory, and the loops over pixels.
//
// A pixel has blue in its lowest byte and alpha in its highest; its colours are multiplied by its alpha.
#include <cstdint>
#include <vector>

#include "engine/math.hpp"

namespace engine {

class Texels {
 public:
  Texels(int width, int height)
      : width(width),
        height(height),
        columns_((width + Side - 1) / Side),
        rows_((height + Side - 1) / Side),
        pixels_(std::size_t(width + 1) * std::size_t(height + 1) + 3),
        cells_(std::size_t(columns_ * rows_)) {}
  void Take(const std::uint8_t* rgba);

  static constexpr int MostInRow = 64;
  // `count` pixels between two points of the picture, mixed of those around them. They lie in `room`, or in the picture
  // itself where it shows them as they are.
  const std::uint32_t* Row(Vec2 from, Vec2 to, int count, std::uint32_t* room) const;
  enum class Seen : std::uint8_t { Nothing, Parts, All };
  Seen In(Vec2 low, Vec2 high) const;  // what is seen of a part of it

  const int width, height;
  std::uint64_t Id() const { return id_; }  // no other content ever had it

 private:
  Seen Look(int column, int row) const;

  static constexpr int Side = 16;  // of the cells
  int columns_, rows_;
  std::uint64_t id_ = 0;
  std::vector<std::uint32_t> pixels_;  // the last column and row follow once more
  std::vector<Seen> cells_;
};

// These may read and write three pixels behind the last one, and leave them as they are.
void Blend(std::uint32_t* to, const std::uint32_t* from, int count, std::uint32_t tint);
void Blend(std::uint32_t* to, std::uint32_t color, int count);

}  // namespace engine
