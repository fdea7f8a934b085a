#include "engine/core/Clock.h"
#include "engine/storage/PreferenceStore.h"
#include "platform/notifications/AndroidNotification.h"
#include "platform/notifications/DesktopNotifications.h"
#include "platform/notifications/NotificationCenter.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {
namespace {

// {"title": "Gifts", "description": "Come and play", "repeatSeconds": 60}, due after so many seconds.
Notification Read(const Words& words, std::size_t from) {
    auto notification =
        Engine::ReadAs<Notification>(Engine::ParseJson(words.Rest(from + 1)),
                                     Engine::DataReader(Engine::DataReader::UnknownMembers::Refused));
    notification.fireTime = Engine::Clock::Current().LocalNow() + std::chrono::seconds(words.Int(from));
    return notification;
}

}  // namespace

void AddNotificationCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    auto* center = platform.Find<NotificationCenter>();
    if (!center) return;
    commands.Add(
        "notifications",
        {{"permission",
          [=](const Words&) {
              return Told({{"status", std::string(Engine::NameOf(center->Authorization()))}});
          }},
         {"request",
          [=](const Words&) {
              center->RequestAuthorization();
              return Told({{"status", std::string(Engine::NameOf(center->Authorization()))}});
          }},
         {"schedule SECONDS TITLE TEXT",
          [=](const Words& words) {
              const Engine::DateTime time =
                  Engine::Clock::Current().LocalNow() + std::chrono::seconds(words.Int(0));
              return Told(center->ScheduleLocalNotification({words.Text(1), words.Rest(2), time}));
          }},
         // All that a notification can be: `phone` shows what there is to say.
         {"put ID SECONDS NOTIFICATION",
          [=](const Words& words) {
              return Told(center->ScheduleLocalNotification(words.Text(0), Read(words, 1)));
          }},
         {"change ID SECONDS NOTIFICATION",
          [=](const Words& words) {
              return Told(center->UpdateScheduledNotification(words.Text(0), Read(words, 1)));
          }},
         {"status ID",
          [=](const Words& words) {
              const NotificationStatus status = center->CheckScheduledNotificationStatus(words.Text(0));
              return Told({{"status", std::string(Engine::NameOf(status))}});
          }},
         // As a phone would be handed it, and what would come back from there.
         {"phone SECONDS NOTIFICATION",
          [](const Words& words) {
              const AndroidNotification phones = AndroidNotification::From(Read(words, 0));
              const Engine::DataWriter writer(Engine::DataWriter::Enums::AsNames);
              return Told({{"phone", writer.Write(phones)},
                           {"back", writer.Write(phones.ToNotificationData(1, "general").notification)}});
          }},
         {"schedule-several SECONDS TITLE ...",
          [=](const Words& words) {
              const Engine::DateTime time =
                  Engine::Clock::Current().LocalNow() + std::chrono::seconds(words.Int(0));
              std::vector<Notification> all;
              for (std::size_t i = 1; i < words.Count(); ++i)
                  all.push_back({words.Text(i), words.Text(i), time});
              return Told(center->ScheduleLocalNotifications(std::move(all)));
          }},
         {"cancel-several ID ...",
          [=](const Words& words) {
              std::vector<std::string> ids;
              for (std::size_t i = 0; i < words.Count(); ++i) ids.push_back(words.Text(i));
              return Told(center->CancelScheduledNotifications(ids));
          }},
         // What becomes of those whose time comes while the game is closed.
         {"while-closed missed|delivered|opened",
          [=](const Words& words) {
              words.OneOf(0, {"missed", "delivered", "opened"});
              Engine::PreferenceStore::Current().Set(DesktopNotifications::whileClosedKey, words.Text(0));
              return Done();
          }},
         {"cancel ID",
          [=](const Words& words) { return Told(center->CancelScheduledNotification(words.Text(0))); }},
         {"cancel-all",
          [=](const Words&) {
              center->CancelAllScheduledNotifications();
              return Done();
          }},
         {"clear",
          [=](const Words&) {
              center->ClearNotificationsFromStatusBar();
              return Done();
          }},
         {"clear-one ID",
          [=](const Words& words) {
              const std::string& id = words.Text(0);
              const bool isShown =
                  center->CheckScheduledNotificationStatus(id) == NotificationStatus::Delivered;
              const Result<> cleared = center->ClearNotificationFromStatusBar(id);
              return cleared ? DoneIf(isShown, "No notification is shown under this id") : Told(cleared);
          }},
         {"tag NAME VALUE",
          [=](const Words& words) { return Told(center->Tags().Set(words.Text(0), words.Rest(1))); }},
         {"untag NAME", [=](const Words& words) { return Told(center->Tags().Remove(words.Text(0))); }}});
}

}  // namespace Vuderaz::Platform
