#pragma once

#include <cstdint>
#include <string>

#include "platform/core/JsonText.h"

namespace Vuderaz::Platform::DeepLink {

// An address that one player sends to another, and what it is for: an invitation, for instance.
struct DeepLink {
    std::string shortId;
    // What the game is to do.
    std::string actionId;
    std::string creatorAccountId;
    std::string domain;
    // What it needs for that, as JSON.
    std::string payloadString;
    // The whole address.
    std::string shortLink;
    std::int64_t expirationTimestamp = 0;  // seconds since 1970

    template <class T>
    Engine::Result<T> Payload() const {
        return FromJson<T>(payloadString);
    }

    static auto Fields() {
        using Own = DeepLink;
        return Engine::Members<Engine::As("short_id", &Own::shortId), Engine::As("action_id", &Own::actionId),
                               Engine::As("creator_account_id", &Own::creatorAccountId),
                               Engine::As("domain", &Own::domain), Engine::As("payload", &Own::payloadString),
                               Engine::As("short_link", &Own::shortLink),
                               Engine::As("expiration_timestamp", &Own::expirationTimestamp)>();
    }
};

// Somebody who came to the game by a link, and installed it.
struct InstallEvent {
    std::string id, originatingDeepLinkShortId, accountId, projectId;
    std::string environment;     // "production"
    std::int64_t timestamp = 0;  // seconds since 1970

    static auto Fields() {
        using Own = InstallEvent;
        return Engine::Members<Engine::As("Id", &Own::id),
                               Engine::As("originating_deeplink_short_id", &Own::originatingDeepLinkShortId),
                               Engine::As("account_id", &Own::accountId),
                               Engine::As("platform_project_id", &Own::projectId),
                               Engine::As("platform_environment", &Own::environment),
                               Engine::As("timestamp", &Own::timestamp)>();
    }
};

// What made the player install the game.
struct Attribution {
    std::string trackerId;
    // What the link by which they came is for.
    std::string payload;
    DeepLink originatingDeepLink;
};

}  // namespace Vuderaz::Platform::DeepLink
