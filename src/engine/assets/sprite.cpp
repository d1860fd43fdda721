/*
 * Decodes pictures, keeps them packed or unpacked, and cuts named sprites out of them by atlas. A
 * PNG is kept as its file and unpacked when needed, in the background through Unpacked or at once
 * through Pixels; a JPEG is unpacked straight away. Each atlas registers under its tag when read,
 * and LateSprite looks there first. A sprite whose atlas is still to come is handed out blank and
 * waits under the tag until Bind fills it in.
 */
#include "engine/assets/sprite.hpp"

#include <SDL_image.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/assets/bundle.hpp"

namespace engine {

// Pictures --------------------------------------------------------------------------------------

namespace {
// Keeps sizes within int: 8192 x 8192 pixels of 4 bytes are 256 MiB, and the buffer of EncodePng
// stays below 2 GiB as well.
constexpr int MaxSide = 8192;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
// Gives bytes in the order R, G, B, A on any machine. The 1 lets the loader close the stream,
// which only refers to the bytes of file.
Surface SurfaceOf(const std::string& file) {
  Surface read(IMG_Load_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1), SDL_FreeSurface);
  if (read && read->format->format == SDL_PIXELFORMAT_RGBA32) return read;
  return Surface(read ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr, SDL_FreeSurface);
}
void CopyRows(const SDL_Surface& from, std::vector<std::uint8_t>& to, int width, int height) {
  // Rows of a surface may be padded, hence the pitch; the target has none. Whatever the surface
  // does not cover keeps its old bytes.
  for (int y = 0; y < std::min(height, from.h); ++y)
    std::copy_n(static_cast<const std::uint8_t*>(from.pixels) + std::ptrdiff_t(y) * from.pitch,
                std::min(width, from.w) * 4, to.data() + std::size_t(y) * width * 4);
}
// The bytes 01 02 give 258. The caller makes sure that they exist. Four bytes from 0x80000000 up
// turn negative, which IsRightSize refuses.
int BigEndian(const std::string& file, std::size_t at, std::size_t bytes = 4) {
  unsigned value = 0;
  for (std::size_t i = 0; i < bytes; ++i) value = value << 8 | std::uint8_t(file[at + i]);
  return int(value);
}
bool IsRightSize(int width, int height) { return width > 0 && height > 0 && width <= MaxSide && height <= MaxSide; }

// Whether it is a JPEG of such a size, before anything makes room for it: that stands in the frame header.
bool IsSmallJpeg(const std::string& file) {
  if (!file.starts_with("\xff\xd8")) return false;
  // Nine bytes reach from the marker to the end of the width: marker 2, length 2, precision 1,
  // height 2, width 2.
  for (std::size_t at = 2; at + 9 <= file.size() && file[at] == '\xff';) {
    int kind = std::uint8_t(file[at + 1]);
    // C0 to CF are frame headers, except for these three, which mark other segments.
    if (kind >= 0xc0 && kind <= 0xcf && kind != 0xc4 && kind != 0xc8 && kind != 0xcc)
      return IsRightSize(BigEndian(file, at + 7, 2), BigEndian(file, at + 5, 2));
    // The length counts its own two bytes but not the marker: a length of 16 moves on by 18.
    at += 2 + std::size_t(BigEndian(file, at + 2, 2));
  }
  return false;
}
}  // namespace

Ref<Picture> Picture::Decode(std::string file) {
  // Only the header is read here, so damage further on shows up in Unpack, as a warning and
  // transparent pixels.
  if (file.size() > 24 && file.starts_with("\x89PNG")) {  // its size stands at the front
    int width = BigEndian(file, 16), height = BigEndian(file, 20);
    return Ref<Picture>(IsRightSize(width, height) ? new Picture(std::move(file), width, height) : nullptr);
  }
  auto surface = IsSmallJpeg(file) ? SurfaceOf(file) : Surface(nullptr, SDL_FreeSurface);
  if (!surface) return {};
  Ref<Picture> picture(new Picture(surface->w, surface->h));
  CopyRows(*surface, picture->pixels_, surface->w, surface->h);
  return picture;
}
std::vector<std::uint8_t> Picture::Unpack() const {
  std::vector<std::uint8_t> pixels(std::size_t(width) * height * 4);
  if (auto surface = SurfaceOf(packed_)) CopyRows(*surface, pixels, width, height);
  else LogWarning("a picture of {} x {} is damaged", width, height);
  opaque_.resize(std::size_t(height));
  // x stops at the first pixel whose alpha is not 255, and a row is opaque if x got to the end.
  // Alphas 255, 255, 0, 255 stop it at 2 of 4.
  for (std::size_t y = 0, x; y < opaque_.size(); opaque_[y++] = x == std::size_t(width))
    for (x = 0; x < std::size_t(width) && pixels[(y * std::size_t(width) + x) * 4 + 3] == 255;) ++x;
  return pixels;
}
bool Picture::Opaque(int top, int bottom) const {
  // Until Pixels collects the result, another thread may be writing opaque_, so it is not looked
  // at. False can thus also mean "not known yet".
  if (coming_.valid() || opaque_.empty()) return false;
  // The row bottom is not included; 0 <= top <= bottom <= height must hold.
  return std::find(opaque_.begin() + top, opaque_.begin() + bottom, false) == opaque_.begin() + bottom;
}
std::vector<std::uint8_t>& Picture::Pixels() const {
  // Waits if the background work is not done. Taking the result also clears coming_, so that a
  // later Unpacked can start anew after Repack.
  if (pixels_.empty()) pixels_ = coming_.valid() ? coming_.get() : Unpack();
  return pixels_;
}
bool Picture::Unpacked() const {
  if (!pixels_.empty()) return true;
  if (!coming_.valid()) coming_ = std::async(std::launch::async, [this] { return Unpack(); });
  // Once ready, pixels_ is still empty, but Pixels fetches the result without waiting.
  return coming_.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}
