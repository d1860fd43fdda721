#include "engine/draw/window.hpp"

#include <SDL.h>

#include <algorithm>
#include <cstring>

#include "engine/draw/glyphs.hpp"
#include "engine/draw/painter.hpp"
#include "engine/draw/screen.hpp"
#include "engine/files.hpp"
#include "engine/loop.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/input_field.hpp"

namespace engine {

namespace {

// Textures belong to the renderer that made them; pictures keep theirs.
struct Textures {
  SDL_Renderer* renderer = nullptr;
  std::shared_ptr<int> alive;             // as long as the renderer is
  SDL_Texture* plain = nullptr;
  SDL_Texture* gray = nullptr;
  int version = -1;
  ~Textures() { Drop(); }
  void Drop() {
    if (alive && *alive) {
      if (plain) SDL_DestroyTexture(plain);
      if (gray) SDL_DestroyTexture(gray);
    }
    plain = gray = nullptr;
  }
};

class Target {
 public:
  explicit Target(SDL_Renderer* renderer) : renderer_(renderer), alive_(std::make_shared<int>(1)) {}
  ~Target() {
    *alive_ = 0;
    SDL_DestroyRenderer(renderer_);
  }

  void Draw(const Painter& painter) {
    SDL_SetRenderTarget(renderer_, Smaller());
    SDL_RenderSetClipRect(renderer_, nullptr);
    auto background = painter.Background();
    SDL_SetRenderDrawColor(renderer_, Byte(background.r), Byte(background.g), Byte(background.b), 255);
    SDL_RenderClear(renderer_);
    for (auto& batch : painter.Batches()) {
      if (batch.clip >= 0) Clip(painter.clips[std::size_t(batch.clip)]);
      else SDL_RenderSetClipRect(renderer_, nullptr);
      auto* texture = batch.picture ? TextureOf(*batch.picture, batch.gray) : nullptr;
      if (batch.picture && !texture) continue;  // it comes in one of the next frames
      auto blend = batch.additive ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
      if (texture) SDL_SetTextureBlendMode(texture, blend);
      SDL_SetRenderDrawBlendMode(renderer_, blend);
      constexpr int stride = sizeof(Painter::Vertex);
      auto& first = painter.Vertices()[std::size_t(batch.firstVertex)];
      SDL_RenderGeometryRaw(renderer_, texture, &first.x, stride, reinterpret_cast<const SDL_Color*>(&first.color),
                            stride, &first.u, stride, batch.vertices, painter.Indices().data() + batch.firstIndex,
                            batch.indices, 4);
    }
    SDL_RenderSetClipRect(renderer_, nullptr);
  }
  void Present() {
    if (smaller_) {
      SDL_SetRenderTarget(renderer_, nullptr);
      SDL_RenderCopy(renderer_, smaller_, nullptr, nullptr);
    }
    SDL_RenderPresent(renderer_);
  }
  Vec2 Size() const {                     // between frames
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(renderer_, &width, &height);
    if (lines <= 0 || lines >= height) return {float(width), float(height)};
    return {std::round(float(width) / float(height) * float(lines)), float(lines)};
  }
  bool patient = true;                    // waits for pictures that are being unpacked
  int lines = 0;                          // at most, that are drawn; 0: as many as there are

 private:
  SDL_Texture* Smaller() {                // what is drawn on when it has fewer pixels than what shows it
    int width = 0, height = 0, oldWidth = 0, oldHeight = 0;
    SDL_GetRendererOutputSize(renderer_, &width, &height);
    auto size = Size();
    bool wanted = int(size.y) != height;
    if (smaller_) SDL_QueryTexture(smaller_, nullptr, nullptr, &oldWidth, &oldHeight);
    if (smaller_ && (!wanted || oldWidth != int(size.x) || oldHeight != int(size.y)))
      SDL_DestroyTexture(std::exchange(smaller_, nullptr));
    if (wanted && !smaller_) {
      smaller_ =
          SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, int(size.x), int(size.y));
      if (smaller_)
        SDL_SetTextureScaleMode(smaller_, SDL_ScaleModeLinear), SDL_SetTextureBlendMode(smaller_, SDL_BLENDMODE_NONE);
    }
    return smaller_;
  }
  static Uint8 Byte(float share) { return Uint8(Clamp01(share) * 255 + 0.5f); }
  void Clip(const Rect& clip) {
    float top = Screen::Size().y - clip.y - clip.height;
    SDL_Rect rect{int(std::round(clip.x)), int(std::round(top)), int(std::round(clip.width)),
                  int(std::round(clip.height))};
    if (rect.w <= 0 || rect.h <= 0) rect = {-1, -1, 1, 1};
    SDL_RenderSetClipRect(renderer_, &rect);
  }
  SDL_Texture* Upload(const void* pixels, int width, int height, SDL_Texture* old) {
    auto* texture =
        old ? old
            : SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, width, height);
    if (texture) SDL_UpdateTexture(texture, nullptr, pixels, width * 4);
    if (texture && !old) SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    return texture;
  }
  SDL_Texture* TextureOf(const Picture& picture, bool gray) {
    if (!picture.texture) picture.texture = std::make_shared<Textures>();
    auto& kept = *std::static_pointer_cast<Textures>(picture.texture);
    if (kept.renderer != renderer_ || kept.alive != alive_) {
      kept.Drop();
      kept.renderer = renderer_;
      kept.alive = alive_;
      kept.version = -1;
    }
    bool known = kept.version == picture.version;
    if (known && (!gray || kept.gray)) return gray ? kept.gray : kept.plain;
    if (!patient && !picture.Unpacked()) return known ? kept.plain : nullptr;
    if (!known) {
      kept.version = picture.version;
      kept.plain = Upload(picture.Pixels().data(), picture.width, picture.height, kept.plain);
      if (kept.gray) SDL_DestroyTexture(std::exchange(kept.gray, nullptr));
    }
    if (gray) {
      auto pixels = picture.Pixels();
      for (std::size_t i = 0; i + 3 < pixels.size(); i += 4)
        pixels[i] = pixels[i + 1] = pixels[i + 2] =
            std::uint8_t((pixels[i] * 77 + pixels[i + 1] * 151 + pixels[i + 2] * 28) >> 8);
      kept.gray = Upload(pixels.data(), picture.width, picture.height, nullptr);
    }
    picture.Repack();
    return gray ? kept.gray : kept.plain;
  }

