/*
 * Gives the small value types that positions, turns, tints and areas are made of. They hold
 * nothing beyond their fields, and their operators answer with new values, apart from += and -=,
 * which change the left side. Equality is exact, field by field, with no allowance for rounding.
 */
#pragma once
// Vectors, rotations, colours and rectangles. Single precision, as the rules of battles round.
#include <cmath>

namespace engine {

struct Vec2 {
  float x = 0, y = 0;
  friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  // Multiplies field by field, as scales need it; it is no dot product.
  friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend Vec2 operator*(Vec2 a, float s) { return {a.x * s, a.y * s}; }
  friend Vec2 operator/(Vec2 a, float s) { return {a.x / s, a.y / s}; }
  Vec2 operator-() const { return {-x, -y}; }
  Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  Vec2& operator-=(Vec2 b) { return *this = *this - b; }
  bool operator==(const Vec2&) const = default;
  float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;
  friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
  friend Vec3 operator*(Vec3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
  friend Vec3 operator/(Vec3 a, float s) { return {a.x / s, a.y / s, a.z / s}; }
  Vec3 operator-() const { return {-x, -y, -z}; }
  Vec3& operator+=(Vec3 b) { return *this = *this + b; }
  Vec3& operator-=(Vec3 b) { return *this = *this - b; }
  bool operator==(const Vec3&) const = default;
  float Length() const { return std::sqrt(Dot(*this, *this)); }
  // A vector no longer than 1e-5 becomes zero, where dividing would magnify rounding or give NaN;
  // Quat::Look tests for that zero.
  Vec3 Normalized() const { float l = Length(); return l > 1e-5f ? *this / l : Vec3(); }
  Vec2 XY() const { return {x, y}; }
  friend float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
  // The order counts: swapped, the sign changes. Cross of +x and +y is +z.
  friend Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
};

inline constexpr float Pi = 3.14159265f;

struct Quat {
  float x = 0, y = 0, z = 0, w = 1;
  static Quat Euler(Vec3 degrees);               // about z, then x, then y
  static Quat Axis(Vec3 axis, float degrees);
  static Quat Look(Vec3 forward);                // turns +z to that direction, +y up
  Vec3 Euler() const;                            // each 0 to 360
  // Turning the sign of the axis part gives the inverse only at unit length.
  Quat Inverse() const { return {-x, -y, -z, w}; }
  friend Quat operator*(Quat a, Quat b);
  friend Vec3 operator*(Quat q, Vec3 v) { return q.Turns() ? q.Turned(v) : v; }
  // There is no need to look at w: with a zero axis part, 1 and -1 both leave a vector as it is.
  bool Turns() const { return x != 0 || y != 0 || z != 0; }  // most things aren't turned
  Vec3 Turned(Vec3 v) const;
  // A quaternion and its negative turn alike but compare unequal.
  bool operator==(const Quat&) const = default;
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  bool operator==(const Color&) const = default;
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  friend Color operator*(Color p, Color q) { return {p.r * q.r, p.g * q.g, p.b * q.b, p.a * q.a}; }
  // 0xFF8000FF gives red 1, green 128 / 255 or about 0.5, blue 0 and alpha 1.
  static Color Hex(unsigned rgba) {
    return {float(rgba >> 24) / 255, float(rgba >> 16 & 255) / 255, float(rgba >> 8 & 255) / 255,
            float(rgba & 255) / 255};
  }
};

struct Rect {  // y grows upwards, x and y name the lower left corner
  float x = 0, y = 0, width = 0, height = 0;
  Vec2 Min() const { return {x, y}; }
  Vec2 Max() const { return {x + width, y + height}; }
  Vec2 Size() const { return {width, height}; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  // The right and upper edges are outside, so of two rectangles side by side just one contains a
  // point on the shared edge, and one without width or height contains nothing.
  bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
  bool operator==(const Rect&) const = default;
};

inline float Clamp(float v, float low, float high) { return v < low ? low : v > high ? high : v; }
inline float Clamp01(float v) { return Clamp(v, 0, 1); }
// t isn't clamped: Lerp(2, 4, 1.5) is 5.
inline float Lerp(float a, float b, float t) { return a + (b - a) * t; }
inline Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
inline Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }
inline Color Lerp(Color a, Color b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

}  // namespace engine