void Picture::Repack() const {
  // Without the packed file the pixels could not be made again, so they stay. The opaque_ rows
  // remain valid either way.
  if (!packed_.empty()) pixels_ = std::vector<std::uint8_t>();  // {} would keep the room
}
std::string EncodePng(const Picture& picture) {
  Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(picture.Pixels().data(), picture.width, picture.height,
                                                     32, picture.width * 4, SDL_PIXELFORMAT_RGBA32),
                  SDL_FreeSurface);
  // The memory stream cannot grow, so there is room for more than the 4 raw bytes per pixel.
  std::string file(std::size_t(picture.width) * picture.height * 5 + 65536, '\0');
  auto* memory = SDL_RWFromMem(file.data(), int(file.size()));
  // The 0 keeps the stream open, as its position afterwards is the length of the file. A failure
  // gives an empty string.
  bool written = surface && IMG_SavePNG_RW(surface.get(), memory, 0) == 0;
  file.resize(written ? std::size_t(SDL_RWtell(memory)) : 0);
  SDL_RWclose(memory);
  return file;
}

// Atlases ---------------------------------------------------------------------------------------

namespace {
constexpr std::string_view Extension = ".spriteatlas";

// Does not own the atlases: each one takes itself out in its destructor.
std::map<std::string, SpriteAtlas*, std::less<>>& Loaded() {
  static auto& atlases = *new std::map<std::string, SpriteAtlas*, std::less<>>;
  return atlases;
}
struct AtlasEntry {
  std::string picture;
  std::vector<int> area;
  std::vector<float> border;
  Vec2 pivot{0.5f, 0.5f};
  template <class V>
  void Fields(V& v) {
    v("picture", picture);
    v("area", area);
    v("border", border);
    v("pivot", pivot);
  }
};
// Undoes TagOf: "ui^common^sa" becomes "ui/common".
std::string BundleOf(std::string tag) {
  tag.resize(tag.size() < 3 ? 0 : tag.size() - 3);
  std::replace(tag.begin(), tag.end(), '^', '/');
  return tag;
}
}  // namespace

Ref<Sprite> SpriteOf(Ref<Picture> picture, std::string name) {
  Ref<Sprite> sprite(new Sprite);
  sprite->name = std::move(name);
  // Covers the whole picture at first. The sizes are read before the picture is moved away, and it
  // must not be null.
  sprite->width = picture->width;
  sprite->height = picture->height;
  sprite->picture = std::move(picture);
  return sprite;
}

