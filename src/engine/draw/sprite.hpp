#pragma once
// Pictures and the sprites cut from them.
//
// A template names a sprite as "bundle/asset"; who has the assets answers through SetSpriteSource. A
// named sprite without a picture is drawn as a coloured box with its name.
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/fields.hpp"
#include "engine/math.hpp"
#include "engine/shared.hpp"

namespace engine {

class Picture : public Shared {
 public:
  Picture(int width, int height, std::vector<std::uint32_t> pixels);  // row by row from the top, red in the lowest byte
  ~Picture() override;
  static Ref<Picture> Decode(std::string_view file);                  // PNG or JPEG; none when it is damaged or too large

  const int width, height;
  const std::vector<std::uint32_t>& Pixels() const { return pixels_; }

 private:
  friend class Renderer;
  std::vector<std::uint32_t> pixels_;
  mutable void* texture_ = nullptr;
};

class Sprite : public Shared {
 public:
  std::string name;                       // "bundle/asset"
  Ref<Picture> picture;                   // none: missing
  Rect part;                              // of the picture in pixels; x and y from its upper left corner
  float left = 0, right = 0, top = 0, bottom = 0;  // borders that keep their size when it is stretched
  Vec2 pivot{0.5f, 0.5f};
  float pixelsPerUnit = 100;
  Vec2 Size() const { return part.Size(); }

  static Ref<Sprite> Of(Ref<Picture> picture, std::string name = {});  // the whole picture
  static Ref<Sprite> Named(const std::string& name);                   // what the source gives, or a box with the name
};

void SetSpriteSource(std::function<Ref<Sprite>(const std::string& name)> source);
void SpritesChanged();                    // the source has more now: missing ones are asked for again

bool ReadValue(const Json& json, Ref<Sprite>& value);
void WriteValue(Json& json, const Ref<Sprite>& value);

// How something is drawn beside its picture and colour.
struct Material : Shared {
  std::string name;
  bool gray = false;
  bool additive = false;
  Color outline{0, 0, 0, 0};              // of texts
  float outlineWidth = 0;                 // in shares of the font size
  Color shadow{0, 0, 0, 0};
  Vec2 shadowOffset{0.04f, -0.04f};       // in shares of the font size

  static Ref<Material> Gray();
  static Ref<Material> Named(const std::string& name);  // "gray", "outline", "shadow" and what Add gave; none for others
  static void Add(Ref<Material> material);
};
bool ReadValue(const Json& json, Ref<Material>& value);
void WriteValue(Json& json, const Ref<Material>& value);

}  // namespace engine
