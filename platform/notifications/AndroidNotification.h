#pragma once

#include <cstdint>

#include "platform/notifications/Notification.h"
#include "platform/notifications/NotificationCenterOptions.h"

namespace Vuderaz::Platform {

// A notification as phones are handed it, where moments, spans, colours and choices are numbers.
struct AndroidNotification {
    static auto Fields() {
        using Own = AndroidNotification;
        return Engine::Members<&Own::title, &Own::text, &Own::smallIcon, &Own::fireTime, &Own::largeIcon,
                               &Own::style, &Own::number, &Own::shouldAutoCancel, &Own::usesStopwatch,
                               &Own::group, &Own::groupSummary, &Own::groupAlertBehaviour, &Own::sortKey,
                               &Own::intentData, &Own::showTimestamp, &Own::color, &Own::repeatInterval,
                               &Own::customTimestamp>();
    }

    static AndroidNotification From(const Notification& notification);
    // As it comes back, with what it belongs to.
    NotificationData ToNotificationData(int id, const std::string& channelId) const;

    std::string title, text, smallIcon;
    std::int64_t fireTime = 0;
    std::string largeIcon;
    int style = 0, number = -1;
    bool shouldAutoCancel = false, usesStopwatch = false;
    std::string group;
    bool groupSummary = false;
    int groupAlertBehaviour = 0;
    std::string sortKey;
    // What the game wants to know again when the notification is touched.
    std::string intentData;
    bool showTimestamp = false;
    std::int32_t color = 0;  // none when 0
    std::int64_t repeatInterval = -1, customTimestamp = -1;
};

// Between our values and those numbers. What isn't one of the choices is the usual one.
struct AndroidNotificationExtensions {
    // Milliseconds since 1970. What isn't marked as UTC counts as local time.
    static std::int64_t ToLong(Engine::DateTime time);
    static Engine::DateTime ToDatetime(std::int64_t milliseconds);
    // -1 stands for none.
    static std::int64_t ToLong(std::optional<Engine::TimeSpan> span);
    static Engine::TimeSpan ToTimeSpan(std::int64_t milliseconds) {
        return std::chrono::milliseconds(milliseconds);
    }
    // A byte each for opacity, red, green and blue. 0 stands for none.
    static std::int32_t ToInt(std::optional<Engine::Color> color);
    static Engine::Color ToColor(std::int32_t argb);
    static NotificationImportance ToImportance(int number);
    static LockScreenVisibility ToLockScreenVisibility(int number);
    static NotificationStyle ToNotificationStyle(int number);
    static GroupAlertBehaviours ToGroupAlertBehaviours(int number);
};

}  // namespace Vuderaz::Platform