std::string SpriteAtlas::TagOf(std::string_view bundle) {
  std::string tag(bundle);
  std::replace(tag.begin(), tag.end(), '/', '^');
  return tag + "^sa";
}
Ref<SpriteAtlas> SpriteAtlas::Read(const AssetFile& file) {
  if (!file.name.ends_with(Extension)) return {};
  auto json = ReadJson(file.content);
  std::map<std::string, Ref<Picture>> sheets;
  Ref<SpriteAtlas> atlas(new SpriteAtlas);
  atlas->tag_ = file.name.substr(0, file.name.size() - Extension.size());
  for (auto& [name, values] : json.at("sprites").items()) {
    AtlasEntry entry;
    if (!ReadValue(values, entry) || entry.area.size() != 4) {
      LogWarning("{}: {} has wrong values", file.name, name);
      continue;
    }
    // Sprites on the same sheet share one picture, which is decoded once.
    auto& picture = sheets[entry.picture];
    if (!picture) picture = Picture::Decode(file.bundle.File(entry.picture));
    // A damaged sheet ends the whole atlas, while a bad entry only loses its own sprite.
    if (!picture) throw std::runtime_error(entry.picture + " is damaged");
    int x = entry.area[0], y = entry.area[1], width = entry.area[2], height = entry.area[3];
    // Subtracts instead of adding x and width, which could overflow. In a picture 100 wide, x = 90
    // leaves a width of at most 10.
    if (x < 0 || y < 0 || width < 1 || height < 1 || width > picture->width - x || height > picture->height - y) {
      LogWarning("{}: {} lies outside its picture", file.name, name);
      continue;
    }
    auto sprite = SpriteOf(picture, name);
    sprite->bundle = BundleOf(atlas->tag_);
    sprite->x = x, sprite->y = y, sprite->width = width, sprite->height = height;
    if (auto& b = entry.border; b.size() == 4)
      sprite->left = b[0], sprite->bottom = b[1], sprite->right = b[2], sprite->top = b[3];
    sprite->pivot = entry.pivot;
    atlas->sprites_[name] = sprite;
  }
  Loaded()[atlas->tag_] = atlas.get();
  return atlas;
}
SpriteAtlas::~SpriteAtlas() {
  // Another atlas may have registered under the same tag since; its entry must stay.
  if (auto at = Loaded().find(tag_); at != Loaded().end() && at->second == this) Loaded().erase(at);
}
// "star_*" is there for all others whose names begin so.
Ref<Sprite> SpriteAtlas::Find(std::string_view name) const {
  if (auto at = sprites_.find(name); at != sprites_.end()) return at->second;
  // The longest beginning wins: "star_12" tries "star_12*", then "star_1*", then "star_*". A bare
  // "*" is not tried.
  for (auto length = name.size(); length > 0; --length)
    if (auto at = sprites_.find(std::string(name.substr(0, length)) + "*"); at != sprites_.end()) {
      // A copy, so the shared entry keeps its name and WriteValue writes the one asked for.
      auto one = New<Sprite>(*at->second);
      one->name = name;
      return one;
    }
  return nullptr;
}

// Sprites whose atlas comes later ---------------------------------------------------------------

namespace {
std::map<std::string, std::vector<Ref<Sprite>>>& Waiting() {  // by tag
  static auto& waiting = *new std::map<std::string, std::vector<Ref<Sprite>>>;
  return waiting;
}
void Bind(const std::string& tag, const Ref<SpriteAtlas>& atlas) {
  // Taking the list out first lets a later LateSprite ask anew. An empty answer drops the list,
  // and its sprites stay blank.
  auto waiting = Waiting().extract(tag);
  if (!atlas || waiting.empty()) return;
  // Overwrites the sprite objects themselves, so whoever already holds one sees the picture.
  for (auto& sprite : waiting.mapped())
    if (auto found = atlas->Find(sprite->name)) *sprite = *found;
    else LogWarning("{} has no sprite \"{}\"", sprite->bundle, sprite->name);
}
}  // namespace

Event<const std::string&, AtlasAnswer>& AtlasWanted() {
  static auto& wanted = *new Event<const std::string&, AtlasAnswer>;
  return wanted;
}

Ref<Sprite> LateSprite(const std::string& bundle, const std::string& name) {
  auto tag = SpriteAtlas::TagOf(bundle);
  auto loaded = Loaded().find(tag);
  Ref<SpriteAtlas> atlas(loaded == Loaded().end() ? nullptr : loaded->second);
  if (auto open = atlas ? nullptr : Bundle::Find(bundle)) atlas = open->Load<SpriteAtlas>(tag + std::string(Extension));
  if (atlas)
    if (auto sprite = atlas->Find(name)) return sprite;

  Ref<Sprite> sprite(new Sprite);
  sprite->name = name;
  sprite->bundle = bundle;
  // The atlas is here but lacks the name, so waiting would not help.
  if (atlas) {
    LogWarning("{} has no sprite \"{}\"", bundle, name);
    return sprite;
  }
  if (!AtlasWanted().HasSubscribers()) return sprite;
  auto& waiting = Waiting()[tag];
  waiting.push_back(sprite);
  // Only the first sprite under a tag asks for the atlas. The answer may come during Fire and
  // remove the list, so waiting must not be used after it.
  if (waiting.size() == 1) AtlasWanted().Fire(tag, [tag](Ref<SpriteAtlas> answer) { Bind(tag, answer); });
  return sprite;
}

bool ReadValue(const Json& json, Ref<Sprite>& sprite) {
  std::string address;
  if (!ReadValue(json, address)) return false;
  auto colon = address.find(':');
  // A sprite always needs its bundle in the address, unlike other assets, where a bare name means
  // a built-in one.
  if (colon == address.npos) return false;
  sprite = LateSprite(address.substr(0, colon), address.substr(colon + 1));
  return true;
}
void WriteValue(Json& json, const Ref<Sprite>& sprite) {
  if (sprite && !sprite->bundle.empty()) json = sprite->bundle + ":" + sprite->name;
}

}  // namespace engine
