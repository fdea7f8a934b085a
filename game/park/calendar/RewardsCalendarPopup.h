#pragma once

#include "engine/ui/motion/FillingBar.h"
#include "game/park/calendar/DailyReward.h"
#include "game/park/calendar/ProgressionReward.h"
#include "game/scenes/Popup.h"

namespace Game {

// Today's gift, what waits behind the next doors, and how far the chests are.
class RewardsCalendarPopup : public Popup {
public:
    static auto Fields() {
        using Self = RewardsCalendarPopup;
        return Popup::Fields() +
               Engine::Members<&Self::days, &Self::lastDayText, &Self::lastDayPicture, &Self::bar,
                               &Self::progress, &Self::milestone, &Self::timeLeft, &Self::collectButton>();
    }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&RewardsCalendarPopup::Collect>();
    }

    void Collect();

    void WhenCreated() override;

private:
    using LocalizedText = Vuderaz::Localization::LocalizedText;

    void SetupDailyPrizes();
    void SetupProgression();
    void ShowProgression(int collected);
    void UpdateTimeLabel();
    Engine::Routine ShowCollected(std::optional<protos::ChestData> chest);

    std::vector<Engine::Handle<DailyReward>> days;
    // What is told of the last day while its door is shut.
    Engine::Handle<LocalizedText> lastDayText;
    Engine::Handle<Engine::Image> lastDayPicture;
    Engine::Handle<Engine::FillingBar> bar;
    Engine::Handle<Engine::Label> progress;  // the days collected
    Engine::Handle<LocalizedText> timeLeft;
    Engine::Template<ProgressionReward> milestone;
    Engine::Handle<Engine::SceneObject> collectButton;

    RewardsCalendar::Page page;
    std::vector<ProgressionReward*> milestones;
};

}  // namespace Game
