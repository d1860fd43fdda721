#pragma once
// Draws what a painter collected into memory: for machines without a graphics card, and for pictures of the screen.
//
// The screen is drawn in tiles. A tile forgets what something opaque covers, and keeps its pixels as long as the same
// shapes are seen there.
#include <array>

#include "engine/draw/painter.hpp"
#include "engine/draw/prepared.hpp"

namespace engine {

class Texels;

class Raster {
 public:
  Raster(int width, int height);
  ~Raster();
  void Draw(const Painter& painter);

  const int width, height;
  const std::uint32_t* Pixels() const { return pixels_.data(); }  // row by row; blue in the lowest byte
  struct Area {
    int left, top, right, bottom;
  };
  const std::vector<Area>& Changed() const { return changed_; }  // by the last call
  PictureMaker pictures;

 private:
  struct Shape;
  struct Tile {
    Area area;
    std::vector<const Shape*> shapes;  // from back to front
    std::uint64_t shown = 0;           // tells what its pixels show
  };
  void Collect(const Painter& painter);
  void Add(std::span<const Painter::Vertex> corners, const Texels* texels, bool additive, const Area& clip);
  void Spread(const Shape& shape);
  void Fill(const Shape& shape, const Area& within);

  std::vector<std::uint32_t> pixels_;
  std::array<Painter::Vertex, 4> background_;
  std::vector<Shape> shapes_;
  std::vector<Tile> tiles_;
  std::vector<Area> changed_;
};

}  // namespace engine
