#include "engine/core/Clock.h"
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
