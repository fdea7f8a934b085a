#pragma once

#include "game/events/EventButton.h"
#include "game/events/gifts/GiftPopup.h"
#include "game/events/gifts/GiftStep.h"
#include "game/state/PlayerSingleton.h"

namespace protos {
class StartupResponse;
}

namespace Game {

// There is a newer game, and something for players who get it.
class AppUpdate : public PlayerSingleton<AppUpdate> {
public:
    // From now on it takes its part of what the server says.
    static void Listen();

    bool IsOffered() const;
    const std::vector<Gain>& Promised() const { return promised; }

    void ForgetPlayer() { promised.clear(); }

private:
    void Take(const protos::StartupResponse& told);

    std::vector<Gain> promised;
};

// The way to the offer, there as long as there is one.
class AppUpdateButton : public PassingButton {
protected:
    bool HasReason() const override { return AppUpdate::Instance().IsOffered(); }
};

// Shows what there is to get, and leads to the store.
class AppUpdatePopup : public GiftPopup {
public:
    static auto Operations() { return Popup::Operations() + Engine::Members<&AppUpdatePopup::Accept>(); }

    void Accept();

    void WhenCreated() override;

private:
    bool isAccepted = false;
};

// The player has come with the newer game.
class UpdateAward : public GiftStep {
public:
    static auto Fields() { return Engine::Members<>(); }

    UpdateAward() : GiftStep("app-update", "events/UpdateThanks") {}

protected:
    void Report(const std::vector<Gain>& gift) const override;
};

}  // namespace Game
