#include "engine/core/Clock.h"
#include "engine/storage/PreferenceStore.h"
#include "platform/notifications/DesktopNotifications.h"
#include "platform/notifications/NotificationCenter.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {

void AddNotificationCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    auto* center = platform.Find<NotificationCenter>();
    if (!center) return;
    using Words = ServiceCommands::Words;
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
         {"tag NAME VALUE",
          [=](const Words& words) { return Told(center->Tags().Set(words.Text(0), words.Rest(1))); }},
         {"untag NAME", [=](const Words& words) { return Told(center->Tags().Remove(words.Text(0))); }}});
}

}  // namespace Vuderaz::Platform
