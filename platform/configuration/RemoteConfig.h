#pragma once

#include <chrono>
#include <optional>

#include "engine/core/Listening.h"
#include "platform/configuration/RemoteConfigOptions.h"
#include "platform/core/logging/PlatformLogger.h"
#include "platform/core/networking/ServiceClient.h"

namespace Vuderaz::Platform {

class IPlatformDeviceInfo;
class PlatformIdentification;
class VuderazPlatform;

namespace Account {
class PlatformAccountManager;
}

// One JSON object that the game's makers write for all players, fetched when the game starts and when the
// player comes back after a while, or is another one. The device remembers the last good one.
class RemoteConfig : public Engine::Handled {
public:
    RemoteConfig(const RemoteConfigOptions& options, VuderazPlatform& platform);
    void Begin() { Download(); }
    void Dispose() {
        returning.Stop();
        signingIn.Stop();
    }

    // A member of the object as a record; an empty one where it is missing or says something else.
    template <class T>
    T Get(const std::string& rootElement, T otherwise = {}) const {
        const auto found = document.find(rootElement);
        if (found == document.end()) return otherwise;
        const Result<T> read = FromJson<T>(found->dump());
        if (read) return *read;
        logger.LogError("[RemoteConfig] Could not deserialize server response. Error={0}",
                        Engine::Describe(read.error()));
        return otherwise;
    }

    // All of it, or the debug text where there is one. Records are read from the service's all the same.
    std::string DebugRemoteConfigData() const { return debugText.empty() ? ToJson(document) : debugText; }
    void SetDebugRemoteConfigData(std::string text) { debugText = std::move(text); }
    // Texts that the options bring along for that.
    const std::vector<std::string>& DebugConfigs() const { return debugConfigs; }

    // Fetches it anew now, and tells all readers even if it is the same.
    void ForceUpdate();
    // Takes the place of the one known.
    void UpdateLocalConfig(const Engine::Json& newest);

    // The service picks what fits the player by these. Some names stand there twice.
    TextMap QueryParameters() const;
    void AddCustomParameters(const TextMap& parameters);

    // After each download either of the last two, then that it is finished.
    Engine::Event<> DownloadStarted, DownloadFinished, ConfigChanged, ConfigUnchanged;
    Engine::Event<const std::string&> DownloadFailed;

private:
    void Download();
    void DownloadForAnother();
    Engine::Task<> Fetch();
    void Take(const Result<WithStatus<Engine::Json>>& answer);
    void Fail(const std::string& reason);

    ServiceClient service;
    std::string storageKey;
    TextMap headers;
    const PlatformIdentification& identification;
    const IPlatformDeviceInfo& device;
    const Account::PlatformAccountManager& accounts;
    PlatformLogger logger;
    Engine::Listening returning, signingIn;
    // Whose it is: the account for which the last download is under way or has arrived.
    std::string player;

    Engine::Json document = Engine::Json::object();
    std::string debugText;
    std::vector<std::string> debugConfigs;
    TextMap customParameters;
    bool isDownloading = false, shouldDownloadAgain = false, isForced = false;
    std::chrono::nanoseconds downloadTime{};
};

}  // namespace Vuderaz::Platform
