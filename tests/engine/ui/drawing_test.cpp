/*
 * Paints small scenes and checks single pixels, or compares whole pictures made in two ways. The
 * tests share the active scene, so those that use it begin with NewCanvas, which clears it. Paint
 * collects the scene in a Painter, and a Raster or a Card then turns that into pixels.
 */
#include <gtest/gtest.h>

#include <SDL.h>

#include <cmath>

#include "engine/draw/card.hpp"
#include "engine/draw/raster.hpp"
#include "engine/draw/window.hpp"
#include "engine/engine.hpp"
#include "engine/world/camera.hpp"
#include "engine/world/figure.hpp"

using namespace engine;

namespace {

struct Pixel {
  int r, g, b;
  bool operator==(const Pixel&) const = default;
  friend std::ostream& operator<<(std::ostream& out, Pixel p) { return out << p.r << ' ' << p.g << ' ' << p.b; }
};
Pixel At(const Picture& picture, int x, int y) {  // from the lower left corner
  // Rows are stored from the top: with a height of 720, y = 0 is row 719.
  auto* p = &picture.Pixels()[std::size_t((picture.height - 1 - y) * picture.width + x) * 4];
  return {p[0], p[1], p[2]};
}
Node& NewCanvas() {
  // Takes cameras and figures away too, or things from an earlier test would be in the shot.
  for (auto* old : Scene::Active().Roots()) old->DestroyNow();
  auto& canvas = Scene::Active().AddRoot("Canvas");
  canvas.Add<Canvas>();
  return canvas;
}
Image& Box(Node& parent, Vec2 at, Vec2 size, Color color) {
  auto& image = parent.AddChild("box").Add<Image>();
  image.color = color;
  image.rect().Place({0, 0}, at, size);
  return image;
}
constexpr Pixel Red{255, 0, 0}, Green{0, 255, 0}, Blue{0, 0, 255};

}  // namespace

TEST(Drawing, PutsPixelsWhereTheyBelong) {
  auto& canvas = NewCanvas();
  Box(canvas, {0, 0}, {1280, 720}, {0, 0, 1, 1});
  auto& masked = Box(canvas, {100, 100}, {100, 100}, {0, 1, 0, 1});
  masked.node().Add<RectMask>();
  // Spans 150 to 250 each way, of which the mask lets through 150 to 200.
  Box(masked.node(), {50, 50}, {100, 100}, {1, 0, 0, 1});
  auto& faded = Box(canvas, {400, 100}, {50, 50}, {1, 0, 0, 1});
  faded.node().Add<CanvasGroup>().alpha = 0.5f;
  // A picture with a red left and a green right half.
  Ref<Picture> picture(new Picture(8, 1));
  for (std::size_t x = 0; x < 8; ++x) picture->Pixels()[x * 4 + (x < 4 ? 0 : 1)] = picture->Pixels()[x * 4 + 3] = 255;
  auto& filled = Box(canvas, {600, 100}, {100, 100}, {1, 1, 1, 1});
  filled.sprite = SpriteOf(picture);
  filled.kind = ImageKind::Filled;
  // Covers columns 600 to 675, so 670 is filled and 680 is not. The red half ends at 650.
  filled.fillAmount = 0.75f;
  auto& raw = canvas.AddChild("raw").Add<RawImage>();
  raw.rect().Place({0, 0}, {800, 100}, {100, 100});
  raw.picture = picture;
  raw.uvRect = {0.5f, 0, 1, 1};                                    // scrolled by half: it repeats

  auto shot = Screenshot();
  EXPECT_EQ(At(*shot, 10, 10), Blue);
  EXPECT_EQ(At(*shot, 101, 101), Green);
  EXPECT_EQ(At(*shot, 199, 199), Red);
  EXPECT_EQ(At(*shot, 201, 199), Blue);                            // outside of the mask
  EXPECT_NEAR(At(*shot, 420, 120).r, 128, 2);
  EXPECT_EQ(At(*shot, 610, 150), Red);
  EXPECT_EQ(At(*shot, 670, 150), Green);
  EXPECT_EQ(At(*shot, 680, 150), Blue);                            // not filled
  EXPECT_EQ(At(*shot, 810, 150), Green);
  EXPECT_EQ(At(*shot, 890, 150), Red);
  filled.material = Material::Gray();
  shot = Screenshot();
  // Red counts for 0.299 of the brightness, and 0.299 * 255 is about 76.
  EXPECT_EQ(At(*shot, 610, 150), (Pixel{76, 76, 76}));
}

