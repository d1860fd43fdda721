// Landscapes in a few layers: sky, rows of hills or trees, ground. Each layer repeats without a seam, so that a map
// can be of any width; one picture of them all makes a background for screens.
#include <nlohmann/json.hpp>

#include "world.hpp"

namespace {

constexpr Vec2 RowSize{1024, 256}, GroundSize{320, 320};  // in pixels; a hundred are a metre

// Chance --------------------------------------------------------------------------------------------

float Chance(int x, int y = 0) {
  // The mixing relies on unsigned numbers wrapping on overflow. The last line keeps 24 bits, which
  // a float holds exactly, so the result runs from 0 to just below 1 and is the same for the same
  // x and y.
  auto hash = std::uint32_t(x) * 0x9E3779B1u ^ std::uint32_t(y) * 0x85EBCA77u;
  hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
  hash = (hash ^ hash >> 12) * 0x297A2D39u;
  return float((hash ^ hash >> 15) >> 8) / float(1 << 24);
}
// In C++ % keeps the sign: -1 % 4 is -1, and the second step makes it 3.
int Wrapped(int value, int period) { return (value % period + period) % period; }

// Soft chance over a plane that repeats after so many steps.
float Cloudy(Vec2 at, int period, int seed) {
  int x = int(std::floor(at.x)), y = int(std::floor(at.y));
  auto soft = [](float t) { return t * t * (3 - 2 * t); };
  // Corners are wrapped before the seed is added: with a period of 4, corner 4 equals corner 0 for
  // each seed, which closes the seam.
  auto corner = [&](int i, int j) { return Chance(Wrapped(x + i, period) + seed * 131, Wrapped(y + j, period)); };
  float u = soft(at.x - float(x)), v = soft(at.y - float(y));
  return Lerp(Lerp(corner(0, 0), corner(1, 0), u), Lerp(corner(0, 1), corner(1, 1), u), v);
}
// Each layer is twice as fine and half as strong as the one before; the weights add up to 0.9375,
// so the sum stays below that. The period equals the steps, so the pattern closes after 1 both
// ways. To stay seamless, a caller must scale x by a whole number.
float Rough(Vec2 share, int steps, int seed) {
  float sum = 0;
  for (int octave = 0; octave < 4; ++octave, steps *= 2)
    sum += Cloudy(share * float(steps), steps, seed + octave) / float(2 << octave);
  return sum;
}

// Rows ----------------------------------------------------------------------------------------------

// How bright a point is; darker than 0: there is nothing. x from 0 to 1 around, height from 0 to 1.
using Outline = float (*)(float x, float height, int seed);

// Whole turns of each wave bring the row back to its start. The crest stays between 0.23 and 0.87,
// so the light never drops below 0.66 and cannot be taken for the -1 of empty air.
float Hills(float x, float height, int seed) {
  auto wave = [&](int turns, float share) { return share * std::sin(x * 2 * Pi * float(turns) + float(seed * turns)); };
  float top = 0.55f + wave(1, 0.15f) + wave(3, 0.12f) + wave(7, 0.05f);
  return height > top ? -1 : 1.1f - (top - height) * 0.5f;
}
float Peaks(float x, float height, int seed) {
  // Folding the noise around its middle makes sharp creases, which become ridges when they are
  // taken from 0.95.
  auto top = [&](float at) {
    float sum = 0;
    for (int steps = 6, turn = 0; turn < 5; ++turn, steps *= 2)
      sum += std::abs(Cloudy({at * float(steps), 0.5f}, steps, seed + turn) * 2 - 1) / float(2 << turn);
    return 0.95f - sum * 1.1f;
  };
  float here = top(x);
  if (height > here) return -1;
  float face = x + (here - height) * 0.09f;  // ridges run down slantwise
  float lit = 0.86f + 0.3f * Cloudy({face * 20, height * 2}, 20, seed);
  bool snow = height > 0.55f + 0.16f * Rough({x * 4, height}, 12, seed);
  return lit + (snow ? 0.22f : 0) - (0.5f - height) * 0.2f;
}
// Crowns of trees, or boulders: what is round and stands close.
float Round(float x, float height, int seed, int count, float least, float most, float rough) {
  constexpr float aspect = RowSize.x / RowSize.y;
  float best = -1, nearest = -1, leaves = Rough({x * aspect, height}, 14, seed);
  int here = int(std::floor(x * float(count)));
  // Two neighbours on each side are enough while shapes stay narrow: a tree reaches about 0.33 at
  // most, and the third neighbour is at least 2.1 places of 0.18 away, or 0.38. More or wider
  // shapes need a longer search.
  for (int i = here - 2; i <= here + 2; ++i) {
    // Chance takes the wrapped number while the position uses i itself, so a crown across the seam
    // looks the same from both ends.
    int one = Wrapped(i, count);
    float radius = Lerp(least, most, Chance(one, seed)), top = Lerp(0.62f, 0.97f, Chance(one, seed + 1));
    float middle = (float(i) + 0.5f + (Chance(one, seed + 2) - 0.5f) * 0.8f) / float(count);
    Vec2 from{(x - middle) * aspect, height - (top - radius)};
    if (from.y < 0) from.y = 0;  // it reaches to the ground
    float reach = radius * (1 + rough * (leaves - 0.5f));
    float front = Chance(one, seed + 3);
    // Where shapes overlap, the one with the highest front wins, whatever the order of the loop.
    if (from.Length() > reach || front < nearest) continue;
    nearest = front;
    best = 0.72f + height * 0.4f + (height - top + radius) * 0.5f - from.x / radius * 0.16f +
           (leaves - 0.5f) * 1.1f * rough;
  }
  return best;
}
float Trees(float x, float height, int seed) { return Round(x, height, seed, 22, 0.16f, 0.26f, 0.6f); }
float Rocks(float x, float height, int seed) { return Round(x, height * 1.9f, seed, 17, 0.15f, 0.36f, 0.2f); }
float Pines(float x, float height, int seed) {
  constexpr int count = 30;
  constexpr float aspect = RowSize.x / RowSize.y;
  float best = -1, nearest = -1;
  int here = int(std::floor(x * count));
  for (int i = here - 2; i <= here + 2; ++i) {
    int one = Wrapped(i, count);
    float top = Lerp(0.6f, 1, Chance(one, seed)), middle = (float(i) + Chance(one, seed + 1)) / count;
    // tier runs from 0 to 1 nine times per height and widens the branches each time, which cuts
    // the edge into steps. At 0.5 below the top it is 0.5, and the half width is 0.02 + 0.08 +
    // 0.0175 = 0.1175.
    float down = top - height, side = (x - middle) * aspect, tier = std::fmod(down * 9, 1.f);
    float front = Chance(one, seed + 3);
    if (down < 0 || std::abs(side) > 0.02f + down * 0.16f + tier * 0.035f || front < nearest) continue;
    nearest = front;
    best = 0.88f + tier * 0.12f - (side > 0 ? 0.14f : 0) + front * 0.16f;
  }
  return best;
}
float Sea(float x, float height, int seed) {
  if (height > 0.35f) return -1;
  return 0.95f + 0.3f * float(Rough({x, height * 9}, 24, seed) > 0.58f) + (0.35f - height) * 0.5f;
}
float Pillars(float x, float height, int seed) {
  constexpr int count = 9;
  float turn = x * count, side = turn - std::floor(turn) - 0.5f;
  // About a third of the pillars are broken off between 0.3 and 0.7. Whole ones get exactly 1,
  // which the comparisons with top below rely on to leave out the beam over a broken one.
  float top = Chance(int(turn), seed) < 0.35f ? Lerp(0.3f, 0.7f, Chance(int(turn), seed + 1)) : 1;
  bool beam = height > 0.86f && top == 1;
  float half = height < 0.06f || (height > 0.8f && top == 1) ? 0.2f : 0.15f;
  if (height < 0.1f && std::abs(side) > half) return 0.7f;
  if (height > top || (!beam && std::abs(side) > half)) return -1;
  return beam ? 0.9f : 1.05f - side * 1.1f + 0.12f * std::sin(side * 90);
}

// AddLandscapes admits only rows whose kind is listed here, and RowAt counts on that when it uses
// what it finds. A new outline must close between x = 0 and 1.
constexpr std::pair<std::string_view, Outline> Outlines[] = {{"hills", Hills},    {"peaks", Peaks}, {"trees", Trees},
                                                             {"rocks", Rocks},    {"pines", Pines}, {"sea", Sea},
                                                             {"pillars", Pillars}};

// Layers --------------------------------------------------------------------------------------------

Color Lit(Color color, float light) { return {color.r * light, color.g * light, color.b * light, color.a}; }

Color SkyAt(const Landscape& land, Vec2 at) {  // from the upper left, both from 0 to 1
  auto air = Lerp(ReadColor(land.sky[0]), ReadColor(land.sky[1]), std::pow(at.y, 1.4f));
  // Noise below 0.5 leaves clear air; the factor at.y thins the clouds towards the top and allows
  // at most 35% white at the bottom.
  float cloud = Clamp01((Rough({at.x, at.y * 2.5f}, 4, 7) - 0.5f) * 3) * 0.35f * at.y;
  return Lerp(air, {1, 1, 1, 1}, cloud);
}
Color RowAt(const Landscape& land, std::size_t number, Vec2 at) {
  auto& row = land.rows[number];
  auto outline =
      std::find_if(std::begin(Outlines), std::end(Outlines), [&](auto& one) { return one.first == row.kind; });
  // Outlines count height from the ground, pictures from the top, hence 1 - at.y. WholeAt passes x
  // beyond 1, so only its fraction is used. The seed follows the number, so that two rows of one
  // kind differ.
  float light = outline->second(at.x - std::floor(at.x), 1 - at.y, int(number) * 17 + 3);
  if (light < 0) return {0, 0, 0, 0};
  // Row 0 is the farthest: with three rows its foot takes 0.45 of the air's colour, that of the
  // last row 0.15.
  float mist = 0.45f * at.y * (1 - float(number) / float(land.rows.size()));  // what is far fades into the air
  return Lerp(Lit(ReadColor(row.color), light), ReadColor(land.sky[1]), mist);
}
Color GroundAt(const Landscape& land, Vec2 at) {
  auto color = ReadColor(land.ground.color);
  float light = 0.88f + 0.24f * Rough(at, 4, 11);
  if (land.ground.kind == "stone") {  // slabs in two rows, shifted against each other
    float row = at.y * 4, x = at.x * 3 + (int(row) % 2 ? 0.5f : 0);
    // Slabs are a third of the tile wide and a quarter high, so the factor 0.75 makes the joints
    // equally thick both ways.
    float joint =
        std::min(0.5f - std::abs(x - std::floor(x) - 0.5f), (0.5f - std::abs(row - std::floor(row) - 0.5f)) * 0.75f);
    light = light * (0.93f + 0.14f * Chance(Wrapped(int(x), 3), int(row))) - (joint < 0.02f ? 0.22f : 0);
  } else if (land.ground.kind == "grass") {
    constexpr int cells = 20;
    int x = int(at.x * cells), y = int(at.y * cells);
    float side = at.x * cells - float(x) - 0.2f - 0.6f * Chance(x, y), up = 1 - (at.y * cells - float(y));
    // A blade is 0.12 wide to each side at its foot and 0.02 at its tip. Its middle lies between
    // 0.2 and 0.8 of the cell, so it stays inside and the edge of the tile cuts none.
    if (Chance(x, y + 99) < 0.4f && std::abs(side) < 0.1f * (1 - up) + 0.02f) light += 0.22f * up;
  }
  return Lit(color, light);
}
Color WholeAt(const Landscape& land, Vec2 at) {
  constexpr float horizon = 0.66f;
  auto color = at.y < horizon ? SkyAt(land, {at.x, at.y / horizon})
                              : GroundAt(land, {at.x * 3, std::fmod(at.y * 3 + 0.3f, 1.f)});
  for (std::size_t i = 0; i < land.rows.size(); ++i) {
    // Later rows are nearer, lower and painted over the earlier ones: row 0 is 0.34 high, row 2 is
    // 0.2. A sixth row would come out below 0 and is passed over.
    float height = 0.34f - 0.07f * float(i), foot = horizon + 0.02f * float(i);
    if (at.y > foot || at.y < foot - height) continue;
    auto row = RowAt(land, i, {at.x * 1.3f + 0.13f * float(i), (at.y - foot + height) / height});
    color = Lerp(color, row.WithAlpha(1), row.a);
  }
  return Lit(color, at.y > horizon ? 1.1f - (at.y - horizon) : 1);
}

// size is in metres. It is divided by the scale that enlarges the layer again: 100 metres at scale
// 2 are 5000 pixels, so the same area is covered with a pattern twice as large.
Json Layer(const std::string& sprite, const char* kind, int order, Vec3 at, Vec3 turned, Vec2 size, float scale) {
  return {{"name", "layer"},
          {"position", {at.x, at.y, at.z}},
          {"rotation", {turned.x, turned.y, turned.z}},
          {"scale", {scale, scale, 1}},
          {"components",
           {{{"type", "Sorting"}, {"layer", "map"}, {"order", order}},
            {{"type", "RectTransform"}, {"size", {size.x * 100 / scale, size.y * 100 / scale}}},
            {{"type", "Image"}, {"sprite", sprite}, {"kind", kind}, {"touchable", false}}}}};
}

}  // namespace

