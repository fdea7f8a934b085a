#pragma once

#include <string>
#include <vector>

#include "platform/core/FilePersistency.h"
#include "platform/notifications/Notification.h"

namespace Vuderaz::Platform {

// Remembers from run to run which notifications were scheduled, so that the next one can tell what became of
// them.
class NotificationCache {
public:
    explicit NotificationCache(FilePersistency file);

    bool Contains(const std::string& id) const { return scheduled.Contains(id); }
    void Add(const std::string& id, const Notification& notification);
    bool Remove(const std::string& id) { return scheduled.Remove(id); }
    // Its time has come. One that repeats stays known.
    void Pass(const std::string& id);
    std::vector<std::string> Ids() const;
    // Forgets those whose time has passed, and tells them.
    std::vector<NotificationData> TakeExpired();

    // What can't be written is only known to this run.
    void Save() const;
    void Clear();

private:
    struct ScheduledNotification {
        Engine::DateTime fireDate;
        std::string channelId, campaignId;
        int repeatSeconds = 0;

        static auto Fields() {
            using Own = ScheduledNotification;
            return Engine::Members<&Own::fireDate, &Own::channelId, &Own::campaignId, &Own::repeatSeconds>();
        }
    };

    static Notification Describe(const ScheduledNotification& known);

    FilePersistency file;
    Engine::OrderedMap<std::string, ScheduledNotification> scheduled;
};

}  // namespace Vuderaz::Platform
