#pragma once

#include <chrono>
#include <string>
#include <unordered_map>

namespace Backend {

// Holds back whoever asks faster than any game would. Everybody may ask so often at once, and again each time
// that so much time has gone by.
class Pace {
public:
    Pace(int atOnce, std::chrono::milliseconds again) : atOnce(atOnce), again(again) {}

    // Counts as asked when it is allowed.
    bool Allows(const std::string& who);

private:
    int atOnce;
    std::chrono::nanoseconds again;
    // When they will be as free as somebody new; who is already needn't be remembered.
    std::unordered_map<std::string, std::chrono::nanoseconds> restedAt;
    std::size_t mostBeforeCleaning = 1'000;
};

}  // namespace Backend