// A row's number is the last character of its name, as in "row3". Just one digit is read, so
// AddLandscapes refuses ten rows or more.
Color LandscapeAt(const Landscape& land, const std::string& layer, Vec2 at) {
  if (layer.empty()) return WholeAt(land, at);
  if (layer == "sky") return SkyAt(land, at);
  if (layer == "ground") return GroundAt(land, at);
  return RowAt(land, std::size_t(layer.back() - '0'), at);
}

void AddLandscapes(World& world) {
  auto file = world.source / "landscapes.json";
  auto all = ReadSource(world, file);
  for (auto& [name, values] : all.items()) {
    // The entry is made first because ReadValue fills it in place; a wrong one is erased again.
    // SkyAt needs both colours of the sky.
    auto& land = world.landscapes[name];
    bool known = ReadValue(values, land) && land.sky.size() == 2 && land.rows.size() < 10;
    for (auto& row : land.rows)
      known &= std::any_of(std::begin(Outlines), std::end(Outlines), [&](auto& one) { return one.first == row.kind; });
    if (!known) {
      world.Mistake(file, name + " has a wrong value");
      world.landscapes.erase(name);
      continue;
    }
    auto add = [&, &name = name](const std::string& layer, Vec2 size) {
      world.sprites["landscape/" + name][layer] = {
          .size = {int(size.x), int(size.y)}, .shape = "box", .landscape = name, .layer = layer};
    };
    world.sprites["ui/backdrop/" + name]["whole"] = {.size = {1280, 720}, .shape = "box", .landscape = name};
    add("sky", {512, 256});
    add("ground", GroundSize);
    for (std::size_t i = 0; i < land.rows.size(); ++i) add(fmt::format("row{}", i), RowSize);
  }
}

