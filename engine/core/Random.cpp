/*
 * A single 64-bit state drives each stream, and each draw advances it once, so the same seed and
 * the same order of calls repeat the same numbers.
 */
#include "engine/core/Random.h"

namespace Engine {

// PCG32: small, quick, and good enough that no player will find a pattern.
std::uint32_t Random::Next() {
    const std::uint64_t old = state;
    state = old * 6364136223846793005ULL + 1442695040888963407ULL;
    const auto mixed = static_cast<std::uint32_t>(((old >> 18) ^ old) >> 27);
    const auto turn = static_cast<std::uint32_t>(old >> 59);
    return (mixed >> turn) | (mixed << ((-turn) & 31));
}

void Random::Seed(std::uint64_t seed) {
    state = 0;
    Next();
    state += seed;
    Next();
}

int Random::Int(int from, int end) {
    if (end <= from) return from;
    const auto range = static_cast<std::uint32_t>(static_cast<std::int64_t>(end) - from);
    // The high half of the product lies between 0 and range - 1: with range 6, a draw of 2^31
    // gives 3.
    const std::uint64_t scaled = static_cast<std::uint64_t>(Next()) * range;
    return static_cast<int>(from + static_cast<std::int64_t>(scaled >> 32));
}

float Random::Float(float from, float to) {
    // The largest 24-bit number, which a float still holds exactly.
    constexpr float largest = 16777215.0f;
    return from + (to - from) * (static_cast<float>(Next() >> 8) / largest);
}

}  // namespace Engine
