#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/Members.h"

namespace Vuderaz::Platform {

enum class NotificationImportance { None = 0, Low = 2, Default = 3, High = 4 };
enum class LockScreenVisibility { Secret = -1, Private = 0, Public = 1 };

// A kind of notification that players can turn off on their phone without losing the others.
struct NotificationChannel {
    std::string id, name, description;
    NotificationImportance importance = NotificationImportance::Default;
    bool canBypassDnd = false;
    bool canShowBadge = true;
    bool enableLights = false;
    bool enableVibration = true;
    std::vector<std::int64_t> vibrationPattern;
    LockScreenVisibility lockScreenVisibility = LockScreenVisibility::Public;

    bool Enabled() const { return importance != NotificationImportance::None; }

    static auto Fields() {
        using Own = NotificationChannel;
        return Engine::Members<&Own::id, &Own::name, &Own::description, &Own::importance, &Own::canBypassDnd,
                               &Own::canShowBadge, &Own::enableLights, &Own::enableVibration,
                               &Own::vibrationPattern, &Own::lockScreenVisibility>();
    }
};

// What is reported about notifications, kind by kind.
struct NotificationCenterAnalyticsOptions {
    bool permissionStatus = true;
    bool channelsStatus = true;
    bool notificationScheduled = true;
    bool notificationCanceled = true;
    bool notificationOpened = true;
    bool notificationDelivered = true;
};

struct NotificationCenterOptions {
    // The game's name at the service that pushes notifications; empty for none of these.
    std::string pushId;
    // The first is for notifications that name none.
    std::vector<NotificationChannel> channelData;
    bool sendNotificationAnalytics = true;
    NotificationCenterAnalyticsOptions analyticsOptions;
};

}  // namespace Vuderaz::Platform
