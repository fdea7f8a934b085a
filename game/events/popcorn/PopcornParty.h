#pragma once

#include "game/events/MilestoneEvent.h"
#include "game/state/FeatureNames.h"
#include "game/state/PlayerSingleton.h"

namespace protos {
class MeterFillEvent;
}

namespace Game {

// A kind of power-up that makes popcorn.
struct PopcornMaker {
    const char* name;     // for analytics
    const char* nameKey;  // of the text that names many of them
    const char* picture;
};

// Each power-up of one kind that the player fires in a won level makes popcorn, and a machine fills with it.
// Each time it is another kind.
class PopcornParty : public PlayerSingleton<PopcornParty>, public MilestoneEvent {
public:
    PopcornParty();

    const PopcornMaker& Maker() const { return *maker; }

    void ShowInDialog(int newTotal) override;
    Engine::Name PictureOfPoints() const override { return maker->picture; }
    Engine::Name PictureOfPrizes() const override { return "things/popcorn-machine"; }
    std::string FirstLook() const override { return hasSeen.Get() ? "" : Dialog(); }

    void Take(const protos::StartupResponse& told) override;
    void Take(const protos::Match3FinishResponse& answer) override;
    Engine::Task<> Ask() override;

    void ForgetPlayer() { ForgetAll(); }

private:
    void Take(const protos::MeterFillEvent& told);
    void ReportFirstProgress() const;
    void Report(const WaitingPrizes::Prize& prize) const override;

    const PopcornMaker* maker;
    Stored<bool> hasSeen{"hasSeenMeterFill"};
};

}  // namespace Game
