/*
 * Draws a portrait for an id without any stored image: the id is hashed into a seed, the seed
 * picks a hue, and the hue colours a simple figure pixel by pixel. The same id therefore gives the
 * same picture.
 */
#include "platform/accounts/providers/LocalSignIn.h"

#include <cmath>

#include "engine/core/Math.h"
#include "engine/core/Random.h"

namespace Vuderaz::Platform::Account {
namespace {

using Engine::Vec2;
using Engine::Vec3;

// Bright ones, told apart by their hue alone.
Vec3 ColourOf(float hue, float lightness) {
    // The channels follow one cosine, a third of a turn apart. With a lightness of 0.8 they can
    // reach 1.05, which is clamped when the pixel is written.
    const auto part = [&](float angle) { return lightness + 0.25f * std::cos(hue + angle); };
    return {part(0), part(2.0944f), part(4.1888f)};
}

// How far a place lies within an ellipse: 1 inside, 0 outside, and something between at its edge.
float Within(Vec2 place, Vec2 middle, Vec2 radius) {
    constexpr float softness = 0.012f;
    const float x = (place.x - middle.x) / radius.x, y = (place.y - middle.y) / radius.y;
    // Times radius.x, the depth inside the edge is measured in picture widths: 0.012 of 256 pixels
    // makes a soft rim of about three.
    return Engine::Clamp01((1 - std::hypot(x, y)) * radius.x / softness);
}

}  // namespace

Engine::Task<Result<Engine::Picture>> LocalSignIn::FindPicture(std::string owner) const {
    if (!user) co_return Engine::MakeError(failure);
    if (!hasPictures) co_return Engine::MakeError("There is no picture of " + owner);
    std::uint64_t seed = 1469598103934665603u;
    // The cast gives letters beyond ASCII the same value whether char is signed or not; the
    // product wraps around by design of unsigned numbers.
    for (const char letter : owner) seed = (seed ^ static_cast<std::uint8_t>(letter)) * 1099511628211u;
    Engine::Random random(seed);
    const float hue = random.Float(0, 6.28f);
    const Vec3 light = ColourOf(hue, 0.8f), deep = ColourOf(hue, 0.6f), coat = ColourOf(hue + 2.5f, 0.5f);
    constexpr Vec3 face{1, 0.88f, 0.74f};

    // Head and shoulders before a ground that is lit from above.
    constexpr int size = 256;
    Engine::Picture picture(size, size);
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const Vec2 place{(static_cast<float>(x) + 0.5f) / size, (static_cast<float>(y) + 0.5f) / size};
            Vec3 colour = Engine::Mix(light, deep, place.y);
            // Later layers cover earlier ones. The shoulders begin at 1.04 - 0.38 = 0.66 and the
            // head ends at 0.45 + 0.23 = 0.68, so they overlap and no gap shows.
            colour = Engine::Mix(colour, coat, Within(place, {0.5f, 1.04f}, {0.4f, 0.38f}));
            colour = Engine::Mix(colour, face, Within(place, {0.5f, 0.45f}, {0.21f, 0.23f}));
            std::uint8_t* pixel = picture.At(x, y);
            for (const float part : {colour.x, colour.y, colour.z, 1.0f})
                *pixel++ = static_cast<std::uint8_t>(255 * Engine::Clamp01(part));
        }
    }
    co_return picture;
}

}  // namespace Vuderaz::Platform::Account