  SDL_Renderer* renderer_;
  std::shared_ptr<int> alive_;
  SDL_Texture* smaller_ = nullptr;        // goes with its renderer
};

struct Shown {
  SDL_Window* window = nullptr;
  std::unique_ptr<Target> target;         // of the window
  SDL_Surface* memory = nullptr;
  std::unique_ptr<Target> picture;        // without one
  Painter painter;
  std::vector<SDL_FingerID> fingers;
  bool typing = false;
  int lines = 0;
};
constexpr SDL_FingerID NoFinger = -1;
Shown& The() {
  static auto& shown = *new Shown;
  return shown;
}

void DrawFrame() {
  auto& shown = The();
  if (!shown.target) return;
  TidyGlyphs();
  Paint(shown.painter);
  shown.target->Draw(shown.painter);
  shown.target->Present();
  shown.target->patient = false;          // from its second frame on, so that a new window isn't empty at first
}
const bool added = (Loop::Add(Loop::Phase::Draw, DrawFrame), true);

// What SDL reports, in our words ------------------------------------------------------------------

KeyCode KeyOf(SDL_Keycode key) {
  if (key >= SDLK_a && key <= SDLK_z) return KeyCode(int(KeyCode::A) + key - SDLK_a);
  if (key >= SDLK_0 && key <= SDLK_9) return KeyCode(int(KeyCode::Digit0) + key - SDLK_0);
  if (key >= SDLK_F1 && key <= SDLK_F12) return KeyCode(int(KeyCode::F1) + key - SDLK_F1);
  switch (key) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK: return KeyCode::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return KeyCode::Enter;
    case SDLK_SPACE: return KeyCode::Space;
    case SDLK_TAB: return KeyCode::Tab;
    case SDLK_BACKSPACE: return KeyCode::Backspace;
    case SDLK_DELETE: return KeyCode::Delete;
    case SDLK_LEFT: return KeyCode::Left;
    case SDLK_RIGHT: return KeyCode::Right;
    case SDLK_UP: return KeyCode::Up;
    case SDLK_DOWN: return KeyCode::Down;
    case SDLK_HOME: return KeyCode::Home;
    case SDLK_END: return KeyCode::End;
    case SDLK_LSHIFT:
    case SDLK_RSHIFT: return KeyCode::Shift;
    case SDLK_LCTRL:
    case SDLK_RCTRL: return KeyCode::Control;
    case SDLK_LALT:
    case SDLK_RALT: return KeyCode::Alt;
    default: return KeyCode::None;
  }
}
int ButtonOf(int button) { return button == SDL_BUTTON_RIGHT ? 1 : button == SDL_BUTTON_MIDDLE ? 2 : 0; }

