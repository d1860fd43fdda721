// Draws pictures from their recipes.
#include <SDL_ttf.h>

#include <iterator>
#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/draw/painter.hpp"
#include "engine/draw/screen.hpp"
#include "engine/utf16.hpp"
#include "engine/world/figure.hpp"
#include "world.hpp"

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
// The surface borrows the picture's own pixels, so what SDL draws on it lands in the picture. The
// picture must outlive it, and freeing the surface leaves the pixels alone.
Surface SurfaceOf(Picture& picture) {
  return Surface(SDL_CreateRGBSurfaceWithFormatFrom(picture.Pixels().data(), picture.width, picture.height, 32,
                                                    picture.width * 4, SDL_PIXELFORMAT_RGBA32),
                 SDL_FreeSurface);
}

// Shapes --------------------------------------------------------------------------------------------

// How far a point lies outside a shape's outline, in pixels; negative inside. half: from its middle to its edges
using Outline = float (*)(Vec2 p, Vec2 half);

// The box is made smaller by the corner on each side, and the corner is taken off again at the
// end, which rounds the edges. With half {10, 10} and corner 2, the point (13, 0) gives q = {5,
// -8}, so 5 + 0 - 2 = 3 pixels outside; the middle gives 0 - 8 - 2 = -10.
float Box(Vec2 p, Vec2 half, float corner) {
  Vec2 q{std::abs(p.x) - half.x + corner, std::abs(p.y) - half.y + corner};
  return Vec2{std::max(q.x, 0.f), std::max(q.y, 0.f)}.Length() + std::min(std::max(q.x, q.y), 0.f) - corner;
}
float Radius(Vec2 half) { return std::min(half.x, half.y); }
// The radius changes with the direction, counted in fifths of a circle from straight up. With a
// radius of 50, part is 0 at a tip and leaves 50; halfway between two tips it is 1 and leaves 21.
float Star(Vec2 p, Vec2 half) {
  float turn = std::atan2(p.x, -p.y) / (2 * Pi) * 5, part = std::abs(turn - std::round(turn)) * 2;
  return p.Length() - Radius(half) * Lerp(1, 0.42f, part);
}

// The least of the distances joins the shapes. The puffs are sized by the half height alone, so
// they stay round in a wide picture.
float Cloud(Vec2 p, Vec2 half) {
  float outside = Box({p.x, p.y - half.y * 0.55f}, {half.x, half.y * 0.45f}, half.y * 0.45f);
  for (Vec3 puff : {Vec3(-0.35f, -0.05f, 0.65f), Vec3(0.25f, -0.2f, 0.8f)})  // its middle, and its size
    outside = std::min(outside, (p - Vec2{puff.x * half.x, puff.y * half.y}).Length() - puff.z * half.y);
  return outside;
}

// "glow" isn't in pixels: it gives a share of the radius less one half, from which Paint makes an
// opacity of 1 in the middle that fades to 0 at the radius. "none" counts as deep inside, so the
// whole picture is kept.
constexpr std::pair<std::string_view, Outline> Shapes[] = {
    {"panel", [](Vec2 p, Vec2 half) { return Box(p, half, Radius(half) * 0.27f); }},
    {"box", [](Vec2 p, Vec2 half) { return Box(p, half, 0); }},
    {"bar", [](Vec2 p, Vec2 half) { return Box(p, half, Radius(half)); }},
    {"disc", [](Vec2 p, Vec2 half) { return p.Length() - Radius(half); }},
    {"ring", [](Vec2 p, Vec2 half) { return std::abs(p.Length() - Radius(half) * 0.85f) - Radius(half) * 0.15f; }},
    {"diamond",
     [](Vec2 p, Vec2 half) { return (std::abs(p.x) / half.x + std::abs(p.y) / half.y - 1) * Radius(half) * 0.7f; }},
    {"star", Star},
    {"glow", [](Vec2 p, Vec2 half) { return p.Length() / Radius(half) - 0.5f; }},
    {"cloud", Cloud},
    {"none", [](Vec2, Vec2) { return -1e3f; }}};

// An unknown shape gives the end of the table. Paint reads the entry without asking, so a recipe
// has to pass MistakeIn first.
const std::pair<std::string_view, Outline>* ShapeOf(const SpriteRecipe& recipe) {
  return std::find_if(std::begin(Shapes), std::end(Shapes), [&](auto& shape) { return shape.first == recipe.shape; });
}