TEST(Drawing, ARoundedBoxKeepsItsSidesWhereItIsCut) {
  auto& canvas = NewCanvas();
  Box(canvas, {0, 0}, {1280, 720}, {0, 0, 1, 1});
  auto& masked = Box(canvas, {100, 100}, {200, 100}, {0, 1, 0, 1});
  masked.node().Add<RectMask>();
  // Spans 20 to 120 in height, while the mask begins at 100.
  Box(masked.node(), {20, -80}, {100, 100}, {1, 0, 0, 1}).corner = 12;  // 20 of its height are seen
  auto shot = Screenshot();
  // If the corner of 12 were applied to the visible part, its centre would be (132, 112), and this
  // pixel, nearly 13 away from it, would fall outside the curve.
  EXPECT_EQ(At(*shot, 122, 103), Red);
  EXPECT_EQ(At(*shot, 170, 103), Red);
  EXPECT_EQ(At(*shot, 217, 103), Red);
  EXPECT_EQ(At(*shot, 120, 119), Green);  // round
}

TEST(Drawing, WritesTextInside) {
  auto& canvas = NewCanvas();
  auto& label = canvas.AddChild("label").Add<Label>();
  label.rect().Place({0, 0}, {100, 100}, {300, 60});
  label.text = "H한<#00ff00>H</color>";
  // Counts the H and the Korean letter; the markup takes up no characters, or the second H would
  // not be needed for more ink below.
  label.visibleCharacters = 2;
  // Counts bright pixels between two columns and checks that each lies near the middle of the
  // label, which spans 100 to 160 in height: 130, give or take 15.
  auto inked = [&](int from, int to) {
    auto shot = Screenshot();
    int count = 0;
    for (int x = from; x < to; ++x)
      for (int y = 0; y < 720; ++y)
        if (auto p = At(*shot, x, y); p.g > 200) { ++count; EXPECT_TRUE(y >= 115 && y < 145) << y; }
    return count;
  };
  int first = inked(0, 1280);
  EXPECT_GT(first, 50);
  label.visibleCharacters = -1;
  EXPECT_GT(inked(0, 1280), first);
  // The label's middle is column 250, so forty columns on either side must hold the whole text.
  EXPECT_EQ(inked(0, 210) + inked(290, 1280), 0);                  // in the middle of its rectangle
}

TEST(Drawing, ShowsTheWorldFromBackToFront) {
  NewCanvas();
  Scene::Active().AddRoot("camera").Add<Camera>();
  auto put = [](float x, float z, Color color) -> Figure& {
    auto& figure = Scene::Active().AddRoot("figure").Add<Figure>();
    figure.node().position = {x, -1, z};
    figure.tint = color;
    return figure;
  };
  put(0, 4, {1, 0, 0, 1});                                         // nearer, though it was there first
  auto& far = put(0, 5, {0, 1, 0, 1});
  auto& text = Scene::Active().AddRoot("text").Add<Image>();
  text.color = {0, 0, 1, 1};
  text.node().position = {1, 0, 4};
  auto red = [] { auto p = At(*Screenshot(), 640, 360); return p.r > p.g; };
  EXPECT_TRUE(red());
  // The layer counts before the distance: the far figure now covers the near one.
  far.layer = "unitui";
  EXPECT_FALSE(red());
  auto at = Camera::Main()->ToScreen({1.4f, 0.4f, 4});             // a hundred units of a widget are one
  EXPECT_EQ(At(*Screenshot(), int(at.x), int(at.y)), Blue);
}

TEST(Drawing, NothingShinesThroughTheGround) {
  NewCanvas();
  auto& camera = Scene::Active().AddRoot("camera").Add<Camera>().node();
  camera.position = {0.3f, 4, -10};
  camera.rotation = Quat::Euler({20, 0, 0});
  auto& ground = Scene::Active().AddRoot("ground").Add<Image>();
  ground.node().Add<Sorting>().layer = "map";
  ground.node().position = {0, 0, 20};
  ground.node().rotation = Quat::Euler({90, 0, 0});
  ground.rect().SetSizeDelta({6000, 5800});
  Ref<Picture> grass(new Picture(64, 64));
  // i % 4 is the channel, so 1 and 3, green and opacity, get 255.
  for (std::size_t i = 0; i < grass->Pixels().size(); ++i) grass->Pixels()[i] = i % 4 % 2 ? 255 : 0;
  ground.sprite = SpriteOf(grass);
  auto shot = Screenshot();
  int gaps = 0;
  for (int x = 100; x < 1180; ++x)
    for (int y = 100; y < 300; ++y) gaps += At(*shot, x, y) != Green;
  EXPECT_EQ(gaps, 0);
}

