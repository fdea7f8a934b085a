#pragma once

#include <chrono>
#include <cstdint>
#include <string>

#include "engine/async/Task.h"
#include "localization/LanguageData.h"

namespace Vuderaz::Localization {

// The server that keeps newer texts than those that the game came with.
struct RemoteAssetsClient {
    std::string apiUrl;
    std::string projectName;
    std::int64_t buildNumber = 0;
    std::chrono::seconds requestTimeout{30};

    // The file with the newest texts of a language; empty when those that are known are as new.
    static Engine::Task<Engine::Result<std::string>> DownloadNewer(RemoteAssetsClient client,
                                                                   std::string languageId,
                                                                   TextsVersion known);
};

}  // namespace Vuderaz::Localization
