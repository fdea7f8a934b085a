#pragma once

#include <string>
#include <vector>

#include "game/match3/level/Level.h"

namespace Rivoze::Source::Match3 {

// Tells two levels apart. Their ids, recorded moves and groups don't count.
struct LevelHelper {
    struct Rules {
        // Whether one colour is as good as another.
        bool areCandiesEquivalent = false;
        // Whether it matters what spawners bring first.
        bool shouldCheckQueue = true;
    };
    // What is other in the second, for people: "column 3, row 5: startHP is 1 instead of 2".
    static std::vector<std::string> Differences(const Level& expected, const Level& found, Rules rules);
    static bool AreLevelsDifferent(const Level& expected, const Level& found, Rules rules) {
        return !Differences(expected, found, rules).empty();
    }
};

}  // namespace Rivoze::Source::Match3