// Colours here aren't multiplied by their opacity, so the mix is divided by the joint opacity:
// white at 0.5 over clear black stays white at 0.5. Two clear colours would divide by zero and
// leave early.
Color Over(Color below, Color above) {
  float alpha = above.a + below.a * (1 - above.a);
  if (alpha <= 0) return {0, 0, 0, 0};
  auto mixed = [&](float a, float b) { return (a * above.a + b * below.a * (1 - above.a)) / alpha; };
  return {mixed(above.r, below.r), mixed(above.g, below.g), mixed(above.b, below.b), alpha};
}

// Sets each pixel outright and mixes with nothing that was there, so it has to come before
// whatever is drawn on top.
void Paint(Picture& picture, const SpriteRecipe& recipe, const std::function<Color(int x, int y)>& inside) {
  Color edge = ReadColor(recipe.edge.empty() ? recipe.color : recipe.edge);
  Vec2 half{float(picture.width) / 2, float(picture.height) / 2};
  float line = recipe.edge.empty() ? 0 : std::max(1.5f, std::min(half.x, half.y) * 0.06f);
  auto distance = ShapeOf(recipe)->second;
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x) {
      float outside = distance({float(x) + 0.5f - half.x, float(y) + 0.5f - half.y}, half);
      // The edge colour comes in over one pixel: with a line of 3, outside = -3.5 still shows the
      // inside, -3 half of each and -2.5 the edge alone. A line of 0 turns it off.
      Color color = Lerp(inside(x, y), edge, Clamp01(outside + line + 0.5f) * float(line > 0));
      float rgba[] = {color.r, color.g, color.b, color.a * Clamp01(0.5f - outside)};
      auto* pixel = &picture.Pixels()[std::size_t(y * picture.width + x) * 4];
      for (int i = 0; i < 4; ++i) pixel[i] = std::uint8_t(Clamp01(rgba[i]) * 255 + 0.5f);
    }
}

// People --------------------------------------------------------------------------------------------

// The part of a figure that a view shows, in its own measure.
Rect Shown(const Figure& figure, const std::string& view, float aspect) {
  // Any view but "face" and "bust" counts as the whole figure. Each rect has the asked aspect, so
  // DrawFigure can use a single scale for both directions.
  auto head = figure.Bone("head");
  Vec2 size = figure.Size();
  if (view == "face") return {head.x - 0.26f * aspect, head.y - 0.44f, 0.56f * aspect, 0.56f};
  if (view == "bust") return {head.x - 0.42f * aspect, head.y - 0.72f, 0.84f * aspect, 0.84f};
  // Takes the figure's height or, if it is wide, the height that its width needs, with 15 percent
  // to spare. A size of {1, 2} at aspect 0.4 needs max(2, 2.5) * 1.15 = 2.875, and thus a width of
  // 1.15.
  float height = std::max(size.y, size.x / aspect) * 1.15f;
  return {-height * aspect / 2, -size.y * 0.05f, height * aspect, height};
}

