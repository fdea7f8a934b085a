/*
 * Gradient noise: each whole place gets a slope picked by hashing its coordinates, and the heights
 * that the four slopes around a point give there are blended. No state is kept between calls.
 */
#include "engine/core/Noise.h"

#include <array>
#include <cmath>
#include <cstdint>

#include "engine/core/Math.h"

namespace Engine {
namespace {

// The slope at a whole place, in one of eight directions.
float SlopeTimes(int x, int y, Vec2 way) {
    constexpr float diagonal = 0.70710678f;
    static constexpr std::array<Vec2, 8> slopes{{{1, 0},
                                                 {diagonal, diagonal},
                                                 {0, 1},
                                                 {-diagonal, diagonal},
                                                 {-1, 0},
                                                 {-diagonal, -diagonal},
                                                 {0, -1},
                                                 {diagonal, -diagonal}}};
    std::uint32_t mixed = static_cast<std::uint32_t>(x) * 0x9E3779B1u + static_cast<std::uint32_t>(y);
    mixed = (mixed ^ (mixed >> 15)) * 0x85EBCA77u;
    mixed = (mixed ^ (mixed >> 13)) * 0xC2B2AE3Du;
    // The top three bits pick one of the eight slopes.
    const Vec2 slope = slopes[mixed >> 29];
    return slope.x * way.x + slope.y * way.y;
}

// Runs from 0 to 1 and is flat at both ends, so that neighboring squares join without a crease;
// Smooth(0.5) is 0.5.
float Smooth(float t) { return t * t * t * (t * (t * 6 - 15) + 10); }

}  // namespace

float PerlinNoise(float x, float y) {
    // Rounded down first, as a bare cast would take -0.5 to 0 and mix up the squares on both sides
    // of zero.
    const float left = std::floor(x), bottom = std::floor(y);
    // Zero at whole places, where the result is therefore 0.5.
    const Vec2 in{x - left, y - bottom};
    const int column = static_cast<int>(left), row = static_cast<int>(bottom);
    const float low =
        Mix(SlopeTimes(column, row, in), SlopeTimes(column + 1, row, {in.x - 1, in.y}), Smooth(in.x));
    const float high = Mix(SlopeTimes(column, row + 1, {in.x, in.y - 1}),
                           SlopeTimes(column + 1, row + 1, {in.x - 1, in.y - 1}), Smooth(in.x));
    // The hills of such a landscape are half the diagonal of a square high.
    return Clamp01(0.5f + Mix(low, high, Smooth(in.y)) * 0.70710678f);
}

}  // namespace Engine
