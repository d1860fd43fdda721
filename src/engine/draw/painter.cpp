/*
 * Turns shapes, pictures and texts into triangles in pixels, collected as vertices, indices and
 * batches. Begin empties these lists, and Place sets the transform, alpha, clip and camera for
 * what is drawn until the next Place. Quads go through AddQuad and other shapes through ShowPart;
 * both project their points and hand them to Add, which drops what lies outside and joins
 * neighbours of the same kind into a batch. Round boxes and texts are put together from these, and
 * set lower_ or the fade for a moment to tint what they add. Later entries lie on top of earlier
 * ones, so the order of calls matters.
 */
#include "engine/draw/painter.hpp"

#include <algorithm>
#include <unordered_map>

#include "engine/draw/glyphs.hpp"
#include "engine/draw/screen.hpp"

namespace engine {

void Painter::Begin(Color background) {
  screen_ = Screen::Size();
  background_ = background;
  vertices_.clear();
  indices_.clear();
  batches_.clear();
  clips.clear();
  camera_ = nullptr;
  Place({});
}

void Painter::Place(const Placing& place, float alpha, int clip, const Camera* camera) {
  place_ = place;
  alpha_ = alpha;
  clip_ = clip;
  // The view is worked out when the camera differs from the last one. Begin and a Place without a
  // camera clear camera_, so it is taken anew in each frame; within a run of items the camera must
  // stay still.
  if (camera && camera != camera_)
    view_ = {camera->node().WorldPosition(), camera->node().WorldRotation().Inverse(),
             camera->PixelsPerUnit(1), camera->orthographic};
  camera_ = camera;
  if (!camera) {
    // Upright means that neither axis leans, so edges run along the pixels and may be rounded to
    // them.
    upright_ = place.x.y == 0 && place.y.x == 0;
    pixelsPerUnit_ = upright_ ? std::abs(place.x.x) : place.x.XY().Length();
  } else {
    upright_ = false;
    Vec2 from, to;
    // In the world the size depends on the distance, so one unit along x is projected and
    // measured. It is 0 when either point can't be projected, and Write then draws nothing.
    pixelsPerUnit_ = Project({}, from) && Project({1, 0}, to) ? (to - from).Length() : 0;
  }
}

bool Painter::Project(Vec2 point, Vec2& pixel) const {
  auto at = place_.Point(point);
  // A canvas counts y from the bottom and pixels from the top: at a height of 1080, y 100 becomes
  // 980.
  if (!camera_) { pixel = {at.x, screen_.y - at.y}; return true; }
  auto seen = view_.turn * (at - view_.at);
  // Points behind the viewer or almost at the eye have no usable place in a perspective, as the
  // division by z would mirror them or blow them up.
  if (seen.z < 0.05f && !view_.flat) return false;
  // view_.scale holds for distance 1: with 900, a point 2 to the right and 3 ahead lands 600
  // pixels right of the middle. A flat view ignores the distance.
  float scale = view_.flat ? view_.scale : view_.scale / seen.z;
  pixel = {screen_.x / 2 + seen.x * scale, screen_.y / 2 - seen.y * scale};
  return true;
}
// What stands in the world and looks nearly straight at the viewer can be read best as if it lay on the screen.
bool Painter::FacesViewer() const {
  constexpr float Far = 100, Skew = 0.25f;
  Vec2 at, right, up;
  // Projects the origin and a point along each axis; less the origin, these are the axes as seen
  // on the screen. With right at (80, 10), the lean of 10 is below 80 * 0.25 and passes, while a
  // mirrored x axis fails.
  if (!camera_ || !Project({}, at) || !Project({Far, 0}, right) || !Project({0, Far}, up)) return false;
  right -= at, up -= at;
  return right.x > 0 && std::abs(right.y) < right.x * Skew && std::abs(up.x) < right.x * Skew;
}
bool Painter::CoversScreen(std::span<const Vec2> quad) const {
  // Expects the corners clockwise from the upper left, as AddQuad lists them. A quad in another
  // order just fails the test, and nothing is skipped for it.
  return quad.size() == 4 && quad[0].x <= 0 && quad[0].y <= 0 && quad[1].x >= screen_.x && quad[1].y <= 0 &&
         quad[2].x >= screen_.x && quad[2].y >= screen_.y && quad[3].x <= 0 && quad[3].y >= screen_.y;
}
std::uint32_t Painter::Packed(Color color) const {
  // Adding 0.5 rounds to the nearest step: 0.5 becomes 128. Red sits in the lowest byte and alpha,
  // already multiplied by that of the place, in the highest.
  auto byte = [](float v) { return std::uint32_t(Clamp01(v) * 255 + 0.5f); };
  return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a * alpha_) << 24;
}

