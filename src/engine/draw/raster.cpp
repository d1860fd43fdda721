/*
 * Turns the batches of a painter into shapes and draws them tile by tile into one block of pixels.
 * Collect rebuilds the list of shapes with the background first, Spread hands each shape to the
 * tiles it touches, and Draw then redraws the tiles whose list has a new hash. Because the
 * background is opaque and fills the screen, a tile's list begins with something that covers it
 * whole.
 */
#include "engine/draw/raster.hpp"

#include <algorithm>
#include <cmath>

namespace engine {

constexpr int Side = Texels::MostInRow;  // of a tile

Raster::Raster(int width, int height)
    : width(width), height(height), pixels_(std::size_t(width) * std::size_t(height) + 3) {
  for (int y = 0; y < height; y += Side)
    for (int x = 0; x < width; x += Side)
      tiles_.push_back({{x, y, std::min(width, x + Side), std::min(height, y + Side)}, {}});
  static const std::shared_ptr<void> all = std::make_shared<int>();
  pictures.renderer = all;  // each can draw what another one has made
  pictures.anyThread = true;
  pictures.make = [](const std::uint8_t* pixels, int width, int height, std::shared_ptr<void> texels) {
    if (!texels) texels = std::make_shared<Texels>(width, height);
    static_cast<Texels*>(texels.get())->Take(pixels);
    return texels;
  };
}

void Raster::Draw(const Painter& painter) {
  Collect(painter);
  // Tiles point into shapes_, so they are filled after Collect has added its last shape: growing
  // the vector would move the others.
  for (auto& tile : tiles_) tile.shapes.clear();
  for (auto& shape : shapes_) Spread(shape);
  changed_.clear();
  for (auto& tile : tiles_) {
    std::uint64_t shown = 1;
    for (auto* shape : tile.shapes) shown = (shown ^ shape->Look()) * 0x9E3779B97F4A7C15 + (shown >> 29);
    // Stores the new hash and compares it with the former one; order counts in it, so swapped
    // shapes are drawn again.
    if (std::exchange(tile.shown, shown) == shown) continue;
    for (auto* shape : tile.shapes) shape->Draw(pixels_.data(), width, tile.area, shape == tile.shapes.front());
    changed_.push_back(tile.area);
  }
}

void Raster::Collect(const Painter& painter) {
  shapes_.clear();
  PixelArea all{0, 0, width, height};
  auto byte = [](float share) { return std::uint32_t(Clamp01(share) * 255 + 0.5f); };
  auto back = painter.Background();
  auto color = byte(back.r) | byte(back.g) << 8 | byte(back.b) << 16 | 255u << 24;
  float right = float(width), bottom = float(height);
  background_ = {{{0, 0, color}, {right, 0, color}, {right, bottom, color}, {0, bottom, color}}};
  Add(background_, nullptr, false, all);
  for (auto& batch : painter.Batches()) {
    auto clip = all;
    if (batch.clip >= 0) {
      auto& seen = painter.clips[std::size_t(batch.clip)];
      // Clips count from the lower edge, rows from the upper one: at height 720, a clip with y 100
      // and height 200 covers rows 420 to 620.
      float top = bottom - seen.y - seen.height;
      clip = {std::max(0, int(std::round(seen.x))), std::max(0, int(std::round(top))),
              std::min(width, int(std::round(seen.x + seen.width))),
              std::min(height, int(std::round(top + seen.height)))};
    }
    auto* texels = batch.picture ? static_cast<const Texels*>(pictures.Of(*batch.picture, batch.gray)) : nullptr;
    if (batch.picture && !texels) continue;
    std::span vertices(painter.Vertices().data() + batch.firstVertex, std::size_t(batch.vertices));
    auto* corners = painter.Indices().data() + batch.firstIndex;
    // Indices 0 1 2 0 2 3 become one shape of four corners, taken as neighbours in the vertices.
    for (int i = 0; i < batch.indices;) {  // triangles around one corner are a shape
      int first = corners[i], count = 3;
      for (i += 3; i < batch.indices && corners[i] == first; i += 3) ++count;
      Add(vertices.subspan(std::size_t(first), std::size_t(count)), texels, batch.additive, clip);
    }
  }
}

void Raster::Add(std::span<const Painter::Vertex> corners, const Texels* texels, bool additive, const PixelArea& clip) {
  if (clip.Empty()) return;
  shapes_.emplace_back(corners, texels, additive, clip);
  if (shapes_.back().Area().Empty()) shapes_.pop_back();
}

void Raster::Spread(const Shape& shape) {
  auto& area = shape.Area();
  int columns = (width + Side - 1) / Side;
  for (int row = area.top / Side; row * Side < area.bottom; ++row)
    for (int column = area.left / Side; column * Side < area.right; ++column) {
      // Columns are rounded up as in the constructor, where a last narrow tile takes the rest of a
      // row.
      auto& tile = tiles_[std::size_t(row * columns + column)];
      auto seen = shape.Fills(tile.area) ? shape.SeenIn(tile.area) : Texels::Seen::Parts;
      // What came before is hidden here, so it is neither hashed nor drawn.
      if (seen == Texels::Seen::All) tile.shapes.clear();
      if (seen != Texels::Seen::Nothing) tile.shapes.push_back(&shape);
    }
}

}  // namespace engine
