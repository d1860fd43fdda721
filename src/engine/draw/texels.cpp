/*
 * Prepares pictures for drawing and blends rows of pixels, four at a time. Take must run first: it
 * converts the pixels, repeats the last column and row, and sorts the cells by their alpha. Row
 * then samples along a line and gives pixels that Blend can lay over others, while In answers from
 * the cells alone whether a part is full, empty or mixed.
 */
#include "engine/draw/texels.hpp"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstring>

namespace engine {

// Four pixels at once ---------------------------------------------------------------------------

namespace {

using Four = std::uint8_t __attribute__((vector_size(16)));
using Wide = std::uint16_t __attribute__((vector_size(32)));  // the same with room for products

Wide Widen(Four pixels) { return __builtin_convertvector(pixels, Wide); }
Four Narrow(Wide pixels) { return __builtin_convertvector(pixels, Four); }
Four Load(const void* from) {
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
  static constexpr std::uint32_t masks[] = {~0u, ~0u, ~0u, ~0u, 0, 0, 0, 0};
  // The load slides over the table: First(3) starts at masks[1] and gets three full entries and an
  // empty one. `count` must be 0 to 4.
  return Load(masks + 4 - count);
}
// Divides by 255 with rounding, without a division. For 255 * 255 the product is 65153 with the
// 128, then 65407 with its upper byte added, and the result is 255. That still fits into 16 bits.
Wide Times(Wide a, Wide b) {  // 255 counts as one
  auto product = a * b + 128;
  return (product + (product >> 8)) >> 8;
}
Wide Alphas(Wide p) { return __builtin_shufflevector(p, p, 3, 3, 3, 3, 7, 7, 7, 7, 11, 11, 11, 11, 15, 15, 15, 15); }
constexpr Four AlphaOnly{0, 0, 0, 255, 0, 0, 0, 255, 0, 0, 0, 255, 0, 0, 0, 255};
Four Over(Four back, Four front, Wide away) {  // sums that are too bright stay white
  auto sum = Widen(front) + Times(Widen(back), away);
  // The limit must come before Narrow, which keeps only the low byte: 256 would turn into 0.
  return Narrow(sum > 255 ? Wide{} + 255 : sum);
}

}  // namespace

void Blend(std::uint32_t* to, const std::uint32_t* from, int count, std::uint32_t tint) {
  auto tints = Widen(Same(tint));
  for (int x = 0; x < count; x += 4) {
    auto pixels = Load(from + x);
    // The pixels behind the end become 0. Their alpha is then 0 too, so `away` is 255 and the
    // target there is written back unchanged.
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
    // Here the colour has no empty pixels at its end, so the mask puts the old target back behind
    // the last one.
    Store((Over(Load(to + x), pixels, away) & mask) | (Load(to + x) & ~mask), to + x);
  }
}

// Pictures --------------------------------------------------------------------------------------

void Texels::Take(const std::uint8_t* rgba) {
  static std::atomic<std::uint64_t> last = 0;
  // One counter serves all pictures and is atomic, so Takes on several threads still get different
  // numbers. Taking new content into the same object changes its number as well.
  id_ = ++last;
  auto stride = std::size_t(width + 1);
  for (int y = 0; y < height; ++y, rgba += width * 4) {
    auto* row = &pixels_[std::size_t(y) * stride];
    auto take = [](Four pixels, std::uint32_t* to) {
      // Swaps red and blue, from RGBA to the order used here.
      pixels = __builtin_shufflevector(pixels, pixels, 2, 1, 0, 3, 6, 5, 4, 7, 10, 9, 8, 11, 14, 13, 12, 15);
      // Multiplies the colours by alpha and puts the unmultiplied alpha back. A red of 200 with
      // alpha 128 becomes 100.
      Store((Narrow(Times(Widen(pixels), Alphas(Widen(pixels)))) & ~AlphaOnly) | (pixels & AlphaOnly), to);
    };
    int x = 0;
    for (; x + 4 <= width; x += 4) take(Load(rgba + x * 4), row + x);
    for (; x < width; ++x) {  // behind it lies what is written next
      Four pixel{};
      std::memcpy(&pixel, rgba + x * 4, 4);
      take(pixel, row + x);
    }
    // With this column and the row added below, mixing can read the right and lower neighbours at
    // the edges without a check.
    row[width] = row[width - 1];
  }
  std::copy_n(&pixels_[std::size_t(height - 1) * stride], stride, &pixels_[std::size_t(height) * stride]);
  for (int row = 0; row < rows_; ++row)
    for (int column = 0; column < columns_; ++column) cells_[std::size_t(row * columns_ + column)] = Look(column, row);
}

Texels::Seen Texels::Look(int column, int row) const {
  Four all = ~Four{}, any{};
  for (int y = row * Side; y < std::min(height, (row + 1) * Side); ++y)
    for (int x = column * Side, end = std::min(width, x + Side); x < end; x += 4) {
      auto pixels = Load(&pixels_[std::size_t(y) * std::size_t(width + 1) + std::size_t(x)]);
      auto mask = First(std::min(4, end - x));
      // Pixels outside of the cell count as full for `all` and as empty for `any`, so they can't
      // change the answer.
      all &= pixels | ~mask;
      any |= pixels & mask;
    }
  bool full = true, none = true;
  // Only the alpha bytes are looked at: 3, 7, 11 and 15.
  for (int i = 3; i < 16; i += 4) full &= all[i] == 255, none &= any[i] == 0;
  return full ? Seen::All : none ? Seen::Nothing : Seen::Parts;
}

Texels::Seen Texels::In(Vec2 low, Vec2 high) const {
  auto cell = [](float at, int size) { return int(std::min(std::max(0.f, at), float(size - 1))) / Side; };
  // One more pixel is included on the far side, since mixing reads the next neighbour: a point at
  // 15 also asks the cell that begins at 16.
  int left = cell(low.x, width), right = cell(high.x + 1, width);
  int top = cell(low.y, height), bottom = cell(high.y + 1, height);
  auto seen = cells_[std::size_t(top * columns_ + left)];
  for (int row = top; row <= bottom; ++row)
    for (int column = left; column <= right; ++column)
      if (cells_[std::size_t(row * columns_ + column)] != seen) return Seen::Parts;
  return seen;
}

// Points of a picture are counted in 65536ths of a pixel.
namespace {

using Pair = std::uint16_t __attribute__((vector_size(16)));  // two neighbours
Pair LoadPair(const std::uint32_t* from) {
  std::uint8_t __attribute__((vector_size(8))) pixels;
  std::memcpy(&pixels, from, sizeof pixels);
  return __builtin_convertvector(pixels, Pair);
}
// The upper eight bits of the fraction, as 256ths: one and a half pixels are 98304, which gives
// 128.
std::uint16_t Share(int at) { return std::uint16_t(at >> 8 & 255); }

// Mixes left and right by the fraction of `at`. The weights add up to 256, so even 255 * 256 fits
// into 16 bits. With a share of 64, 100 and 200 give (100 * 192 + 200 * 64) >> 8 = 125.
void MixPair(Pair pair, int at, std::uint32_t* to) {
  struct Weights {
    std::uint16_t of[256][8];
    constexpr Weights() : of() {
      for (int share = 0; share < 256; ++share)
        for (int i = 0; i < 8; ++i) of[share][i] = std::uint16_t(i < 4 ? 256 - share : share);
    }
  };
  alignas(16) static constexpr Weights weights;
  Pair weight;
  std::memcpy(&weight, weights.of[Share(at)], sizeof weight);
  pair *= weight;
  pair += __builtin_shufflevector(pair, pair, 4, 5, 6, 7, 0, 1, 2, 3);
  auto mixed = __builtin_convertvector(pair >> 8, std::uint8_t __attribute__((vector_size(8))));
  std::memcpy(to, &mixed, 4);
}

}  // namespace

const std::uint32_t* Texels::Row(Vec2 from, Vec2 to, int count, std::uint32_t* room) const {
  constexpr float One = 65536, Near = One / 64;
  auto within = [](float at, int size) { return std::min(std::max(0.f, at), float(size - 1)) * One; };
  // There are count - 1 steps, so the last pixel falls on `to`; a single pixel must not divide by
  // zero.
  float x = within(from.x, width), y = within(from.y, height), steps = float(std::max(1, count - 1));
  float stepX = (within(to.x, width) - x) / steps, stepY = (within(to.y, height) - y) / steps;
  auto stride = std::size_t(width + 1);
  auto whole = [](float v) { return std::abs(v - std::round(v / One) * One) < Near; };
  // Steps of one pixel from a whole position need no mixing, if the error over the whole row stays
  // below a 64th of a pixel. The result then points into pixels_ and lasts only as long as they
  // do.
  if (std::abs(stepX - One) * steps < Near && std::abs(stepY) * steps < Near && whole(x) && whole(y))
    return &pixels_[std::size_t(y / One + 0.5f) * stride + std::size_t(x / One + 0.5f)];

  int atX = int(x), atY = int(y), byX = int(stepX), byY = int(stepY), endX = atX + byX * (count - 1);
  auto* row = &pixels_[std::size_t(atY >> 16) * stride];
  // Two more than the distance: one because both ends count, one for the right neighbour of the
  // last. From pixel 0 to 9 that makes 11.
  int left = std::min(atX, endX) >> 16, wanted = (std::max(atX, endX) >> 16) + 2 - left;
  // This is 160, a multiple of four, so writing in fours stays inside `mixed`. A row that shrinks
  // the picture more takes the slower loop below.
  constexpr int Most = MostInRow * 5 / 2;
  if (byY == 0 && wanted <= Most) {  // the rows above and below are mixed once, then their neighbours
    std::uint32_t mixed[Most];
    row += left;
    if (auto down = Share(atY)) {
      for (int i = 0; i < wanted; i += 4)
        Store(Narrow((Widen(Load(row + i)) * std::uint16_t(256 - down) + Widen(Load(row + i + stride)) * down) >> 8),
              mixed + i);
      row = mixed;
    }
    for (int i = 0; i < count; ++i, atX += byX) MixPair(LoadPair(row + (atX >> 16) - left), atX, room + i);
    return room;
  }
  // For slanted or strongly shrunk rows each pixel is mixed from its own four neighbours, first
  // down, then across.
  for (int i = 0; i < count; ++i, atX += byX, atY += byY) {
    auto* pixel = &pixels_[std::size_t(atY >> 16) * stride + std::size_t(atX >> 16)];
    auto down = Share(atY);
    MixPair((LoadPair(pixel) * std::uint16_t(256 - down) + LoadPair(pixel + stride) * down) >> 8, atX, room + i);
  }
  return room;
}

}  // namespace engine