// As in a fight, in four times as many pixels each way, which then make soft edges. Many pictures show the same.
Ref<Picture> DrawFigure(const std::string& drawing, const std::string& view, int width, int height) {
  // Kept until the program ends and shared by the callers that ask for the same, so nobody may
  // paint on the result. If something below throws, the entry stays null and the next call tries
  // again.
  static std::map<std::string, Ref<Picture>> drawn;
  auto& small = drawn[fmt::format("{} {} {} {}", view, width, height, drawing)];
  if (small) return small;
  constexpr int Fine = 4;
  Node node("figure");
  auto& figure = node.Add<Figure>();
  auto data = New<FigureData>(*FigureData::Person());
  if (!ReadValue(ReadJson(drawing), *data)) throw std::runtime_error("a figure has a wrong value");
  figure.data = data;

  Screen::SetSize({float(width * Fine), float(height * Fine)});
  auto shown = Shown(figure, view, float(width) / float(height));
  float scale = float(height * Fine) / shown.height;
  Painter painter;
  painter.Begin({});
  painter.Place({{scale, 0, 0}, {0, scale, 0}, {0, 0, 1}, {-shown.x * scale, -shown.y * scale, 0}});
  figure.Draw(painter);

  Picture large(width * Fine, height * Fine);
  // Destruction runs backwards: the renderer goes first, then the surface it draws on, then the
  // pixels the surface borrows. Keep the declarations in this order.
  auto surface = SurfaceOf(large);
  std::unique_ptr<SDL_Renderer, decltype(&SDL_DestroyRenderer)> renderer(
      SDL_CreateSoftwareRenderer(surface.get()), SDL_DestroyRenderer);
  if (!renderer) throw std::runtime_error(SDL_GetError());
  // Without a texture SDL takes the blend mode from the renderer; see-through parts would
  // otherwise replace what lies below them.
  SDL_SetRenderDrawBlendMode(renderer.get(), SDL_BLENDMODE_BLEND);
  constexpr int stride = sizeof(Painter::Vertex);
  auto& vertices = painter.Vertices();
  if (!vertices.empty())
    SDL_RenderGeometryRaw(renderer.get(), nullptr, &vertices[0].x, stride,
                          reinterpret_cast<const SDL_Color*>(&vertices[0].color), stride, nullptr, 0,
                          int(vertices.size()), painter.Indices().data(), int(painter.Indices().size()), 4);
  // SDL collects drawing commands, and they must be carried out before the pixels are read below.
  SDL_RenderFlush(renderer.get());

  small = Ref<Picture>(new Picture(width, height));
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      // Colours are weighted by their opacity, or clear pixels would darken the edges. Eight
      // opaque reds and eight clear pixels sum to 8 * 255 * 255 over 8 * 255, which is still 255
      // red, with an opacity of 2040 / 16 = 127.
      int sum[4] = {};
      for (int i = 0; i < Fine * Fine; ++i) {
        auto* pixel = &large.Pixels()[std::size_t((y * Fine + i / Fine) * width * Fine + x * Fine + i % Fine) * 4];
        for (int c = 0; c < 4; ++c) sum[c] += c < 3 ? pixel[c] * pixel[3] : pixel[3];
      }
      auto* pixel = &small->Pixels()[std::size_t(y * width + x) * 4];
      for (int c = 0; c < 3; ++c) pixel[c] = std::uint8_t(sum[3] ? sum[c] / sum[3] : 0);
      pixel[3] = std::uint8_t(sum[3] / (Fine * Fine));
    }
  return small;
}

// Letters and symbols -------------------------------------------------------------------------------

std::vector<char32_t> Letters(std::string_view text) {
  // A character above 0xFFFF comes as two units, and the second is joined with the one before it:
  // 0xD83D leaves 0x3D, 0xDE00 leaves 0x200, and 0x10000 + 0xF400 + 0x200 is 0x1F600.
  std::vector<char32_t> letters;
  for (char16_t unit : ToUtf16(text))
    if ((unit & 0xFC00) == 0xDC00) letters.back() = 0x10000 + ((letters.back() & 0x3FF) << 10) + (unit & 0x3FF);
    else letters.push_back(unit);
  return letters;
}

using Font = std::unique_ptr<TTF_Font, decltype(&TTF_CloseFont)>;

// The first that has all of the text.
using FontFiles = std::initializer_list<const char*>;
constexpr FontFiles Plain{"truetype/noto/NotoSans-Bold.ttf", "truetype/noto/NotoSansSymbols2-Regular.ttf",
                          "truetype/noto/NotoSansSymbols-Bold.ttf", "truetype/ancient-scripts/Symbola_hint.ttf",
                          "opentype/noto/NotoSansCJK-Bold.ttc"};
constexpr FontFiles Display{"truetype/noto/NotoSerif-Bold.ttf", "opentype/noto/NotoSerifCJK-Bold.ttc"};
// One font has to show the whole text. A file that can't be opened is passed over. When none is
// left, or SDL_ttf didn't start, the result is null and the callers write nothing.
Font FontFor(const std::string& text, int size, FontFiles files = Plain) {
  static const bool ready = TTF_Init() == 0;
  for (auto* file : files) {
    Font font(ready ? TTF_OpenFont(("/usr/share/fonts/" + std::string(file)).c_str(), size) : nullptr, TTF_CloseFont);
    auto letters = Letters(text);
    if (font &&
        std::all_of(letters.begin(), letters.end(), [&](char32_t c) { return TTF_GlyphIsProvided32(font.get(), c); }))
      return font;
  }
  return Font(nullptr, TTF_CloseFont);
}

