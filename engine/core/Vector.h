/*
 * Small value types for places, colours, rectangles and placements, computed without any shared
 * state. `Matrix` moves points with `Apply` and directions with `Turn`, and joins parent and child
 * out of these two. `Lerp` works for whatever type has `+`, `-` and `*` by a float, and has a
 * version of its own for colours.
 */
#pragma once
#include <cmath>
#include <cstdint>

namespace engine {

struct Vec2 {
    float x = 0, y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    // Part by part, as for scaling by a size; not the dot product.
    constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;
    float Length() const { return std::sqrt(x * x + y * y); }
    Vec2 Normalized() const
    {
        // A zero vector stays zero, where dividing by its length would give NaN.
        float length = Length();
        return length > 0 ? *this / length : Vec2{};
    }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    // Implicit, so a `Vec3` can be given wherever a `Vec2` is wanted; z is dropped silently.
    constexpr operator Vec2() const { return {x, y}; }
    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
    Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec3&) const = default;
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

constexpr Vec3 One{1, 1, 1};

/// Red, green, blue and alpha from 0 to 1, not premultiplied.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    /// From 0xRRGGBB.
    static constexpr Color Rgb(uint32_t rgb, float alpha = 1)
    {
        // 0xFF8000 gives red 1, green 128/255, about 0.502, and blue 0.
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
    }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr bool operator==(const Color&) const = default;
};

// Opaque white, because each channel of `Color` starts at 1.
constexpr Color White{};

/// An axis-aligned rectangle, told by its lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    static constexpr Rect Around(Vec2 center, Vec2 size)
    {
        // Centre (5, 5) and size (4, 2) give the corner (3, 4).
        return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
    }
    constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    // The edges belong to it, so a point on the common edge of two neighbours is in both.
    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x <= x + width && p.y <= y + height; }
};

/// A placement in the plane: the two transformed axes, the origin, and a depth that only orders drawing.
struct Matrix {
    // The defaults change nothing. (xx, xy) is where the x axis goes, (yx, yy) where the y axis
    // goes.
    float xx = 1, xy = 0, yx = 0, yy = 1, x = 0, y = 0, z = 0;

    constexpr Vec3 Apply(Vec3 p) const { return {xx * p.x + yx * p.y + x, xy * p.x + yy * p.y + y, z + p.z}; }
    /// A direction: without the origin.
    constexpr Vec2 Turn(Vec2 d) const { return {xx * d.x + yx * d.y, xy * d.x + yy * d.y}; }
    // The result applies `child` first and then this one, so the parent stands on the left. The
    // child's axes are directions and its origin is a point, hence `Turn` and `Apply`. A parent of
    // scale 2 at x = 10 puts a child at x = 3 at 2 * 3 + 10 = 16.
    constexpr Matrix operator*(const Matrix& child) const
    {
        Vec2 ax = Turn({child.xx, child.xy}), ay = Turn({child.yx, child.yy});
        Vec3 origin = Apply({child.x, child.y, child.z});
        return {ax.x, ax.y, ay.x, ay.y, origin.x, origin.y, origin.z};
    }
    constexpr bool operator==(const Matrix&) const = default;
    /// The inverse; a flattened matrix (scale 0) gives one that maps everything to its origin.
    Matrix Inverse() const;
};

template <class T>
constexpr T Lerp(T from, T to, float t)
{
    // `t` isn't limited: from 0 to 10 with 1.5 gives 15.
    return from + (to - from) * t;
}
// `Color` has no arithmetic of its own, so each channel, alpha too, goes through the template.
constexpr Color Lerp(Color a, Color b, float t)
{
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

}  // namespace engine
