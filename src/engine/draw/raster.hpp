#pragma once
// Draws what a painter collected into memory: for machines without a graphics card, and for pictures of the screen.
//
// The screen is drawn in tiles. A tile forgets what something opaque covers, and keeps its pixels as long as the same
// shapes are seen there.
#include <array>

#include "engine/draw/prepared.hpp"
#include "engine/draw/shape.hpp"

namespace engine {

class Raster {
 public:
  Raster(int width, int height);
  void Draw(const Painter& painter);

  const int width, height;
  const std::uint32_t* Pixels() const { return pixels_.data(); }      // row by row; blue in the lowest byte
  const std::vector<PixelArea>& Changed() const { return changed_; }  // by the last call
  PictureMaker pictures;

 private:
  struct Tile {
    PixelArea area;
    std::vector<const Shape*> shapes;  // from back to front; the first one fills it
    std::uint64_t shown = 0;           // stands for what its pixels show
  };
  void Collect(const Painter& painter);
  void Add(std::span<const Painter::Vertex> corners, const Texels* texels, bool additive, const PixelArea& clip);
  void Spread(const Shape& shape);

  std::vector<std::uint32_t> pixels_;
  std::array<Painter::Vertex, 4> background_;
  std::vector<Shape> shapes_;
  std::vector<Tile> tiles_;
  std::vector<PixelArea> changed_;
};

}  // namespace engine
