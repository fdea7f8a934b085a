#pragma once

#include <string>
#include <vector>

#include "game/park/HomeStep.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/RewardsManager.h"

namespace Game {

// A gift of the server's that waits on this device, see WaitingPrizes, until home shows it in a GiftPopup.
class GiftStep : public HomeStep {
public:
    bool IsDue() const override;
    Engine::Routine Show() override;

protected:
    GiftStep(std::string event, std::string dialog) : event(std::move(event)), dialog(std::move(dialog)) {}
    // It is the player's now.
    virtual void Report(const std::vector<Gain>& gift) const = 0;

private:
    const std::string event, dialog;
};

// Adds an amount for each kind that there is.
void AddGift(const std::vector<Gain>& gift, AnalyticsHandler::Parameters& parameters);

}  // namespace Game