// Adds a convex shape given in pixels.
void Painter::Add(std::span<const Vec2> pixels, std::span<const Vec2> uv, Color color,
                  const Ref<Picture>& picture, const Material* material) {
  auto packed = Packed(color);
  if (packed >> 24 == 0 || pixels.size() < 3) return;
  // The bounds of the shape are enough to drop what is wholly outside. A shape partly inside is
  // added whole, and its batch carries the clip.
  Vec2 low = pixels[0], high = pixels[0];
  for (auto p : pixels) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y)};
  }
  Vec2 seenLow{0, 0}, seenHigh = screen_;
  if (clip_ >= 0) {
    auto& clip = clips[std::size_t(clip_)];
    // Clips count y upwards, so their upper edge becomes the lower number: y 100 and height 200 on
    // a screen of 1080 give 780 to 980.
    seenLow = {clip.x, screen_.y - clip.y - clip.height};
    seenHigh = {clip.x + clip.width, screen_.y - clip.y};
  }
  if (high.x <= seenLow.x || high.y <= seenLow.y || low.x >= seenHigh.x || low.y >= seenHigh.y) return;

  bool gray = material && material->gray && picture, additive = material && material->additive;
  // Just the last batch can be continued; joining an older one would change what lies on top.
  if (batches_.empty() || batches_.back().picture.get() != picture.get() || batches_.back().gray != gray ||
      batches_.back().additive != additive || batches_.back().clip != clip_)
    batches_.push_back({picture, gray, additive, clip_, int(vertices_.size()), 0, int(indices_.size()), 0});
  auto& batch = batches_.back();
  // Indices count from the batch's first vertex and not from the start of the list. Blur relies on
  // this when it uses them again for its copies.
  int first = batch.vertices;
  // White leaves the tint off. Without a fade, the first two points count as the upper edge and
  // the others as the lower, which fits the corner order of quads.
  auto lower = lower_ == Color() ? packed : Packed(color * lower_);
  for (std::size_t i = 0; i < pixels.size(); ++i) {
    auto share = uv.empty() ? Vec2() : uv[i];
    // With a fade, the height of the point in pixels decides, so the several pieces of one box
    // share a single gradient.
    auto tint = fadeHeight_ > 0
                    ? Packed(color * Lerp(Color(), lower_, Clamp01((pixels[i].y - fadeTop_) / fadeHeight_)))
                    : i < 2 ? packed : lower;
    vertices_.push_back({pixels[i].x, pixels[i].y, tint, share.x, share.y});
  }
  // A fan around the first point: four corners give 0, 1, 2 and 0, 2, 3. This is why the shape has
  // to be convex.
  for (int i = 2; i < int(pixels.size()); ++i)
    for (int corner : {0, i - 1, i}) indices_.push_back(first + corner);
  batch.vertices += int(pixels.size());
  batch.indices += int(pixels.size() - 2) * 3;
}

