#include "engine/draw/raster.hpp"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/draw/texels.hpp"

namespace engine {

namespace {

constexpr int Side = 64;  // of a tile

std::uint32_t Multiplied(std::uint32_t color, bool additive) {  // the painter's colours have red in the lowest byte
  auto alpha = color >> 24;
  auto times = [=](int shift) { return ((color >> shift & 255) * alpha + 127) / 255; };
  return times(16) | times(8) << 8 | times(0) << 16 | (additive ? 0 : alpha << 24);
}
std::uint32_t Mix(std::uint32_t from, std::uint32_t to, float share) {
  std::uint32_t mixed = 0;
  for (int shift = 0; shift < 32; shift += 8)
    mixed |= std::uint32_t(Lerp(float(from >> shift & 255), float(to >> shift & 255), share) + 0.5f) << shift;
  return mixed;
}
int FirstPixel(float edge) { return int(std::ceil(edge - 0.5f)); }  // whose middle lies behind it

}  // namespace

struct Raster::Shape {
  std::span<const Painter::Vertex> corners;
  Area area;                // that it may touch
  bool upright;             // and fills wholly
  std::uint32_t colors[2];  // at its highest and lowest corner
  float top, height;        // of these
  std::uint64_t look = 0;   // another one for whatever else it shows

  // Where a pixel lies in the picture: perspective makes what is farther away smaller.
  const Texels* texels = nullptr;
  Vec2 origin, texel, right, down;
  float a, b, d, e, g, h, i;

