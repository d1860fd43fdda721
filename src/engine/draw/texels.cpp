#include "engine/draw/texels.hpp"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace engine {

// Four pixels at once ---------------------------------------------------------------------------

namespace {

using Four = std::uint8_t __attribute__((vector_size(16)));
using Wide = std::uint16_t __attribute__((vector_size(32)));  // the same with room for products

Wide Widen(Four pixels) { return __builtin_convertvector(pixels, Wide); }
Four Narrow(Wide pixels) { return __builtin_convertvector(pixels, Four); }
Four Load(const std::uint32_t* from) {
  Four pixels;
  std::memcpy(&pixels, from, sizeof pixels);
  return pixels;
}
void Store(Four pixels, std::uint32_t* to) { std::memcpy(to, &pixels, sizeof pixels); }
Four Same(std::uint32_t pixel) {
  std::uint32_t all[] = {pixel, pixel, pixel, pixel};
  return Load(all);
}
Four First(int count) {  // a mask
  static constexpr std::uint32_t masks[] = {~0u, ~0u, ~0u, 0, 0, 0};
  return Load(masks + 3 - count);
}
Wide Times(Wide a, Wide b) {  // 255 counts as one
  auto product = a * b + 128;
  return (product + (product >> 8)) >> 8;
}
Wide Alphas(Wide p) { return __builtin_shufflevector(p, p, 3, 3, 3, 3, 7, 7, 7, 7, 11, 11, 11, 11, 15, 15, 15, 15); }
Four Over(Four back, Four front, Wide away) {  // sums that are too bright stay white
  auto sum = Widen(front) + Times(Widen(back), away);
  return Narrow(sum > 255 ? Wide{} + 255 : sum);
}

}  // namespace

void Blend(std::uint32_t* to, const std::uint32_t* from, int count, std::uint32_t tint) {
  auto tints = Widen(Same(tint));
  for (int x = 0; x < count; x += 4) {
    auto pixels = Load(from + x);
    if (count - x < 4) pixels &= First(count - x);
    if (tint != ~0u) pixels = Narrow(Times(Widen(pixels), tints));
    Store(Over(Load(to + x), pixels, 255 - Alphas(Widen(pixels))), to + x);
  }
}
void Blend(std::uint32_t* to, std::uint32_t color, int count) {
  if (color >> 24 == 255) return void(std::fill_n(to, count, color));
  auto pixels = Same(color);
  auto away = 255 - Alphas(Widen(pixels));
  int x = 0;
  for (; x + 4 <= count; x += 4) Store(Over(Load(to + x), pixels, away), to + x);
  if (x < count) {
    auto mask = First(count - x);
    Store((Over(Load(to + x), pixels, away) & mask) | (Load(to + x) & ~mask), to + x);
  }
}

// Pictures --------------------------------------------------------------------------------------

static std::uint64_t NewId() {
  static std::uint64_t last = 0;
  return ++last;
}

Texels::Texels(const std::uint8_t* from, int width, int height)
    : width(width),
      height(height),
      id(NewId()),
      columns_((width + Side - 1) / Side),
      rows_((height + Side - 1) / Side),
      pixels_(std::size_t(width + 1) * std::size_t(height + 1) + 3) {
  for (int y = 0; y < height; ++y) {
    auto* row = &pixels_[std::size_t(y) * std::size_t(width + 1)];
    for (int x = 0; x < width; ++x, from += 4) {
      std::uint32_t r = from[0], g = from[1], b = from[2], a = from[3];
      auto times = [a](std::uint32_t v) { return (v * a + 127) / 255; };
      row[x] = times(b) | times(g) << 8 | times(r) << 16 | a << 24;
    }
    row[width] = row[width - 1];
  }
  std::copy_n(pixels_.end() - 3 - 2 * (width + 1), width + 1, pixels_.end() - 3 - (width + 1));
  for (int row = 0; row < rows_; ++row)
    for (int column = 0; column < columns_; ++column) cells_.push_back(Cell(column, row));
}

Texels::Seen Texels::Cell(int column, int row) const {
  std::uint32_t all = ~0u, any = 0;
  for (int y = row * Side; y < std::min(height, (row + 1) * Side); ++y)
    for (int x = column * Side; x < std::min(width, (column + 1) * Side); ++x) {
      auto pixel = pixels_[std::size_t(y) * std::size_t(width + 1) + std::size_t(x)];
      all &= pixel;
      any |= pixel;
    }
  return all >> 24 == 255 ? Seen::All : any >> 24 ? Seen::Parts : Seen::Nothing;
}

Texels::Seen Texels::In(Vec2 low, Vec2 high) const {
  auto cell = [](float at, int size) { return int(std::min(std::max(0.f, at), float(size - 1))) / Side; };
  int left = cell(low.x, width), right = cell(high.x + 1, width);
  int top = cell(low.y, height), bottom = cell(high.y + 1, height);
  auto seen = cells_[std::size_t(top * columns_ + left)];
  for (int row = top; row <= bottom; ++row)
    for (int column = left; column <= right; ++column)
      if (cells_[std::size_t(row * columns_ + column)] != seen) return Seen::Parts;
  return seen;
}

const std::uint32_t* Texels::Row(Vec2 from, Vec2 to, int count, std::uint32_t* room) const {
  constexpr float One = 65536, Near = One / 64;
  auto within = [](float at, int size) { return std::min(std::max(0.f, at), float(size - 1)) * One; };
  float x = within(from.x, width), y = within(from.y, height), steps = float(std::max(1, count - 1));
  float stepX = (within(to.x, width) - x) / steps, stepY = (within(to.y, height) - y) / steps;
  auto stride = std::size_t(width + 1);
  auto whole = [](float v) { return std::abs(v - std::round(v / One) * One) < Near; };
  if (std::abs(stepX - One) * steps < Near && std::abs(stepY) * steps < Near && whole(x) && whole(y))
    return &pixels_[std::size_t(y / One + 0.5f) * stride + std::size_t(x / One + 0.5f)];
  int atX = int(x), atY = int(y), byX = int(stepX), byY = int(stepY);
  using Two = std::uint8_t __attribute__((vector_size(8)));
  using Wide = std::uint16_t __attribute__((vector_size(16)));
  for (int i = 0; i < count; ++i, atX += byX, atY += byY) {
    auto* pixel = &pixels_[std::size_t(atY >> 16) * stride + std::size_t(atX >> 16)];
    Two upper, lower;
    std::memcpy(&upper, pixel, 8);
    std::memcpy(&lower, pixel + stride, 8);
    auto right = std::uint16_t(atX >> 8 & 255), down = std::uint16_t(atY >> 8 & 255);
    auto left = std::uint16_t(256 - right);
    Wide mixed = (__builtin_convertvector(upper, Wide) * std::uint16_t(256 - down) +
                  __builtin_convertvector(lower, Wide) * down) >>
                 8;
    mixed *= Wide{left, left, left, left, right, right, right, right};
    mixed += __builtin_shufflevector(mixed, mixed, 4, 5, 6, 7, 0, 1, 2, 3);
    auto both = __builtin_convertvector(mixed >> 8, Two);
    std::memcpy(room + i, &both, 4);
  }
  return room;
}

}  // namespace engine