// A large picture in the world is drawn in pieces, so that it follows the perspective.
bool Painter::SplitQuad(Rect area, const Ref<Picture>& picture, Rect part, Color color, const Material* material,
                        std::span<const Vec2> pixels) {
  constexpr float Most = 256;
  auto [left, right] = std::minmax({pixels[0].x, pixels[1].x, pixels[2].x, pixels[3].x});
  auto [top, bottom] = std::minmax({pixels[0].y, pixels[1].y, pixels[2].y, pixels[3].y});
  // True tells AddQuad that there is nothing left to do, which also holds for a quad off the
  // screen.
  if (right < 0 || bottom < 0 || left > screen_.x || top > screen_.y) return true;
  // Vertices carry no depth, so a picture is stretched evenly within a triangle, and small pieces
  // hide the difference. A side of 600 pixels is halved to about 300 and then 150, as each half
  // comes through here again.
  if (std::max(right - left, bottom - top) <= Most) return false;
  // Compares the upper and lower edges with the two sides as seen, and halves the longer
  // direction.
  bool across = (pixels[1] - pixels[0]).Length() + (pixels[2] - pixels[3]).Length() >=
                (pixels[3] - pixels[0]).Length() + (pixels[2] - pixels[1]).Length();
  // While it is above zero, AddQuad knows that it is drawing a piece and widens it.
  ++splits_;
  for (float begin : {0.f, 0.5f}) {
    // Both are halved in step. For an upright cut the upper half comes first: it has the larger y
    // in the area but the smaller one in the picture.
    auto half = area, shown = part;
    if (across) half.x += area.width * begin, half.width /= 2, shown.x += part.width * begin, shown.width /= 2;
    else half.y += area.height * (0.5f - begin), half.height /= 2, shown.y += part.height * begin, shown.height /= 2;
    AddQuad(half, picture, shown, color, material, view_.flat);  // seen straight on, the pieces meet at whole pixels
  }
  --splits_;
  return true;
}

// Moves each side of a convex quad outwards.
static void Widen(std::span<Vec2, 4> corners, float by) {
  Vec2 out[4];
  for (std::size_t i = 0; i < 4; ++i) {
    auto side = corners[(i + 1) % 4] - corners[i];
    float length = side.Length();
    // A side this short has no clear direction, so the quad stays as it is; no corner has been
    // moved yet.
    if (length < 0.01f) return;
    out[i] = {side.y / length, -side.x / length};
  }
  // For corners that run clockwise on the screen these directions point outwards. In a mirrored
  // quad they point inwards, and the sign is turned.
  bool mirrored = out[0].x * out[1].y < out[0].y * out[1].x;
  for (std::size_t i = 0; i < 4; ++i) {
    auto &before = out[(i + 3) % 4], &after = out[i];
    // At a right angle it is 1, and the corner moves by the full distance along both directions.
    // The lower limit of 0.25 below keeps very sharp corners from shooting away.
    float both = 1 + before.x * after.x + before.y * after.y;  // the sharper the corner, the farther it moves
    corners[i] += (before + after) * ((mirrored ? -by : by) / std::max(both, 0.25f));
  }
}

void Painter::AddQuad(Rect area, const Ref<Picture>& picture, Rect part, Color color,
                      const Material* material, bool snap) {
  constexpr float Overlap = 0.5f;
  // Clockwise from the upper left: CoversScreen, the lower tint in Add and the order of uv depend
  // on it.
  Vec2 corners[] = {{area.x, area.y + area.height}, area.Max(), {area.x + area.width, area.y}, area.Min()},
       pixels[4], uv[4];
  for (int i = 0; i < 4; ++i)
    if (!Project(corners[i], pixels[i])) return;
  if (camera_ && picture && SplitQuad(area, picture, part, color, material, pixels)) return;
  // What hides the whole screen spares the renderer all that lies below it.
  if (clip_ < 0 && CoversScreen(pixels) && Packed(color) >> 24 == 255 && !(material && material->additive) &&
      (!picture || picture->Opaque(int(part.y), int(part.y + part.height))))
    vertices_.clear(), indices_.clear(), batches_.clear();
  // Edges shared by neighbours round to the same pixel, so they meet without a gap or a blur. In a
  // turned place rounding would bend the shape, so it is left alone.
  if (snap && (upright_ || (camera_ && view_.flat))) for (auto& p : pixels) p = {std::round(p.x), std::round(p.y)};
  // Pieces of different size don't meet exactly where a renderer rounds: they overlap, so that nothing shines through.
  if (splits_ > 0 && !view_.flat) Widen(pixels, Overlap);
  if (!picture) return Add(pixels, {}, color, picture, material);
  // From pixels to shares of the picture: 256 in a width of 1024 is 0.25.
  float left = part.x / float(picture->width), top = part.y / float(picture->height);
  float right = (part.x + part.width) / float(picture->width), bottom = (part.y + part.height) / float(picture->height);
  uv[0] = {left, top}, uv[1] = {right, top}, uv[2] = {right, bottom}, uv[3] = {left, bottom};
  Add(pixels, uv, color, picture, material);
}

