#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Event.h"

namespace Vuderaz::Platform {
class NotificationCenter;
}

namespace Game {

// Calls the player back while the game is out of sight, as long as they want it to. Coming back calls it all
// off.
class LocalNotifications {
public:
    explicit LocalNotifications(Vuderaz::Platform::NotificationCenter& center);
    ~LocalNotifications();

    // Whether the device allows them, unless it does already.
    void AskForPermission();

    // The device allows them, and the player has them turned on in the game.
    static bool NotificationsEnabled(const Vuderaz::Platform::NotificationCenter& center);

private:
    void ScheduleNotifications();
    void Remind(const char* title, const char* text, Engine::DateTime time);

    Vuderaz::Platform::NotificationCenter& center;
    Engine::Subscription focus;
};

}  // namespace Game
