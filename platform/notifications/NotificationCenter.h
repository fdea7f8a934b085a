#pragma once

#include <memory>

#include "platform/notifications/NotificationAnalytics.h"
#include "platform/notifications/NotificationCache.h"
#include "platform/notifications/NotificationDevice.h"
#include "platform/notifications/PushTags.h"

namespace Vuderaz::Platform {

// Where the game schedules notifications for its player, and hears what became of them.
class NotificationCenter {
public:
    NotificationCenter(NotificationCenterOptions options, std::unique_ptr<NotificationDevice> device,
                       FilePersistency file, Analytics::IAnalytics& analytics,
                       PlatformIdentification& identification, const PlatformLogger& logger);
    void Dispose();

    AuthorizationStatus Authorization() const { return device->Authorization(); }
    // Asks the player, unless they agreed before.
    void RequestAuthorization();
    void OpenSettings() { device->OpenSettings(); }

    // The id of what was scheduled.
    Result<std::string> ScheduleLocalNotification(Notification notification);
    // All of them or none.
    Result<std::vector<std::string>> ScheduleLocalNotifications(std::vector<Notification> notifications);
    // Under an id of the caller's, in place of what waits there. Ids are whole numbers.
    Result<> ScheduleLocalNotification(const std::string& id, Notification notification);
    // Only one that still waits.
    Result<> UpdateScheduledNotification(const std::string& id, Notification notification);
    NotificationStatus CheckScheduledNotificationStatus(const std::string& id) const;
    Result<> CancelScheduledNotification(const std::string& id);
    // Those that can be canceled are, whatever is wrong with the others.
    Result<> CancelScheduledNotifications(const std::vector<std::string>& ids);
    void CancelAllScheduledNotifications();
    void ClearNotificationsFromStatusBar() { device->ClearDisplayed(); }
    Result<> ClearNotificationFromStatusBar(const std::string& id);

    // The one that the player touched to start the game.
    std::optional<NotificationData> LastInteractedNotification() const { return device->LastInteracted(); }

    PushTags& Tags() { return tags; }

    Engine::Event<AuthorizationStatus> AuthorizationChanged;
    // While the game runs.
    Engine::Event<const NotificationData&> NotificationReceived;

private:
    void ReportWhatHappenedMeanwhile();
    Result<std::vector<std::string>> Schedule(std::vector<Notification>& notifications,
                                              std::optional<int> id = {});
    Result<> Cancel(const std::vector<std::string>& ids);
    void Receive(const NotificationData& data);

    NotificationCenterOptions options;
    std::unique_ptr<NotificationDevice> device;
    NotificationCache cache;
    NotificationAnalytics analytics;
    PlatformLogger logger;
    PushTags tags;
};

}  // namespace Vuderaz::Platform
