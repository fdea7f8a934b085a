#pragma once

#include "engine/scene/Singleton.h"
#include "game/events/LiveEvent.h"
#include "game/events/ShownTotal.h"
#include "game/events/WaitingPrizes.h"
#include "game/state/FeatureNames.h"
#include "protocol/drop_zone.pb.h"

namespace Game {

// Levels won in a row bring crates with prizes. The first one lost ends the streak, and all crates can be won
// again; the last crate ends the event for the player.
class DropZone : public Engine::Singleton<DropZone>, public LiveEvent {
public:
    DropZone() : LiveEvent(FeatureNames::DropZone) {}

    // In a row, as the server counts them.
    int Streak() const { return streak; }
    // Whose number is that of the wins it takes, the lowest first.
    const auto& Crates() const { return event.rewarding_milestones(); }
    int LastCrate() const { return Crates().empty() ? 0 : Crates().rbegin()->required_criteria(); }

    // How much of the streak home has shown, at its button, and the event's dialog.
    int ShownStreak() const { return shownAtHome.In(Run()); }
    int StreakInDialog() const { return shownInDialog.In(Run()); }
    void ShowStreak() { shownAtHome.Set(Run(), streak); }
    void ShowStreakInDialog();

    // One that was won turns into gains, to be shown now.
    bool HasCrate() const;
    std::optional<WaitingPrizes::Prize> OpenCrate();

    bool IsOn() const override;
    int Count() const override { return ShownStreak(); }
    std::string FirstLook() const override { return firstTime.Get() ? "events/DropZone" : ""; }

    void Take(const protos::StartupResponse& told) override;
    void Take(const protos::Match3FinishResponse& answer) override;
    Engine::Task<> Ask() override;

private:
    void Take(const protos::DropZoneEvent& told);
    void Take(const protos::PlayerDropZoneData& told);

    protos::DropZoneEvent event;
    int streak = 0;
    ShownTotal shownAtHome{"dropZoneStreak"}, shownInDialog{"dropZonePreviousStreakSeen"};
    Stored<bool> firstTime{"firstTimeDropzone", true};
};

}  // namespace Game
