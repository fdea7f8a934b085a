#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Singleton.h"

namespace Vuderaz::Platform {

// Which version of the game this is, as a file among its content says: the version that players know, and the
// number that only grows. And who made it, when, and for whom.
struct BuildInfo {
    std::string appVersion, buildNumber, buildDate;
    bool isRetail = false, isDevelopment = false;
    std::string companyName, productName, bundleIdentifier;

    // All is empty when the file is missing, damaged, or another one.
    static BuildInfo Load();
    static BuildInfo Parse(std::string_view text);
};

// As the file has it.
std::string ToString(const BuildInfo& info);

// Whether the game was updated since it was played last.
class LastRun : public Engine::Singleton<LastRun> {
public:
    const std::string& BuildNumber() const { return buildNumber; }
    bool HasBuildNumberChanged() const { return hasChanged; }

    void WhenCreated() override;

private:
    std::string buildNumber;
    bool hasChanged = false;
};

}  // namespace Vuderaz::Platform
