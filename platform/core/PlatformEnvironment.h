#pragma once

#include <string_view>

namespace Vuderaz::Platform {

// Which set of servers and stored files the game uses.
enum class PlatformEnvironment { Sandbox, Internal, Alpha, Development, Staging, Production };

// As servers know it. Some of ours share theirs.
constexpr std::string_view ToLowercaseString(PlatformEnvironment environment) {
    switch (environment) {
        case PlatformEnvironment::Sandbox:
        case PlatformEnvironment::Development: return "development";
        case PlatformEnvironment::Internal:
        case PlatformEnvironment::Staging: return "staging";
        case PlatformEnvironment::Alpha: return "alpha";
        case PlatformEnvironment::Production: return "production";
    }
    return "unknown";
}

}  // namespace Vuderaz::Platform
