/*
 * Turns a Notification into the flat form of plain numbers and text that phones take, and back
 * again. From writes moments as milliseconds, colours as packed bytes and choices as integers, and
 * ToNotificationData undoes this with the same set of converters. The flat form has no id and no
 * channel, so the caller gives both on the way back. Campaign and source have no fields of their
 * own either and travel as JSON inside intentData.
 */
#include "platform/notifications/AndroidNotification.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/EnumNames.h"
#include "engine/data/ReadData.h"
#include "platform/core/JsonText.h"

namespace Vuderaz::Platform {
namespace {

using Convert = AndroidNotificationExtensions;

// The JSON inside intentData. Its keys are a format of their own: notifications that were handed
// over earlier come back with the old ones, so a renamed key loses their campaign or source.
struct IntentData {
    static auto Fields() {
        return Engine::Members<Engine::As("campaign_id", &IntentData::campaignId), &IntentData::source>();
    }
    std::optional<std::string> campaignId;
    std::string source;
};

// The list decides what is known, not the enum: a value that the enum has but the list lacks also
// becomes the usual one. A new choice must therefore be added to its list below.
template <class Choice>
Choice ChoiceOf(int number, std::initializer_list<Choice> choices, Choice usual) {
    const auto known = std::ranges::find(choices, static_cast<Choice>(number));
    return known == choices.end() ? usual : *known;
}

}  // namespace

// --- Numbers

std::int64_t AndroidNotificationExtensions::ToLong(Engine::DateTime time) {
    return Engine::Clock::Current().ToUtc(time).UnixMilliseconds();
}

// Gives local time, so a moment that was given as UTC comes back as the same moment on the local
// clock.
Engine::DateTime AndroidNotificationExtensions::ToDatetime(std::int64_t milliseconds) {
    return Engine::Clock::Current().ToLocal(
        Engine::DateTime::FromUnix(std::chrono::milliseconds(milliseconds)));
}

std::int64_t AndroidNotificationExtensions::ToLong(std::optional<Engine::TimeSpan> span) {
    // Whatever is finer than a millisecond is cut off, not rounded.
    return span ? std::chrono::duration_cast<std::chrono::milliseconds>(*span).count() : -1;
}

std::int32_t AndroidNotificationExtensions::ToInt(std::optional<Engine::Color> color) {
    if (!color) return 0;
    std::uint32_t argb = 0;
    // Each turn moves the earlier parts up by eight bits, so opacity ends in the highest byte.
    // Clamping keeps a part from spilling into its neighbour. Opacity 1, red 1, green 0.5 and blue
    // 0 give 255, 255, 128 and 0, which is 0xFFFF8000, or -32768 as a signed number.
    for (const float part : {color->a, color->r, color->g, color->b})
        argb = argb << 8 | static_cast<std::uint32_t>(std::nearbyint(Engine::Clamp01(part) * 255));
    return static_cast<std::int32_t>(argb);
}

Engine::Color AndroidNotificationExtensions::ToColor(std::int32_t argb) {
    // The bits are unsigned so that an opaque colour, which is negative as an int, shifts without
    // its sign. The shift comes before the mask: for 0xFFFF8000, part(1) is 128 / 255, about
    // 0.502.
    const auto part = [bits = static_cast<std::uint32_t>(argb)](int byte) {
        return static_cast<float>(bits >> 8 * byte & 255) / 255;
    };
    return {part(2), part(1), part(0), part(3)};
}

NotificationImportance AndroidNotificationExtensions::ToImportance(int number) {
    using enum NotificationImportance;
    return ChoiceOf(number, {None, Low, Default, High}, Default);
}

LockScreenVisibility AndroidNotificationExtensions::ToLockScreenVisibility(int number) {
    using enum LockScreenVisibility;
    return ChoiceOf(number, {Secret, Private, Public}, Public);
}

NotificationStyle AndroidNotificationExtensions::ToNotificationStyle(int number) {
    using enum NotificationStyle;
    return ChoiceOf(number, {None, BigTextStyle}, None);
}

GroupAlertBehaviours AndroidNotificationExtensions::ToGroupAlertBehaviours(int number) {
    using enum GroupAlertBehaviours;
    return ChoiceOf(number, {GroupAlertAll, GroupAlertSummary, GroupAlertChildren}, GroupAlertAll);
}

// --- Whole notifications

AndroidNotification AndroidNotification::From(const Notification& notification) {
    // What isn't set below keeps the default of its field, such as -1 for an interval that doesn't
    // repeat.
    AndroidNotification phones;
    phones.title = notification.title;
    phones.text = notification.description;
    phones.smallIcon = notification.appIconId;
    phones.largeIcon = notification.additionalIconId;
    if (notification.fireTime) phones.fireTime = Convert::ToLong(*notification.fireTime);
    phones.style = static_cast<int>(notification.style);
    // Each counts as one unless it says otherwise.
    phones.number = notification.number < 0 ? 1 : notification.number;
    phones.shouldAutoCancel = true;
    phones.usesStopwatch = notification.usesStopwatch;
    phones.group = notification.group;
    phones.groupSummary = notification.isGroupSummary;
    phones.groupAlertBehaviour = static_cast<int>(notification.groupAlertBehaviour);
    phones.sortKey = notification.sortKey;
    phones.color = Convert::ToInt(notification.color);
    if (notification.repeatSeconds > 0)
        phones.repeatInterval = Convert::ToLong(std::chrono::seconds(notification.repeatSeconds));
    // Kept apart from the moment itself, because -1 is also a valid number of milliseconds. The
    // way back looks only at this flag.
    phones.showTimestamp = notification.customTimestamp.has_value();
    if (notification.customTimestamp) phones.customTimestamp = Convert::ToLong(*notification.customTimestamp);
    IntentData intent{{}, "Local"};
    if (!notification.campaignId.empty()) intent.campaignId = notification.campaignId;
    phones.intentData = ToJson(intent);
    return phones;
}

NotificationData AndroidNotification::ToNotificationData(int id, const std::string& channelId) const {
    Notification notification{title, text, Convert::ToDatetime(fireTime), channelId};
    notification.appIconId = smallIcon;
    notification.additionalIconId = largeIcon;
    // No colour comes back as black with no opacity, which ToInt turns into 0 again.
    notification.color = Convert::ToColor(color);
    notification.style = Convert::ToNotificationStyle(style);
    // A count below 0 has become 1 in From and stays 1 here.
    notification.number = number;
    notification.usesStopwatch = usesStopwatch;
    notification.group = group;
    notification.isGroupSummary = groupSummary;
    notification.groupAlertBehaviour = Convert::ToGroupAlertBehaviours(groupAlertBehaviour);
    notification.sortKey = sortKey;
    // Whole seconds only: 90000 gives 90, and 1500 gives 1.
    if (repeatInterval > 0) notification.repeatSeconds = static_cast<int>(repeatInterval / 1000);
    if (showTimestamp) notification.customTimestamp = Convert::ToDatetime(customTimestamp);
    NotificationData data{std::to_string(id), std::move(notification)};
    // Whatever else it holds came from somebody else.
    if (const auto intent = FromJson<IntentData>(intentData)) {
        data.notification.campaignId = intent->campaignId.value_or("");
        for (const auto source : {NotificationSource::Local, NotificationSource::Remote}) {
            // The source may be written as its name or as its number in text. If it is neither, or
            // the JSON can't be read, data keeps the source it starts with.
            const std::string number = std::to_string(static_cast<int>(source));
            if (intent->source == Engine::NameOf(source) || intent->source == number) data.source = source;
        }
    }
    return data;
}

}  // namespace Vuderaz::Platform
