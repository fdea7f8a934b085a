#pragma once

#include <cstdint>
#include <string_view>

#include "engine/core/Text.h"

namespace Vuderaz::Platform {

// Two sums over the letters, which take turns. What was stored is found again by it, so it can't change.
inline std::int32_t HashOf(std::string_view text) {
    std::uint32_t sums[2] = {5381, 5381};
    const std::u16string letters = Engine::ToUtf16(text);
    for (std::size_t i = 0; i < letters.size() && letters[i]; ++i)
        sums[i % 2] = sums[i % 2] * 33 ^ letters[i];
    return static_cast<std::int32_t>(sums[0] + sums[1] * 1566083941u);
}

}  // namespace Vuderaz::Platform
