/*
 * Declares the reporter that sends an analytics event for each step of a notification, from
 * permission and scheduling to opening. Its methods are const and end in Send, so callers may
 * report without first asking whether an event is wanted.
 */
#pragma once

#include <string>
#include <vector>

#include "platform/core/TextMap.h"
#include "platform/notifications/Notification.h"
#include "platform/notifications/NotificationCenterOptions.h"

namespace Vuderaz::Platform {

namespace Analytics {
class IAnalytics;
}

// Reports what becomes of notifications, as far as the game wants to know.
class NotificationAnalytics {
public:
    // The analytics are kept by reference and must outlive this object, while the options are
    // copied.
    NotificationAnalytics(Analytics::IAnalytics& analytics, const NotificationCenterOptions& options);

    void PermissionStatus(AuthorizationStatus status) const;
    void ChannelStatus(const std::vector<NotificationChannel>& channels) const;
    void NotificationScheduled(const NotificationData& scheduled) const;
    void BulkNotificationScheduled(const std::vector<std::string>& ids,
                                   const std::vector<Notification>& notifications) const;
    void NotificationCanceled(const std::string& id) const;
    void BulkNotificationCanceled(const std::vector<std::string>& ids) const;
    // In the background, the player had the game closed or put away.
    void NotificationDelivered(const NotificationData& data, bool background) const;
    void NotificationOpened(const NotificationData& data, bool background) const;

    // NotificationCenter stores the player's answer under this key and PermissionStatus reads it
    // back. Under another name, answers already stored would no longer be found.
    static constexpr const char* dontAskAgainKey = "Vuderaz.Platform.Notifications.DontAskAgain";

private:
    void Send(bool isWanted, const char* event, const TextMap& parameters) const;

    Analytics::IAnalytics& analytics;
    NotificationCenterAnalyticsOptions options;
};

}  // namespace Vuderaz::Platform
