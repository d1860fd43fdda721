/*
 * Prepares one convex shape for drawing and draws the part of it that lies in a tile. The
 * constructor settles the pixel area, the colours, the way from pixels to texels and a hash of all
 * this, which the other methods only read. Fills and SeenIn tell whether the shape hides what is
 * behind it in a tile; SeenIn relies on Fills having said yes. Draw goes row by row: slanted
 * shapes without a picture get smooth edges from DrawSoft, others take whole pixels between the
 * ends that Row finds.
 */
#include "engine/draw/shape.hpp"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace engine {

namespace {

// Multiplies by alpha and swaps red and blue: 0x800000FF, a half transparent red, becomes
// 0x80800000. Additive colours get alpha 0 and thus never count as solid in SeenIn.
std::uint32_t Multiplied(std::uint32_t color, bool additive) {  // the painter's colours have red in the lowest byte
  auto alpha = color >> 24;
  auto times = [=](int shift) { return ((color >> shift & 255) * alpha + 127) / 255; };
  return times(16) | times(8) << 8 | times(0) << 16 | (additive ? 0 : alpha << 24);
}

// An edge at 2.5 gives pixel 2, one at 2.6 gives 3. Right and lower edges use it too, as the first
// pixel outside, so shapes that share an edge neither overlap nor leave a gap.
int FirstPixel(float edge) {  // whose middle lies behind it
  int before = int(edge - 0.5f);
  return before + (float(before) < edge - 0.5f);
}
// What is no number lies at the lower end.
float Held(float edge, int low, int high) { return std::min(std::max(float(low), edge), float(high)); }
// Limiting comes before the conversion, since a float beyond the range of int has no defined
// result.
int Within(float edge, int low, int high) { return int(Held(edge, low, high)); }
int FirstPixel(float edge, int low, int high) { return FirstPixel(Held(edge, low, high)); }

struct Hash {
  std::uint64_t value = 0;
  void Add(std::uint64_t next) {
    value = (value ^ next) * 0x9E3779B97F4A7C15;
    value ^= value >> 32;
  }
  // Takes the bits as they are: 0 and -0 differ, which costs no more than drawing a tile again.
  void Add(float a, float b) {
    float both[] = {a, b};
    std::uint64_t next;
    std::memcpy(&next, both, sizeof next);
    Add(next);
  }
};

}  // namespace

Shape::Shape(std::span<const Painter::Vertex> corners, const Texels* texels, bool additive, const PixelArea& clip)
    : corners_(corners), texels_(texels) {
  auto [left, right] = std::ranges::minmax(corners, {}, &Painter::Vertex::x);
  auto [top, bottom] = std::ranges::minmax(corners, {}, &Painter::Vertex::y);
  area_ = {FirstPixel(left.x, clip.left, clip.right), FirstPixel(top.y, clip.top, clip.bottom),
           FirstPixel(right.x, clip.left, clip.right), FirstPixel(bottom.y, clip.top, clip.bottom)};
  auto& c = corners;
  // Holds for rectangles whose corners go around starting with a horizontal side; the comparison
  // is exact, so the slightest turn makes a shape slanted.
  upright_ = c.size() == 4 && c[0].y == c[1].y && c[1].x == c[2].x && c[2].y == c[3].y && c[3].x == c[0].x;
  soft_ = !texels && !upright_;
  if (soft_) {  // it also touches pixels whose middle lies outside
    auto column = [&](float x) { return Within(x, clip.left, clip.right); };
    auto row = [&](float y) { return Within(y, clip.top, clip.bottom); };
    area_ = {column(std::floor(left.x)), row(std::floor(top.y)), column(std::ceil(right.x)), row(std::ceil(bottom.y))};
  }
  top_ = top.y, height_ = bottom.y - top.y;
  topColor_ = Multiplied(top.color, additive), bottomColor_ = Multiplied(bottom.color, additive);
  if (texels) Lay(*texels);

  // Whatever changes the pixels must go in here, or the raster keeps a tile with its old content.
  // The clip counts through the area, and additive through the alpha of the colours.
  Hash hash;
  hash.Add(texels ? texels->Id() : 0);
  hash.Add(std::uint64_t(topColor_) << 32 | bottomColor_);
  for (int edge : {area_.left, area_.top, area_.right, area_.bottom}) hash.Add(std::uint64_t(edge));
  for (auto& corner : corners) {
    hash.Add(corner.x, corner.y);
    if (texels) hash.Add(corner.u, corner.v);
  }
  look_ = hash.value;
}

