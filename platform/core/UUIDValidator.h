#pragma once

#include <string_view>

namespace Vuderaz::Platform {

// Whether a text has the form of every account's identifier: "2f1b8c44-5a0e-4c1d-9a57-0d7c1be3f6a2".
constexpr bool IsValidUUID(std::string_view text) {
    constexpr std::string_view form = "00000000-0000-0000-0000-000000000000";
    if (text.size() != form.size()) return false;
    for (std::size_t i = 0; i < form.size(); ++i) {
        const char letter = text[i];
        const bool isDigit = (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'f') ||
                             (letter >= 'A' && letter <= 'F');
        if (form[i] == '-' ? letter != '-' : !isDigit) return false;
    }
    return true;
}

}  // namespace Vuderaz::Platform
