#include "game/park/news/NewsFeedPopupElement.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"

namespace Game {

namespace {

// In the unit that fits, to the nearest whole number. Nobody counts the days beyond a month.
void TellTimeSince(Engine::DateTime then, Vuderaz::Localization::LocalizedText& label) {
    constexpr struct {
        double seconds, until;
        const char* text;
    } units[] = {{1, 60, "seconds_ago"},
                 {60, 60 * 60, "minutes_ago"},
                 {60 * 60, 24 * 60 * 60, "hours_ago"},
                 {24 * 60 * 60, 31 * 24 * 60 * 60, "days_ago"}};
    const std::chrono::duration<double> passed = Engine::Clock::Current().UtcNow() - then;
    // Clocks don't always agree.
    const double seconds = std::max(0.0, passed.count());
    const auto* unit = std::ranges::find_if(units, [&](const auto& each) { return seconds < each.until; });
    label.Object().SetActive(unit != std::end(units));
    if (unit != std::end(units))
        label.SetText(unit->text, static_cast<int>(std::nearbyint(seconds / unit->seconds)));
}

}  // namespace

void NewsFeedPopupElement::Set(const NewsFeedAction& action) {
    profileImage->Show(action.Picture());
    profileName->SetText(action.playerName);
    TellTimeSince(action.Time(), *timeLabel);
    for (std::size_t i = 0; i < actions.size(); ++i)
        actions[i]->SetActive(i + 1 == static_cast<std::size_t>(action.type));
    raidedCoins->SetTokens(action.raidedCoins);
}

}  // namespace Game
