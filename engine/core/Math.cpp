#include "engine/core/Math.h"

namespace Engine {
namespace {

constexpr float toRadians = pi / 180;

float Degrees0To360(float radians) {
    const float degrees = radians / toRadians;
    return degrees < 0 ? degrees + 360 : degrees;
}

}  // namespace

Quaternion Quaternion::FromEuler(Vec3 degrees) {
    const Vec3 half = degrees * (toRadians / 2);
    const Quaternion aboutZ{0, 0, std::sin(half.z), std::cos(half.z)};
    if (degrees.x == 0 && degrees.y == 0) return aboutZ;
    const Quaternion aboutX{std::sin(half.x), 0, 0, std::cos(half.x)};
    const Quaternion aboutY{0, std::sin(half.y), 0, std::cos(half.y)};
    return aboutY * aboutX * aboutZ;
}

Vec3 Quaternion::ToEuler() const {
    const float sinX = 2 * (w * x - y * z);
    // Looking straight up or down, turning about y and about z is the same: all of it goes to y.
    if (std::abs(sinX) > 0.99999f) {
        return {Degrees0To360(std::copysign(pi / 2, sinX)), Degrees0To360(2 * std::atan2(y, w)), 0};
    }
    return {Degrees0To360(std::asin(sinX)),
            Degrees0To360(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y))),
            Degrees0To360(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)))};
}

Placement Placement::Inverse() const {
    const float volume = Dot(right, Cross(up, forward));
    if (volume == 0) return {{}, {}, {}, {}};
    const Vec3 a = Cross(up, forward) * (1 / volume);
    const Vec3 b = Cross(forward, right) * (1 / volume);
    const Vec3 c = Cross(right, up) * (1 / volume);
    Placement back{{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}, {}};
    back.origin = back.Direction(origin) * -1;
    return back;
}

}  // namespace Engine
