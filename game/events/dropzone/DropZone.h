#pragma once

#include "game/events/MilestoneEvent.h"
#include "game/state/FeatureNames.h"
#include "game/state/PlayerSingleton.h"

namespace protos {
class DropZoneEvent;
}

namespace Game {

// Levels won in a row, which are its total, bring crates with prizes. The first one lost ends the streak, and
// all crates can be won again; the last crate ends the event for the player.
class DropZone : public PlayerSingleton<DropZone>, public MilestoneEvent {
public:
    DropZone();

    // It rests for whoever plays rounds of the tournament.
    bool IsOn() const override;
    void ShowInDialog(int newTotal) override;
    // It is also seen how crates are lost.
    bool IsWorthDialog() const override;
    Engine::Name PictureOfPoints() const override { return "things/streak-flame"; }
    Engine::Name PictureOfPrizes() const override { return "events/drop-crate-1"; }
    std::string FirstLook() const override { return firstTime.Get() ? Dialog() : ""; }

    void Take(const protos::StartupResponse& told) override;
    void Take(const protos::Match3FinishResponse& answer) override;
    Engine::Task<> Ask() override;

    void ForgetPlayer() { ForgetAll(); }

private:
    void Take(const protos::DropZoneEvent& told);
    void Report(const WaitingPrizes::Prize& crate) const override;

    Stored<bool> firstTime{"firstTimeDropzone", true};
};

}  // namespace Game
