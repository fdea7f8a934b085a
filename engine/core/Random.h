#pragma once

#include <cstdint>
#include <random>
#include <utility>
#include <vector>

#include "engine/core/Service.h"

namespace Engine {

// A seedable stream of random numbers, the same on every machine.
class Random {
public:
    explicit Random(std::uint64_t seed = std::random_device()()) { Seed(seed); }

    void Seed(std::uint64_t seed);

    std::uint32_t Next();
    // From `from` up to, but never reaching, `end`; an empty range gives `from`.
    int Int(int from, int end);
    int Int(int end) { return Int(0, end); }
    // Both ends can come.
    float Float(float from = 0, float to = 1);

private:
    std::uint64_t state = 0;
};

// The streams that the game draws from. What decides play has a stream of its own, so that one sparkle more
// never changes a level that is played again from its seed.
class Randoms : public Service<Randoms> {
public:
    Random play;
    Random shuffle;
    Random decoration;

    void Seed(std::uint64_t seed) {
        play.Seed(seed);
        shuffle.Seed(seed + 1);
        decoration.Seed(seed + 2);
    }
};

// Shuffles in place, from the back, with the one generator that all shuffles of the game share.
struct ListShuffle {
    template <class List>
    static void Shuffle(List& list) {
        Random& rng = Randoms::Current().shuffle;
        for (int n = static_cast<int>(list.size()); n > 1; --n) {
            const int k = rng.Int(n);
            if (k != n - 1) std::swap(list[k], list[n - 1]);
        }
    }
};

}  // namespace Engine
