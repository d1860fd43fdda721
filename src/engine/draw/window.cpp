/*
 * Keeps the program's one window, draws each frame into it and hands on what the player does.
 * Everything shares one Shown record: Window::Open fills it, Window::Close empties it, and the
 * functions between them do nothing or little while it has no window. In the loop's draw phase
 * DrawFrame paints into a shared painter, which then goes to the card or, where there is none,
 * through a raster in memory to the window's surface. Window::Pump takes SDL's events and Report
 * turns them into calls of Input, Screen and Loop. Screenshot uses the same painter with a raster
 * of its own, so it needs no window.
 */
#include "engine/draw/window.hpp"

#include <SDL.h>
#include <SDL_opengl.h>

#include <algorithm>
#include <cstring>

#include "engine/draw/card.hpp"
#include "engine/draw/glyphs.hpp"
#include "engine/draw/raster.hpp"
#include "engine/draw/screen.hpp"
#include "engine/files.hpp"
#include "engine/loop.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/input_field.hpp"

namespace engine {

namespace {

struct Shown {
  // Null while nothing is open; IsOpen asks only this.
  SDL_Window* window = nullptr;
  std::unique_ptr<Card> card;             // draws into the window;
  std::unique_ptr<Raster> memory;         // where there is none, this does
  Painter painter;
  bool patient = true;                    // its first frame waits for all pictures, so that it isn't empty
  // The index is the pointer's number for Input, so a finger must keep its place while others come
  // and go.
  std::vector<SDL_FingerID> fingers;
  // What SDL was last told, so that Pump starts or stops text input only on a change.
  bool typing = false;
  int lines = 0;                          // at most, that are drawn; 0: as many as the window has
};
constexpr SDL_FingerID NoFinger = -1;
// Never deleted, so no destructor of the card or the raster runs when the program ends;
// Window::Close has to release them.
Shown& The() {
  static auto& shown = *new Shown;
  return shown;
}

// Where there is no card, OpenGL may be calculated, too, and takes longer for it than we do.
std::unique_ptr<Card> FindCard(SDL_Window* window) {
  SDL_Renderer* renderer = nullptr;
  // The attributes count for the context that is created next, so they are set before each
  // attempt: first four samples, then none.
  for (int samples : {4, 0}) {            // of each pixel, so that figures have soft edges; not every card can
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
    renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    if (renderer) break;
  }
  if (!renderer) return nullptr;
  auto card = std::make_unique<Card>(renderer);
  // Without OpenGL behind the renderer there may be no such function; the name stays null then and
  // the card is kept.
  auto ask = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
  auto* name = ask ? ask(GL_RENDERER) : nullptr;
  for (auto* calculated : {"llvmpipe", "softpipe", "Software Rasterizer"})
    if (name && std::strstr(name, calculated)) return nullptr;
  return card;
}

// The size to draw at, in real pixels. With 540 lines a window of 1920 x 1080 gives 1920 / 1080 *
// 540 = 960, so 960 x 540 is drawn and enlarged later. As many lines as the window has, or more,
// change nothing; that early return also keeps a height of 0 out of the division.
Vec2 DrawnSize() {
  int width = 0, height = 0, lines = The().lines;
  SDL_GetWindowSizeInPixels(The().window, &width, &height);
  if (lines <= 0 || lines >= height) return {float(width), float(height)};
  return {std::round(float(width) / float(height) * float(lines)), float(lines)};
}

void ShowFromMemory(Shown& shown) {
  auto size = Screen::Size();
  auto& memory = shown.memory;
  if (!memory || float(memory->width) != size.x || float(memory->height) != size.y)
    memory = std::make_unique<Raster>(int(size.x), int(size.y));
  // Only the first frame after Open gets true; the exchange clears it for those that follow.
  memory->pictures.patient = std::exchange(shown.patient, false);
  memory->Draw(shown.painter);
  // Asked for anew in each frame, because SDL makes the old surface invalid when the window's size
  // changes.
  auto* window = SDL_GetWindowSurface(shown.window);
  if (!window || memory->Changed().empty()) return;
  // Only wraps the raster's pixels without copying them: the raster has to outlive this surface,
  // and freeing it below leaves the pixels alone. A row is four bytes for each pixel.
  auto* drawn = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(memory->Pixels()), memory->width,
                                                   memory->height, 32, memory->width * 4, SDL_PIXELFORMAT_RGB888);
  std::vector<SDL_Rect> areas;
  // With equal sizes the changed areas are enough. Otherwise, as after SetLines, the picture is
  // stretched and the whole window is renewed.
  if (window->w == memory->width && window->h == memory->height) {
    for (auto& area : memory->Changed()) {
      // Right and bottom lie just outside the area: from left 10 to right 30 it is 20 wide.
      areas.push_back({area.left, area.top, area.right - area.left, area.bottom - area.top});
      // SDL writes the clipped rectangle back into the target, so it gets a copy and the list
      // stays as it is for the update below.
      auto to = areas.back();
      SDL_BlitSurface(drawn, &areas.back(), window, &to);
    }
  } else {
    areas.push_back({0, 0, window->w, window->h});
    // The smooth stretching is particular about the surfaces' formats; where it refuses, the plain
    // scaling does it.
    if (SDL_SoftStretchLinear(drawn, nullptr, window, nullptr) != 0) SDL_BlitScaled(drawn, nullptr, window, nullptr);
  }
  SDL_FreeSurface(drawn);
  SDL_UpdateWindowSurfaceRects(shown.window, areas.data(), int(areas.size()));
}

void DrawFrame() {
  auto& shown = The();
  if (!shown.window) return;
  TidyGlyphs();
  Paint(shown.painter);
  if (!shown.card) return ShowFromMemory(shown);
  shown.card->pictures.patient = std::exchange(shown.patient, false);
  shown.card->Show(shown.painter, Screen::Size());
}
// Joins the loop before main runs; the comma only gives the constant a value to hold.
const bool added = (Loop::Add(Loop::Phase::Draw, DrawFrame), true);

// What SDL reports, in our words ------------------------------------------------------------------

KeyCode KeyOf(SDL_Keycode key) {
  // Counts on both sides having their letters, digits and function keys in unbroken order: SDLK_c
  // is two behind SDLK_a and becomes two behind KeyCode::A.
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
// SDL numbers left, middle and right as 1, 2 and 3; Input gets 0, 2 and 1.
int ButtonOf(int button) { return button == SDL_BUTTON_RIGHT ? 1 : button == SDL_BUTTON_MIDDLE ? 2 : 0; }

void Report(const SDL_Event& event) {
  int width = 1, height = 1;
  SDL_GetWindowSize(The().window, &width, &height);
  auto screen = Screen::Size();           // differs from the window's size on dense displays
  // SDL counts y from the top, the screen from the bottom. In a window of 640 x 360 with a screen
  // of 1280 x 720, the point (320, 90) becomes x = 640 and y = 720 - 1 - 180 = 539.
  auto pixel = [&](float x, float y) {
    return Vec2{x / float(width) * screen.x, screen.y - 1 - y / float(height) * screen.y};
  };
  // SDL gives fingers as a share of the window, from 0 to 1, so they are scaled to its size first
  // and then go the mouse's way.
  auto finger = [&] { return pixel(event.tfinger.x * float(width), event.tfinger.y * float(height)); };
  auto& fingers = The().fingers;          // the first one on the screen counts as the primary pointer
  // Looks for the finger's own place, then for a free one, and adds one only when all are taken.
  // Fingers 7 and 9 get 0 and 1; when 7 is lifted its place becomes free, 9 remains 1, and the
  // next finger gets 0. Lifting has this side effect, so it is to be called once for each event.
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
      if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) Screen::SetSize(DrawnSize()), The().memory.reset();
      if (event.window.event == SDL_WINDOWEVENT_EXPOSED) The().memory.reset();  // all of it has to be shown anew
      if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) Screen::Left().Fire();
      return;
    case SDL_MOUSEMOTION:
      // SDL also makes mouse events out of touches. They are skipped here and at the buttons,
      // since the finger events report them already.
      if (event.motion.which != SDL_TOUCH_MOUSEID)
        Input::MovePointer(pixel(float(event.motion.x), float(event.motion.y)));
      return;
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.which != SDL_TOUCH_MOUSEID)
        Input::PressPointer(pixel(float(event.button.x), float(event.button.y)), 0, ButtonOf(event.button.button));
      return;
    case SDL_MOUSEBUTTONUP:
      if (event.button.which != SDL_TOUCH_MOUSEID)
        Input::ReleasePointer(pixel(float(event.button.x), float(event.button.y)), 0, ButtonOf(event.button.button));
      return;
    case SDL_MOUSEWHEEL: return Input::TurnWheel({event.wheel.preciseX, event.wheel.preciseY});
    case SDL_FINGERDOWN: return Input::PressPointer(finger(), id());
    case SDL_FINGERMOTION: return Input::MovePointer(finger(), id());
    case SDL_FINGERUP: return Input::LiftFinger(finger(), id());
    case SDL_KEYDOWN:
      // A key held down repeats only while a text field has the focus, as for deleting several
      // letters; elsewhere it counts as one press.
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
  // Where there is none, SDL may draw into an invisible one by itself, and the player would wait for nothing.
  if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
    LogWarning("there is no display");
    // There is no window to destroy yet, but the video subsystem that was started above has to be
    // ended again.
    Close();
    return false;
  }
  auto& shown = The();
  shown.window = SDL_CreateWindow(
      title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(size.x), int(size.y),
      SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | (fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0u));
  if (!shown.window) {
    LogWarning("the window can't be opened: {}", SDL_GetError());
    Close();
    return false;
  }
  shown.card = FindCard(shown.window);
  shown.patient = true;
  SDL_StopTextInput();
  // Asks the window instead of using the given size, which differs in full screen and on dense
  // displays.
  Screen::SetSize(DrawnSize());
  return true;
}
// The order matters: what draws into the window goes before the window, and the window before the
// video subsystem. Open also calls it when it fails halfway, so each part may be absent.
void Window::Close() {
  auto& shown = The();
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
  shown.card.reset();
  shown.memory.reset();
  if (shown.window) SDL_DestroyWindow(std::exchange(shown.window, nullptr));
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
bool Window::IsOpen() { return The().window != nullptr; }
void Window::Pump() {
  if (!IsOpen()) return;
  // Compares the focus with that of the last call, before the events are read, so that typed text
  // can arrive in the same round.
  if (bool typing = InputField::Focused(); std::exchange(The().typing, typing) != typing)
    typing ? SDL_StartTextInput() : SDL_StopTextInput();
  for (SDL_Event event; SDL_PollEvent(&event);) Report(event);
}
void Window::SetLines(int lines) {
  // Kept without a window, too; Open then applies it through DrawnSize.
  The().lines = lines;
  if (!IsOpen()) return;
  Screen::SetSize(DrawnSize());
}

// Pictures in memory ----------------------------------------------------------------------------

Ref<Picture> Screenshot() {
  // Its own raster, so that the one for the window keeps its record of what has changed.
  Raster memory(int(Screen::Size().x), int(Screen::Size().y));
  TidyGlyphs();
  Paint(The().painter);
  memory.Draw(The().painter);
  Ref<Picture> picture(new Picture(memory.width, memory.height));
  auto* to = picture->Pixels().data();
  // A pixel holds red, green and blue from bit 16 downwards: 0x336699 becomes the bytes 51, 102,
  // 153 and then 255, as the picture is opaque throughout.
  for (auto *from = memory.Pixels(), *end = from + memory.width * memory.height; from != end; ++from, to += 4)
    to[0] = std::uint8_t(*from >> 16), to[1] = std::uint8_t(*from >> 8), to[2] = std::uint8_t(*from), to[3] = 255;
  return picture;
}
bool SaveScreenshot(const std::string& path) { return WriteFile(path, EncodePng(*Screenshot())); }

}  // namespace engine
