#pragma once

#include <optional>
#include <string>

#include "engine/core/DateTime.h"
#include "engine/core/Math.h"
#include "engine/core/Result.h"
#include "engine/data/Members.h"
#include "engine/data/WriteColor.h"

namespace Vuderaz::Platform {

enum class AuthorizationStatus { NotDetermined, Denied, Authorized };
enum class NotificationStatus { Unavailable = -1, Unknown, Scheduled, Delivered };
enum class NotificationSource { Unknown, Local, Remote };
// Phones fold a text unless it is a big one.
enum class NotificationStyle { None = 0, BigTextStyle = 2 };
// Which notifications of a group make a sound.
enum class GroupAlertBehaviours { GroupAlertAll = 0, GroupAlertSummary = 1, GroupAlertChildren = 2 };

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

    // --- What few of them need

    // It comes again each time so much has passed; only once when 0.
    int repeatSeconds = 0;
    // For how many things it stands; not told when below 0.
    int number = -1;
    NotificationStyle style = NotificationStyle::None;
    // Counts on from its time as long as it is seen.
    bool usesStopwatch = false;
    // The time that it tells, whenever it comes.
    std::optional<Engine::DateTime> customTimestamp{};
    // Those of a group are shown as one, in the order of their keys, below their summary.
    std::string group{}, sortKey{};
    bool isGroupSummary = false;
    GroupAlertBehaviours groupAlertBehaviour = GroupAlertBehaviours::GroupAlertAll;

    // The one that follows this from now on, if it repeats.
    std::optional<Notification> Next() const;

    static auto Fields() {
        using Own = Notification;
        return Engine::Members<&Own::title, &Own::description, &Own::fireTime, &Own::channelId,
                               &Own::campaignId, &Own::appIconId, &Own::color, &Own::additionalIconId,
                               &Own::repeatSeconds, &Own::number, &Own::style, &Own::usesStopwatch,
                               &Own::customTimestamp, &Own::group, &Own::sortKey, &Own::isGroupSummary,
                               &Own::groupAlertBehaviour>();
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