// An opacity of 40 or less doesn't count as ink. right and bottom lie one past it: columns 3 to 7
// give left 3, right 8 and width 5. A blank surface gives width and height 0.
SDL_Rect InkOf(SDL_Surface& letters) {  // where something is written
  int left = letters.w, top = letters.h, right = 0, bottom = 0;
  for (int y = 0; y < letters.h; ++y)
    for (int x = 0; x < letters.w; ++x)
      if (static_cast<std::uint8_t*>(letters.pixels)[y * letters.pitch + x * 4 + 3] > 40)
        left = std::min(left, x), right = std::max(right, x + 1), top = std::min(top, y),
        bottom = std::max(bottom, y + 1);
  return {left, top, std::max(0, right - left), std::max(0, bottom - top)};
}

// In the middle of an area: letters as high as half of it, a symbol as large as most of it.
void Write(Picture& picture, SDL_Rect area, const std::string& text, Color ink) {
  auto letters = Letters(text);
  bool symbol = letters.size() == 1 && letters[0] >= 0x2000 && (letters[0] < 0x3000 || letters[0] >= 0x1F000);
  int size = std::max(std::min(area.h, area.w * 2) / 2, 7);
  auto font = FontFor(text, size);
  if (!font) return;
  auto render = [&](SDL_Color color) {
    return Surface(TTF_RenderUTF8_Blended(font.get(), text.c_str(), color), SDL_FreeSurface);
  };
  auto first = render({255, 255, 255, 255});
  if (!first) return;
  auto box = InkOf(*first);
  // A symbol grows or shrinks until its longer side fills 62 percent of the area's shorter side.
  // Text can only shrink: ink 160 wide in an area of 100 gives 80 / 160, and size 50 becomes 25.
  float room = symbol ? 0.62f * float(std::min(area.w, area.h)) / float(std::max({box.w, box.h, 1}))
                      : std::min(1.f, 0.8f * float(area.w) / float(std::max(box.w, 1)));
  TTF_SetFontSize(font.get(), std::max(7, int(float(size) * room)));

  auto surface = SurfaceOf(picture);
  auto byte = [](float share) { return std::uint8_t(Clamp01(share) * 255); };
  for (auto [offset, color] : {std::pair(std::max(1, area.h / 40), SDL_Color{0, 0, 0, 120}),
                               {0, SDL_Color{byte(ink.r), byte(ink.g), byte(ink.b), 255}}}) {
    auto written = render(color);
    if (!written) return;
    auto from = InkOf(*written);
    SDL_Rect to{area.x + (area.w - from.w) / 2 + offset, area.y + (area.h - from.h) / 2 + offset, 0, 0};
    SDL_BlitSurface(written.get(), &from, surface.get(), &to);
  }
}

Color At(const Picture& picture, int x, int y) {
  auto* pixel = &picture.Pixels()[std::size_t(y * picture.width + x) * 4];
  return {float(pixel[0]) / 255, float(pixel[1]) / 255, float(pixel[2]) / 255, float(pixel[3]) / 255};
}

// The mean of some places in a pixel, so that hills and trees have soft edges; where it looks even, two will do.
Color SoftLandscapeAt(const Landscape& land, const std::string& layer, Vec2 at, Vec2 pixel) {
  // Two places on a diagonal are tried first, and the other diagonal is added if a channel differs
  // by more than 0.03. Colours are weighted by opacity: two solid and two clear places give the
  // solid colour at 2 / 4 = 0.5.
  Color sum{0, 0, 0, 0};
  float places = 0;
  auto add = [&](float x, float y) {
    auto color = LandscapeAt(land, layer, {at.x + x * pixel.x, at.y + y * pixel.y});
    sum = {sum.r + color.r * color.a, sum.g + color.g * color.a, sum.b + color.b * color.a, sum.a + color.a};
    ++places;
    return color;
  };
  auto first = add(-0.25f, -0.25f), second = add(0.25f, 0.25f);
  auto differs = [](float p, float q) { return std::abs(p - q) > 0.03f; };
  if (differs(first.a, second.a) || differs(first.r, second.r) || differs(first.g, second.g) ||
      differs(first.b, second.b))
    add(0.25f, -0.25f), add(-0.25f, 0.25f);
  return sum.a > 0 ? Color{sum.r / sum.a, sum.g / sum.a, sum.b / sum.a, sum.a / places} : sum;
}

// Mixes with what is there, unlike Paint, and drops what falls outside, so that callers may draw
// past the edges.
void Put(Picture& picture, int x, int y, Color color) {
  if (x < 0 || y < 0 || x >= picture.width || y >= picture.height || color.a <= 0) return;
  auto mixed = Over(At(picture, x, y), color);
  auto* pixel = &picture.Pixels()[std::size_t(y * picture.width + x) * 4];
  for (float part : {mixed.r, mixed.g, mixed.b, mixed.a}) *pixel++ = std::uint8_t(Clamp01(part) * 255 + 0.5f);
}

