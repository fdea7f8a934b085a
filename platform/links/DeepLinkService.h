#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "platform/core/logging/PlatformLogger.h"
#include "platform/core/networking/ServiceClient.h"
#include "platform/links/DeepLink.h"
#include "platform/links/DeepLinkConfig.h"

namespace Vuderaz::Platform {

class PlatformIdentification;

namespace DeepLink {

// What a new link is for. Without a domain it gets the game's own.
struct LinkWish {
    std::string actionId;
    std::optional<std::string> domain{};
    // The service's own choice when 0.
    int secondsToExpire = 0;
};

// Makes links that others can open, and finds out what a link wants that the player came by.
class DeepLinkService {
public:
    DeepLinkService(DeepLinkConfig config, IPlatformNetworking& networking,
                    const PlatformIdentification& identification, PlatformLogger logger);

    // By which the player came, when the game starts or later. Those of other domains than the game's mean
    // nothing here.
    void OpenLink(const std::string& url);

    // Each link that was opened, once it is known what it wants.
    Engine::Event<const DeepLink&> OnDeepLink;
    // The last one of this run with this action.
    template <class T>
    std::optional<T> GetSessionParameter(const std::string& actionId) const {
        const auto found = sessionLinks.find(actionId);
        return found == sessionLinks.end() ? std::nullopt : PayloadOf<T>(found->second);
    }
    // Only those opened from now on.
    template <class T>
    void Subscribe(const std::string& actionId, std::function<void(const T&)> callback) {
        OnDeepLink.Subscribe([this, actionId, callback = std::move(callback)](const DeepLink& link) {
            if (link.actionId != actionId) return;
            if (const std::optional<T> payload = PayloadOf<T>(link)) callback(*payload);
        });
    }

    // The payload is any record.
    template <class T>
    Engine::Task<Result<DeepLink>> GenerateLink(const LinkWish& wish, const T& payload) const {
        return Generate(wish, ToJson(payload));
    }

    // Whenever it becomes known what made the player install the game; the last answer is kept.
    Engine::Event<const Attribution&> OnAttribution;
    const std::optional<Attribution>& LastAttribution() const { return attribution; }

    // Notes that the player installed the game because of a link. All installs of one link can be listed.
    Engine::Task<Result<InstallEvent>> CreateInstallEvent(const std::string& shortId);
    Engine::Task<Result<std::vector<InstallEvent>>> FetchInstallEvents(const std::string& shortId) const;

private:
    Engine::Task<Result<DeepLink>> Generate(const LinkWish& wish, std::string payload) const;
    void Resolve(const std::string& shortId);

    template <class T>
    std::optional<T> PayloadOf(const DeepLink& link) const {
        const Result<T> payload = link.Payload<T>();
        if (payload) return *payload;
        logger.LogDebug("[DeepLink] Failed to deserialize session parameter: " +
                        Engine::Describe(payload.error()));
        return std::nullopt;
    }

    DeepLinkConfig config;
    ServiceClient service;
    const PlatformIdentification& identification;
    PlatformLogger logger;
    std::map<std::string, DeepLink> sessionLinks;
    std::optional<Attribution> attribution;
};

}  // namespace DeepLink
}  // namespace Vuderaz::Platform
