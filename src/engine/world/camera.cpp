/*
 * Converts between world and screen for cameras, and lets rigs steer the main one. Enabled cameras
 * and rigs stand in two lists in the order they were enabled; the first camera is the main one.
 * Each frame the active rig works out a place and a turn, and the shared shot blends towards them
 * from what was shown before and sets the main camera.
 */
#include "engine/world/camera.hpp"

#include <cmath>

#include "engine/draw/screen.hpp"
#include "engine/time.hpp"
#include "engine/tween.hpp"

namespace engine {

namespace {

std::vector<Camera*>& Cameras() {
  // Never destroyed, so objects disabled while the program ends still find the list.
  static auto& active = *new std::vector<Camera*>;
  return active;
}
std::vector<CameraRig*>& Rigs() {
  static auto& active = *new std::vector<CameraRig*>;
  return active;
}

}  // namespace

// The camera -----------------------------------------------------------------------------------

Camera* Camera::Main() { return Cameras().empty() ? nullptr : Cameras().front(); }
void Camera::OnEnable() { Cameras().push_back(this); }
void Camera::OnDisable() { std::erase(Cameras(), this); }

float Camera::PixelsPerUnit(float distance) const {
  // Half the visible height in world units. The division by 360 gives half the angle in radians:
  // 60 degrees at distance 10 show about 5.8 units either way. The least distance avoids dividing
  // by zero.
  float half = orthographic ? float(orthographicSize) : std::max(distance, 0.01f) * std::tan(fieldOfView * Pi / 360);
  return Screen::Size().y / 2 / half;
}
// The z returned is the depth along the view, which ToWorld needs to find the same point again.
Vec3 Camera::ToScreen(Vec3 world) const {
  Vec3 seen = node().WorldRotation().Inverse() * (world - node().WorldPosition());
  float scale = PixelsPerUnit(seen.z);
  return {Screen::Size().x / 2 + seen.x * scale, Screen::Size().y / 2 + seen.y * scale, seen.z};
}
Vec3 Camera::ToWorld(Vec3 pixel) const {
  float scale = PixelsPerUnit(pixel.z);
  Vec3 seen{(pixel.x - Screen::Size().x / 2) / scale, (pixel.y - Screen::Size().y / 2) / scale, pixel.z};
  return node().WorldPosition() + node().WorldRotation() * seen;
}
Vec3 Camera::ViewportToWorld(Vec3 share) const {
  return ToWorld({share.x * Screen::Size().x, share.y * Screen::Size().y, share.z});
}
Ray Camera::ScreenRay(Vec2 pixel) const {
  Vec3 near = ToWorld({pixel.x, pixel.y, 0.01f}), far = ToWorld({pixel.x, pixel.y, 1});
  return {near, (far - near).Normalized()};
}

// Rigs -----------------------------------------------------------------------------------------

namespace {

// What the main camera shows, and the change from one rig to the next.
struct Shot {
  Handle<CameraRig> rig;
  Vec3 place, from;
  Quat turn, fromTurn;
  float blended = 0;

  // A change in the middle of a blend starts from the place shown last, so nothing jumps.
  void Take(CameraRig& next) {
    if (rig == Handle<CameraRig>(&next)) return;
    blended = rig ? 0 : float(next.blend);  // the first one is there at once
    rig = &next;
    from = place;
    fromTurn = turn;
  }
  void Show(Vec3 at, Quat turned) {
    blended += Clock::Delta();
    bool blends = blended < rig->blend;
    float t = blends ? Eased(Ease::InOutSine, blended / rig->blend) : 1;
    place = Lerp(from, at, t);
    // Blends the directions of view, not the rotations, and builds the turn anew from the result.
    turn = blends ? Quat::Look(Lerp(fromTurn * Vec3{0, 0, 1}, turned * Vec3{0, 0, 1}, t)) : turned;
    if (auto* camera = Camera::Main()) {
      camera->node().SetWorldPosition(place);
      camera->node().SetWorldRotation(turn);
    }
  }
};
Shot shot;

Vec3 Shaken(float time, float amplitude) {
  auto wave = [=](float a, float b) { return std::sin(time * a) + std::sin(time * b); };
  // Two sines add up to at most 2, so the shift stays within a tenth of the amplitude on x and y.
  return Vec3{wave(7.1f, 11.3f), wave(8.7f, 13.9f), 0} * (0.05f * amplitude);
}

}  // namespace

CameraRig* CameraRig::Active() {
  CameraRig* first = nullptr;
  // Among equal priorities the one enabled first wins.
  for (auto* rig : Rigs()) if (!first || rig->priority > first->priority) first = rig;
  return first;
}
// Makes the next Center jump to its target instead of gliding from an old one.
void CameraRig::OnEnable() { Rigs().push_back(this); centered_ = false; }
void CameraRig::OnDisable() { std::erase(Rigs(), this); }

// Keeps what it follows inside the zones: nothing happens in the dead one, the soft one is left in about
// half a second, and beyond it there is nothing.
void CameraRig::Center(Vec3 on) {
  if (!std::exchange(centered_, true)) center_ = on;
  auto* camera = Camera::Main();
  float width = camera ? camera->ViewportToWorld({1, 0, distance}).x - camera->ViewportToWorld({0, 0, distance}).x : 0;
  float off = on.x - center_.x, dead = deadZone * width / 2, soft = std::max(dead, softZone * width / 2);
  float beyond = std::max(0.f, std::abs(off) - dead);
  // Eases out of the soft zone, but at least as far as its edge. With dead 2, soft 6 and a target
  // 7 away, a sixtieth of a second eases 0.5, yet the step is 1. Without a camera both zones are 0
  // and it goes all the way.
  float step = std::max(beyond * std::min(1.f, Clock::Delta() * 6), std::abs(off) - soft);
  center_ = {center_.x + std::copysign(std::max(0.f, step), off), on.y, on.z};
}

void CameraRig::LateUpdate() {
  // All enabled rigs get here, but only one may move the shot.
  if (Active() != this) return;
  shot.Take(*this);
  Center(follow ? follow->WorldPosition() : node().WorldPosition());
  float down = angle * Pi / 180;
  // An angle of 0 looks from straight behind, 90 from above; 30 at distance 10 is 5 up and 8.7
  // back.
  Vec3 place = center_ + Vec3{0, std::sin(down), -std::cos(down)} * distance;
  // Aiming at the followed node itself would turn the camera inside the dead zone, so the centre
  // is used.
  Vec3 aim = lookAt && lookAt.get() != follow.get() ? lookAt->WorldPosition() : center_;
  Quat turn = Quat::Look(aim - place);
  // Comes after the turn is worked out, so the noise shifts the camera without turning it.
  if (noiseAmplitude > 0 && noiseFrequency > 0)
    place += Shaken(shaken_ += Clock::Delta() * noiseFrequency, noiseAmplitude);
  shot.Show(place, turn);
}

static const Registered<Camera> camera("Camera");
static const Registered<CameraRig> cameraRig("CameraRig");

}  // namespace engine