// Each copy is a little larger, and seen a little less.
void Painter::Blur(Vec2 middle, float reach, int copies) {
  // The middle is given from the centre of the screen with y upwards.
  Vec2 from{screen_.x / 2 + middle.x, screen_.y / 2 - middle.y};
  // The counts are taken before the lists grow, so that each copy is made from the original and
  // not from other copies.
  auto vertices = vertices_.size(), batches = batches_.size();
  for (int copy = 1; copy <= copies; ++copy) {
    // With a reach of 0.1 and two copies the scales are 1.05 and 1.1, and the alphas 0.3 and 0.2
    // of the original.
    float scale = 1 + reach * float(copy) / float(copies), seen = 0.6f / float(copy + 1);
    int added = int(vertices_.size());
    for (std::size_t i = 0; i < vertices; ++i) {
      auto vertex = vertices_[i];
      vertex.x = from.x + (vertex.x - from.x) * scale;
      vertex.y = from.y + (vertex.y - from.y) * scale;
      vertex.color = (vertex.color & 0xffffff) | std::uint32_t(float(vertex.color >> 24) * seen) << 24;
      vertices_.push_back(vertex);
    }
    for (std::size_t i = 0; i < batches; ++i) {
      auto batch = batches_[i];
      // The copy uses the same indices; as these count from firstVertex, moving that is enough.
      batch.firstVertex += added;
      batches_.push_back(std::move(batch));
    }
  }
}

// Shapes ----------------------------------------------------------------------------------------

void Painter::Box(Rect area, Color color) { AddQuad(area, nullptr, {}, color, nullptr, true); }
void Painter::Show(const Ref<Picture>& picture, Rect part, Rect area, Color color, const Material* material) {
  AddQuad(area, picture, part, color, material, true);
}
void Painter::ShowPart(const Ref<Picture>& picture, Rect part, Rect area, std::span<const Vec2> points,
                       Color color, const Material* material) {
  // Without a picture uv stays empty, which Add takes as having none, and the area isn't used; so
  // Shape can pass an empty one.
  std::vector<Vec2> pixels(points.size()), uv(picture ? points.size() : 0);
  for (std::size_t i = 0; i < points.size(); ++i) {
    if (!Project(points[i], pixels[i])) return;
    if (!picture) continue;
    Vec2 share{(points[i].x - area.x) / area.width, 1 - (points[i].y - area.y) / area.height};
    uv[i] = {(part.x + part.width * share.x) / float(picture->width),
             (part.y + part.height * share.y) / float(picture->height)};
  }
  Add(pixels, uv, color, picture, material);
}
void Painter::Shape(std::span<const Vec2> points, Color color) { ShowPart(nullptr, {}, {}, points, color, nullptr); }
void Painter::Line(Vec2 from, Vec2 to, float width, Color color) {
  auto along = to - from;
  float length = along.Length();
  if (length <= 0) return;
  // Half the width at a right angle to the line: from (0, 0) to (10, 0) with width 2 it is (0, 1).
  // The length is checked above, as it divides here.
  Vec2 side{-along.y / length * width / 2, along.x / length * width / 2};
  Vec2 points[] = {from + side, to + side, to - side, from - side};
  Shape(points, color);
}

