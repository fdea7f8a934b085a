#pragma once

#include <string>
#include <vector>

#include "game/park/HomeStep.h"
#include "game/park/steps/WinCelebration.h"
#include "game/state/GlobalManager.h"
#include "game/ui/HostBubble.h"

namespace Game {

// Once all else has been shown, the host praises whoever comes from a won level, and gives others a hint,
// unless he has already said something.
class Greeting : public HomeStep {
public:
    static auto Fields() {
        return Engine::Members<&Greeting::host, &Greeting::win, &Greeting::praises, &Greeting::hints>();
    }

    bool IsDue() const override { return !hasGreeted; }
    Engine::Routine Show() override {
        hasGreeted = true;
        if (!host->HasSpoken()) win->HasCelebrated() ? Praise() : host->SayAnyOf(hints);
        co_return;
    }
    bool LetsPlayerGoOn() const override { return true; }

private:
    void Praise() {
        const int next = GlobalManager::Instance().GetLevelLoadNumber();
        // One after the other, so that nobody hears the same twice in a row.
        host->Say(praises[static_cast<std::size_t>(next) % praises.size()], next);
    }

    Engine::Handle<HostBubble> host;
    Engine::Handle<WinCelebration> win;
    std::vector<std::string> praises;  // each names the next level
    std::vector<std::string> hints;
    bool hasGreeted = false;
};

}  // namespace Game
