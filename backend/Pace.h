#pragma once

#include "backend/Haste.h"

namespace Backend {

// Holds back whoever asks faster than any game would. Everybody may ask so often at once, and again each time
// that so much time has gone by.
class Pace {
public:
    Pace(int atOnce, std::chrono::milliseconds again) : atOnce(atOnce), again(again) {}

    bool Allows(const std::string& who) const { return haste.Of(who) <= (atOnce - 1) * again; }
    void Count(const std::string& who) { haste.Add(who, again); }

private:
    int atOnce;
    std::chrono::nanoseconds again;
    Haste haste;
};

}  // namespace Backend