namespace {
// A white disc, or a ring, as large as it will be seen, so that round corners stay smooth.
const Ref<Picture>& Disc(int radius, int frame) {
  static auto& discs = *new std::unordered_map<int, Ref<Picture>>;
  // RoundBox keeps the frame within the radius and the radius within 512, so twelve bits hold the
  // frame and keys don't collide.
  auto& disc = discs[radius << 12 | frame];
  if (disc) return disc;
  int side = radius * 2 + 2;              // two more pixels in the middle, to be stretched
  disc = Ref<Picture>(new Picture(side, side));
  auto& pixels = disc->Pixels();
  // Turns a distance into a soft edge one pixel wide: a pixel whose centre lies right on the
  // circle is half covered.
  auto cover = [](float distance, float r) { return Clamp01(r - distance + 0.5f); };
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x) {
      // The distance to the middle, counted from pixel centres: 0.5 beside the two middle pixels
      // on either side, and 0 on them.
      auto away = [&](int v) {
        return v < radius ? float(radius - v) - 0.5f : v > radius + 1 ? float(v - radius - 1) - 0.5f : 0.f;
      };
      float dx = away(x), dy = away(y), distance = std::sqrt(dx * dx + dy * dy);
      float seen = cover(distance, float(radius));
      // A ring is the disc less a smaller one, so its inner edge is as soft as the outer.
      if (frame > 0) seen -= cover(distance, float(radius - frame));
      auto* pixel = &pixels[std::size_t(y * side + x) * 4];
      pixel[0] = pixel[1] = pixel[2] = 255;
      pixel[3] = std::uint8_t(Clamp01(seen) * 255 + 0.5f);
    }
  return disc;
}
}  // namespace

void Painter::RoundBox(Rect area, float radius, float frame, Color color, Color lower, Color shadow) {
  constexpr float Below = 6;
  constexpr int Layers = 7;
  for (int i = shadow.a > 0 ? Layers : 0; i > 0; --i) {  // rings, of which the box hides the inner edge
    // The shares add up to 1: for seven layers, 2/56 for the outermost, which reaches out 34.3, up
    // to 14/56 for the innermost, which reaches 0.7.
    float out = float(i * i) * 0.7f, share = float(Layers + 1 - i) * 2 / float(Layers * (Layers + 1));  // outer: faint
    RoundBox({area.x - out, area.y - out - Below, area.width + 2 * out, area.height + 2 * out}, radius + out,
             out + Below, shadow.WithAlpha(shadow.a * color.a * share));
  }
  Vec2 from, to;
  if (lower != Color() && Project({area.x, area.y + area.height}, from) && Project(area.Min(), to) && to.y > from.y) {
    // The box is drawn by a second call without the lower colour, while the fade runs from its
    // upper to its lower edge in pixels. It must be cleared afterwards, or whatever comes next
    // would be tinted too.
    lower_ = lower, fadeTop_ = from.y, fadeHeight_ = to.y - from.y;
    RoundBox(area, radius, frame, color);
    lower_ = {}, fadeHeight_ = 0;
    return;
  }
  // Two corners must fit along each side: a radius of 30 in a box of 100 by 20 becomes 10.
  radius = std::min({radius, area.width / 2, area.height / 2});
  int pixels = std::clamp(int(std::round(radius * pixelsPerUnit_)), 0, 512);
  // A frame is at least one pixel wide, so that a thin one doesn't vanish when the box is small.
  int border = frame > 0 ? std::clamp(int(std::round(frame * pixelsPerUnit_)), 1, std::max(1, pixels)) : 0;
  if (pixels <= 0 && border == 0) return Box(area, color);
  if (pixels <= 0 || (border > pixels)) {  // a square frame
    // The lower and upper bars take the full width and the sides just what is between, so no spot
    // of a translucent frame is painted twice.
    Box({area.x, area.y, area.width, frame}, color);
    Box({area.x, area.y + area.height - frame, area.width, frame}, color);
    Box({area.x, area.y + frame, frame, area.height - 2 * frame}, color);
    Box({area.x + area.width - frame, area.y + frame, frame, area.height - 2 * frame}, color);
    return;
  }
  auto& disc = Disc(pixels, border);
  // Taken back from whole pixels, so that a pixel of the disc falls on a pixel of the screen.
  float r = float(pixels) / pixelsPerUnit_, p = float(pixels);
  float right = area.x + area.width - r, top = area.y + area.height - r;
  float width = right - area.x - r, height = top - area.y - r;  // between the corners
  // What is straight needs no picture, and is drawn quicker without.
  auto straight = [&](Rect part) { if (part.width > 0 && part.height > 0) Box(part, color); };
  if (border) {
    float line = float(border) / pixelsPerUnit_;
    straight({area.x + r, area.y, width, line});
    straight({area.x + r, top + r - line, width, line});
    straight({area.x, area.y + r, line, height});
    straight({right + r - line, area.y + r, line, height});
  } else {
    // Strips between the lower and the upper corners, and a middle over the full width; they touch
    // but don't overlap.
    straight({area.x + r, area.y, width, r});
    straight({area.x + r, top, width, r});
    straight({area.x, area.y + r, area.width, height});
  }
  // Each corner shows a quarter of the disc; those on the right and below start at p + 2, past the
  // two middle pixels. The picture's first row is at the top.
  for (bool isRight : {false, true})
    for (bool isTop : {false, true})
      AddQuad({isRight ? right : area.x, isTop ? top : area.y, r, r}, disc,
              {isRight ? p + 2 : 0, isTop ? 0 : p + 2, p, p}, color, nullptr, true);
}

