/*
 * Keeps the time, channel, campaign and repetition of scheduled notifications in a file. The
 * constructor reads it, after which changes are made in memory and reach the file only with Save;
 * Clear deletes the file as well.
 */
#include "platform/notifications/NotificationCache.h"

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"

namespace Vuderaz::Platform {

// The file has to be declared before the map, which is read from it. If nothing can be read, the
// map starts empty.
NotificationCache::NotificationCache(FilePersistency wanted)
    : file(std::move(wanted)),
      scheduled(file.Read<decltype(scheduled)>().value_or(decltype(scheduled)())) {}

void NotificationCache::Add(const std::string& id, const Notification& notification) {
    scheduled.Set(id, {*notification.fireTime, notification.channelId, notification.campaignId,
                       notification.repeatSeconds});
}

// Title and description aren't kept, so they are empty in what comes back.
Notification NotificationCache::Describe(const ScheduledNotification& known) {
    Notification notification{.fireTime = known.fireDate};
    notification.channelId = known.channelId;
    notification.campaignId = known.campaignId;
    notification.repeatSeconds = known.repeatSeconds;
    return notification;
}

void NotificationCache::Pass(const std::string& id) {
    const ScheduledNotification* known = scheduled.Find(id);
    if (!known) return;
    const auto next = Describe(*known).Next();
    next ? Add(id, *next) : void(scheduled.Remove(id));
}

std::vector<std::string> NotificationCache::Ids() const {
    std::vector<std::string> ids;
    for (const auto& [id, notification] : scheduled) ids.push_back(id);
    return ids;
}

std::vector<NotificationData> NotificationCache::TakeExpired() {
    const Engine::Clock& clock = Engine::Clock::Current();
    std::vector<NotificationData> expired;
    for (const auto& [id, known] : scheduled) {
        // One due at this very moment counts as expired.
        if (clock.ToUtc(known.fireDate) > clock.UtcNow()) continue;
        expired.push_back({id, Describe(known), NotificationSource::Local});
    }
    // Done after the loop above, as Pass may remove entries from the map being walked. The list
    // keeps the time that passed, while a repeating entry moves on to its next.
    for (const NotificationData& data : expired) Pass(data.id);
    return expired;
}

void NotificationCache::Save() const {
    if (const Engine::Result<> written = file.WriteInPassing(scheduled); !written) {
        Engine::LogWarning("[NotificationCenter] Failed to save data due to IO error: " +
                           Engine::Describe(written.error()));
    }
}

void NotificationCache::Clear() {
    scheduled.Clear();
    file.Delete();
}

}  // namespace Vuderaz::Platform
