#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <span>

constexpr float pi = 3.14159265f;
constexpr float degreesToRadians = pi / 180;

struct Vec2 {
  float x = 0, y = 0;

  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
  constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
  constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  constexpr bool operator==(const Vec2&) const = default;
  float Length() const { return std::hypot(x, y); }
  /// The same direction with length 1; a zero vector stays zero.
  Vec2 Normalized() const {
    const float length = Length();
    return length > 0 ? *this / length : Vec2{};
  }
};

/// A place in the scene. The third value does not show; it rides along because some rules carry it.
struct Vec3 {
  float x = 0, y = 0, z = 0;

  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  constexpr operator Vec2() const { return {x, y}; }
  constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
  constexpr bool operator==(const Vec3&) const = default;
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

inline float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }
inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }

/// Between `from` and `to`; `t` is kept within 0 and 1.
template <class T>
T Lerp(T from, T to, float t) {
  return from + (to - from) * std::clamp(t, 0.0f, 1.0f);
}

/// An upright rectangle given by its lower left corner and its size.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  constexpr bool operator==(const Rect&) const = default;
  bool Contains(Vec2 p) const { return p.x >= x && p.x <= x + width && p.y >= y && p.y <= y + height; }
  /// Rectangles that only touch do not overlap.
  bool Overlaps(const Rect& o) const {
    return x + width > o.x && o.x + o.width > x && y + height > o.y && o.y + o.height > y;
  }
};

/// What two rectangles have in common; an empty one where they do not overlap.
inline Rect Intersection(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.0f, std::min(a.x + a.width, b.x + b.width) - x),
          std::max(0.0f, std::min(a.y + a.height, b.y + b.height) - y)};
}

/// The least upright rectangle that holds some points; an empty one for none.
inline Rect Around(std::span<const Vec2> points) {
  if (points.empty()) return {};
  Vec2 low = points[0], high = points[0];
  for (const Vec2 point : points) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

/// Each part from 0 to 1.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  constexpr bool operator==(const Color&) const = default;
  constexpr Color operator+(Color o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
  constexpr Color operator-(Color o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
  constexpr Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
  constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

/// Turns, scales and shifts points: x' = a x + c y + tx, y' = b x + d y + ty.
struct Matrix {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

  static Matrix Of(Vec2 position, float degrees, Vec2 scale) {
    const float s = std::sin(degrees * degreesToRadians), k = std::cos(degrees * degreesToRadians);
    return {k * scale.x, s * scale.x, -s * scale.y, k * scale.y, position.x, position.y};
  }
  constexpr Vec2 operator*(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  /// Applies `o` first, then this.
  constexpr Matrix operator*(const Matrix& o) const {
    return {a * o.a + c * o.b, b * o.a + d * o.b,        a * o.c + c * o.d,
            b * o.c + d * o.d, a * o.tx + c * o.ty + tx, b * o.tx + d * o.ty + ty};
  }
  /// Turns and scales a direction, without the shift.
  constexpr Vec2 Direction(Vec2 v) const { return {a * v.x + c * v.y, b * v.x + d * v.y}; }
  /// Of a matrix that squeezes everything to a line it is all zero.
  constexpr Matrix Inverse() const {
    const float det = a * d - b * c;
    if (det == 0) return {0, 0, 0, 0, 0, 0};
    const float f = 1 / det;
    return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
  }
  float Degrees() const { return std::atan2(b, a) / degreesToRadians; }
};
