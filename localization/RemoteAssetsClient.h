#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <string>

#include "engine/async/Task.h"
#include "engine/data/ReadData.h"

namespace Vuderaz::Localization {

// What the server says about a language's newest file.
struct LocalizationInfo {
    static auto Fields() {
        return Engine::Members<&LocalizationInfo::url, &LocalizationInfo::language,
                               &LocalizationInfo::version, &LocalizationInfo::assetSize,
                               &LocalizationInfo::metadata>();
    }

    std::string url, language;
    std::int64_t version = 0, assetSize = 0;
    Engine::OrderedMap<std::string, std::string> metadata;
};

// How looking for newer texts has ended.
enum class LocalizationStatus {
    SameLanguageDownloaded,
    // The server had those of another one, which are kept for whoever chooses it.
    DifferentLanguageDownloaded,
    // What was downloaded earlier is as new.
    Latest,
    // The caller didn't want the file.
    UserCancel,
    NotFound,
    ServerError,
    NetworkError,
    // The file itself couldn't be fetched, or is of no use.
    DownloadS3Error
};

// The server that keeps newer texts than those that the game came with.
struct RemoteAssetsClient {
    std::string apiUrl;
    std::string projectName;
    std::int64_t buildNumber = 0;
    std::chrono::seconds requestTimeout{30};

    // Whether to fetch the file, now that it's known which.
    using OnInfo = std::function<bool(const LocalizationInfo& info)>;

    // Keeps the newest texts of a language for the runs to come.
    static Engine::Task<LocalizationStatus> DownloadLocalizationFile(RemoteAssetsClient client,
                                                                     std::string languageId,
                                                                     OnInfo onInfo = {});
};

}  // namespace Vuderaz::Localization
