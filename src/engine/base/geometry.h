/*
 * Value types for plane geometry and colour, with no shared state. Points are the common currency:
 * rectangles test them, and matrices map them forwards and back. Apart from `+=`, an operation
 * gives a new value and leaves its operands alone.
 */
#pragma once
#include "prelude.h"

namespace engine {

struct Vec2 {
  float x = 0, y = 0;

  constexpr Vec2 operator+(Vec2 other) const { return {x + other.x, y + other.y}; }
  constexpr Vec2 operator-(Vec2 other) const { return {x - other.x, y - other.y}; }
  constexpr Vec2 operator*(float factor) const { return {x * factor, y * factor}; }
  constexpr Vec2 operator*(Vec2 other) const { return {x * other.x, y * other.y}; }
  constexpr Vec2& operator+=(Vec2 other) { return *this = *this + other; }
  constexpr bool operator==(const Vec2&) const = default;
  float Length() const { return std::hypot(x, y); }
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  constexpr bool Contains(Vec2 point) const {
    // The left and top edges belong to it, the right and bottom ones don't, so of {0,0,10,10} and
    // {10,0,10,10} only the second contains (10, 5).
    return point.x >= x && point.y >= y && point.x < x + width && point.y < y + height;
  }
  // Asked as a negation so that a size that is not a number counts as empty too.
  constexpr bool IsEmpty() const { return !(width > 0 && height > 0); }
  constexpr Vec2 Size() const { return {width, height}; }
  constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  // Rectangles that don't meet give a size clamped to 0, not a negative one: {0,0,10,10} with
  // {20,5,10,10} gives {20,5,0,5}, which is empty.
  Rect Intersect(const Rect& other) const {
    const float left = std::max(x, other.x), top = std::max(y, other.y);
    return {left, top, std::max(0.f, std::min(x + width, other.x + other.width) - left),
            std::max(0.f, std::min(y + height, other.y + other.height) - top)};
  }
  constexpr bool operator==(const Rect&) const = default;
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  constexpr Color operator*(const Color& other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
  // Multiplies the alpha instead of replacing it: 0.5 on a colour of alpha 0.5 gives 0.25.
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, a * alpha}; }
  constexpr bool operator==(const Color&) const = default;
  // 0xRRGGBB
  static constexpr Color Hex(uint32_t rgb, float alpha = 1) {
    return {static_cast<float>(rgb >> 16 & 255) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
            static_cast<float>(rgb & 255) / 255, alpha};
  }
};

// `t` isn't clamped, so 1.5 goes half the distance beyond `to`.
inline Vec2 Lerp(Vec2 from, Vec2 to, float t) { return from + (to - from) * t; }
constexpr Color Lerp(const Color& from, const Color& to, float t) {
  return {from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t, from.b + (to.b - from.b) * t,
          from.a + (to.a - from.a) * t};
}

// A move, turn and scale of the plane: (x, y) becomes (ax + cy + tx, bx + dy + ty).
struct Matrix {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

  static constexpr Matrix Move(Vec2 by) { return {1, 0, 0, 1, by.x, by.y}; }
  static constexpr Matrix Scale(Vec2 by) { return {by.x, 0, 0, by.y, 0, 0}; }
  // Counter-clockwise where y points up, clockwise where it points down.
  static Matrix Turn(float degrees) {
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    return {std::cos(angle), std::sin(angle), -std::sin(angle), std::cos(angle), 0, 0};
  }
  constexpr Vec2 operator*(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  // What `inner` does, and then this.
  constexpr Matrix operator*(const Matrix& inner) const {
    // The inner shift passes through this matrix's scale and turn before its own is added, so
    // order matters: Move({5,0}) * Scale({2,2}) takes (1,1) to (7,2), the reverse order to (12,2).
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
  }
  constexpr float Determinant() const { return a * d - b * c; }
  // The point that this matrix moves to `p`; the origin for a flat matrix.
  constexpr Vec2 Back(Vec2 p) const {
    const float det = Determinant();
    if (det == 0) return {};
    const float x = p.x - tx, y = p.y - ty;
    // The shift came last, so it is taken off first; then the 2x2 part is inverted. With scale 2
    // and shift (5,0), (7,2) becomes (2,2) and then (1,1).
    return {(d * x - c * y) / det, (a * y - b * x) / det};
  }
  // The determinant is the factor for areas, so its root is one for lengths: Scale({2,8}) gives 4.
  // A mirroring makes it negative, hence the `abs`.
  float MeanScale() const { return std::sqrt(std::abs(Determinant())); }
};

}  // namespace engine
