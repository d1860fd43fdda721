#pragma once
// Collects what is drawn in a frame as triangles. Nothing here needs a window: the renderer turns the
// collection into a picture, on the screen or in memory.
//
// Shapes are given in an object's own units with y upwards; Place says where those units lie.
#include <cstdint>
#include <span>
#include <vector>

#include "engine/draw/font.hpp"
#include "engine/ui/scan.hpp"

namespace engine {

class Painter {
 public:
  void Begin(Color background);
  void Place(const Placing& place, float alpha = 1, int clip = -1, const Camera* camera = nullptr);
  void PlaceAgain(const Placing& place) { Place(place, alpha_, clip_, camera_); }
  std::vector<Rect> clips;                // in pixels

  void Box(Rect area, Color color);
  // frame: only a border of that width; 0: filled
  // lower: tints it more and more downwards; shadow: falls around it
  void RoundBox(Rect area, float radius, float frame, Color color, Color lower = {}, Color shadow = {0, 0, 0, 0});
  void Shape(std::span<const Vec2> points, Color color);             // convex
  void Line(Vec2 from, Vec2 to, float width, Color color);
  // part: of the picture in pixels, from its upper left corner
  void Show(const Ref<Picture>& picture, Rect part, Rect area, Color color, const Material* material = nullptr);
  void ShowPart(const Ref<Picture>& picture, Rect part, Rect area, std::span<const Vec2> points, Color color,
                const Material* material);
  void Write(const TextLayout& text, const Font& font, Vec2 upperLeft, Color color,
             const Material* material = nullptr, int shown = -1);
  // Smears what was drawn so far outwards from a point, in pixels from the screen's middle.
  void Blur(Vec2 middle, float reach, int copies);
  static inline bool namesMissing = false;  // for who builds screens; players see nothing in its place
  void Missing(const std::string& name, Rect area, float alpha);     // stands for a picture that is not there

  float PixelsPerUnit() const { return pixelsPerUnit_; }

  // What came together
  // pixels from the upper left; red in the lowest byte; shares of the picture
  struct Vertex { float x, y; std::uint32_t color; float u, v; };
  // Its indices count from its first vertex: renderers look at all vertices that they are given.
  struct Batch { Ref<Picture> picture; bool gray, additive; int clip; int firstVertex, vertices, firstIndex, indices; };
  const std::vector<Vertex>& Vertices() const { return vertices_; }
  const std::vector<int>& Indices() const { return indices_; }
  const std::vector<Batch>& Batches() const { return batches_; }
  Color Background() const { return background_; }

 private:
  struct View {                           // a camera as it stands now
    Vec3 at;
    Quat turn;
    float scale = 0;
    bool flat = false;
  };
  bool Project(Vec2 point, Vec2& pixel) const;
  bool FacesViewer() const;
  bool CoversScreen(std::span<const Vec2> quad) const;
  std::uint32_t Packed(Color color) const;
  void Add(std::span<const Vec2> pixels, std::span<const Vec2> uv, Color color, const Ref<Picture>& picture,
           const Material* material);
  void AddQuad(Rect area, const Ref<Picture>& picture, Rect part, Color color, const Material* material, bool snap);

  bool SplitQuad(Rect area, const Ref<Picture>& picture, Rect part, Color color, const Material* material,
                 std::span<const Vec2> pixels);

  Placing place_;
  View view_;
  const Camera* camera_ = nullptr;
  float alpha_ = 1, pixelsPerUnit_ = 1;
  int clip_ = -1;
  int splits_ = 0;                        // how often what is being drawn was cut in two
  bool upright_ = true;
  Color lower_;                           // tints the third and fourth corner of a shape,
  float fadeTop_ = 0, fadeHeight_ = 0;    // or all between these pixels, more and more
  Vec2 screen_;
  Color background_;
  std::vector<Vertex> vertices_;
  std::vector<int> indices_;
  std::vector<Batch> batches_;
};

// Everything that is seen now: the world, then the canvases.
void Paint(Painter& painter);

}  // namespace engine
