/*
 * Turns what happens to notifications into named analytics events with text parameters. The public
 * methods gather the parameters, with helpers for what several events share, and hand them to
 * Send, which drops the event if its option is off. Nothing is remembered between events; the
 * choice of options is settled in the constructor.
 */
#include "platform/notifications/NotificationAnalytics.h"

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Text.h"
#include "engine/storage/PreferenceStore.h"
#include "platform/analytics/IAnalytics.h"

namespace Vuderaz::Platform {
namespace {

// Used for the dates of bulk events and for the time of opening. DateOf writes ISO 8601 instead,
// so readers of the events meet both forms.
constexpr const char* generalDate = "MM/dd/yyyy HH:mm:ss";

std::string TruthText(bool value) { return value ? "True" : "False"; }

// Takes a function or a pointer to a member, as std::invoke handles both. An empty list gives an
// empty text.
template <class List, class TextOf>
std::string Joined(const List& list, TextOf textOf) {
    std::string text;
    bool isFirst = true;
    for (const auto& element : list) {
        // A flag, not a look at whether the text is empty, decides on the comma. So an empty first
        // element keeps its place: "" and "b" give ",b", and lists joined side by side still match
        // by position.
        if (!std::exchange(isFirst, false)) text += ',';
        text += std::invoke(textOf, element);
    }
    return text;
}

std::string Itself(const std::string& text) { return text; }

std::string DateOf(const Notification& notification) {
    // Without a fire time, the default date is sent in its place.
    return Engine::ToISO8601String(notification.fireTime.value_or(Engine::DateTime()));
}

TextMap ParametersOf(const NotificationData& data) {
    return {{"unique_id", data.id},
            {"channel", data.notification.channelId},
            {"campaign_id", data.notification.campaignId}};
}

TextMap DeliveryParametersOf(const NotificationData& data, bool background) {
    TextMap parameters = ParametersOf(data);
    parameters.Set("background", TruthText(background));
    parameters.Set("scheduled_date", DateOf(data.notification));
    return parameters;
}

}  // namespace

// When the game wants no analytics at all, every single option is turned off here, so the methods
// need to look at their own option only.
NotificationAnalytics::NotificationAnalytics(Analytics::IAnalytics& analytics,
                                             const NotificationCenterOptions& wanted)
    : analytics(analytics),
      options(wanted.sendNotificationAnalytics
                  ? wanted.analyticsOptions
                  : NotificationCenterAnalyticsOptions{false, false, false, false, false, false}) {}

void NotificationAnalytics::Send(bool isWanted, const char* event, const TextMap& parameters) const {
    // Callers have built the parameters by now, wanted or not, so these must be valid even for an
    // event that is off.
    if (isWanted) analytics.SendEvent(std::string("notifications:") + event, parameters);
}

void NotificationAnalytics::PermissionStatus(AuthorizationStatus status) const {
    const bool dontAskAgain = Engine::PreferenceStore::Current().Get(dontAskAgainKey, 0) != 0;
    const bool isKnown = status != AuthorizationStatus::NotDetermined;
    // A status not yet determined is sent as "unknown". The stored mark counts only while
    // permission is lacking, so one left from an earlier refusal isn't reported once the player
    // has agreed.
    Send(options.permissionStatus, "PermissionStatus",
         {{"status", isKnown ? Engine::ToLower(Engine::NameOf(status)) : "unknown"},
          {"dont_ask_again", TruthText(dontAskAgain && status != AuthorizationStatus::Authorized)}});
}

void NotificationAnalytics::ChannelStatus(const std::vector<NotificationChannel>& channels) const {
    TextMap parameters;
    // Each channel is a parameter of its own, with the id as its name.
    for (const NotificationChannel& channel : channels)
        parameters.Set(channel.id, TruthText(channel.Enabled()));
    Send(options.channelsStatus, "ChannelStatus", parameters);
}

void NotificationAnalytics::NotificationScheduled(const NotificationData& scheduled) const {
    TextMap parameters = ParametersOf(scheduled);
    parameters.Set("scheduled_date", DateOf(scheduled.notification));
    Send(options.notificationScheduled, "NotificationScheduled", parameters);
}

// Ids and notifications must be in the same order, as the joined lists are matched by position:
// the second date belongs to the second id.
void NotificationAnalytics::BulkNotificationScheduled(const std::vector<std::string>& ids,
                                                      const std::vector<Notification>& notifications) const {
    const auto date = [](const Notification& notification) {
        // Relies on a fire time being set; Check refuses a notification without one before it can
        // be scheduled.
        return Engine::FormatDate(*notification.fireTime, generalDate);
    };
    Send(options.notificationScheduled, "BulkNotificationScheduled",
         {{"unique_ids", Joined(ids, Itself)},
          {"channel_ids", Joined(notifications, &Notification::channelId)},
          {"campaign_ids", Joined(notifications, &Notification::campaignId)},
          {"scheduled_dates", Joined(notifications, date)}});
}

void NotificationAnalytics::NotificationCanceled(const std::string& id) const {
    Send(options.notificationCanceled, "NotificationCanceled", {{"unique_id", id}});
}

void NotificationAnalytics::BulkNotificationCanceled(const std::vector<std::string>& ids) const {
    Send(options.notificationCanceled, "BulkNotificationCanceled", {{"unique_ids", Joined(ids, Itself)}});
}

void NotificationAnalytics::NotificationDelivered(const NotificationData& data, bool background) const {
    Send(options.notificationDelivered, "NotificationDelivered", DeliveryParametersOf(data, background));
}

void NotificationAnalytics::NotificationOpened(const NotificationData& data, bool background) const {
    TextMap parameters = DeliveryParametersOf(data, background);
    // The local time of this call, unlike scheduled_date, which comes from the notification
    // itself.
    parameters.Set("opened_date", Engine::FormatDate(Engine::Clock::Current().LocalNow(),
                                                     std::string(generalDate) + " zzz"));
    Send(options.notificationOpened, "NotificationOpened", parameters);
}

}  // namespace Vuderaz::Platform
