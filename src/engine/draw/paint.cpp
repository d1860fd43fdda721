// How widgets look.
#include <algorithm>

#include "engine/draw/drawn.hpp"
#include "engine/draw/painter.hpp"
#include "engine/ui/label.hpp"

namespace engine {

namespace {

Rect PartOf(const Sprite& sprite) {
  return {float(sprite.x), float(sprite.y), float(sprite.width), float(sprite.height)};
}

// Corners keep their size, edges stretch along.
void Slice(Painter& painter, const Sprite& sprite, Rect area, Color color, const Material* material) {
  // Borders that don't fit are made smaller together: 20 + 20 in a width of 30 gives 0.75, so each
  // takes 15 and the middle column vanishes. The inner max keeps a sprite without borders from
  // dividing by zero.
  float shrink = std::min({1.f, area.width / std::max(1.f, sprite.left + sprite.right),
                           area.height / std::max(1.f, sprite.top + sprite.bottom)});
  float xs[] = {0, sprite.left * shrink, area.width - sprite.right * shrink, area.width};
  float ys[] = {0, sprite.top * shrink, area.height - sprite.bottom * shrink, area.height};
  // The cuts in the picture are not shrunk, so a corner is still shown whole, just smaller.
  float us[] = {0, sprite.left, float(sprite.width) - sprite.right, float(sprite.width)};
  float vs[] = {0, sprite.top, float(sprite.height) - sprite.bottom, float(sprite.height)};
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      // Rows count from the top as in the picture, while y in the area grows upwards, hence the
      // subtraction.
      Rect to{area.x + xs[column], area.y + area.height - ys[row + 1], xs[column + 1] - xs[column],
              ys[row + 1] - ys[row]};
      Rect part{float(sprite.x) + us[column], float(sprite.y) + vs[row], us[column + 1] - us[column],
                vs[row + 1] - vs[row]};
      if (to.width > 0 && to.height > 0 && part.width > 0 && part.height > 0)
        painter.Show(sprite.picture, part, to, color, material);
    }
}

void Tile(Painter& painter, const Sprite& sprite, Rect area, Color color, const Material* material) {
  auto part = PartOf(sprite);
  // The area may hold 10,000 tiles at most, and a part below one pixel is refused, as the loops
  // advance by its size.
  if (part.width < 1 || part.height < 1 || area.width * area.height > part.width * part.height * 10'000) return;
  for (float y = area.height; y > 0; y -= part.height)
    for (float x = 0; x < area.width; x += part.width) {
      // The last column and row are cut, not squeezed: a width of 25 with tiles of 10 gives 10, 10
      // and 5, and the picture's part is cut alike.
      float width = std::min(part.width, area.width - x), height = std::min(part.height, y);
      painter.Show(sprite.picture, {part.x, part.y, width, height},
                   {area.x + x, area.y + y - height, width, height}, color, material);
    }
}

// The share of a rectangle that a hand sweeps over, from the top, clockwise: one fan for each side it passes.
void Sweep(Painter& painter, const Ref<Picture>& picture, Rect part, Rect area, float share, bool back,
           Color color, const Material* material) {
  if (share <= 0) return;
  // The direction is stretched until its longer coordinate is 1, which puts it on the edge. A turn
  // of 0.125 gives 0.707 both ways, times 1.414: the upper right corner.
  auto rim = [&](float turn) {            // 0 to 1 around, onto the rectangle's edge
    float angle = turn * 2 * Pi, x = std::sin(angle) * (back ? -1.f : 1.f), y = std::cos(angle);
    float reach = 1 / std::max(std::abs(x), std::abs(y));
    return area.Center() + Vec2{x * reach * area.width / 2, y * reach * area.height / 2};
  };
  // The corners, with the middle of the top at both ends. Between two stops the rim is straight,
  // so one triangle fills the gap. A share of 0.25 needs two: up to 0.125, then up to 0.25.
  static constexpr float stops[] = {0, 0.125f, 0.375f, 0.625f, 0.875f, 1};
  for (int i = 0; i < 5 && stops[i] < share; ++i) {
    Vec2 points[] = {area.Center(), rim(stops[i]), rim(std::min(share, stops[i + 1]))};
    painter.ShowPart(picture, part, area, points, color, material);
  }
}

}  // namespace

void Image::Draw(Painter& painter) {
  auto area = rect().Area();
  auto tint = ShownColor();
  auto* look = material.Get().get();
  auto& shown = sprite.Get();
  if (shown && !shown->picture) return painter.Missing(shown->name, area, tint.a);
  if (!shown && !caption->empty()) {
    if (!wish) painter.Missing(caption, area, tint.a);       // else its picture is on its way
    return;
  }
  // Painter::Add heeds gray just where there is a picture, so a plain colour is turned gray here.
  if (look && look->gray && !shown) {
    float light = tint.r * 0.3f + tint.g * 0.59f + tint.b * 0.11f;
    tint = {light, light, light, tint.a};
  }
  auto picture = shown ? shown->picture : nullptr;
  auto part = shown ? PartOf(*shown) : Rect();
  // Fits the picture inside and centres it: 100 by 100 in an area of 200 by 50 gets the scale 0.5
  // and becomes 50 by 50.
  if (preserveAspect && shown && part.width > 0 && part.height > 0) {
    float scale = std::min(area.width / part.width, area.height / part.height);
    Vec2 size{part.width * scale, part.height * scale}, corner = area.Center() - size / 2;
    area = {corner.x, corner.y, size.x, size.y};
  }
  if (kind == ImageKind::Filled && fillAmount < 1) {
    float share = Clamp01(fillAmount);
    if (share <= 0) return;
    if (fillMethod == FillMethod::Radial) return Sweep(painter, picture, part, area, share, fillFromEnd, tint, look);
    // Shortens a range to the share; with keepEnd its start moves, so that the far end stays in
    // place.
    auto cut = [share](float& from, float& size, bool keepEnd) {
      if (keepEnd) from += size * (1 - share);
      size *= share;
    };
    bool upright = fillMethod == FillMethod::Vertical;
    cut(upright ? area.y : area.x, upright ? area.height : area.width, fillFromEnd);
    // The picture's y runs downwards and the area's upwards, so the kept end is swapped for
    // upright fills. Filling a quarter from below takes the lowest quarter of both: a part 40 high
    // starts 30 further down.
    cut(upright ? part.y : part.x, upright ? part.height : part.width, upright != fillFromEnd);
  }
  if (!shown) return painter.RoundBox(area, corner, frame, tint, lower, shadow);
  bool borders = shown->left + shown->right + shown->top + shown->bottom > 0;
  // A sliced sprite without borders falls through to the plain Show below.
  if (kind == ImageKind::Sliced && borders) return Slice(painter, *shown, area, tint, look);
  if (kind == ImageKind::Tiled) return Tile(painter, *shown, area, tint, look);
  painter.Show(picture, part, area, tint, look);
}

void RawImage::Draw(Painter& painter) {
  auto area = rect().Area();
  if (!picture) return;                                      // a movie that hasn't begun
  auto uv = uvRect.value;
  if (uv.width <= 0 || uv.height <= 0 || uv.width * uv.height > 10'000) return;
  float w = float(picture->width), h = float(picture->height);
  // Starts at the whole number below: x 0.5 with width 1 gives two pieces, 0.5 to 1 and 1 to 1.5.
  for (float v = std::floor(uv.y); v < uv.y + uv.height; ++v)  // a piece for each repetition
    for (float u = std::floor(uv.x); u < uv.x + uv.width; ++u) {
      float left = std::max(u, uv.x), right = std::min(u + 1, uv.x + uv.width), low = std::max(v, uv.y),
            high = std::min(v + 1, uv.y + uv.height);
      if (right <= left || high <= low) continue;
      Rect to{area.x + (left - uv.x) / uv.width * area.width, area.y + (low - uv.y) / uv.height * area.height,
              (right - left) / uv.width * area.width, (high - low) / uv.height * area.height};
      // v grows upwards but the picture's rows go down, so the piece's upper end decides its first
      // row: high = v + 1 gives row 0.
      painter.Show(picture, {(left - u) * w, (1 - (high - v)) * h, (right - left) * w, (high - low) * h}, to,
                   ShownColor(), material.Get().get());
    }
}

void Label::Draw(Painter& painter) {
  if (text->empty()) return;
  auto& layout = Layout();
  auto area = rect().Area();
  // It is negative when the text is taller than its area; alignY 0 then still keeps the top in
  // place, 1 the middle and 2 the bottom.
  float free = area.height - layout.size.y;
  auto& used = font.Get() ? font.Get() : Font::Default();
  auto* look = material.Get() ? material.Get().get() : used->material.get();
  // The limit on characters leaves out glyphs but not their room, so those shown don't move as it
  // grows.
  painter.Write(layout, *used, {area.x, area.y + area.height - free * float(alignY.Get()) / 2}, ShownColor(),
                look, visibleCharacters);
}

void Paint(Painter& painter) {
  auto* camera = Camera::Main();
  painter.Begin(camera ? Color{0.14f, 0.17f, 0.22f, 1} : Color{0.09f, 0.11f, 0.14f, 1});
  if (camera) PaintWorld(painter, *camera);
  auto& scan = Scan::Canvases();
  // Must follow Begin, which empties the clips; the clip of each item below is an index into this
  // list.
  painter.clips = scan.clips;
  scan.Each([&](const Scan::Item& item) {
    if (item.alpha <= 0) return;
    // Sets place, alpha and clip for all that the item draws, so it has to come before its Draw.
    painter.Place(item.place, item.alpha, item.clip, item.camera);
    Guarded("drawing", [&] { item.graphic ? item.graphic->Draw(painter) : item.drawn->Draw(painter); });
  });
}

}  // namespace engine
