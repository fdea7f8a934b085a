#pragma once

#include <array>
#include <string_view>

namespace Vuderaz::Platform::Account {

// With whom players may sign in besides the game itself.
enum class ProviderType { GooglePlayGames = 1, Facebook = 2, Dummy = 99 };

namespace ProviderTypes {

inline constexpr std::array All{ProviderType::GooglePlayGames, ProviderType::Facebook, ProviderType::Dummy};

// As the authentication service knows them.
constexpr std::string_view ToCanonicalString(ProviderType type) {
    switch (type) {
        case ProviderType::GooglePlayGames: return "googleplay";
        case ProviderType::Facebook: return "facebook";
        case ProviderType::Dummy: return "dummyemail";
    }
    return "";
}

}  // namespace ProviderTypes
}  // namespace Vuderaz::Platform::Account