// Boxes, pictures and texts in all their kinds, some of them over others.
static void Crowd(Node& canvas) {
  Ref<Picture> picture(new Picture(32, 32));
  // Opacity climbs from 0 to 255 between the first pixel and the last. The colours start at 60,
  // and from i = 3136 on they pass 255 and begin again at 0.
  for (std::size_t i = 0; i < picture->Pixels().size(); ++i)
    picture->Pixels()[i] = std::uint8_t(i % 4 == 3 ? i / 16 : 60 + i / 64 * 4);
  for (int i = 0; i < 120; ++i) {
    // Fixed steps and remainders scatter the boxes in the same way each time: box 1 sits at (97,
    // 61) and is 27 by 13.
    Vec2 at{float(i * 97 % 1200), float(i * 61 % 640)}, size{float(20 + i * 7 % 300), float(10 + i * 3 % 200)};
    auto& box = Box(canvas, at, size, {float(i % 3) / 2, float(i % 5) / 4, float(i % 7) / 6, i % 4 ? 1.f : 0.5f});
    if (i % 3 == 0) box.sprite = SpriteOf(picture);
    if (i % 6 == 0) box.material = Material::Gray();
    if (i % 5 == 0) box.corner = 9, box.lower = {0.5f, 0.5f, 0.5f, 1};
    if (i % 9 == 0) box.node().Add<RectMask>();
    auto& label = box.node().AddChild("label").Add<Label>();
    label.rect().Stretch();
    label.text = std::to_string(i * 7919);
  }
}

TEST(Drawing, AGraphicsCardShowsTheSame) {
  Crowd(NewCanvas());
  auto* surface = SDL_CreateRGBSurfaceWithFormat(0, 1280, 720, 32, SDL_PIXELFORMAT_RGBA32);
  Painter painter;
  Paint(painter);
  // A renderer in software draws into the surface, so the test needs no graphics card.
  Card(SDL_CreateSoftwareRenderer(surface)).Show(painter, {1280, 720});
  auto shot = Screenshot();
  int other = 0;                                                   // but for edges, where each rounds in its way
  // x runs over bytes, and the opacity of each pixel is left out. Rows of the surface are found by
  // its pitch, which may be more than 1280 * 4.
  for (int y = 0; y < 720; ++y)
    for (int x = 0; x < 1280 * 4; ++x)
      other += x % 4 < 3 && std::abs(static_cast<std::uint8_t*>(surface->pixels)[y * surface->pitch + x] -
                                     shot->Pixels()[std::size_t(y * 1280 * 4 + x)]) > 12;
  // At most 18431 of some 2.76 million values may differ, less than one in a hundred.
  EXPECT_LT(other, 1280 * 720 / 50);
  SDL_FreeSurface(surface);
}

TEST(Drawing, AShapeWithACornerThatIsNoNumberHarmsNothing) {
  // Comparisons with NaN are false and turning it into an integer is undefined, so bounds taken
  // from such a corner cannot be relied on.
  float none = std::nanf("");
  Raster raster(1280, 720);
  for (int corner = 0; corner < 3; ++corner) {
    Painter painter;
    painter.Begin({});
    Vec2 points[] = {{100, 100}, {200, 300}, {300, 150}};
    points[corner] = {none, corner == 1 ? none : 200};
    painter.Shape(points, {1, 0, 0, 1});
    raster.Draw(painter);
  }
  EXPECT_EQ(raster.Pixels()[0] >> 24, 255u);
}

TEST(Drawing, WhatChangesIsDrawnAnewAndNothingElse) {
  auto& canvas = NewCanvas();
  Crowd(canvas);
  Raster kept(1280, 720);
  // True if the raster that keeps its picture between draws matches one drawn from nothing.
  auto draw = [&] {
    Painter painter;
    Paint(painter);
    kept.Draw(painter);
    Raster fresh(1280, 720);
    fresh.Draw(painter);
    return std::equal(kept.Pixels(), kept.Pixels() + 1280 * 720, fresh.Pixels());
  };
  EXPECT_TRUE(draw());
  EXPECT_TRUE(draw());
  // The second draw had the same content as the first, hence nothing may count as changed.
  EXPECT_TRUE(kept.Changed().empty());
  for (std::size_t i = 0; i < canvas.ChildCount(); i += 7) {
    auto& box = *canvas.ChildAt(i).Get<Image>();
    if (i % 2) box.color = {0, 1, 0, 1};
    else box.rect().SetAnchoredPosition({float(i * 9), float(i * 5)});
    EXPECT_TRUE(draw()) << i;
  }
  canvas.ChildAt(0).SetActive(false);
  EXPECT_TRUE(draw());
  // Box 0 is only 20 by 10 and masks its own label, so hiding it touches a small corner of the
  // screen.
  EXPECT_LT(kept.Changed().size(), 40u);
}
