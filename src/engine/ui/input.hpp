#pragma once
// Pointers and keys as they are in this frame, and the back key.
#include <functional>
#include <string>
#include <vector>

#include "engine/math.hpp"
#include "engine/node.hpp"

namespace engine {

enum class KeyCode {
  None, Back, Enter, Space, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, Shift, Control, Alt,
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
  F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, Count
};

namespace Input {

// The primary pointer is the mouse or the first finger.
Vec2 PointerPosition();                   // pixels from the lower left corner
bool PointerDown(int button = 0);         // went down in this frame
bool PointerUp(int button = 0);
bool PointerHeld(int button = 0);
float Wheel();
bool KeyDown(KeyCode key);
bool KeyHeld(KeyCode key);
bool AnyHeld();                           // any key or button

struct Touch { int id; Vec2 position, delta; };
const std::vector<Touch>& Touches();      // fingers, and the mouse while its button is held

void ResetFrame();                        // nothing reads as down, up or held for the rest of this frame

// What devices report; tests say it in their place. It takes effect in the next frame's input phase.
void MovePointer(Vec2 position, int id = 0);
void PressPointer(Vec2 position, int id = 0, int button = 0);
void ReleasePointer(Vec2 position, int id = 0, int button = 0);
void LiftFinger(Vec2 position, int id = 0);  // releases it, and nothing is under it any more
void TurnWheel(Vec2 delta);
void PressKey(KeyCode key);
void ReleaseKey(KeyCode key);
void TypeText(std::string text);
inline void TapKey(KeyCode key) { PressKey(key); ReleaseKey(key); }

std::string Clipboard();
void SetClipboard(const std::string& text);

}  // namespace Input

// The back key goes to one taker: higher priorities are asked first, then whoever came last. The first
// that answers true has taken it. Only active components are asked.
namespace BackKey {
Subscription Subscribe(Component* owner, std::function<bool()> take, int priority = 0);
bool Press();                             // as if the player had pressed it; false when nobody took it
}  // namespace BackKey

}  // namespace engine