// The corners of a picture lie on those of the shape, as if it were seen in perspective.
void Shape::Lay(const Texels& texels) {
  bool quad = corners_.size() == 4;
  auto place = [&](std::size_t i) { return Vec2{corners_[i].x - corners_[0].x, corners_[i].y - corners_[0].y}; };
  auto texel = [&](std::size_t i) {
    // Half a texel less puts the middles of texels at whole numbers.
    return Vec2{corners_[i].u * float(texels.width) - 0.5f, corners_[i].v * float(texels.height) - 0.5f};
  };
  texel_ = texel(0);
  right_ = texel(1) - texel_;
  down_ = quad ? texel(3) - texel_ : texel(2) - texel(1);

  auto right = place(1), far = place(2), down = quad ? place(3) : far - right;
  auto cross = [](Vec2 p, Vec2 q) { return p.x * q.y - q.x * p.y; };
  // For corners (0,0), (4,0), (3,2), (1,2) this is (-2,0), nearRight is 0 and nearDown 1. The
  // lower side is half as long as the upper one, so the divisor doubles on the way down.
  auto bent = far - right - down;  // nothing where opposite sides are parallel
  float size = cross(right - far, down - far);
  // Also keeps the divisions below from dividing by zero.
  bool flat = std::abs(bent.x) + std::abs(bent.y) < 0.01f || size == 0;
  float nearRight = flat ? 0 : cross(bent, down - far) / size, nearDown = flat ? 0 : cross(right - far, bent) / size;
  right = right * (1 + nearRight);
  down = down * (1 + nearDown);
  // These three undo the mapping: for a point, the first two give its shares along right and down,
  // still to be divided by the third. Without perspective the third is the same everywhere.
  toRight_ = {down.y, -down.x, 0};
  toDown_ = {-right.y, right.x, 0};
  away_ = {right.y * nearDown - down.y * nearRight, down.x * nearRight - right.x * nearDown, cross(right, down)};
}

Vec2 Shape::TexelAt(int x, int y) const {
  Vec2 at{float(x) + 0.5f - corners_[0].x, float(y) + 0.5f - corners_[0].y};
  float away = away_.At(at);
  return texel_ + right_ * (toRight_.At(at) / away) + down_ * (toDown_.At(at) / away);
}

std::uint32_t Shape::ColorAt(int y) const {
  if (topColor_ == bottomColor_) return topColor_;
  // Measured at the middle of the row: over a height of 4, the first row has a share of 0.125, so
  // a part going from 0 to 200 shows 25.
  float share = Clamp01((float(y) + 0.5f - top_) / height_);
  std::uint32_t mixed = 0;
  for (int shift = 0; shift < 32; shift += 8) {
    auto part = [shift](std::uint32_t color) { return float(color >> shift & 255); };
    mixed |= std::uint32_t(Lerp(part(topColor_), part(bottomColor_), share) + 0.5f) << shift;
  }
  return mixed;
}

bool Shape::Cross(float middle, float& low, float& high) const {
  low = 1e9f, high = -1e9f;
  int crossed = 0;  // of its sides: two, as it is convex
  for (std::size_t i = 0, before = corners_.size() - 1; i < corners_.size() && crossed < 2; before = i++) {
    auto *from = &corners_[before], *to = &corners_[i];
    if (from->y > to->y) std::swap(from, to);  // so that neighbours meet exactly
    // The upper end belongs to a side and the lower one does not, so a corner between two sides
    // counts once and horizontal sides never count, which also avoids dividing by zero.
    if (middle < from->y || middle >= to->y) continue;
    float x = from->x + (middle - from->y) * (to->x - from->x) / (to->y - from->y);
    low = std::min(low, x);
    high = std::max(high, x);
    ++crossed;
  }
  return crossed == 2;
}
std::pair<int, int> Shape::Row(int y) const {
  if (upright_) return {area_.left, area_.right};
  float low, high;
  // Ends in reverse order mean an empty row: Draw skips it and Fills says no.
  if (!Cross(float(y) + 0.5f, low, high)) return {area_.right, area_.left};
  return {FirstPixel(low, area_.left, area_.right), FirstPixel(high, area_.left, area_.right)};
}

bool Shape::Fills(const PixelArea& part) const {
  if (area_.left > part.left || area_.right < part.right || area_.top > part.top || area_.bottom < part.bottom)
    return false;
  if (soft_) {
    float low, high;
    auto reaches = [&](int y) {
      return Cross(float(y), low, high) && low <= float(part.left) && high >= float(part.right);
    };
    // As the shape is convex, reaching across the top and bottom lines covers all between them.
    // One that ends exactly at the bottom line is not counted as filling, which only costs a
    // shortcut.
    return reaches(part.top) && reaches(part.bottom);
  }
  for (int y : {part.top, part.bottom - 1})
    if (auto [from, to] = Row(y); from > part.left || to < part.right) return false;
  return true;
}

