/*
 * Collects input as reports and applies them once per input phase, so that pointer, key and touch
 * state changes at one point of the frame. The device functions of Input only queue reports; Phase
 * clears the last frame's changes, applies the queue in order and passes it on to PointerReports,
 * the focused InputField or BackKey. The reading functions then look at the shared Devices. The
 * back key has its own list of takers, sorted by priority, which Press asks until one takes the
 * key.
 */
#include "engine/ui/input.hpp"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <map>

#include "engine/log.hpp"
#include "engine/loop.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/pointer_reports.hpp"

namespace engine {

namespace {

// The down and up flags last from one phase to the next, while held stays until the release. A
// press and release within one phase leave both flags set and held false, so a quick tap isn't
// lost.
struct Switch { bool held = false, down = false, up = false; };
struct Report {
  enum Kind { Move, Press, Release, Wheel, KeyPress, KeyRelease, Text } kind;
  int id = 0, button = 0;
  Vec2 at;
  KeyCode key = KeyCode::None;
  std::string text;
  bool lifted = false;
};
struct Devices {
  std::vector<Report> reports;
  std::array<Switch, 3> buttons;
  std::array<Switch, std::size_t(KeyCode::Count)> keys;
  std::map<int, Input::Touch> touches;
  std::vector<Input::Touch> touchList;
  Vec2 pointer;
  float wheel = 0;
  bool muted = false, mouse = false;     // mouse: something rests on the screen
};
Devices& The() {
  static auto& devices = *new Devices;
  return devices;
}

// Only a press from the released state sets down, so repeated press reports of a held key don't
// count again.
void Push(Switch& one) { one.down |= !one.held; one.held = true; }
void Leave(Switch& one) { one.up |= one.held; one.held = false; }

void PressedKey(KeyCode key) {
  Push(The().keys[std::size_t(key)]);
  // A focused field gets the key alone, and the back key's takers are not asked.
  if (auto* field = InputField::Focused()) {
    if (key == KeyCode::Back) The().keys[std::size_t(key)].down = false;  // it only leaves the field
    return field->Press(key);
  }
  if (key == KeyCode::Back) BackKey::Press();
}
void Apply(const Report& report) {
  auto& devices = The();
  switch (report.kind) {
    case Report::Move:
      if (report.id == 0) { devices.pointer = report.at; devices.mouse = true; }
      if (auto touch = devices.touches.find(report.id); touch != devices.touches.end()) {
        // Adds up all moves of one phase: from 10 to 14 and on to 17 gives a delta of 7.
        touch->second.delta += report.at - touch->second.position;
        touch->second.position = report.at;
      }
      return PointerReports::Moved(report.id, report.at);
    case Report::Press:
      // Only pointer 0 drives the buttons and the pointer position; other ids live as touches
      // alone.
      if (report.id == 0) {
        devices.pointer = report.at;
        devices.mouse = true;
        Push(devices.buttons[std::size_t(report.button)]);
      }
      if (report.button == 0) devices.touches[report.id] = {report.id, report.at, {}};
      return PointerReports::Pressed(report.id, report.button, report.at);
    case Report::Release:
      if (report.id == 0) {
        devices.pointer = report.at;
        // A lifted finger leaves nothing on the screen, so Phase stops calling Look until pointer
        // 0 reports again. A released mouse button leaves the pointer where it is.
        devices.mouse = !report.lifted;
        Leave(devices.buttons[std::size_t(report.button)]);
      }
      if (report.button == 0) devices.touches.erase(report.id);
      return PointerReports::Released(report.id, report.button, report.at, report.lifted);
    case Report::Wheel: devices.wheel += report.at.y; return PointerReports::Wheel(devices.pointer, report.at);
    case Report::KeyPress: return PressedKey(report.key);
    case Report::KeyRelease: return Leave(devices.keys[std::size_t(report.key)]);
    case Report::Text:
      if (auto* field = InputField::Focused()) field->Type(report.text);
  }
}
void Phase() {
  auto& devices = The();
  devices.muted = false;
  devices.wheel = 0;
  for (auto& one : devices.buttons) one.down = one.up = false;
  for (auto& one : devices.keys) one.down = one.up = false;
  for (auto& [id, touch] : devices.touches) touch.delta = {};
  // The queue is swapped for an empty one first, so reports made while these are handled wait for
  // the next phase and can't disturb the loop. Each one is guarded on its own.
  for (auto& report : std::exchange(devices.reports, {})) Guarded("input", [&] { Apply(report); });
  if (devices.mouse) PointerReports::Look();
  // Copied after all reports, so a touch that began and ended within this phase never shows up in
  // Touches().
  devices.touchList.clear();
  for (auto& [id, touch] : devices.touches) devices.touchList.push_back(touch);
}
const bool added = (Loop::Add(Loop::Phase::Input, Phase), true);

void Say(Report report) { The().reports.push_back(std::move(report)); }
// The result indexes an array of three, so 7 becomes 2 and -1 becomes 0.
int Known(int button) { return std::clamp(button, 0, 2); }
const Switch& Read(KeyCode key) { return The().keys[std::min(std::size_t(key), The().keys.size() - 1)]; }

}  // namespace

Vec2 Input::PointerPosition() { return The().pointer; }
bool Input::PointerDown(int button) { return !The().muted && The().buttons[std::size_t(Known(button))].down; }
bool Input::PointerUp(int button) { return !The().muted && The().buttons[std::size_t(Known(button))].up; }
bool Input::PointerHeld(int button) { return !The().muted && The().buttons[std::size_t(Known(button))].held; }
float Input::Wheel() { return The().muted ? 0 : The().wheel; }
bool Input::KeyDown(KeyCode key) { return !The().muted && Read(key).down; }
bool Input::KeyHeld(KeyCode key) { return !The().muted && Read(key).held; }
bool Input::AnyHeld() {
  auto held = [](const Switch& one) { return one.held; };
  return !The().muted && (std::any_of(The().buttons.begin(), The().buttons.end(), held) ||
                          std::any_of(The().keys.begin(), The().keys.end(), held));
}
const std::vector<Input::Touch>& Input::Touches() { return The().touchList; }
// Hides buttons, keys and wheel from the readers until the next phase, but clears nothing: a key
// still held then reads as held again. The pointer position and touches stay readable.
void Input::ResetFrame() { The().muted = true; }

void Input::MovePointer(Vec2 position, int id) { Say({.kind = Report::Move, .id = id, .at = position}); }
void Input::PressPointer(Vec2 position, int id, int button) {
  Say({.kind = Report::Press, .id = id, .button = Known(button), .at = position});
}
void Input::ReleasePointer(Vec2 position, int id, int button) {
  Say({.kind = Report::Release, .id = id, .button = Known(button), .at = position});
}
void Input::LiftFinger(Vec2 position, int id) {
  Say({.kind = Report::Release, .id = id, .at = position, .lifted = true});
}
void Input::TurnWheel(Vec2 delta) { Say({.kind = Report::Wheel, .at = delta}); }
void Input::PressKey(KeyCode key) {
  // Other codes are dropped here because Apply uses the key as an index without a further check.
  if (key > KeyCode::None && key < KeyCode::Count) Say({.kind = Report::KeyPress, .key = key});
}
void Input::ReleaseKey(KeyCode key) {
  if (key > KeyCode::None && key < KeyCode::Count) Say({.kind = Report::KeyRelease, .key = key});
}
void Input::TypeText(std::string text) { Say({.kind = Report::Text, .text = std::move(text)}); }

namespace { std::string clipboard; }      // while there is no window
std::string Input::Clipboard() {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return clipboard;
  char* held = SDL_GetClipboardText();
  // SDL gives out a copy that has to be freed with SDL_free; a null becomes an empty text.
  std::string text = held ? held : "";
  SDL_free(held);
  return text;
}
void Input::SetClipboard(const std::string& text) {
  clipboard = text;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

// The back key ----------------------------------------------------------------------------------

namespace {
struct Taker final : SubscriptionBase {
  Handle<Component> owner;
  std::function<bool()> take;
  int priority;
};
std::vector<Ref<Taker>>& Takers() {
  static auto& all = *new std::vector<Ref<Taker>>;
  return all;
}
}  // namespace

// The owner must not be null, since it keeps the subscription. Its takers are skipped while it
// isn't active and enabled.
Subscription BackKey::Subscribe(Component* owner, std::function<bool()> take, int priority) {
  Ref<Taker> taker(new Taker);
  taker->owner = owner;
  taker->take = std::move(take);
  taker->priority = priority;
  auto& all = Takers();
  std::erase_if(all, [](auto& one) { return !one->live; });
  // Goes before the first taker of the same or lower priority, so among equals the newest is asked
  // first: a new 3 in 5, 3, 1 lands right after the 5.
  all.insert(std::find_if(all.begin(), all.end(), [=](auto& one) { return one->priority <= priority; }), taker);
  Subscription subscription{Ref<SubscriptionBase>(taker)};
  owner->Keep(subscription);
  return subscription;
}
bool BackKey::Press() {
  // Runs over a copy, as a taker may subscribe others while it is called. Whether each one is
  // still live is checked when its turn comes.
  for (auto& taker : std::vector(Takers())) {
    if (!taker->live || !taker->owner || !taker->owner->ActiveAndEnabled()) continue;
    bool taken = false;
    // A call that fails counts as taken too, so the same press doesn't go on to the next taker.
    if (!Guarded("back key", [&] { taken = taker->take(); }) || taken) return true;
  }
  return false;
}

}  // namespace engine
