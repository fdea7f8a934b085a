#include "game/platform/LocalNotifications.h"

#include "engine/core/Clock.h"
#include "engine/frame/AppState.h"
#include "game/events/LiveEvents.h"
#include "game/events/MilestoneEvent.h"
#include "game/events/arcade/ArcadeManager.h"
#include "game/events/league/LeaguesManager.h"
#include "game/park/calendar/RewardsCalendar.h"
#include "game/park/tickets/FreeTickets.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "localization/Localizer.h"
#include "platform/notifications/NotificationCenter.h"

namespace Game {
namespace {

using namespace Vuderaz::Platform;

// Painted by phones beside the text.
constexpr Engine::Color iconColor{125, 160, 255, 1};

}  // namespace

LocalNotifications::LocalNotifications(NotificationCenter& center)
    : center(center),
      focus(Engine::AppState::Current().focusChanged.Subscribe([this](bool hasFocus) {
          hasFocus ? this->center.CancelAllScheduledNotifications() : ScheduleNotifications();
      })) {
    center.CancelAllScheduledNotifications();
}

LocalNotifications::~LocalNotifications() { Engine::AppState::Current().focusChanged.Unsubscribe(focus); }

bool LocalNotifications::NotificationsEnabled(const NotificationCenter& center) {
    return center.Authorization() == AuthorizationStatus::Authorized &&
           GlobalManager::Instance().playerData.notificationsSetting.Get() == 1;
}

void LocalNotifications::AskForPermission() {
    if (center.Authorization() == AuthorizationStatus::Authorized) return;
    center.AuthorizationChanged.Subscribe([](AuthorizationStatus status) {
        AnalyticsHandler& analytics = AnalyticsHandler::Instance();
        if (status == AuthorizationStatus::Authorized) analytics.SendEvent("NotificationsAuthorized");
        if (status == AuthorizationStatus::Denied) analytics.SendEvent("NotificationsDenied");
    });
    center.RequestAuthorization();
}

void LocalNotifications::ScheduleNotifications() {
    if (!NotificationsEnabled(center)) return;
    const Engine::Clock& clock = Engine::Clock::Current();
    // A day after the last gift, at the hour at which the player has time.
    if (const auto collected = RewardsCalendar::Instance().CollectedAt()) {
        const Engine::DateTime dayAfter = clock.ToLocal(*collected) + std::chrono::days(1);
        if (dayAfter >= clock.LocalNow())
            Remind("notification_calendar_title", "notification_calendar_text", dayAfter);
    }
    const FreeTickets& freeTickets = FreeTickets::Instance();
    if (!freeTickets.AreReady())
        Remind("notification_free_tickets_title", "notification_free_tickets_text",
               clock.ToLocal(freeTickets.readyAt.Get()));
    const auto remindADayBefore = [&](Engine::DateTime end, const char* title, const char* text) {
        const Engine::DateTime dayBefore = clock.ToLocal(end) - std::chrono::days(1);
        if (dayBefore >= clock.LocalNow()) Remind(title, text, dayBefore);
    };
    if (const LeaguesManager& leagues = LeaguesManager::Instance(); leagues.IsOn()) {
        remindADayBefore(leagues.EndsAt(), "notification_league_ending_title",
                         "notification_league_ending_text");
        // Whoever has no points goes on without any.
        if (leagues.PlayerLeagueData().score() > 0)
            Remind("notification_league_results_title", "notification_league_results_text",
                   clock.ToLocal(leagues.EndsAt()));
    }
    if (const ArcadeManager& arcade = ArcadeManager::Instance(); arcade.IsArcadeVisible())
        remindADayBefore(arcade.EndsAt(), "notification_arcade_title", "notification_arcade_text");
    // Short events end in the night, so that the evening is left.
    for (const LiveEvent* event : LiveEvents::All()) {
        const auto* milestones = dynamic_cast<const MilestoneEvent*>(event);
        if (!milestones || !milestones->IsOn() || milestones->IsComplete()) continue;
        const Engine::DateTime evening = clock.ToLocal(event->EndsAt()) - std::chrono::hours(6);
        if (evening >= clock.LocalNow())
            Remind("notification_event_ending_title", "notification_event_ending_text", evening);
    }
    Remind("notification_lapsed_title", "notification_lapsed_text", clock.LocalNow() + std::chrono::days(7));
}

void LocalNotifications::Remind(const char* title, const char* text, Engine::DateTime time) {
    using Vuderaz::Localization::Localizer;
    Notification notification{Localizer::Localize(title), Localizer::Localize(text), time, "retention"};
    notification.appIconId = "logobw";
    notification.color = iconColor;
    notification.additionalIconId = "logo";
    // The center logs what went wrong, and nobody else could do anything about it.
    (void)center.ScheduleLocalNotification(std::move(notification));
}

}  // namespace Game
