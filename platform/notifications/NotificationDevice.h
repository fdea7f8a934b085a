#pragma once

#include <functional>
#include <vector>

#include "engine/core/Event.h"
#include "platform/notifications/Notification.h"
#include "platform/notifications/NotificationCenterOptions.h"

namespace Vuderaz::Platform {

// The part of the device that shows notifications, also when the game isn't in front. Everything is asked and
// told on the main thread.
class NotificationDevice {
public:
    virtual ~NotificationDevice() = default;

    virtual AuthorizationStatus Authorization() const = 0;
    // Tells what the player answered, and whether they never want to be asked again.
    using Answered = std::function<void(AuthorizationStatus, bool dontAskAgain)>;
    virtual void RequestAuthorization(Answered answered) = 0;

    // As the player left them: they may have turned some off.
    virtual std::vector<NotificationChannel> Channels() const = 0;
    virtual void SetChannels(const std::vector<NotificationChannel>& channels) = 0;

    // In place of one that waits under this id.
    virtual void Schedule(int id, const Notification& notification) = 0;
    virtual NotificationStatus StatusOf(int id) const = 0;
    virtual void Cancel(int id) = 0;
    virtual void CancelAll() = 0;
    // Takes away what the player sees of them now, or of one.
    virtual void ClearDisplayed() = 0;
    virtual void ClearDisplayed(int id) = 0;

    // The one that the player touched to come here.
    virtual std::optional<NotificationData> LastInteracted() const = 0;
    virtual void OpenSettings() = 0;

    // One appeared while the game runs.
    Engine::Event<const NotificationData&> received;
};

}  // namespace Vuderaz::Platform
