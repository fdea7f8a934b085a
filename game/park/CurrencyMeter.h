#pragma once

#include <string>

#include "engine/core/Math.h"
#include "engine/ui/motion/RollingNumber.h"

namespace Game {

// Shows how much the player has of something, and follows every change.
class CurrencyMeter : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&CurrencyMeter::currency, &CurrencyMeter::amount>(); }

    // Whether something was gained that isn't counted yet, nor on its way.
    bool HasGain() const;
    // Lets what was gained fly in from a place in the world, and counts it when it is there.
    void CollectFrom(Engine::Vec3 place);
    bool IsCollecting() const { return isCollecting; }

    void WhenCreated() override;

private:
    std::string currency;  // "coins", "tickets" or "stars"
    Engine::Handle<Engine::RollingNumber> amount;
    bool isCollecting = false;
};

}  // namespace Game
