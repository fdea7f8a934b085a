#pragma once

#include "game/events/gifts/GiftStep.h"

namespace Game {

// Players who come back after a long time are greeted by name, and find coins and tickets.
class WelcomeBack : public GiftStep {
public:
    static auto Fields() { return Engine::Members<>(); }

    WelcomeBack() : GiftStep("welcome-back", "events/WelcomeBack") {}

    // From now on it takes its part of what the server says.
    static void Listen();

protected:
    void Report(const std::vector<Gain>& gift) const override;
};

}  // namespace Game