Texels::Seen Shape::SeenIn(const PixelArea& part) const {
  using enum Texels::Seen;
  bool solid = topColor_ >> 24 == 255 && bottomColor_ >> 24 == 255;
  if (!texels_) return solid ? All : Parts;
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  // The middles of the four corner pixels bound the texels that the part shows.
  for (int x : {part.left, part.right - 1})
    for (int y : {part.top, part.bottom - 1}) {
      auto at = TexelAt(x, y);
      low = {std::min(low.x, at.x), std::min(low.y, at.y)};
      high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
  auto seen = texels_->In(low, high);
  // A tint that is not opaque lets the background through even where the picture is solid; a part
  // that shows nothing stays so.
  return seen == All && !solid ? Parts : seen;
}

// A pixel shows as much of the shape as four lines through it do.
void Shape::DrawSoft(std::uint32_t* row, int y, int from, int to) const {
  using Lines = float __attribute__((vector_size(16)));
  Lines at = float(y) + Lines{0.125f, 0.375f, 0.625f, 0.875f};
  Lines low = 1e9f + Lines(), high = -low;  // where it misses them
  float top = float(y), bottom = float(y + 1);
  for (std::size_t i = 0, before = corners_.size() - 1; i < corners_.size(); before = i++) {
    auto *upper = &corners_[before], *lower = &corners_[i];
    if (upper->y > lower->y) std::swap(upper, lower);
    if (lower->y <= top || upper->y >= bottom) continue;
    auto x = upper->x + (at - upper->y) * ((lower->x - upper->x) / (lower->y - upper->y));
    // A horizontal side within the row divides by zero above, but crosses none of the lines, so
    // its x is never taken.
    auto crossed = (at >= upper->y) & (at < lower->y);
    low = (crossed & (x < low)) ? x : low;
    high = (crossed & (x > high)) ? x : high;
  }
  auto least = [](Lines v) { return std::min(std::min(v[0], v[1]), std::min(v[2], v[3])); };
  auto most = [](Lines v) { return std::max(std::max(v[0], v[1]), std::max(v[2], v[3])); };
  if (least(low) > most(high)) return;
  auto color = ColorAt(y);
  auto pixel = [&](float x) { return int(std::clamp(x, float(from), float(to))); };
  // If a line misses the shape, its 1e9 bounds put full at the right end and behind at the left,
  // so no run counts as whole.
  int full = pixel(std::ceil(most(low))), behind = pixel(std::floor(least(high)));  // what it covers whole
  from = pixel(std::floor(least(low))), to = pixel(std::ceil(most(high)));
  for (int x = from; x < to; ++x) {
    if (x == full && full < behind) {
      Blend(row + x, color, behind - full);
      x = behind - 1;  // and on behind it
      continue;
    }
    float left = float(x), right = float(x + 1);
    auto seen = (high < right ? high : right + Lines()) - (low > left ? low : left + Lines());
    // Lines that miss the pixel come out negative and count as nothing.
    seen = seen > 0 ? seen : Lines();
    // Ranges from 0 to 256: two lines covered whole and two by half give 192, which turns 255 into
    // 191. Even 255 * 256 fits into 16 bits, so two bytes can be multiplied at once below.
    auto share = std::uint32_t((seen[0] + seen[1] + seen[2] + seen[3]) * 64 + 0.5f);
    std::uint32_t part = (color & 0xFF00FF) * share >> 8 & 0xFF00FF;
    part |= (color >> 8 & 0xFF00FF) * share & 0xFF00FF00;
    if (part) Blend(row + x, part, 1);
  }
}

void Shape::Draw(std::uint32_t* pixels, int width, const PixelArea& within, bool fresh) const {
  // Holds one row, so within must not be wider than Texels::MostInRow.
  std::uint32_t room[Texels::MostInRow + 3];
  for (int y = std::max(area_.top, within.top); y < std::min(area_.bottom, within.bottom); ++y) {
    if (soft_) {
      int from = std::max(area_.left, within.left), to = std::min(area_.right, within.right);
      DrawSoft(pixels + std::ptrdiff_t(y) * width, y, from, to);
      continue;
    }
    auto [from, to] = Row(y);
    from = std::max(from, within.left), to = std::min(to, within.right);
    if (from >= to) continue;
    int count = to - from;
    auto* at = pixels + std::ptrdiff_t(y) * width + from;
    auto color = ColorAt(y);
    if (!texels_) {
      Blend(at, color, count);
      continue;
    }
    // The first shape of a tile covers it and is opaque, so an untinted picture can go straight
    // into the pixels without blending.
    bool copied = fresh && color == ~0u;
    auto* row = texels_->Row(TexelAt(from, y), TexelAt(to - 1, y), count, copied ? at : room);
    if (!copied) Blend(at, row, count, color);
    else if (row != at) std::copy_n(row, count, at);
  }
}

}  // namespace engine
