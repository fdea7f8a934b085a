#pragma once

#include <string>

#include "game/state/Stored.h"

namespace Game {

// How far home has shown the player's points in an event, so that what is new can fly to its button. Another
// run begins at 0.
class ShownTotal {
public:
    explicit ShownTotal(const std::string& key) : total(key), run(key + "Run") {}

    int In(const std::string& wanted) const { return run.Get() == wanted ? total.Get() : 0; }
    // Whether anything was shown in that run.
    bool IsOf(const std::string& wanted) const { return run.Get() == wanted; }
    void Set(const std::string& newRun, int newTotal) {
        run.Set(newRun);
        total.Set(newTotal);
    }

private:
    Stored<int> total;
    Stored<std::string> run;
};

}  // namespace Game
