#pragma once

#include <optional>
#include <string>

#include "engine/core/DateTime.h"
#include "engine/core/Math.h"
#include "engine/core/Result.h"
#include "engine/data/Members.h"

namespace Vuderaz::Platform {

enum class AuthorizationStatus { NotDetermined, Denied, Authorized };
enum class NotificationStatus { Unavailable = -1, Unknown, Scheduled, Delivered };
enum class NotificationSource { Unknown, Local, Remote };

// Something that the device shows the player at its time, whatever they do then.
struct Notification {
    std::string title, description;
    std::optional<Engine::DateTime> fireTime;
    // The first of the game's channels when empty.
    std::string channelId{};
    // Comes back in what is reported of it.
    std::string campaignId{};
    // Names of pictures, for devices that show some: a small one, painted in the colour, and a large one.
    std::string appIconId{};
    Engine::Color color{0, 0, 0, 0};
    std::string additionalIconId{};

    static auto Fields() {
        using Own = Notification;
        return Engine::Members<&Own::title, &Own::description, &Own::fireTime, &Own::channelId,
                               &Own::campaignId, &Own::appIconId, &Own::additionalIconId>();
    }
};

// Whether devices would show it as it stands.
Engine::Result<> Check(const Notification& notification);

// A notification that the player has got.
struct NotificationData {
    std::string id;
    Notification notification;
    NotificationSource source = NotificationSource::Unknown;
};

}  // namespace Vuderaz::Platform