  void Show(const Texels& shown) {
    texels = &shown;
    auto corner = [&](std::size_t n) { return Vec2{corners[n].x, corners[n].y}; };
    auto point = [&](std::size_t n) {
      return Vec2{corners[n].u * float(shown.width) - 0.5f, corners[n].v * float(shown.height) - 0.5f};
    };
    bool quad = corners.size() == 4;
    origin = corner(0);
    texel = point(0);
    auto to1 = corner(1) - origin, to2 = corner(2) - origin, to3 = quad ? corner(3) - origin : to2 - to1;
    right = point(1) - texel;
    down = quad ? point(3) - texel : point(2) - point(1);
    auto side1 = to1 - to2, side3 = to3 - to2, bent = to2 - to1 - to3;
    float area = side1.x * side3.y - side3.x * side1.y;
    bool flat = std::abs(bent.x) + std::abs(bent.y) < 0.01f || area == 0;
    g = flat ? 0 : (bent.x * side3.y - side3.x * bent.y) / area;
    h = flat ? 0 : (side1.x * bent.y - bent.x * side1.y) / area;
    a = to1.x * (1 + g), b = to3.x * (1 + h), d = to1.y * (1 + g), e = to3.y * (1 + h);
    i = a * e - b * d;
  }
  Vec2 TexelAt(int x, int y) const {
    float px = float(x) + 0.5f - origin.x, py = float(y) + 0.5f - origin.y;
    float away = (d * h - e * g) * px + (b * g - a * h) * py + i;
    return texel + right * ((e * px - b * py) / away) + down * ((a * py - d * px) / away);
  }
  std::uint32_t ColorAt(int y) const {
    if (colors[0] == colors[1]) return colors[0];
    return Mix(colors[0], colors[1], Clamp01((float(y) + 0.5f - top) / height));
  }
  // From its first pixel in a row to behind its last one.
  std::pair<int, int> Row(int y) const {
    if (upright) return {area.left, area.right};
    float middle = float(y) + 0.5f, low = float(area.right), high = float(area.left);
    for (std::size_t n = 0, last = corners.size() - 1; n < corners.size(); last = n++) {
      auto *from = &corners[last], *to = &corners[n];
      if (from->y > to->y) std::swap(from, to);  // so that neighbours meet exactly
      if (middle < from->y || middle >= to->y) continue;
      float x = from->x + (middle - from->y) * (to->x - from->x) / (to->y - from->y);
      low = std::min(low, x);
      high = std::max(high, x);
    }
    return {FirstPixel(std::max(float(area.left), low)), FirstPixel(std::min(float(area.right), high))};
  }
  bool Fills(const Area& part) const {
    if (area.left > part.left || area.right < part.right || area.top > part.top || area.bottom < part.bottom)
      return false;
    for (int y : {part.top, part.bottom - 1})
      if (auto [from, to] = Row(y); from > part.left || to < part.right) return false;
    return true;
  }
  Texels::Seen SeenIn(const Area& part) const {
    if (!texels) return Texels::Seen::All;
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (int x : {part.left, part.right - 1})
      for (int y : {part.top, part.bottom - 1}) {
        auto at = TexelAt(x, y);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
      }
    return texels->In(low, high);
  }
};

Raster::Raster(int width, int height)
    : width(width), height(height), pixels_(std::size_t(width) * std::size_t(height) + 3) {
  for (int y = 0; y < height; y += Side)
    for (int x = 0; x < width; x += Side)
      tiles_.push_back({{x, y, std::min(width, x + Side), std::min(height, y + Side)}, {}});
  static const std::shared_ptr<void> all = std::make_shared<int>();
  pictures.renderer = all;  // any of them can draw it
  pictures.make = [](const std::uint8_t* pixels, int width, int height, const std::shared_ptr<void>&) {
    return std::make_shared<Texels>(pixels, width, height);
  };
}
Raster::~Raster() = default;

void Raster::Draw(const Painter& painter) {
  shapes_.clear();
  changed_.clear();
  for (auto& tile : tiles_) tile.shapes.clear();
  Collect(painter);
  for (auto& shape : shapes_) Spread(shape);
  for (auto& tile : tiles_) {
    std::uint64_t shown = 1;
    for (auto* shape : tile.shapes) shown = (shown ^ shape->look) * 0x9E3779B97F4A7C15 + (shown >> 29);
    if (std::exchange(tile.shown, shown) == shown) continue;
    for (auto* shape : tile.shapes) Fill(*shape, tile.area);
    changed_.push_back(tile.area);
  }
}

void Raster::Collect(const Painter& painter) {
  auto byte = [](float share) { return std::uint32_t(Clamp01(share) * 255 + 0.5f); };
  auto ground = painter.Background();
  auto color = byte(ground.r) | byte(ground.g) << 8 | byte(ground.b) << 16 | 255u << 24;
  float right = float(width), bottom = float(height);
  background_ = {
      {{0, 0, color, 0, 0}, {right, 0, color, 0, 0}, {right, bottom, color, 0, 0}, {0, bottom, color, 0, 0}}};
  Area all{0, 0, width, height};
  Add(background_, nullptr, false, all);
  for (auto& batch : painter.Batches()) {
    auto clip = all;
    if (batch.clip >= 0) {
      auto& seen = painter.clips[std::size_t(batch.clip)];
      float top = bottom - seen.y - seen.height;
      clip = {std::max(0, int(std::round(seen.x))), std::max(0, int(std::round(top))),
              std::min(width, int(std::round(seen.x + seen.width))),
              std::min(height, int(std::round(top + seen.height)))};
    }
    auto* texels = batch.picture ? static_cast<const Texels*>(pictures.Of(*batch.picture, batch.gray)) : nullptr;
    if (batch.picture && !texels) continue;  // it comes in one of the next frames
    std::span vertices(painter.Vertices().data() + batch.firstVertex, std::size_t(batch.vertices));
    auto* corners = painter.Indices().data() + batch.firstIndex;
    for (int i = 0; i < batch.indices;) {  // triangles around one corner are a shape
      int first = corners[i], count = 3;
      for (i += 3; i < batch.indices && corners[i] == first; i += 3) ++count;
      Add(vertices.subspan(std::size_t(first), std::size_t(count)), texels, batch.additive, clip);
    }
  }
}

void Raster::Add(std::span<const Painter::Vertex> corners, const Texels* texels, bool additive, const Area& clip) {
  auto [left, right] = std::ranges::minmax(corners, {}, &Painter::Vertex::x);
  auto [top, bottom] = std::ranges::minmax(corners, {}, &Painter::Vertex::y);
  auto inside = [](float edge, int low, int high) {
    return FirstPixel(std::min(std::max(float(low), edge), float(high)));
  };
  Area area{inside(left.x, clip.left, clip.right), inside(top.y, clip.top, clip.bottom),
            inside(right.x, clip.left, clip.right), inside(bottom.y, clip.top, clip.bottom)};
  if (area.left >= area.right || area.top >= area.bottom) return;
  auto& c = corners;
  bool upright = c.size() == 4 && c[0].y == c[1].y && c[1].x == c[2].x && c[2].y == c[3].y && c[3].x == c[0].x;
  shapes_.push_back({corners,
                     area,
                     upright,
                     {Multiplied(top.color, additive), Multiplied(bottom.color, additive)},
                     top.y,
                     bottom.y - top.y});
  auto& shape = shapes_.back();
  auto see = [&](std::uint64_t value) {
    shape.look = (shape.look ^ value) * 0x9E3779B97F4A7C15, shape.look ^= shape.look >> 32;
  };
  see(texels ? texels->id : 0);
  see(std::uint64_t(area.left) << 48 | std::uint64_t(area.top) << 32 | std::uint64_t(area.right) << 16 |
      std::uint64_t(area.bottom));
  see(std::uint64_t(shape.colors[0]) << 32 | shape.colors[1]);
  for (auto& corner : corners) {
    std::uint64_t pairs[2];
    std::memcpy(pairs, &corner.x, 8);
    std::memcpy(pairs + 1, &corner.u, 8);
    see(pairs[0]);
    if (texels) see(pairs[1]);
  }
  if (texels) shape.Show(*texels);
}

void Raster::Spread(const Shape& shape) {
  auto& area = shape.area;
  bool solid = shape.colors[0] >> 24 == 255 && shape.colors[1] >> 24 == 255;
  int columns = (width + Side - 1) / Side;
  for (int row = area.top / Side; row * Side < area.bottom; ++row)
    for (int column = area.left / Side; column * Side < area.right; ++column) {
      auto& tile = tiles_[std::size_t(row * columns + column)];
      if (shape.Fills(tile.area)) {
        auto seen = shape.SeenIn(tile.area);
        if (seen == Texels::Seen::Nothing) continue;
        if (seen == Texels::Seen::All && solid) tile.shapes.clear();
      }
      tile.shapes.push_back(&shape);
    }
}

void Raster::Fill(const Shape& shape, const Area& within) {
  std::uint32_t room[Side + 3];
  for (int y = std::max(shape.area.top, within.top); y < std::min(shape.area.bottom, within.bottom); ++y) {
    auto [from, to] = shape.Row(y);
    from = std::max(from, within.left), to = std::min(to, within.right);
    if (from >= to) continue;
    auto* pixels = &pixels_[std::size_t(y * width + from)];
    auto color = shape.ColorAt(y);
    int count = to - from;
    if (!shape.texels) Blend(pixels, color, count);
    else Blend(pixels, shape.texels->Row(shape.TexelAt(from, y), shape.TexelAt(to - 1, y), count, room), count, color);
  }
}

}  // namespace engine
