/*
 * Drives the notification centre of a real platform against a simulated device, whose clock,
 * preferences, files and log the tests set and read. The fixture builds the platform and keeps a
 * transcript of analytics events; a test then schedules something, moves the clock or runs frames,
 * and compares the log or the transcript. Building again on the same runtime stands for the next
 * run of the game, so what carries over must come from the device's files and preferences. The
 * later tests leave the schedule aside and check conversions to Android's numbers, push tags, the
 * permission request and a centre that is missing after the build.
 */
#include <regex>

#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/analytics/Analytics.h"
#include "platform/analytics/AnalyticsOptions.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/notifications/AndroidNotification.h"
#include "platform/notifications/NotificationCenter.h"
#include "tests/platform/PlatformTest.h"

namespace Vuderaz::Platform {
namespace {

using std::string;

class NotificationTest : public PlatformTest {
protected:
    NotificationTest() { Start(); }

    // Ends the current run and begins another on the same runtime: clock, files and preferences
    // stay, the transcript starts empty. The handler is attached after Build has returned, so
    // events sent during the build are missing from the transcript and have to be looked for in
    // the log.
    void Start() {
        // The old platform must be gone before Build, which throws while another one stands.
        // Assigning the new one over it would destroy the old one too late.
        platform.reset();
        events.clear();
        platform = VuderazPlatformBuilder({.projectId = "loopride", .shouldSkipAuthentication = true})
                       .WithAnalytics({"loopride"})
                       .WithNotificationCenter({.channelData = {{"general", "General", "All of it"}}})
                       .Build();
        platform->Get<Analytics::Analytics>().eventSent.Subscribe(
            [this](const string& event, const TextMap& parameters) {
                // Keeps what follows the first colon. Without a colon, find gives npos, adding 1
                // wraps to 0, and the whole name is kept.
                events += event.substr(event.find(':') + 1);
                if (const string* id = parameters.Find("unique_id")) events += ' ' + *id;
                events += '\n';
            });
    }
    NotificationCenter& Center() { return platform->Get<NotificationCenter>(); }
    // The trigger is counted from the simulated local clock at the moment of the call, so a test
    // that moves the clock first gets a later time.
    Notification In(std::chrono::seconds time, const string& title = "Hello") {
        return {title, "Come and play", runtime.clock.LocalNow() + time};
    }

