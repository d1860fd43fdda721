/*
 * Keeps the list of active cameras and converts between world, viewport and screen. The screen
 * versions scale the viewport ones, and rays are built from two points converted back.
 */
#include "engine/draw/camera.hpp"

#include <algorithm>

#include "engine/draw/screen.hpp"

namespace engine {

static const Registered<Camera> registered("Camera");

namespace {
std::vector<Camera*>& Active() {
  // Never destroyed, so a camera that goes away during program exit still finds the list.
  static auto& all = *new std::vector<Camera*>;
  return all;
}
}  // namespace

const std::vector<Camera*>& Camera::All() { return Active(); }
Camera* Camera::Main() {
  for (auto* camera : Active()) if (camera->node().tag == "MainCamera") return camera;
  return Active().empty() ? nullptr : Active().front();
}
void Camera::OnEnable() { Active().push_back(this); }
void Camera::OnDisable() { std::erase(Active(), this); }

Vec3 Camera::ToViewport(Vec3 world) const {
  auto seen = node().WorldRotation().Inverse() * (world - node().WorldPosition());
  auto screen = Screen::Size();
  // Half the height seen at that depth: 60 degrees at a distance of 10 give tan(30°) * 10, about
  // 5.77. The lower bound prevents a division by zero at the camera itself.
  float half = orthographic ? size.value : std::tan(fieldOfView * Pi / 360) * std::max(std::abs(seen.z), 1e-4f);
  return {0.5f + seen.x / (2 * half * screen.x / screen.y), 0.5f + seen.y / (2 * half), seen.z};
}
Vec3 Camera::ViewportToWorld(Vec3 share) const {
  auto screen = Screen::Size();
  float half = orthographic ? size.value : std::tan(fieldOfView * Pi / 360) * share.z;
  Vec3 seen{(share.x - 0.5f) * 2 * half * screen.x / screen.y, (share.y - 0.5f) * 2 * half, share.z};
  return node().WorldPosition() + node().WorldRotation() * seen;
}
Vec3 Camera::ToScreen(Vec3 world) const {
  auto share = ToViewport(world);
  return {share.x * Screen::Size().x, share.y * Screen::Size().y, share.z};
}
Vec3 Camera::ToWorld(Vec3 screen) const {
  return ViewportToWorld({screen.x / Screen::Size().x, screen.y / Screen::Size().y, screen.z});
}
Ray Camera::RayAt(Vec2 pixels) const {
  // Two depths under the same pixel give the direction: parallel to the view when orthographic,
  // fanning out in perspective.
  auto close = ToWorld({pixels.x, pixels.y, nearPlane}), far = ToWorld({pixels.x, pixels.y, nearPlane + 1});
  return {close, (far - close).Normalized()};
}

}  // namespace engine
