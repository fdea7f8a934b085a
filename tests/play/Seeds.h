#pragma once

#include <cstdio>
#include <cstdlib>
#include <utility>

namespace Game {

// Which runs of something that chance decides are tried. More or others than usual, by hand:
// LOOPRIDE_SEEDS=300, or LOOPRIDE_SEEDS=301-600 beside it.
struct Seeds {
    explicit Seeds(int usual) : last(usual) {
        const char* wanted = std::getenv("LOOPRIDE_SEEDS");
        if (wanted && std::sscanf(wanted, "%d-%d", &first, &last) == 1) last = std::exchange(first, 1);
    }
    int first = 1, last;
};

}  // namespace Game
