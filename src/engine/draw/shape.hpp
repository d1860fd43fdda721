#pragma once
// A convex shape of one colour or picture, as it lies on the pixels of the screen.
#include <array>
#include <span>
#include <utility>

#include "engine/draw/painter.hpp"
#include "engine/draw/texels.hpp"

namespace engine {

struct PixelArea {  // right and bottom lie behind the last ones
  int left, top, right, bottom;
  bool Empty() const { return left >= right || top >= bottom; }
};

class Shape {
 public:
  Shape(std::span<const Painter::Vertex> corners, const Texels* texels, bool additive, const PixelArea& clip);

  const PixelArea& Area() const { return area_; }  // it touches nothing else
  std::uint64_t Look() const { return look_; }     // another number for whatever else it shows
  bool Fills(const PixelArea& part) const;
  Texels::Seen SeenIn(const PixelArea& part) const;  // of what it fills
  // `fresh`: what lies below doesn't count
  void Draw(std::uint32_t* pixels, int width, const PixelArea& within, bool fresh) const;

 private:
  struct Plane {  // what grows evenly over the screen
    float x, y, start;
    float At(Vec2 p) const { return x * p.x + y * p.y + start; }
  };
  void Lay(const Texels& texels);
  Vec2 TexelAt(int x, int y) const;
  std::uint32_t ColorAt(int y) const;
  std::pair<int, int> Row(int y) const;  // from its first pixel to behind its last one
  bool Cross(float y, float& low, float& high) const;  // false: it is not so high or low
  void DrawSoft(std::uint32_t* row, int y, int from, int to) const;

  std::span<const Painter::Vertex> corners_;
  PixelArea area_;
  bool upright_;  // a rectangle that fills its area
  bool soft_;     // its edge pixels mix with what lies below
  float top_, height_;
  std::uint32_t topColor_, bottomColor_;  // in between they mix
  std::uint64_t look_;

  const Texels* texels_;
  Vec2 texel_, right_, down_;      // its first corner in the picture, and from there to its neighbours
  Plane toRight_, toDown_, away_;  // how far a pixel lies on these ways; what is farther away is smaller
};

}  // namespace engine
