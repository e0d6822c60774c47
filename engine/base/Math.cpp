#include "engine/base/Math.h"

#include <charconv>

namespace Engine {

Quaternion Quaternion::FromDegrees(const Vector3& degrees) {
    const float hx = degrees.x * kDegreesToRadians / 2, hy = degrees.y * kDegreesToRadians / 2,
                hz = degrees.z * kDegreesToRadians / 2;
    const Quaternion x{std::sin(hx), 0, 0, std::cos(hx)};
    const Quaternion y{0, std::sin(hy), 0, std::cos(hy)};
    const Quaternion z{0, 0, std::sin(hz), std::cos(hz)};
    return y * x * z;
}

Vector3 Quaternion::ToDegrees() const {
    const float sinX = std::clamp(2 * (w * x - y * z), -1.f, 1.f);
    Vector3 radians;
    radians.x = std::asin(sinX);
    if (std::fabs(sinX) > 0.99999f) {  // looking straight up or down: y and z turn about the same axis
        radians.y = 2 * std::atan2(y, w);
        radians.z = 0;
    } else {
        radians.y = std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y));
        radians.z = std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z));
    }
    const auto toDegrees = [](float angle) {
        const float degrees = angle / kDegreesToRadians;
        return degrees < 0 ? degrees + 360 : degrees;
    };
    return {toDegrees(radians.x), toDegrees(radians.y), toDegrees(radians.z)};
}

Quaternion Quaternion::operator*(const Quaternion& o) const {
    return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
            w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
}

Vector3 Quaternion::operator*(const Vector3& v) const {
    const Vector3 axis{x, y, z};
    const Vector3 twist = Cross(axis, v) * 2;
    return v + twist * w + Cross(axis, twist);
}

bool Color::Parse(std::string_view text, Color& color) {
    if (text.size() != 7 && text.size() != 9) return false;
    uint32_t bits = 0;
    const auto end = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
    if (text[0] != '#' || end.ec != std::errc{} || end.ptr != text.data() + text.size()) return false;
    if (text.size() == 7) bits = bits << 8 | 0xff;
    const auto channel = [bits](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255.f; };
    color = {channel(24), channel(16), channel(8), channel(0)};
    return true;
}

Matrix Matrix::Place(const Vector3& position, const Quaternion& rotation, const Vector3& scale) {
    if (rotation == Quaternion{}) return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, position};
    return {rotation * Vector3{scale.x, 0, 0}, rotation * Vector3{0, scale.y, 0}, rotation * Vector3{0, 0, scale.z},
            position};
}

Matrix Matrix::operator*(const Matrix& inner) const {
    return {Direction(inner.xAxis), Direction(inner.yAxis), Direction(inner.zAxis), Point(inner.origin)};
}

Matrix Matrix::Inverse() const {
    const Vector3 rowX = Cross(yAxis, zAxis), rowY = Cross(zAxis, xAxis), rowZ = Cross(xAxis, yAxis);
    const float volume = Dot(xAxis, rowX);
    if (std::fabs(volume) < 1e-20f) return {};
    Matrix inverse{Vector3{rowX.x, rowY.x, rowZ.x} / volume,
                   Vector3{rowX.y, rowY.y, rowZ.y} / volume,
                   Vector3{rowX.z, rowY.z, rowZ.z} / volume,
                   {}};
    inverse.origin = -inverse.Direction(origin);
    return inverse;
}

}  // namespace Engine