    std::unique_ptr<VuderazPlatform> platform;
    // One line per event: its name, then a blank and the unique_id if the event has one.
    string events;
};

TEST_F(NotificationTest, TheyAppearAtTheirTimeUnlessTheyAreCanceled) {
    const string shown = *Center().ScheduleLocalNotification(In(std::chrono::seconds(2)));
    const string canceled = *Center().ScheduleLocalNotification(In(std::chrono::seconds(2), "Never"));
    // The blank before the id is deliberate: an id with space around it must still find its
    // notification.
    EXPECT_TRUE(Center().CancelScheduledNotification(' ' + canceled));
    // Stops half a second before the trigger. TakeLog then empties the log, so what is read after
    // the next second was written between 1.5 and 2.5 seconds.
    runtime.RunFor(1.5);
    TakeLog();
    runtime.RunFor(1);
    const string log = TakeLog();
    EXPECT_NE(log.find("Hello - Come and play"), string::npos) << log;
    EXPECT_EQ(log.find("Never"), string::npos) << log;
    // The two blanks after NotificationCanceled are right: the handler adds one, and the event
    // repeats the id as it was passed to the cancel call, with its own blank in front.
    EXPECT_EQ(events, "NotificationScheduled " + shown + "\nNotificationScheduled " + canceled +
                          "\nNotificationCanceled  " + canceled + "\nNotificationDelivered " + shown +
                          "\nNotificationOpened " + shown + '\n');
}

TEST_F(NotificationTest, TheyAppearWhileTheGameIsPutAwayAndRunsNoFrames) {
    EXPECT_TRUE(Center().ScheduleLocalNotification(In(std::chrono::seconds(2))));
    TakeLog();
    // The clock passes the trigger without a frame, so the hook called by hand on the next line is
    // what has to deliver the notification.
    runtime.clock.Sleep(std::chrono::seconds(3));
    runtime.app.everySecondAway();
    EXPECT_NE(TakeLog().find("Hello - Come and play"), string::npos);
}

TEST_F(NotificationTest, WhoHearsOfOneMayCancelThoseThatAreDueWithIt) {
    // Both notifications are due after one second. The handler for the first empties the schedule
    // while the centre is still working through what is due, and the second must then neither
    // appear nor come back a day later.
    Notification daily = In(std::chrono::seconds(1), "Never");
    daily.repeatSeconds = 86'400;
    EXPECT_TRUE(Center().ScheduleLocalNotification("1", In(std::chrono::seconds(1))));
    EXPECT_TRUE(Center().ScheduleLocalNotification("2", daily));
    Center().NotificationReceived.Subscribe(
        [this](const auto&) { Center().CancelAllScheduledNotifications(); });
    TakeLog();
    runtime.RunFor(2);
    const string log = TakeLog();
    EXPECT_NE(log.find("Hello"), string::npos) << log;
    EXPECT_EQ(log.find("Never"), string::npos) << log;
    EXPECT_EQ(Center().CheckScheduledNotificationStatus("2"), NotificationStatus::Unavailable);
}

TEST_F(NotificationTest, WhatCantBeShownIsRefusedAsAWhole) {
    const string longTitle(51, 'x'), longText(151, 'x');
    const auto now = runtime.clock.LocalNow();
    // Some cases break two rules at once, which fixes the order of the checks: a title of 51
    // characters with no description reports the title's length, and an empty title with 151
    // characters of text reports the text's length. Both lengths are thus checked before either
    // emptiness. The last case names a channel that differs by one letter from the one set up in
    // Start.
    const struct {
        Notification notification;
        string problem;
    } cases[]{
        {{longTitle, "", now}, "Title exceeded the maximum size of 50 characters."},
        {{"", longText, now}, "Description exceeded the maximum size of 150 characters."},
        {{"", "text", now}, "Title cannot be null or empty."},
        {{"title", "", now}, "Description cannot be null or empty."},
        {{"title", "text"}, "Cannot create notification without a trigger"},
        {{"title", "text", now, "generel"}, "There is no channel 'generel'."},
    };
    for (const auto& [notification, problem] : cases) {
        // The valid notification comes first, so a centre that scheduled one by one would already
        // have accepted it when it met the bad one.
        const auto outcome = Center().ScheduleLocalNotifications({In(std::chrono::seconds(1)), notification});
        EXPECT_EQ(Engine::Describe(outcome.error()), problem);
    }
    // Without permission even a valid notification is refused.
    runtime.preferences.Set("Device.NotificationPermission", "denied");
    EXPECT_FALSE(Center().ScheduleLocalNotification(In(std::chrono::seconds(1))));
    // Covers the whole loop as well as the denied call: no event was sent and no schedule was
    // written, not even for the valid half of each pair.
    EXPECT_EQ(events, "");
    EXPECT_FALSE(runtime.files.Exists("ScheduledNotifications.json"));
}

TEST_F(NotificationTest, EachRunForgetsWhatIsOverAndGoesOnWithTheRest) {
    const string late = *Center().ScheduleLocalNotification(In(std::chrono::hours(2)));
    const string early = *Center().ScheduleLocalNotification(In(std::chrono::hours(1)));
    // 90 minutes lie between the two triggers: the one at 60 is over, the one at 120 still has 30
    // to go.
    runtime.clock.SetUtcNow(runtime.clock.UtcNow() + std::chrono::minutes(90));
    Start();
    EXPECT_FALSE(Center().CancelScheduledNotification(early));
    EXPECT_TRUE(Center().CancelScheduledNotification(late));

    // A phone shows them, and may start the game by one.
    const string missed = *Center().ScheduleLocalNotification(In(std::chrono::hours(1)));
    // Must be set before Start, because the new run learns while it is being built how the game
    // was opened.
    runtime.preferences.Set("Device.ClosedNotifications", "opened");
    runtime.clock.SetUtcNow(runtime.clock.UtcNow() + std::chrono::hours(2));
    TakeLog();
    Start();
    const string log = TakeLog();
    // Reads the log because these events are sent before Start subscribes. The dot matches no line
    // break, so name, id and background flag must stand on the same log line.
    for (const char* event : {"NotificationOpened", "NotificationDelivered"})
        EXPECT_TRUE(std::regex_search(log, std::regex(event + string(".*") + missed + ".*background=True")))
            << log;
    runtime.preferences.Set("Device.ClosedNotifications", "missed");

    // Whoever plays with the files gets a new start, and a game that begins.
    for (const char* damaged : {"", "{", "[]", R"({"x":{"fireDate":"2020-01-01T00:00:00"}})"}) {
        ASSERT_TRUE(runtime.files.Write("ScheduledNotifications.json", damaged));
        ASSERT_TRUE(runtime.files.Write("Production-Data/notifications.json", damaged));
        Start();
        // Build leaves out an optional service that throws, so a platform alone would prove
        // little; the centre itself must be found.
        EXPECT_TRUE(platform->Find<NotificationCenter>()) << damaged;
    }
}

TEST_F(NotificationTest, UnderAnIdOfTheGamesTheyCanBeChangedAndComeAgain) {
    // An update needs an id that is already scheduled, and an id chosen by the game must be a
    // number, so "seven" is refused.
    EXPECT_FALSE(Center().UpdateScheduledNotification("7", In(std::chrono::seconds(1))));
    EXPECT_FALSE(Center().ScheduleLocalNotification("seven", In(std::chrono::seconds(1))));
    EXPECT_TRUE(Center().ScheduleLocalNotification("7", In(std::chrono::seconds(1), "Never")));
    Notification hourly = In(std::chrono::seconds(2), "Gifts");
    hourly.repeatSeconds = 3600;
    hourly.number = 3;
    // Replaces title, time and repetition together; the first version, due a second earlier, must
    // not appear.
    EXPECT_TRUE(Center().UpdateScheduledNotification("7", hourly));
    TakeLog();
    runtime.RunFor(3);
    string log = TakeLog();
    EXPECT_NE(log.find("Gifts (3) - Come and play"), string::npos) << log;
    EXPECT_EQ(log.find("Never"), string::npos) << log;

    // The next run knows it as well, whatever was missed meanwhile.
    runtime.clock.SetUtcNow(runtime.clock.UtcNow() + std::chrono::minutes(150));
    // The hourly notification is due at 2, 3602, 7202 and 10802 seconds. The clock now stands near
    // 9003, so two were missed and the next is just under 30 minutes away; the 31 minutes added
    // below pass it.
    Start();
    EXPECT_EQ(Center().CheckScheduledNotificationStatus("7"), NotificationStatus::Scheduled);
    TakeLog();
    runtime.clock.SetUtcNow(runtime.clock.UtcNow() + std::chrono::minutes(31));
    runtime.RunFrame();
    log = TakeLog();
    EXPECT_NE(log.find("Gifts (3)"), string::npos) << log;
    EXPECT_TRUE(Center().CancelScheduledNotification("7"));
    // Cancelling ends the repetition but leaves the one already shown in the status bar, so the
    // status becomes Unavailable after that is cleared too.
    EXPECT_EQ(Center().CheckScheduledNotificationStatus("7"), NotificationStatus::Delivered) << "it is seen";
    EXPECT_TRUE(Center().ClearNotificationFromStatusBar("7"));
    EXPECT_EQ(Center().CheckScheduledNotificationStatus("7"), NotificationStatus::Unavailable);
}

TEST_F(NotificationTest, ThoseOfAGroupAreReadAsOne) {
    // All share one trigger time and one group, so their order in the log can come from the
    // summary flag and the sort key alone.
    const auto schedule = [&](const char* id, const char* title, const char* key, bool isSummary) {
        Notification notification = In(std::chrono::seconds(1), title);
        notification.group = "park";
        notification.sortKey = key;
        notification.isGroupSummary = isSummary;
        EXPECT_TRUE(Center().ScheduleLocalNotification(id, notification));
    };
    schedule("1", "Tickets", "b", false);
    schedule("2", "News", "", true);
    schedule("3", "Gifts", "a", false);
    runtime.RunFor(2);
    const string log = TakeLog();
    // The summary leads, then the keys in order, a before b, although they were scheduled as b,
    // summary, a.
    EXPECT_NE(log.find("News - Come and play\nGifts - Come and play\nTickets - Come and play"), string::npos)
        << log;
    EXPECT_TRUE(Center().ClearNotificationFromStatusBar("2"));
    EXPECT_NE(TakeLog().find("Gifts - Come and play\nTickets - Come and play"), string::npos);
}

TEST_F(NotificationTest, PhonesAreToldInNumbers) {
    using Convert = AndroidNotificationExtensions;
    const Engine::DateTime epoch = Engine::DateTime::FromUnix({});
    // Dates round down, not towards zero: 900 microseconds after the epoch is millisecond 0, one
    // microsecond before it is -1. A missing time also becomes -1.
    EXPECT_EQ(Convert::ToLong(epoch + std::chrono::microseconds(900)), 0);
    EXPECT_EQ(Convert::ToLong(epoch - std::chrono::microseconds(1)), -1);
    EXPECT_EQ(Convert::ToLong(Convert::ToDatetime(0)), 0);
    EXPECT_EQ(Convert::ToLong(std::nullopt), -1);
    EXPECT_EQ(Convert::ToLong(std::chrono::microseconds(1999)), 1);
    // Halves go to the even number.
    EXPECT_EQ(static_cast<std::uint32_t>(Convert::ToInt(Engine::Color{2, 0.5f, 0, 1})), 0xFFFF8000u);
    EXPECT_EQ(Convert::ToColor(static_cast<std::int32_t>(0x80FF0000)),
              (Engine::Color{1, 0, 0, 128 / 255.0f}));
    // Numbers without a matching enumerator fall back to a default instead of being cast.
    for (const int unknown : {1, 5}) {
        EXPECT_EQ(Convert::ToImportance(unknown), NotificationImportance::Default);
        EXPECT_EQ(Convert::ToNotificationStyle(unknown), NotificationStyle::None);
    }
    EXPECT_EQ(Convert::ToLockScreenVisibility(-1), LockScreenVisibility::Secret);
    EXPECT_EQ(Convert::ToGroupAlertBehaviours(7), GroupAlertBehaviours::GroupAlertAll);

    Notification notification = In(std::chrono::seconds(1));
    notification.campaignId = "spring";
    notification.repeatSeconds = 60;
    notification.color = {1, 0, 0.2f, 1};
    EXPECT_EQ(FromJson<Notification>(ToJson(notification))->color, notification.color) << "for the next run";
    AndroidNotification phones = AndroidNotification::From(notification);
    // Campaign and source travel as JSON in the intent; the repetition is not in it and must come
    // back through another field.
    EXPECT_EQ(phones.intentData, R"({"campaign_id":"spring","source":"Local"})");
    const NotificationData back = phones.ToNotificationData(5, "general");
    EXPECT_EQ(back.notification.campaignId, "spring");
    EXPECT_EQ(back.notification.repeatSeconds, 60);
    EXPECT_EQ(back.source, NotificationSource::Local);
    // Unreadable data or a source out of range gives Unknown and must not throw, while a number in
    // quotes, as below, is accepted.
    for (const char* strange : {"", "[]", R"({"source":7})", "x"}) {
        phones.intentData = strange;
        EXPECT_EQ(phones.ToNotificationData(5, "").source, NotificationSource::Unknown) << strange;
    }
    phones.intentData = R"({"source":"2"})";
    EXPECT_EQ(phones.ToNotificationData(5, "").source, NotificationSource::Remote);
}

TEST_F(NotificationTest, TagsArePlainWordsAndNumbers) {
    PushTags tags("loopride", platform->Get<PlatformIdentification>(), {});
    EXPECT_FALSE(tags.Set("vip", true)) << "nobody agreed to notifications";
    tags.Enable();
    // Drops whatever was logged so far, since the comparison below is exact.
    TakeLog();
    EXPECT_TRUE(tags.Set("vip", true));
    EXPECT_TRUE(tags.Set("level", 12));
    EXPECT_EQ(TakeLog(), "[Push] The tag vip is 1\n[Push] The tag level is 12\n");
}

TEST_F(NotificationTest, ThePlayerDecidesOnce) {
    using Status = AuthorizationStatus;
    for (const auto& [answer, expected] :
         {std::pair("asks", Status::Authorized), std::pair("refuses", Status::Denied)}) {
        // Setting the preference anew takes back the decision of the previous round, so the status
        // is NotDetermined again until the player is asked.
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
    // Build succeeds without the centre. The call that follows has no expectation of its own: it
    // passes if no handler of the discarded centre is still subscribed.
    EXPECT_FALSE(platform->Find<NotificationCenter>());
    // It would hear this in freed memory.
    platform->Get<PlatformIdentification>().PlayerUpdated(platform->Get<PlatformPlayer>());
}

}  // namespace
}  // namespace Vuderaz::Platform
