#pragma once

#include <chrono>
#include <string>
#include <unordered_map>

namespace Backend {

// How much each has asked for lately. It wears off as time goes by.
class Haste {
public:
    // How long until they are as free as somebody new.
    std::chrono::nanoseconds Of(const std::string& who) const;
    void Add(const std::string& who, std::chrono::nanoseconds more);

private:
    // When that will be; who is free already needn't be remembered.
    std::unordered_map<std::string, std::chrono::nanoseconds> restedAt;
    std::size_t mostBeforeCleaning = 1'000;
};

}  // namespace Backend
