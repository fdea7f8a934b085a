#pragma once

#include <optional>

#include "engine/ui/motion/FillingBar.h"
#include "game/events/MilestoneEvent.h"
#include "game/scenes/Popup.h"
#include "game/ui/GenericTimer.h"

namespace Game {

// How far the player is in an event, and what waits for them. It goes on from where they saw it last. A prize
// that was just won is opened here.
class MilestoneEventPopup : public Popup {
public:
    static auto Fields() {
        using Self = MilestoneEventPopup;
        return Popup::Fields() + Engine::Members<&Self::timer, &Self::bar, &Self::playButton>();
    }
    static auto Operations() { return Popup::Operations() + Engine::Members<&MilestoneEventPopup::Play>(); }

    // Into the next level.
    void Play();

    // To be opened; none where the player only looks.
    std::optional<WaitingPrizes::Prize> prize;

    void FirstFrame() override;
    // It closes with the run that it shows.
    void EveryFrame() override;

protected:
    virtual MilestoneEvent& Event() const = 0;
    // Shows what the event's milestones are.
    virtual void ShowMilestones() = 0;
    virtual void ShowTotal(int total) = 0;
    // To who sees it for the first time.
    virtual void Explain() {}
    // The total has fallen.
    virtual void TellOfLoss() {}
    // Lasts until the player has collected it.
    virtual Engine::Routine ShowPrize();

    // From 0 to 1, as milestones lie at equal distances, the first half as far from the beginning.
    float PlaceOf(int total) const;

private:
    Engine::Routine GoOn(int before);

    std::string run;
    Engine::DateTime shownEnd;
    Engine::Handle<GenericTimer> timer;
    Engine::Handle<Engine::FillingBar> bar;
    Engine::Handle<Engine::SceneObject> playButton;
};

}  // namespace Game