// Text ------------------------------------------------------------------------------------------

void Painter::Write(const TextLayout& text, const Font& font, Vec2 upperLeft, Color color,
                    const Material* material, int shown) {
  // Place leaves 0 for what can't be projected, and the division below would be endless.
  if (pixelsPerUnit_ <= 0.01f || !std::isfinite(pixelsPerUnit_)) return;
  std::size_t count = shown < 0 ? text.glyphs.size() : std::min(text.glyphs.size(), std::size_t(shown));
  float unit = 1 / pixelsPerUnit_;
  bool sharp = upright_ || FacesViewer();
  // Draws the glyphs once as one layer. The layer with own set uses the glyphs' colours and adds
  // sprites and lines; shadow and outline use a single tint and take just the alpha from each
  // glyph.
  auto each = [&](int outlineShare, Vec2 offset, Color tint, bool own) {
    for (std::size_t i = 0; i < count; ++i) {
      auto& glyph = text.glyphs[i];
      auto painted = own && glyph.tinted ? Color{glyph.color.r, glyph.color.g, glyph.color.b, glyph.color.a * tint.a}
                                         : tint.WithAlpha(tint.a * glyph.color.a);
      // The layout counts y downwards and the place upwards, so glyph.at.y is subtracted. Offsets
      // are shares of each glyph's own size.
      Vec2 at{upperLeft.x + glyph.at.x + offset.x * glyph.size, upperLeft.y - glyph.at.y + offset.y * glyph.size};
      if (glyph.sprite) {
        Rect area{at.x, at.y - glyph.size * 0.15f, glyph.advance, glyph.size};
        auto& sprite = *glyph.sprite;
        if (!own) continue;
        if (sprite.picture)
          Show(sprite.picture, {float(sprite.x), float(sprite.y), float(sprite.width), float(sprite.height)},
               area, {1, 1, 1, tint.a});
        else Missing(sprite.name, area, tint.a);
        continue;
      }
      if (own && (glyph.underline || glyph.strike))
        Box({at.x, at.y + glyph.size * (glyph.underline ? -0.14f : 0.26f), glyph.advance, glyph.size * 0.06f}, painted);
      // Glyphs are rendered at the size they are seen: 24 units at 1.5 pixels each ask for 36.
      int pixels = std::clamp(int(std::round(glyph.size * pixelsPerUnit_)), 1, 400);
      int outline =
          outlineShare ? std::max(1, int(std::round(material->outlineWidth * glyph.size * pixelsPerUnit_))) : 0;
      auto* image = GlyphFor(font, glyph, pixels, outline);
      if (!image || !image->page) continue;
      if (sharp) {                        // onto whole pixels
        // The pen is rounded before the offset in whole pixels is added, so the glyph's pixels
        // match those of the screen. These corners are in pixels already and go straight to Add.
        Vec2 pen;
        Project(at, pen);
        pen = {std::round(pen.x) + image->offset.x, std::round(pen.y) + image->offset.y};
        Vec2 corners[] = {{pen.x, pen.y},
                          {pen.x + image->part.width, pen.y},
                          {pen.x + image->part.width, pen.y + image->part.height},
                          {pen.x, pen.y + image->part.height}};
        float w = float(image->page->width), h = float(image->page->height);
        auto& part = image->part;
        Vec2 uv[] = {{part.x / w, part.y / h},
                     {(part.x + part.width) / w, part.y / h},
                     {(part.x + part.width) / w, (part.y + part.height) / h},
                     {part.x / w, (part.y + part.height) / h}};
        Add(corners, uv, painted, image->page, nullptr);
      } else {
        // Here the glyph's pixels are turned back into units, so that it leans and shrinks with
        // its place.
        AddQuad({at.x + image->offset.x * unit, at.y - (image->offset.y + image->part.height) * unit,
                 image->part.width * unit, image->part.height * unit},
                image->page, image->part, painted, nullptr, false);
      }
    }
  };
  // Shadow, outline and text go in this order, since later layers cover earlier ones.
  if (material && material->shadow.a > 0)
    each(0, material->shadowOffset, material->shadow.WithAlpha(material->shadow.a * color.a), false);
  if (material && material->outline.a > 0 && material->outlineWidth > 0)
    each(1, {}, material->outline.WithAlpha(material->outline.a * color.a), false);
  // Set for the last layer alone, so that shadow and outline keep their colour; cleared again for
  // what is drawn next.
  if (material) lower_ = material->lower;
  each(0, {}, color, true);
  lower_ = {};
}

