#pragma once

#include <string>

#include "engine/ui/motion/RollingNumber.h"

namespace Game {

// Shows how much the player has of something, and follows every change.
class CurrencyMeter : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&CurrencyMeter::currency, &CurrencyMeter::amount>(); }

    void WhenCreated() override;

private:
    std::string currency;  // "coins" or "tickets"
    Engine::Handle<Engine::RollingNumber> amount;
};

}  // namespace Game
