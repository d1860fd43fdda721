#pragma once
// Pictures, and the sprites that are parts of them.
//
// A template names a sprite by its bundle: "ui/scene/common:common_bx_1". Its atlas need not be there
// yet: the sprite is an object at once, and gets its picture when somebody answers AtlasWanted.
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/event.hpp"
#include "engine/fields.hpp"

namespace engine {

struct AssetFile;

// RGBA, a byte each, top row first.
class Picture : public Shared {
 public:
  Picture(int width, int height) : width(width), height(height), pixels_(std::size_t(width) * height * 4) {}
  static Ref<Picture> Decode(std::string file);  // PNG or JPEG; none when it is no picture

  const int width, height;
  std::vector<std::uint8_t>& Pixels() const;  // unpacked when asked for
  bool Opaque(int top, int bottom) const;     // nothing shines through these rows, as far as is known yet
  bool Unpacked() const;                      // else it is being unpacked beside the frames from now on
  void Repack() const;                        // frees the pixels that can be unpacked again
  int version = 0;                            // counted up by who paints on it, such as a movie
  mutable std::shared_ptr<void> texture;      // what the drawing side keeps for it

 private:
  std::vector<std::uint8_t> Unpack() const;
  Picture(std::string packed, int width, int height) : width(width), height(height), packed_(std::move(packed)) {}
  mutable std::string packed_;
  mutable std::vector<std::uint8_t> pixels_;
  mutable std::vector<bool> opaque_;          // its rows, as they were when they were unpacked
  mutable std::future<std::vector<std::uint8_t>> coming_;
};
std::string EncodePng(const Picture& picture);

struct Sprite : Shared {
  std::string name;
  std::string bundle;                              // where it comes from
  Ref<Picture> picture;                            // absent until its atlas is there
  int x = 0, y = 0, width = 0, height = 0;         // its part of the picture, from the upper left
  float left = 0, bottom = 0, right = 0, top = 0;  // the borders that keep their size when it is stretched
  Vec2 pivot{0.5f, 0.5f};
};
Ref<Sprite> SpriteOf(Ref<Picture> picture, std::string name = {});  // all of it

// The sprites of one bundle: "ui^scene^common^sa.spriteatlas" in the bundle "ui/scene/common".
class SpriteAtlas : public Shared {
 public:
  static Ref<SpriteAtlas> Read(const AssetFile& file);
  ~SpriteAtlas() override;
  Ref<Sprite> Find(std::string_view name) const;   // none when it has no such sprite
  const std::string& Tag() const { return tag_; }  // "ui^scene^common^sa"
  static std::string TagOf(std::string_view bundle);

 private:
  std::string tag_;
  std::map<std::string, Ref<Sprite>, std::less<>> sprites_;
};

// Asked with an atlas' tag when a sprite needs it; the answer may come later, and may be none.
using AtlasAnswer = std::function<void(Ref<SpriteAtlas>)>;
Event<const std::string&, AtlasAnswer>& AtlasWanted();

Ref<Sprite> LateSprite(const std::string& bundle, const std::string& name);

bool ReadValue(const Json& json, Ref<Sprite>& sprite);
void WriteValue(Json& json, const Ref<Sprite>& sprite);

}  // namespace engine
