#include <regex>

#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/analytics/Analytics.h"
#include "platform/analytics/AnalyticsOptions.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/notifications/NotificationCenter.h"
#include "tests/platform/PlatformTest.h"

namespace Vuderaz::Platform {
namespace {

using std::string;

class NotificationTest : public PlatformTest {
protected:
    NotificationTest() { Start(); }

    void Start() {
        platform.reset();
        events.clear();
        platform = VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
                       .WithAnalytics({"loopride"})
                       .WithNotificationCenter({.channelData = {{"general", "General", "All of it"}}})
                       .Build();
        platform->Get<Analytics::Analytics>().eventSent.Subscribe(
            [this](const string& event, const TextMap& parameters) {
                events += event.substr(event.find(':') + 1);
                if (const string* id = parameters.Find("unique_id")) events += ' ' + *id;
                events += '\n';
            });
    }
    NotificationCenter& Center() { return platform->Get<NotificationCenter>(); }
    Notification In(std::chrono::seconds time, const string& title = "Hello") {
        return {title, "Come and play", runtime.clock.LocalNow() + time};
    }

    std::unique_ptr<VuderazPlatform> platform;
    string events;
};

TEST_F(NotificationTest, TheyAppearAtTheirTimeUnlessTheyAreCanceled) {
    const string shown = *Center().ScheduleLocalNotification(In(std::chrono::seconds(2)));
    const string canceled = *Center().ScheduleLocalNotification(In(std::chrono::seconds(2), "Never"));
    EXPECT_TRUE(Center().CancelScheduledNotification(' ' + canceled));
    runtime.RunFor(1.5);
    TakeLog();
    runtime.RunFor(1);
    const string log = TakeLog();
    EXPECT_NE(log.find("Hello - Come and play"), string::npos) << log;
    EXPECT_EQ(log.find("Never"), string::npos) << log;
    EXPECT_EQ(events, "NotificationScheduled " + shown + "\nNotificationScheduled " + canceled +
                          "\nNotificationCanceled  " + canceled + "\nNotificationDelivered " + shown +
                          "\nNotificationOpened " + shown + '\n');
}

TEST_F(NotificationTest, WhatCantBeShownIsRefusedAsAWhole) {
    const string longTitle(51, 'x'), longText(151, 'x');
    const auto now = runtime.clock.LocalNow();
    const struct {
        Notification notification;
        string problem;
    } cases[]{
        {{longTitle, "", now}, "Title exceeded the maximum size of 50 characters."},
        {{"", longText, now}, "Description exceeded the maximum size of 150 characters."},
        {{"", "text", now}, "Title cannot be null or empty."},
        {{"title", "", now}, "Description cannot be null or empty."},
        {{"title", "text"}, "Cannot create notification without a trigger"},
    };
    for (const auto& [notification, problem] : cases) {
        const auto outcome = Center().ScheduleLocalNotifications({In(std::chrono::seconds(1)), notification});
        EXPECT_EQ(Engine::Describe(outcome.error()), problem);
    }
    runtime.preferences.Set("Device.NotificationPermission", "denied");
    EXPECT_FALSE(Center().ScheduleLocalNotification(In(std::chrono::seconds(1))));
    EXPECT_EQ(events, "");
    EXPECT_FALSE(runtime.files.Exists("ScheduledNotifications.json"));
}

TEST_F(NotificationTest, EachRunForgetsWhatIsOverAndGoesOnWithTheRest) {
    const string late = *Center().ScheduleLocalNotification(In(std::chrono::hours(2)));
    const string early = *Center().ScheduleLocalNotification(In(std::chrono::hours(1)));
    runtime.clock.SetUtcNow(runtime.clock.UtcNow() + std::chrono::minutes(90));
    Start();
    EXPECT_FALSE(Center().CancelScheduledNotification(early));
    EXPECT_TRUE(Center().CancelScheduledNotification(late));

    // A phone shows them, and may start the game by one.
    const string missed = *Center().ScheduleLocalNotification(In(std::chrono::hours(1)));
    runtime.preferences.Set("Device.ClosedNotifications", "opened");
    runtime.clock.SetUtcNow(runtime.clock.UtcNow() + std::chrono::hours(2));
    TakeLog();
    Start();
    const string log = TakeLog();
    for (const char* event : {"NotificationOpened", "NotificationDelivered"})
        EXPECT_TRUE(std::regex_search(log, std::regex(event + string(".*") + missed + ".*background=True")))
            << log;
    runtime.preferences.Set("Device.ClosedNotifications", "missed");

    // Whoever plays with the files gets a new start, and a game that begins.
    for (const char* damaged : {"", "{", "[]", R"({"x":{"fireDate":"2020-01-01T00:00:00"}})"}) {
        ASSERT_TRUE(runtime.files.Write("ScheduledNotifications.json", damaged));
        ASSERT_TRUE(runtime.files.Write("Production-Data/notifications.json", damaged));
        Start();
        EXPECT_TRUE(platform->Find<NotificationCenter>()) << damaged;
    }
}

TEST_F(NotificationTest, ThePlayerDecidesOnce) {
    using Status = AuthorizationStatus;
    for (const auto& [answer, expected] :
         {std::pair("asks", Status::Authorized), std::pair("refuses", Status::Denied)}) {
        runtime.preferences.Set("Device.NotificationPermission", answer);
        EXPECT_EQ(Center().Authorization(), Status::NotDetermined);
        Center().RequestAuthorization();
        EXPECT_EQ(Center().Authorization(), expected);
    }
}

TEST_F(NotificationTest, AServiceThatWasLeftOutHearsNothingMore) {
    platform.reset();
    platform = VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
                   .WithAnalytics({"loopride"})
                   .WithNotificationCenter({.pushId = "push", .channelData = {{"general"}}})
                   .Build();
    EXPECT_FALSE(platform->Find<NotificationCenter>());
    // It would hear this in freed memory.
    platform->Get<PlatformIdentification>().PlayerUpdated(platform->Get<PlatformPlayer>());
}

}  // namespace
}  // namespace Vuderaz::Platform
