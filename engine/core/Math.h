/*
 * Vectors and colors with arithmetic component by component, rectangles, turns, and the placements
 * that join them. Placement::From() bakes position, turn and scale into three axes and an origin;
 * Point() and Direction() then carry vectors out of that space, and a product of placements chains
 * nested spaces into one. The formulas for turns expect quaternions of length 1 and don't
 * normalize them.
 */
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>

namespace Engine {

constexpr float pi = 3.14159265358979f;

struct Vec2 {
    float x = 0, y = 0;

    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend constexpr Vec2 operator*(Vec2 a, float factor) { return {a.x * factor, a.y * factor}; }
    friend constexpr Vec2 operator/(Vec2 a, float divisor) { return {a.x / divisor, a.y / divisor}; }
    constexpr Vec2& operator+=(Vec2 b) { return *this = *this + b; }
    friend constexpr bool operator==(Vec2, Vec2) = default;

    float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    // Not explicit, so a Vec2 can stand where a Vec3 is expected and then lies at z = 0.
    constexpr Vec3(Vec2 flat, float z = 0) : x(flat.x), y(flat.y), z(z) {}

    constexpr Vec2 Flat() const { return {x, y}; }
    friend constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    friend constexpr Vec3 operator*(Vec3 a, float factor) {
        return {a.x * factor, a.y * factor, a.z * factor};
    }
    constexpr Vec3& operator+=(Vec3 b) { return *this = *this + b; }
    friend constexpr bool operator==(Vec3, Vec3) = default;

    float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

// Perpendicular to both, and swapping them flips the sign: (1, 0, 0) with (0, 1, 0) gives (0, 0,
// 1), the other way round (0, 0, -1).
constexpr Vec3 Cross(Vec3 a, Vec3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
constexpr float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

constexpr float Clamp01(float value) { return std::clamp(value, 0.0f, 1.0f); }

// From a at 0 to b at 1, and on beyond both.
template <class T>
constexpr T Mix(const T& a, const T& b, float t) {
    // Not clamped: Mix(2, 6, 1.5) is 2 + 4 * 1.5 = 8.
    return a + (b - a) * t;
}

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    friend constexpr Color operator+(Color a, Color b) {
        return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a};
    }
    friend constexpr Color operator-(Color a, Color b) {
        return {a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a};
    }
    // Alpha is multiplied too, and nothing is clamped to 0 to 1.
    friend constexpr Color operator*(Color a, Color b) {
        return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
    }
    friend constexpr Color operator*(Color a, float f) { return {a.r * f, a.g * f, a.b * f, a.a * f}; }
    friend constexpr bool operator==(Color, Color) = default;
};

// Lower left corner and size; y goes up, as everywhere in scenes and canvases.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr float Right() const { return x + width; }
    constexpr float Top() const { return y + height; }
    constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vec2 Size() const { return {width, height}; }
    constexpr bool Contains(Vec2 point) const {
        // The left and bottom edges belong to it, the right and top ones don't, so a point on the
        // border of two neighbors lies in just one. A rectangle without width or height holds
        // nothing.
        return point.x >= x && point.x < Right() && point.y >= y && point.y < Top();
    }
    friend constexpr bool operator==(Rect, Rect) = default;
};

struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    // Turns by b first, then by a, so the order matters.
    friend constexpr Quaternion operator*(Quaternion a, Quaternion b) {
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
                a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    }
    // Flipping the axis undoes the turn only at length 1; otherwise a division would be needed.
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
    constexpr Vec3 Turn(Vec3 v) const {
        const Vec3 axis{x, y, z};
        // A quarter turn about z (z = w = 0.707) takes (1, 0, 0) to (0, 1, 0): twice is (0, 1.414,
        // 0), times w it adds (0, 1, 0), and the last cross product adds (-1, 0, 0).
        const Vec3 twice = Cross(axis, v) * 2.0f;
        return v + twice * w + Cross(axis, twice);
    }
    friend constexpr bool operator==(Quaternion, Quaternion) = default;

    // Degrees about z, then x, then y; the way back gives each angle from 0 to 360.
    static Quaternion FromEuler(Vec3 degrees);
    Vec3 ToEuler() const;
};

// Where the points of one space lie in another: three axes and an origin.
struct Placement {
    Vec3 right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1}, origin;

    static constexpr Placement From(Vec3 position, Quaternion q, Vec3 scale) {
        // Doubled here, as the entries of the rotation are built from products like 2xy. The scale
        // multiplies whole axes, so it stretches along the space's own directions, before the
        // turn.
        const float x = 2 * q.x, y = 2 * q.y, z = 2 * q.z;
        return {Vec3{1 - y * q.y - z * q.z, x * q.y + z * q.w, x * q.z - y * q.w} * scale.x,
                Vec3{x * q.y - z * q.w, 1 - x * q.x - z * q.z, y * q.z + x * q.w} * scale.y,
                Vec3{x * q.z + y * q.w, y * q.z - x * q.w, 1 - x * q.x - y * q.y} * scale.z, position};
    }
    constexpr Vec3 Direction(Vec3 v) const { return right * v.x + up * v.y + forward * v.z; }
    constexpr Vec3 Point(Vec3 v) const { return Direction(v) + origin; }
    friend constexpr Placement operator*(const Placement& outer, const Placement& inner) {
        // The inner one applies first: (outer * inner).Point(v) is outer.Point(inner.Point(v)).
        // Axes are directions and must not pick up the outer origin; the inner origin is a place
        // and must.
        return {outer.Direction(inner.right), outer.Direction(inner.up), outer.Direction(inner.forward),
                outer.Point(inner.origin)};
    }
    friend constexpr bool operator==(const Placement&, const Placement&) = default;
    // The way back. A space squeezed flat has none; its points then all come from the origin.
    Placement Inverse() const;
};

}  // namespace Engine