std::vector<std::string> Names(const std::string& words) {
  std::istringstream in(words);
  return {std::istream_iterator<std::string>(in), {}};
}

// The first stands in the middle and before the others, who are smaller the farther they stand at the sides.
// Screens of another shape cut a movie's edges off: people and titles keep away from them.
void DrawPeople(const World& world, Picture& picture, const std::vector<std::string>& people) {
  for (int i = int(people.size()) - 1; i >= 0; --i) {
    // 1 and 2 stand in row 1, left and right, 3 and 4 in row 2. In a picture 1000 high, row 0 is
    // 580 high, and row 1 is 530 high and 250 to the side.
    int row = (i + 1) / 2, side = i % 2 ? -1 : 1;
    int height = int(float(picture.height) * (0.58f - 0.05f * float(row))), width = height * 3 / 2;
    int left = (picture.width - width) / 2 + side * row * picture.height / 4;
    int top = int(float(picture.height) * (0.87f - 0.03f * float(row))) - height;
    auto somebody = DrawFigure(world.figures.at(people[std::size_t(i)]), "whole", width, height);
    for (int y = 0; y < height; ++y)
      for (int x = 0; x < width; ++x) {
        // Length() is 1 at the rim of a flat oval around the feet. Its shadow is put down before
        // the person's own pixel, so the person covers it.
        Vec2 ground{float(2 * x - width) / float(height) / 0.4f, (float(y) / float(height) - 0.955f) / 0.028f};
        Put(picture, left + x, top + y, Color{0, 0, 0, 0.45f * Clamp01(1.6f * (1 - ground.Length()))});
        Put(picture, left + x, top + y, At(*somebody, x, y));
      }
  }
}

// In gold, with a dark rim. `top` is a share of the picture's height, and so is `most`, the letters' size if they fit.
void WriteTitle(Picture& picture, const std::string& text, float top, float most) {
  int size = int(float(picture.height) * most), width = 0;
  auto font = FontFor(text, size, Display);
  if (!font) return;
  TTF_SizeUTF8(font.get(), text.c_str(), &width, nullptr);
  // Shrinks to 70 percent of the picture's width: with room for 1120, a size of 100 that is 1400
  // wide becomes 80.
  if (int room = picture.width * 7 / 10; width > room) TTF_SetFontSize(font.get(), std::max(8, size * room / width));
  int rim = std::max(1, picture.height / 180);
  auto letters = Surface(TTF_RenderUTF8_Blended(font.get(), text.c_str(), {255, 255, 255, 255}), SDL_FreeSurface);
  // The outline stays set on the font, so the plain letters have to be rendered before. The
  // outlined surface is larger by the rim on each side, hence left - rim and above - rim below.
  TTF_SetFontOutline(font.get(), rim);
  auto around = Surface(TTF_RenderUTF8_Blended(font.get(), text.c_str(), {255, 255, 255, 255}), SDL_FreeSurface);
  if (!letters || !around) return;
  auto ink = InkOf(*letters);
  int left = (picture.width - ink.w) / 2 - ink.x, above = int(float(picture.height) * top) - ink.y;
  auto draw = [&](SDL_Surface& from, int x, int y, const std::function<Color(int row)>& color) {
    for (int j = 0; j < from.h; ++j)
      for (int i = 0; i < from.w; ++i) {
        auto solid = static_cast<std::uint8_t*>(from.pixels)[j * from.pitch + i * 4 + 3];
        auto tone = color(j);
        Put(picture, x + i, y + j, {tone.r, tone.g, tone.b, tone.a * float(solid) / 255});
      }
  };
  for (int drop : {4 * rim, 2 * rim})
    draw(*around, left - rim, above - rim + drop, [](int) { return Color{0.04f, 0.03f, 0.06f, 0.35f}; });
  draw(*around, left - rim, above - rim, [](int) { return Color{0.16f, 0.09f, 0.05f, 1}; });
  draw(*letters, left, above, [&](int row) {
    float down = Clamp01(float(row - ink.y) / float(std::max(ink.h, 1)));
    return Lerp(Color{1, 0.95f, 0.74f, 1}, Color{0.9f, 0.56f, 0.2f, 1}, down);
  });
}

}  // namespace

