#include "platform/accounts/providers/LocalSignIn.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/Random.h"

namespace Vuderaz::Platform::Account {
namespace {

using Colour = std::array<std::uint8_t, 4>;

// Bright ones, told apart by their hue alone.
Colour ColourOf(float hue, float lightness) {
    Colour colour{0, 0, 0, 255};
    for (int i = 0; i < 3; ++i) {
        const float angle = hue + static_cast<float>(i) * 2.0944f;
        colour[i] = static_cast<std::uint8_t>(255 * (lightness + 0.25f * std::cos(angle)));
    }
    return colour;
}

}  // namespace

Engine::Task<Result<Engine::Picture>> LocalSignIn::FindPicture(std::string owner) const {
    if (!user) co_return Engine::MakeError(failure);
    std::uint64_t seed = 1469598103934665603u;
    for (const char letter : owner) seed = (seed ^ static_cast<std::uint8_t>(letter)) * 1099511628211u;
    Engine::Random random(seed);
    const float hue = random.Float(0, 6.28f);
    const Colour ground = ColourOf(hue, 0.7f), ink = ColourOf(hue + 2.5f, 0.45f);

    // A pattern of squares, the same on both sides.
    constexpr int cells = 7, cellSize = 32;
    std::array<std::array<bool, cells>, cells> isInked{};
    for (int y = 1; y < cells - 1; ++y) {
        for (int x = 1; x <= cells / 2; ++x) isInked[y][x] = isInked[y][cells - 1 - x] = random.Int(2) == 0;
    }
    Engine::Picture picture(cells * cellSize, cells * cellSize);
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x)
            std::ranges::copy(isInked[y / cellSize][x / cellSize] ? ink : ground, picture.At(x, y));
    }
    co_return picture;
}

}  // namespace Vuderaz::Platform::Account