void Report(const SDL_Event& event) {
  int width = 1, height = 1;
  SDL_GetWindowSize(The().window, &width, &height);
  auto screen = Screen::Size();           // differs from the window's size on dense displays
  auto pixel = [&](float x, float y) {
    return Vec2{x / float(width) * screen.x, screen.y - 1 - y / float(height) * screen.y};
  };
  auto finger = [&] { return pixel(event.tfinger.x * float(width), event.tfinger.y * float(height)); };
  auto& fingers = The().fingers;          // the first one on the screen counts as the primary pointer
  auto id = [&] {
    auto at = std::find(fingers.begin(), fingers.end(), event.tfinger.fingerId);
    if (at == fingers.end()) at = std::find(fingers.begin(), fingers.end(), NoFinger);
    if (at == fingers.end()) at = fingers.insert(at, NoFinger);
    *at = event.type == SDL_FINGERUP ? NoFinger : event.tfinger.fingerId;
    return int(at - fingers.begin());
  };
  switch (event.type) {
    case SDL_QUIT: return Loop::Quit();
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) Screen::SetSize(The().target->Size());
      if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) Screen::Left().Fire();
      return;
    case SDL_MOUSEMOTION:
      if (event.motion.which != SDL_TOUCH_MOUSEID)
        Input::MovePointer(pixel(float(event.motion.x), float(event.motion.y)));
      return;
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.which != SDL_TOUCH_MOUSEID)
        Input::PressPointer(pixel(float(event.button.x), float(event.button.y)), 0,
                            ButtonOf(event.button.button));
      return;
    case SDL_MOUSEBUTTONUP:
      if (event.button.which != SDL_TOUCH_MOUSEID)
        Input::ReleasePointer(pixel(float(event.button.x), float(event.button.y)), 0,
                              ButtonOf(event.button.button));
      return;
    case SDL_MOUSEWHEEL: return Input::TurnWheel({event.wheel.preciseX, event.wheel.preciseY});
    case SDL_FINGERDOWN: return Input::PressPointer(finger(), id());
    case SDL_FINGERMOTION: return Input::MovePointer(finger(), id());
    case SDL_FINGERUP: return Input::LiftFinger(finger(), id());
    case SDL_KEYDOWN:
      if (!event.key.repeat || InputField::Focused()) Input::PressKey(KeyOf(event.key.keysym.sym));
      return;
    case SDL_KEYUP: return Input::ReleaseKey(KeyOf(event.key.keysym.sym));
    case SDL_TEXTINPUT: return Input::TypeText(event.text.text);
    default: return;
  }
}

}  // namespace

// The window ------------------------------------------------------------------------------------

bool Window::Open(const std::string& title, Vec2 size, bool fullScreen) {
  if (IsOpen()) return true;
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    LogWarning("there is no display: {}", SDL_GetError());
    return false;
  }
  auto& shown = The();
  shown.window = SDL_CreateWindow(
      title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(size.x), int(size.y),
      SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | (fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0u));
  auto* renderer = shown.window ? SDL_CreateRenderer(shown.window, -1, SDL_RENDERER_PRESENTVSYNC) : nullptr;
  if (!renderer) {
    LogWarning("the window can't be opened: {}", SDL_GetError());
    Close();
    return false;
  }
  shown.target = std::make_unique<Target>(renderer);
  shown.target->lines = shown.lines;
  SDL_StopTextInput();
  Screen::SetSize(shown.target->Size());
  return true;
}
void Window::Close() {
  auto& shown = The();
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
  shown.target.reset();
  if (shown.window) SDL_DestroyWindow(std::exchange(shown.window, nullptr));
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
bool Window::IsOpen() { return The().target != nullptr; }
void Window::Pump() {
  if (!IsOpen()) return;
  if (bool typing = InputField::Focused(); std::exchange(The().typing, typing) != typing)
    typing ? SDL_StartTextInput() : SDL_StopTextInput();
  for (SDL_Event event; SDL_PollEvent(&event);) Report(event);
}
void Window::SetLines(int lines) {
  The().lines = lines;
  if (!IsOpen()) return;
  The().target->lines = lines;
  Screen::SetSize(The().target->Size());
}

// Pictures in memory ----------------------------------------------------------------------------

Ref<Picture> Screenshot() {
  auto& shown = The();
  int width = int(Screen::Size().x), height = int(Screen::Size().y);
  if (!shown.memory || shown.memory->w != width || shown.memory->h != height) {
    shown.picture.reset();
    SDL_FreeSurface(shown.memory);
    shown.memory = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
    auto* renderer = shown.memory ? SDL_CreateSoftwareRenderer(shown.memory) : nullptr;
    if (!renderer)
      throw std::runtime_error(std::string("there is no room for a picture of the screen: ") +
                               SDL_GetError());
    shown.picture = std::make_unique<Target>(renderer);
  }
  TidyGlyphs();
  Paint(shown.painter);
  shown.picture->Draw(shown.painter);
  shown.picture->Present();
  Ref<Picture> picture(new Picture(width, height));
  for (int y = 0; y < height; ++y)
    std::memcpy(&picture->Pixels()[std::size_t(y) * std::size_t(width) * 4],
                static_cast<char*>(shown.memory->pixels) + y * shown.memory->pitch, std::size_t(width) * 4);
  return picture;
}
bool SaveScreenshot(const std::string& path) { return WriteFile(path, EncodePng(*Screenshot())); }

}  // namespace engine
