#pragma once

#include <string>
#include <string_view>

namespace Vuderaz::Platform {

// Which version of the game this is, as a file among its content says: the version that players know, and the
// number that only grows.
struct BuildInfo {
    std::string appVersion, buildNumber;

    // Both are empty when the file is missing, or another one.
    static BuildInfo Load();
    static BuildInfo Parse(std::string_view text);
};

}  // namespace Vuderaz::Platform
