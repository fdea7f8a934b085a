#pragma once

#include <cstddef>
#include <string_view>

namespace Protocol {

// Each gain has a name, under which it counts once. The game and its server remember the same of them.
struct GainNames {
    static constexpr std::size_t longest = 64;
    static constexpr bool IsName(std::string_view text) { return !text.empty() && text.size() <= longest; }

    // Some wait for days on a device that nobody plays with.
    static constexpr int mostRemembered = 200;

    // A prize of several kinds counts piece by piece: "order-7/0" is one of "order-7".
    static constexpr bool IsPartOf(std::string_view whole, std::string_view part) {
        return part.starts_with(whole) && (part.size() == whole.size() || part[whole.size()] == '/');
    }

    // What begins like this happens once, and on one device: nobody comes upon it again.
    static constexpr std::string_view onlyHere = "gain-", levelFee = "fee-";
    static constexpr bool CanComeAgain(std::string_view name) {
        return !name.starts_with(onlyHere) && !name.starts_with(levelFee);
    }
};

}  // namespace Protocol