// Around the ground that a map has to walk on: more of it, and behind it what makes the place.
bool SurroundMap(const World& world, Json& scene) {
  constexpr float Most = 1e6f;
  // The bounds start inside out, so the first corner sets them all, and low.x > high.x later means
  // that no ground was found. Their y holds the z of the map.
  Vec2 low{Most, Most}, high{-Most, -Most};
  std::string look = "meadow";
  for (auto& root : scene) {
    look = root.value("landscape", look);
    root.erase("landscape");
    for (auto& component : root.value("components", Json::array()))
      if (component.value("type", "") == "NavSurface")
        for (auto& polygon : component.value("ground", Json::array()))
          for (auto& corner : polygon) {
            float x = corner[0], z = corner[2];
            low = {std::min(low.x, x), std::min(low.y, z)};
            high = {std::max(high.x, x), std::max(high.y, z)};
          }
  }
  auto land = world.landscapes.find(look);
  if (low.x > high.x || look == "none") return false;
  if (land == world.landscapes.end()) throw std::runtime_error("there is no landscape " + look);
  constexpr float Beside = 40, Before = 12;
  float middle = (low.x + high.x) / 2, width = high.x - low.x + 2 * Beside;
  auto bundle = "landscape/" + look + ":";
  auto layers = Json::array();
  float away = high.y + 1.5f;
  // With ground up to z = 20 and three rows, these stand at 21.5, 30.5 and 39.5, with scales of
  // about 1.19, 2.31 and 3.44, and away ends at 48.5. The order i + 2 puts near rows over far
  // ones, and all rows over ground and sky.
  for (auto i = land->second.rows.size(); i-- > 0; away += 9) {  // from the near to the far, which are larger
    float scale = 1 + (away - high.y) / 8, height = RowSize.y / 100 * scale;
    layers.push_back(Layer(fmt::format("{}row{}", bundle, i), "tiled", int(i) + 2, {middle, height / 2 - 0.1f, away},
                           {}, {width + away * 2, height}, scale));
  }
  // The ground runs from 12 metres before the walkable part to 9 metres behind the farthest row.
  // It is turned to lie flat, slightly below zero.
  float depth = away - low.y + Before;
  layers.push_back(
      Layer(bundle + "ground", "tiled", 1, {middle, -0.02f, away - depth / 2}, {90, 0, 0}, {width + away, depth}, 1));
  layers.push_back(Layer(bundle + "sky", "simple", 0, {middle, 20, away + 20}, {}, {width + away * 8, 60}, 1));
  scene.push_back({{"name", "Landscape"}, {"children", layers}});
  return true;
}
