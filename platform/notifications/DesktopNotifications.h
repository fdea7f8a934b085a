#pragma once

#include "platform/core/FilePersistency.h"
#include "platform/notifications/DisplayedNotifications.h"
#include "platform/notifications/NotificationDevice.h"

namespace Vuderaz::Platform {

class PlatformApplicationEvents;

// A computer. It shows notifications as long as the game runs, in a corner of its desktop or, without one, in
// the log, and comes to the front when one is touched. Those whose time comes while the game is closed are
// missed, unless "Device.ClosedNotifications" says that they were "delivered", or "opened" as well. Phones
// would ask the player first and let them turn channels off: "Device.NotificationPermission" and the channels
// in the file stand for that.
class DesktopNotifications : public NotificationDevice {
public:
    DesktopNotifications(PlatformApplicationEvents& events, FilePersistency file);
    ~DesktopNotifications() override;

    AuthorizationStatus Authorization() const override;
    void RequestAuthorization(Answered answered) override;
    std::vector<NotificationChannel> Channels() const override { return state.channels; }
    void SetChannels(const std::vector<NotificationChannel>& channels) override;
    void Schedule(int id, const Notification& notification) override;
    NotificationStatus StatusOf(int id) const override;
    void Cancel(int id) override;
    void CancelAll() override;
    void ClearDisplayed() override { displayed.ClearAll(); }
    void ClearDisplayed(int id) override { displayed.Clear(std::to_string(id)); }
    std::optional<NotificationData> LastInteracted() const override;
    void OpenSettings() override;

    static constexpr const char* whileClosedKey = "Device.ClosedNotifications";

private:
    struct State {
        std::vector<NotificationChannel> channels;
        // By id.
        Engine::OrderedMap<std::string, Notification> pending;

        static auto Fields() { return Engine::Members<&State::channels, &State::pending>(); }
    };

    // Moves what is due to where it belongs, and lets it come again if it repeats.
    template <class Take>
    bool TakeDue(Take take);
    void ShowDue();
    void Show(const std::string& id, const Notification& notification);
    void Save() const;

    PlatformApplicationEvents& events;
    FilePersistency file;
    State state;
    // By id, what came due while the game was closed.
    Engine::OrderedMap<std::string, Notification> meanwhile;
    DisplayedNotifications displayed;
    std::optional<NotificationData> lastTouched;  // in this run
    Engine::Subscription frames, away;
};

}  // namespace Vuderaz::Platform
