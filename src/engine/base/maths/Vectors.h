/*
 * Supplies the small vector types and the arithmetic that the rest of the maths code builds on.
 * Simple operations are constexpr and work by component, while lengths, angles and steps are only
 * declared here. Integer vectors compare exactly; for float vectors the caller picks a comparison.
 * The hashes let vectors serve as keys in unordered containers.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>

// Sums and differences must fit in int32, since signed overflow is undefined.
struct Vec2i
{
    int32_t x = 0;
    int32_t y = 0;

    friend constexpr bool operator==(Vec2i, Vec2i) = default;
    friend constexpr Vec2i operator+(Vec2i a, Vec2i b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2i operator-(Vec2i a, Vec2i b) { return {a.x - b.x, a.y - b.y}; }
};

struct Vec3i
{
    int32_t x = 0;
    int32_t y = 0;
    int32_t z = 0;

    friend constexpr bool operator==(Vec3i, Vec3i) = default;
    friend constexpr Vec3i operator+(Vec3i a, Vec3i b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vec3i operator-(Vec3i a, Vec3i b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
};

// The float vectors have no ==: callers choose between Same (close enough) and Identical (every bit of
// value).
struct Vec2f
{
    float x = 0;
    float y = 0;

    friend constexpr Vec2f operator+(Vec2f a, Vec2f b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2f operator-(Vec2f a, Vec2f b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vec2f operator-(Vec2f a) { return {-a.x, -a.y}; }
    friend constexpr Vec2f operator*(Vec2f a, float s) { return {a.x * s, a.y * s}; }
    friend constexpr Vec2f operator*(float s, Vec2f a) { return a * s; }
    friend constexpr Vec2f operator/(Vec2f a, float s) { return {a.x / s, a.y / s}; }
    // Built on operator+, so the two can't drift apart.
    constexpr Vec2f& operator+=(Vec2f b) { return *this = *this + b; }
    constexpr Vec2f& operator-=(Vec2f b) { return *this = *this - b; }
};

struct Vec3f
{
    float x = 0;
    float y = 0;
    float z = 0;

    friend constexpr Vec3f operator+(Vec3f a, Vec3f b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vec3f operator-(Vec3f a, Vec3f b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vec3f operator-(Vec3f a) { return {-a.x, -a.y, -a.z}; }
    friend constexpr Vec3f operator*(Vec3f a, float s) { return {a.x * s, a.y * s, a.z * s}; }
    friend constexpr Vec3f operator*(float s, Vec3f a) { return a * s; }
    friend constexpr Vec3f operator/(Vec3f a, float s) { return {a.x / s, a.y / s, a.z / s}; }
    constexpr Vec3f& operator+=(Vec3f b) { return *this = *this + b; }
    constexpr Vec3f& operator-=(Vec3f b) { return *this = *this - b; }
};

// Just four numbers: it has no arithmetic, and w starts at 0.
struct Vec4f
{
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 0;
};

constexpr float Dot(Vec2f a, Vec2f b)
{
    return a.x * b.x + a.y * b.y;
}
constexpr float Dot(Vec3f a, Vec3f b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
// At right angles to both inputs, and zero when they are parallel. The order matters: x with y
// gives +z, y with x gives -z.
constexpr Vec3f Cross(Vec3f a, Vec3f b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

float Length(Vec2f a);
float Length(Vec3f a);
inline float Distance(Vec2f a, Vec2f b)
{
    return Length(a - b);
}
inline float Distance(Vec3f a, Vec3f b)
{
    return Length(a - b);
}

// The zero vector when the length is 1e-5 or less.
Vec2f Normalised(Vec2f a);
Vec3f Normalised(Vec3f a);

// Positions that count as one place: squared distance below 9.99999944e-11.
inline constexpr float samePlace = 9.99999944e-11f;
// Compares squares to save the root; the limit is a distance of about 1e-5. Closeness does not
// carry over: a may match b and b match c while a and c differ, so this is no basis for a key.
constexpr bool Same(Vec2f a, Vec2f b)
{
    return Dot(a - b, a - b) < samePlace;
}
constexpr bool Same(Vec3f a, Vec3f b)
{
    return Dot(a - b, a - b) < samePlace;
}
// 0 and -0 count as equal, and a NaN differs even from itself.
constexpr bool Identical(Vec2f a, Vec2f b)
{
    return a.x == b.x && a.y == b.y;
}
constexpr bool Identical(Vec3f a, Vec3f b)
{
    return a.x == b.x && a.y == b.y && a.z == b.z;
}

// Degrees; 0 when the product of the lengths is below 1e-15.
float AngleBetween(Vec2f a, Vec2f b);
float AngleBetween(Vec3f a, Vec3f b);
// Degrees in -180..180, positive when the turn from a to b is positive about the axis.
float SignedAngle(Vec3f a, Vec3f b, Vec3f axis);

// NaN fails both comparisons and comes back unchanged.
constexpr float Clamp01(float t)
{
    return t < 0 ? 0 : t > 1 ? 1 : t;
}
// Goes on past the ends: from 10 to 20, t = 1.5 gives 25 and t = -1 gives 0.
constexpr float LerpUnclamped(float a, float b, float t)
{
    return a + (b - a) * t;
}
constexpr Vec2f LerpUnclamped(Vec2f a, Vec2f b, float t)
{
    return a + (b - a) * t;
}
constexpr Vec3f LerpUnclamped(Vec3f a, Vec3f b, float t)
{
    return a + (b - a) * t;
}
// Holds at the ends: from 10 to 20, t = 1.5 gives 20.
constexpr float Lerp(float a, float b, float t)
{
    return LerpUnclamped(a, b, Clamp01(t));
}
constexpr Vec2f Lerp(Vec2f a, Vec2f b, float t)
{
    return LerpUnclamped(a, b, Clamp01(t));
}
constexpr Vec3f Lerp(Vec3f a, Vec3f b, float t)
{
    return LerpUnclamped(a, b, Clamp01(t));
}

float MoveTowards(float from, float to, float step);
// The step is a distance along the line, not per axis: from (0, 0) to (3, 4), a step of 2.5 gives
// (1.5, 2).
Vec2f MoveTowards(Vec2f from, Vec2f to, float step);
Vec3f MoveTowards(Vec3f from, Vec3f to, float step);

// An axis-aligned rectangle of whole numbers; its edges are right for negative sizes too.
struct RectI
{
    int32_t x = 0;
    int32_t y = 0;
    int32_t width = 0;
    int32_t height = 0;

    // With x = 10 and width = -4 the edges are 6 and 10. The sum has to fit in int32.
    constexpr int32_t MinX() const { return width < 0 ? x + width : x; }
    constexpr int32_t MaxX() const { return width < 0 ? x : x + width; }
    constexpr int32_t MinY() const { return height < 0 ? y + height : y; }
    constexpr int32_t MaxY() const { return height < 0 ? y : y + height; }

    // Compares the fields, not the area: x = 10 with width -4 differs from x = 6 with width 4.
    friend constexpr bool operator==(RectI, RectI) = default;
};

inline constexpr float radiansToDegrees = 57.29578f;
inline constexpr float degreesToRadians = 0.017453292f;
// For angles worked out in double and rounded to float at the end, as the quaternion code does.
inline constexpr double degreesToRadiansDouble = 0.017453292519943295;

template <>
struct std::hash<Vec2i>
{
    size_t operator()(Vec2i v) const noexcept
    {
        // Packs x into the upper and y into the lower half. Going through uint32_t keeps a
        // negative y from spreading its sign over x: -1 becomes 0x00000000FFFFFFFF. The
        // multiplication comes before the shift and mixes low bits into higher ones.
        return (uint64_t(uint32_t(v.x)) << 32 | uint32_t(v.y)) * 0x9E3779B97F4A7C15u >> 7;
    }
};

template <>
struct std::hash<Vec3i>
{
    size_t operator()(Vec3i v) const noexcept
    {
        // The product is taken before the ^. A multiplier of its own for z keeps its bits from
        // simply lining up with those of x and y.
        return std::hash<Vec2i>()({v.x, v.y}) ^ uint64_t(uint32_t(v.z)) * 0xC2B2AE3D27D4EB4Fu;
    }
};

// Hashes the bits; -0 counts as 0. A NaN is refused with std::logic_error.
template <>
struct std::hash<Vec2f>
{
    // Not noexcept, unlike the integer hashes, because a NaN makes it throw.
    size_t operator()(Vec2f v) const;
};

template <>
struct std::hash<Vec3f>
{
    // Treats -0 and NaN in each component as the Vec2f hash does.
    size_t operator()(Vec3f v) const;
};
