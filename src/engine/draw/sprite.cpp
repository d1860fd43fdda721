/*
 * Decodes image files into RGBA pixels and finds sprites and materials by name. A sprite name goes
 * to the source first; if that gives nothing, a box is made and kept, so the same name yields the
 * same box until SpritesChanged fills it. Source, boxes and materials lie in one shared record
 * that has no lock, so calls that use it must not overlap. JSON holds only the names.
 */
#include "engine/draw/sprite.hpp"

#include <SDL_image.h>

#include <map>
#include <nlohmann/json.hpp>

#include "engine/draw/textures.hpp"

namespace engine {

// Pictures --------------------------------------------------------------------------------------

namespace {
constexpr int LargestSide = 8192;
}

Picture::Picture(int width, int height, std::vector<std::uint32_t> pixels) : width(width), height(height), pixels_(std::move(pixels)) {
  // Makes the length fit the size: pixels that are lacking become 0, which is transparent, and
  // surplus ones go.
  pixels_.resize(std::size_t(width) * std::size_t(height));
}
Picture::~Picture() { if (texture_) DropTexture(texture_); }

Ref<Picture> Picture::Decode(std::string_view file) {
  SDL_Surface* read = IMG_Load_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1);
  if (!read) return nullptr;
  // A side above the limit gives no surface, so it ends in the same null as a failed conversion.
  SDL_Surface* surface = read->w <= LargestSide && read->h <= LargestSide ? SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
  SDL_FreeSurface(read);
  if (!surface) return nullptr;
  std::vector<std::uint32_t> pixels(std::size_t(surface->w) * std::size_t(surface->h));
  // Copied row by row, because a surface may pad its rows: `pitch` can be more than four bytes per
  // pixel.
  for (int y = 0; y < surface->h; ++y)
    std::memcpy(&pixels[std::size_t(y) * std::size_t(surface->w)], static_cast<char*>(surface->pixels) + y * surface->pitch, std::size_t(surface->w) * 4);
  Ref<Picture> picture(new Picture(surface->w, surface->h, std::move(pixels)));
  SDL_FreeSurface(surface);
  return picture;
}

// Sprites ---------------------------------------------------------------------------------------

namespace {
struct Known {
  std::function<Ref<Sprite>(const std::string&)> source;
  std::map<std::string, Ref<Sprite>> missing;  // boxes that wait for their picture
  std::map<std::string, Ref<Material>> materials;
};
Known& The() {
  // It is never deleted, so references into it stay valid while other static objects are destroyed
  // at exit.
  static auto& known = *new Known;
  return known;
}
template <class T>
bool ReadNamed(const Json& json, Ref<T>& value) {
  std::string name;
  // A JSON null counts as read and leaves `value` as it was; anything else that isn't a string
  // fails.
  if (!ReadValue(json, name)) return json.is_null();
  value = name.empty() ? nullptr : T::Named(name);
  return name.empty() || value;
}
template <class T>
void WriteNamed(Json& json, const Ref<T>& value) { if (value && !value->name.empty()) json = value->name; }
}  // namespace

Ref<Sprite> Sprite::Of(Ref<Picture> picture, std::string name) {
  Ref<Sprite> sprite(new Sprite);
  sprite->name = std::move(name);
  // The size must be read before the next line moves `picture` away; it must not be null.
  sprite->part = {0, 0, float(picture->width), float(picture->height)};
  sprite->picture = std::move(picture);
  return sprite;
}
Ref<Sprite> Sprite::Named(const std::string& name) {
  if (The().source)
    if (auto found = The().source(name)) return found;
  auto& box = The().missing[name];
  if (!box) {
    box = Ref<Sprite>(new Sprite);
    box->name = name;
    box->part = {0, 0, 100, 100};
  }
  return box;
}
void SetSpriteSource(std::function<Ref<Sprite>(const std::string& name)> source) { The().source = std::move(source); SpritesChanged(); }
void SpritesChanged() {
  if (!The().source) return;
  std::erase_if(The().missing, [](auto& one) {
    auto found = The().source(one.first);
    // The box itself is overwritten, so whoever already holds it sees the found sprite. Then it
    // leaves the map.
    if (found) *one.second = *found;
    return bool(found);
  });
}
bool ReadValue(const Json& json, Ref<Sprite>& value) { return ReadNamed(json, value); }
void WriteValue(Json& json, const Ref<Sprite>& value) { WriteNamed(json, value); }

// Materials -------------------------------------------------------------------------------------

Ref<Material> Material::Named(const std::string& name) {
  auto& all = The().materials;
  if (all.empty()) {
    auto add = [&](const char* known) -> Material& {
      Ref<Material> material(new Material);
      material->name = known;
      all[known] = material;
      return *material;
    };
    add("gray").gray = true;
    auto& outline = add("outline");
    outline.outline = {0, 0, 0, 0.8f};
    outline.outlineWidth = 0.06f;
    add("shadow").shadow = {0, 0, 0, 0.6f};
  }
  auto found = all.find(name);
  return found == all.end() ? nullptr : found->second;
}
Ref<Material> Material::Gray() { return Named("gray"); }
void Material::Add(Ref<Material> material) {
  // Puts in the built-in materials first. They are only added to an empty map, so without this an
  // early Add would keep them out.
  Named("");
  The().materials[material->name] = material;
}
bool ReadValue(const Json& json, Ref<Material>& value) { return ReadNamed(json, value); }
void WriteValue(Json& json, const Ref<Material>& value) { WriteNamed(json, value); }

}  // namespace engine