void Painter::Missing(const std::string& name, Rect area, float alpha) {
  if (!namesMissing) return;
  std::uint32_t hash = 2166136261;
  for (char c : name) hash = (hash ^ std::uint8_t(c)) * 16777619;
  // The same name gives the same hue, from 0 up to 6. Hue 0 yields 0.56 for red and 0.34 for green
  // and blue, a dull red.
  float hue = float(hash % 360) / 60;     // a calm colour of its own
  auto part = [hue](float shift) {
    return 0.34f + 0.22f * Clamp01(std::abs(std::fmod(hue + shift, 6.f) - 3) - 1);
  };
  RoundBox(area, std::min(6.f, std::min(area.width, area.height) / 5), 0,
           {part(0), part(4), part(2), alpha * 0.9f});
  if (std::min(area.width, area.height) * pixelsPerUnit_ < 16) return;

  struct Kept { Ref<TextLayout> text; Vec2 size; };
  static auto& labels = *new std::unordered_map<std::string, Kept>;
  if (labels.size() > 2000) labels.clear();
  auto& kept = labels[name];
  // Finding a size that fits takes several layouts, so the result is kept until the area's size
  // changes.
  if (!kept.text || kept.size != area.Size()) {
    // Shows just what follows the last slash or colon: "icons/red_star" becomes "red star".
    auto slash = name.find_last_of("/:");
    std::string shown = slash == name.npos ? name : name.substr(slash + 1);
    std::string spaced;                   // so that it breaks into lines
    for (char c : shown) spaced += c == '_' || c == '^' ? ' ' : c;
    kept.size = area.Size();
    // Tries smaller sizes until the text fits: from 16 in steps of 1.5 down to 7, or from 12 in an
    // area 30 high.
    for (float size = std::min(16.f, area.height / 2.5f); size >= 7; size -= 1.5f) {
      kept.text = LayOut(spaced, {.size = size, .rich = false}, area.width - 6, area.height - 2);
      if (kept.text->size.x <= area.width - 4 && kept.text->size.y <= area.height) break;
    }
    // Also reached when the area is too low for the loop to run at all; the text is then cut at
    // size 7.
    if (!kept.text || kept.text->size.y > area.height)
      kept.text = LayOut(spaced, {.size = 7, .rich = false, .overflow = 2}, area.width - 4, area.height);
  }
  Write(*kept.text, *Font::Default(), {area.x + 3, area.y + (area.height + kept.text->size.y) / 2},
        {1, 1, 1, 0.85f * alpha});
}

}  // namespace engine
