#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Text.h"

namespace Vuderaz::Platform::Account {

// With whom players may sign in besides the game itself. Two of them exist on other devices only.
enum class ProviderType {
    GameCenter,
    GooglePlayGames,
    Facebook,
    SignInWithApple,
    DeviceId,
    Dummy = 99,
    Test = 100
};

namespace ProviderTypes {

inline constexpr std::array All{ProviderType::GameCenter, ProviderType::GooglePlayGames,
                                ProviderType::Facebook,   ProviderType::SignInWithApple,
                                ProviderType::DeviceId,   ProviderType::Dummy,
                                ProviderType::Test};

// As the authentication service knows them.
constexpr std::string_view ToCanonicalString(ProviderType type) {
    switch (type) {
        case ProviderType::GameCenter: return "gamecenter";
        case ProviderType::GooglePlayGames: return "googleplay";
        case ProviderType::Facebook: return "facebook";
        case ProviderType::SignInWithApple: return "appleid";
        case ProviderType::DeviceId: return "deviceid";
        case ProviderType::Dummy: return "dummyemail";
        case ProviderType::Test: return "test";
    }
    return "";
}

// As we call them: "SignInWithApple".
constexpr std::string_view NameOf(ProviderType type) {
    switch (type) {
        case ProviderType::GameCenter: return "GameCenter";
        case ProviderType::GooglePlayGames: return "GooglePlayGames";
        case ProviderType::Facebook: return "Facebook";
        case ProviderType::SignInWithApple: return "SignInWithApple";
        case ProviderType::DeviceId: return "DeviceId";
        case ProviderType::Dummy: return "Dummy";
        case ProviderType::Test: return "Test";
    }
    return "";
}

// By either name, in letters of any size.
inline std::optional<ProviderType> From(std::string_view name) {
    const std::string wanted = Engine::ToLower(name);
    for (const ProviderType type : All) {
        if (wanted == ToCanonicalString(type) || wanted == Engine::ToLower(NameOf(type))) return type;
    }
    return std::nullopt;
}

}  // namespace ProviderTypes
}  // namespace Vuderaz::Platform::Account