// Takes "#rrggbb", "#rrggbbaa" or "grade" with a digit, where digits above 5 count as 5. Nine
// characters bring their own opacity; others get 0xFF, so "#4a90e2" becomes 0x4a90e2ff.
Color ReadColor(const std::string& name) {
  static const std::string grades[] = {"#7c8da0", "#4fb477", "#4a90e2", "#9b6bdf", "#f0a03c", "#e4574f"};
  bool grade = name.size() == 6 && name.starts_with("grade");
  auto& hex = grade ? grades[std::clamp(name[5] - '0', 0, 5)] : name;
  auto value = unsigned(std::strtoul(hex.c_str() + 1, nullptr, 16));
  return Color::Hex(hex.size() == 9 ? value : value << 8 | 0xFF);
}

// Gives the first mistake in words, or an empty text. An empty landscape or unit means none.
// RecipeText and DrawOn look people up with at(), which throws for a name that this would have
// refused.
std::string MistakeIn(const World& world, const SpriteRecipe& recipe) {
  if (ShapeOf(recipe) == std::end(Shapes)) return "there is no shape " + recipe.shape;
  if (!recipe.landscape.empty() && !world.landscapes.count(recipe.landscape))
    return "there is no landscape " + recipe.landscape;
  auto people = Names(recipe.people);
  if (!recipe.unit.empty()) people.push_back(recipe.unit);
  for (auto& one : people)
    if (!world.figures.count(one)) return "there is no unit " + one;
  return {};
}

// Adds what the names stand for, so that the text changes when a landscape or a figure does, even
// if the recipe stays the same.
std::string RecipeText(const World& world, const SpriteRecipe& recipe) {
  Json text;
  WriteValue(text, recipe);
  if (auto land = world.landscapes.find(recipe.landscape); land != world.landscapes.end())
    WriteValue(text["layers"], land->second);
  if (auto unit = world.figures.find(recipe.unit); unit != world.figures.end()) text["drawing"] = unit->second;
  for (auto& one : Names(recipe.people)) text["drawings"].push_back(world.figures.at(one));
  return text.dump();
}

void DrawOn(const World& world, Picture& picture, const SpriteRecipe& recipe) {
  auto land = world.landscapes.find(recipe.landscape);
  auto figure = world.figures.find(recipe.unit);
  Color fill = recipe.shape == "none" ? Color{0, 0, 0, 0} : ReadColor(recipe.color);
  auto somebody =
      figure == world.figures.end() ? nullptr : DrawFigure(figure->second, recipe.view, picture.width, picture.height);
  Vec2 pixel{1 / float(picture.width), 1 / float(picture.height)};
  Paint(picture, recipe, [&](int x, int y) {
    Vec2 share{(float(x) + 0.5f) / float(picture.width), (float(y) + 0.5f) / float(picture.height)};
    float light = 1.1f - 0.2f * share.y;
    // The spot at 0.42 of the height gets 1.5. The strip begins at 0.72 and is darkest from 0.92
    // on: the middle of the lower edge gets 1.5 - 1.1 * 0.58 - 0.45 = 0.412.
    if (!recipe.edge.empty())              // a tile: light in its middle, and a dark strip for a number
      light = 1.5f - 1.1f * (share - Vec2{0.5f, 0.42f}).Length() - 0.45f * Clamp01(share.y * 5 - 3.6f);
    // The light changes the plain fill alone; a landscape keeps its own colours. Values above 1
    // are cut off in Paint.
    Color color = land == world.landscapes.end() ? Color{fill.r * light, fill.g * light, fill.b * light, fill.a}
                                                 : SoftLandscapeAt(land->second, recipe.layer, share, pixel);
    return somebody ? Over(color, At(*somebody, x, y)) : color;
  });
  DrawPeople(world, picture, Names(recipe.people));
  if (!recipe.title.empty()) WriteTitle(picture, recipe.title, recipe.titleTop, 1 / 6.f);
  if (!recipe.subtitle.empty()) WriteTitle(picture, recipe.subtitle, recipe.titleTop + 0.12f, 1 / 16.f);
  int width = picture.width, height = picture.height;
  if (!recipe.label.empty()) Write(picture, {0, 0, width, height}, recipe.label, ReadColor(recipe.ink));
  if (!recipe.badge.empty())
    Write(picture, {width * 9 / 16, height / 24, width * 3 / 8, height * 3 / 8}, recipe.badge, ReadColor(recipe.ink));
}
