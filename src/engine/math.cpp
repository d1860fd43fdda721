/*
 * Works out rotations as quaternions: built from an axis, three angles or a direction, joined by
 * multiplying, and read back as angles. Turned expects unit length.
 */
#include "engine/math.hpp"

namespace engine {

// The right factor turns first.
Quat operator*(Quat a, Quat b) {
  return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
          a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}
Vec3 Quat::Turned(Vec3 v) const {
  Vec3 axis{x, y, z}, t = Cross(axis, v) * 2;
  return v + t * w + Cross(axis, t);
}
Quat Quat::Axis(Vec3 axis, float degrees) {
  // Half the angle in radians: 90 degrees gives Pi / 4.
  float half = degrees * Pi / 360, s = std::sin(half);
  axis = axis.Normalized();
  return {axis.x * s, axis.y * s, axis.z * s, std::cos(half)};
}
Quat Quat::Euler(Vec3 d) { return Axis({0, 1, 0}, d.y) * Axis({1, 0, 0}, d.x) * Axis({0, 0, 1}, d.z); }
Vec3 Quat::Euler() const {
  auto degrees = [](float radians) { float d = radians * 180 / Pi; return d < 0 ? d + 360 : d; };
  // Rounding can push the sine past 1, where asin gives NaN.
  float sinX = Clamp(2 * (w * x - y * z), -1, 1);
  if (std::abs(sinX) > 0.99999f)  // looking straight up or down: the turn is all in y
    return {degrees(std::asin(sinX)), degrees(2 * std::atan2(y, w)), 0};
  return {degrees(std::asin(sinX)), degrees(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y))),
          degrees(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)))};
}
Quat Quat::Look(Vec3 forward) {
  forward = forward.Normalized();
  if (forward == Vec3()) return {};
  // A positive turn about x lowers +z, hence the minus: straight up is a pitch of -90.
  float yaw = std::atan2(forward.x, forward.z), pitch = -std::asin(Clamp(forward.y, -1, 1));
  return Axis({0, 1, 0}, yaw * 180 / Pi) * Axis({1, 0, 0}, pitch * 180 / Pi);
}

}  // namespace engine
