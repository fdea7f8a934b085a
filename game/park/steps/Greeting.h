#pragma once

#include <string>
#include <vector>

#include "game/park/HomeStep.h"
#include "game/ui/HostBubble.h"

namespace Game {

// The host gives whoever comes home a hint, unless he has already said something.
class Greeting : public HomeStep {
public:
    static auto Fields() { return Engine::Members<&Greeting::host, &Greeting::hints>(); }

    bool IsDue() const override { return !hasGreeted; }
    Engine::Routine Show() override {
        hasGreeted = true;
        if (!host->HasSpoken()) host->SayAnyOf(hints);
        co_return;
    }
    bool LetsPlayerGoOn() const override { return true; }

private:
    Engine::Handle<HostBubble> host;
    std::vector<std::string> hints;
    bool hasGreeted = false;
};

}  // namespace Game
