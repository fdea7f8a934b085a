/*
 * Schedules, cancels and reports notifications, keeping three parties in step: the device that
 * shows them, the cache that remembers them between runs, and analytics. Ids are texts outside and
 * numbers on the device, so calls with an id go through NumberOf first. Schedule and Cancel do the
 * shared work, and the public methods around them add the fitting event. On construction it
 * reports what happened since the last run; from then on Receive handles what the device tells.
 */
#include "platform/notifications/NotificationCenter.h"

#include <algorithm>
#include <charconv>

#include "engine/core/Random.h"
#include "engine/storage/Files.h"
#include "engine/storage/PreferenceStore.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/events/PlatformApplicationEvents.h"
#include "platform/notifications/DesktopNotifications.h"

namespace Vuderaz::Platform {

VuderazPlatformBuilder& VuderazPlatformBuilder::WithNotificationCenter(NotificationCenterOptions wanted) {
    return With(ServicePlace::NotificationCenter, [wanted = std::move(wanted)](VuderazPlatform& platform) {
        auto* analytics = platform.Find<Analytics::IAnalytics>();
        // The center takes its analytics by reference, so without them it isn't added.
        if (!analytics) return;
        platform.Add<NotificationCenter>(
            wanted,
            std::make_unique<DesktopNotifications>(platform.Get<PlatformApplicationEvents>(),
                                                   platform.File("notifications.json")),
            FilePersistency(Engine::Files::Current().PathOf("ScheduledNotifications.json")), *analytics,
            platform.Get<PlatformIdentification>(), platform.Get<PlatformLogger>());
        platform.Report(PlatformService::Notifications);
    });
}

namespace {

constexpr const char* invalidId = "The id parameter is invalid.";

// Ids are numbers for the device, and texts for everybody else.
std::optional<int> NumberOf(std::string_view id) {
    // For a blank text the search finds nothing and returns npos, which min cuts down to the size,
    // leaving an empty view.
    id.remove_prefix(std::min(id.find_first_not_of(' '), id.size()));
    id = id.substr(0, id.find_last_not_of(' ') + 1);
    int number = 0;
    const auto [end, error] = std::from_chars(id.data(), id.data() + id.size(), number);
    // The whole text must be used up: " 12 " gives 12, while "12a", a blank text or a number too
    // large for int gives nothing.
    if (id.empty() || error != std::errc() || end != id.data() + id.size()) return std::nullopt;
    return number;
}

// Two with one id would replace each other.
int NewId(const NotificationCache& cache) {
    static Engine::Random random;
    // Draws again until the id is free. Schedule adds each id to the cache before it draws the
    // next, so those of one batch differ too.
    for (;;) {
        const int id = random.Int(1, std::numeric_limits<int>::max());
        if (!cache.Contains(std::to_string(id))) return id;
    }
}

// Throws at the first incomplete channel, which stops the construction of the center before the
// device gets any of them.
void CheckChannels(const std::vector<NotificationChannel>& channels) {
    for (const NotificationChannel& channel : channels) {
        if (channel.id.empty())
            throw std::invalid_argument(
                "Cannot register notification channel, the channel ID is not specified.");
        const std::string problem = "Cannot register notification channel: " + channel.id;
        if (channel.name.empty()) throw std::invalid_argument(problem + " , the channel Name is not set.");
        if (channel.description.empty())
            throw std::invalid_argument(problem + " , the channel Description is not set.");
    }
}

}  // namespace

// Members are set up in the order of their declaration: analytics and tags read the options, and
// tags take the logger, so those must come earlier in the class.
NotificationCenter::NotificationCenter(NotificationCenterOptions wanted,
                                       std::unique_ptr<NotificationDevice> wantedDevice, FilePersistency file,
                                       Analytics::IAnalytics& events, PlatformIdentification& identification,
                                       const PlatformLogger& wantedLogger)
    : options(std::move(wanted)),
      device(std::move(wantedDevice)),
      cache(std::move(file)),
      analytics(events, options),
      logger(wantedLogger),
      tags(options.pushId, identification, logger) {
    CheckChannels(options.channelData);
    device->SetChannels(options.channelData);
    // Asked of the device after the channels are set, so the report tells their state there, not
    // just what the options say.
    analytics.ChannelStatus(device->Channels());
    // The handler holds this object, so the center must stay where it is while subscribed. Dispose
    // ends the subscription.
    device->received.Subscribe([this](const NotificationData& data) { Receive(data); });
    if (Authorization() == AuthorizationStatus::Authorized) tags.Enable();
    ReportWhatHappenedMeanwhile();
    logger.LogInfo("[NotificationCenter] Initialized.");
    analytics.PermissionStatus(Authorization());
}

void NotificationCenter::Dispose() { device->received.Clear(); }

void NotificationCenter::ReportWhatHappenedMeanwhile() {
    if (const std::optional<NotificationData> touched = LastInteractedNotification())
        analytics.NotificationOpened(*touched, true);
    // Expired entries leave the cache, or move on if they repeat, whatever the device says. Only
    // those it calls delivered are reported.
    const std::vector<NotificationData> expired = cache.TakeExpired();
    for (const NotificationData& data : expired) {
        const std::optional<int> id = NumberOf(data.id);
        if (id && device->StatusOf(*id) == NotificationStatus::Delivered)
            analytics.NotificationDelivered(data, true);
    }
    if (!expired.empty()) cache.Save();
}

void NotificationCenter::RequestAuthorization() {
    logger.LogInfo("[NotificationCenter] Authorization requested.");
    // A player who agreed before isn't asked again, and AuthorizationChanged isn't raised then.
    if (Authorization() == AuthorizationStatus::Authorized) return;
    device->RequestAuthorization([this](AuthorizationStatus status, bool dontAskAgain) {
        // Stored before the report, since PermissionStatus reads this mark back from the
        // preferences.
        Engine::PreferenceStore::Current().Set(NotificationAnalytics::dontAskAgainKey, dontAskAgain ? 1 : 0);
        analytics.PermissionStatus(status);
        if (status == AuthorizationStatus::Authorized) tags.Enable();
        // Comes last, so that listeners find the tags enabled already.
        AuthorizationChanged(status);
    });
}

Result<std::string> NotificationCenter::ScheduleLocalNotification(Notification notification) {
    // A list of one, which Schedule changes in place: the event then carries the channel that was
    // filled in.
    std::vector<Notification> only{std::move(notification)};
    const Result<std::vector<std::string>> ids = Schedule(only);
    if (!ids) return ids.error();
    analytics.NotificationScheduled({ids->front(), only.front()});
    return ids->front();
}

Result<> NotificationCenter::ScheduleLocalNotification(const std::string& id, Notification notification) {
    const std::optional<int> number = NumberOf(id);
    if (!number) return Engine::MakeError(invalidId);
    std::vector<Notification> only{std::move(notification)};
    const Result<std::vector<std::string>> ids = Schedule(only, number);
    if (!ids) return ids.error();
    // Reports the id as Schedule wrote it, so " 7" becomes "7", the form the cache uses.
    analytics.NotificationScheduled({ids->front(), only.front()});
    return {};
}

Result<> NotificationCenter::UpdateScheduledNotification(const std::string& id, Notification notification) {
    // An id that can't be read gives Unavailable and is refused here too.
    if (CheckScheduledNotificationStatus(id) != NotificationStatus::Scheduled)
        return Engine::MakeError("No notification waits under this id.");
    return ScheduleLocalNotification(id, std::move(notification));
}

NotificationStatus NotificationCenter::CheckScheduledNotificationStatus(const std::string& id) const {
    const std::optional<int> number = NumberOf(id);
    return number ? device->StatusOf(*number) : NotificationStatus::Unavailable;
}

Result<> NotificationCenter::ClearNotificationFromStatusBar(const std::string& id) {
    const std::optional<int> number = NumberOf(id);
    if (!number) return Engine::MakeError(invalidId);
    device->ClearDisplayed(*number);
    return {};
}

Result<std::vector<std::string>> NotificationCenter::ScheduleLocalNotifications(
    std::vector<Notification> notifications) {
    Result<std::vector<std::string>> ids = Schedule(notifications);
    if (ids) analytics.BulkNotificationScheduled(*ids, notifications);
    return ids;
}

// Works in two passes: all notifications are checked before the device gets the first, so one bad
// entry leaves nothing scheduled. A wanted id goes to every element, so it belongs with a list of
// one.
Result<std::vector<std::string>> NotificationCenter::Schedule(std::vector<Notification>& notifications,
                                                              std::optional<int> wantedId) {
    logger.LogInfo("[NotificationCenter] Scheduling {0} notification{1}.", notifications.size(),
                   notifications.size() > 1 ? "s" : "");
    if (Authorization() != AuthorizationStatus::Authorized) {
        return Engine::MakeError(
            "Attempting to schedule local notifications without authorization, please call "
            "RequestAuthorization first.");
    }
    const std::vector<NotificationChannel>& channels = options.channelData;
    for (Notification& notification : notifications) {
        if (notification.channelId.empty() && !channels.empty()) notification.channelId = channels.front().id;
        Result<> checked = Check(notification);
        // Replaces an earlier problem, so with both a bad text and an unknown channel, the channel
        // is told. If the options name no channels, every notification ends here.
        if (std::ranges::find(channels, notification.channelId, &NotificationChannel::id) == channels.end())
            checked = Engine::MakeError("There is no channel '" + notification.channelId + "'.");
        if (!checked) {
            logger.LogError("[NotificationCenter] Error scheduling notification: {0}",
                            Engine::Describe(checked.error()));
            return checked.error();
        }
    }
    std::vector<std::string> ids;
    for (const Notification& notification : notifications) {
        const int id = wantedId ? *wantedId : NewId(cache);
        // A new id is drawn against the cache, while a wanted one is used as it is and takes over
        // the entry there.
        device->Schedule(id, notification);
        ids.push_back(std::to_string(id));
        cache.Add(ids.back(), notification);
    }
    // Written once for the whole batch.
    cache.Save();
    return ids;
}

Result<> NotificationCenter::CancelScheduledNotification(const std::string& id) {
    Result<> canceled = Cancel({id});
    if (canceled) analytics.NotificationCanceled(id);
    return canceled;
}

Result<> NotificationCenter::CancelScheduledNotifications(const std::vector<std::string>& ids) {
    Result<> canceled = Cancel(ids);
    // The event is sent only if every id could be canceled.
    if (canceled) analytics.BulkNotificationCanceled(ids);
    return canceled;
}

// Goes on after a problem and gathers one line for each. With "5" waiting and "x" unreadable, 5 is
// canceled and the result is still an error.
Result<> NotificationCenter::Cancel(const std::vector<std::string>& ids) {
    std::string problems;
    for (const std::string& id : ids) {
        const std::optional<int> number = NumberOf(id);
        // The device is asked even for an id that the cache doesn't know; only the cache decides
        // whether that is a problem.
        if (number) device->Cancel(*number);
        if (!number) {
            problems += invalidId + std::string("\n");
        } else if (!cache.Remove(std::to_string(*number))) {
            problems += "Cannot cancel a notification that was not scheduled first!\n";
        }
    }
    cache.Save();
    return problems.empty() ? Result<>() : Engine::MakeError(problems);
}

void NotificationCenter::CancelAllScheduledNotifications() {
    // Comes before the look at the cache, so the device is cleared even when no ids are
    // remembered.
    device->CancelAll();
    const std::vector<std::string> ids = cache.Ids();
    if (ids.empty()) return;
    // The ids were copied out beforehand, as Clear forgets them.
    analytics.BulkNotificationCanceled(ids);
    cache.Clear();
}

void NotificationCenter::Receive(const NotificationData& data) {
    if (data.source == NotificationSource::Local) {
        // The cache is brought up to date before listeners hear of it. If one schedules the same
        // id again, its new entry isn't passed over or removed afterwards.
        cache.Pass(data.id);
        cache.Save();
        analytics.NotificationDelivered(data, false);
        // A local notification that arrives while the game runs counts as delivered and opened at
        // once. Those from other sources go to the listeners only.
        analytics.NotificationOpened(data, false);
    }
    NotificationReceived(data);
}

}  // namespace Vuderaz::Platform
