#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "engine/reflect/Record.h"

// Vectors, rotations, colours and matrices of the scene. x grows to the right, y upwards, z away from the viewer.

namespace Engine {

struct Vector2 {
    float x = 0, y = 0;

    Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    Vector2 operator*(float k) const { return {x * k, y * k}; }
    Vector2 operator/(float k) const { return {x / k, y / k}; }
    Vector2 operator-() const { return {-x, -y}; }
    Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    bool operator==(const Vector2&) const = default;
    float Length() const { return std::sqrt(x * x + y * y); }
    // The zero vector when the length is (nearly) zero.
    Vector2 Normalised() const {
        const float length = Length();
        return length > 1e-5f ? *this / length : Vector2{};
    }
    RECORD(Vector2, x, y)
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    Vector3() = default;
    Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    Vector3(Vector2 v) : x(v.x), y(v.y) {}
    operator Vector2() const { return {x, y}; }
    Vector3 operator+(const Vector3& o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vector3 operator-(const Vector3& o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vector3 operator*(float k) const { return {x * k, y * k, z * k}; }
    Vector3 operator/(float k) const { return {x / k, y / k, z / k}; }
    Vector3 operator-() const { return {-x, -y, -z}; }
    Vector3& operator+=(const Vector3& o) { return *this = *this + o; }
    Vector3& operator-=(const Vector3& o) { return *this = *this - o; }
    bool operator==(const Vector3&) const = default;
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    Vector3 Normalised() const {
        const float length = Length();
        return length > 1e-5f ? *this / length : Vector3{};
    }
    RECORD(Vector3, x, y, z)
};

inline Vector3 Scale(const Vector3& a, const Vector3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
inline float Dot(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vector3 Cross(const Vector3& a, const Vector3& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

// A rotation.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    // Turns about z, then x, then y, in degrees; positive z turns to the left (counter-clockwise on screen).
    static Quaternion FromDegrees(const Vector3& degrees);
    // The angles that FromDegrees would take, each in 0..360.
    Vector3 ToDegrees() const;

    Quaternion operator*(const Quaternion& o) const;
    Vector3 operator*(const Vector3& v) const;
    Quaternion Inverse() const { return {-x, -y, -z, w}; }
    bool operator==(const Quaternion&) const = default;
    RECORD(Quaternion, x, y, z, w)
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    Color operator+(const Color& o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    Color operator-(const Color& o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
    Color operator*(float k) const { return {r * k, g * k, b * k, a * k}; }
    Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    bool operator==(const Color&) const = default;
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    // "#RRGGBB" or "#RRGGBBAA"; false when the text is neither.
    static bool Parse(std::string_view text, Color& color);
    RECORD(Color, r, g, b, a)
};

// A colour as vertices carry it. A float channel is clamped to 0..1, multiplied by 255 and truncated.
struct Color32 {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    Color32() = default;
    Color32(uint8_t r, uint8_t g, uint8_t b, uint8_t a) : r(r), g(g), b(b), a(a) {}
    Color32(const Color& c) : r(ToByte(c.r)), g(ToByte(c.g)), b(ToByte(c.b)), a(ToByte(c.a)) {}
    operator Color() const { return {r / 255.f, g / 255.f, b / 255.f, a / 255.f}; }
    bool operator==(const Color32&) const = default;

private:
    static uint8_t ToByte(float channel) { return static_cast<uint8_t>(std::clamp(channel, 0.f, 1.f) * 255.f); }
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vector2 Centre() const { return {x + width / 2, y + height / 2}; }
    Vector2 Size() const { return {width, height}; }
    bool Contains(Vector2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
    bool Overlaps(const Rect& o) const { return x < o.Right() && o.x < Right() && y < o.Top() && o.y < Top(); }
    bool operator==(const Rect&) const = default;
    RECORD(Rect, x, y, width, height)
};

// Placement in space: three axes (scaled) and an origin.
struct Matrix {
    Vector3 xAxis{1, 0, 0}, yAxis{0, 1, 0}, zAxis{0, 0, 1}, origin;

    static Matrix Place(const Vector3& position, const Quaternion& rotation, const Vector3& scale);
    Vector3 Point(const Vector3& p) const { return Direction(p) + origin; }
    Vector3 Direction(const Vector3& d) const { return xAxis * d.x + yAxis * d.y + zAxis * d.z; }
    Matrix operator*(const Matrix& inner) const;
    // The identity when the matrix flattens space.
    Matrix Inverse() const;
};

// a + (b - a) * k with k clamped to 0..1.
template <class T>
T Lerp(const T& a, const T& b, float k) {
    return a + (b - a) * std::clamp(k, 0.f, 1.f);
}

constexpr float kDegreesToRadians = 0.017453292519943295f;

}  // namespace Engine
