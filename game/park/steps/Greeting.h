#pragma once

#include <string>
#include <vector>

#include "game/park/HomeStep.h"
#include "game/park/steps/WinCelebration.h"
#include "game/state/GlobalManager.h"
#include "game/ui/HostBubble.h"

namespace Game {

// Once all else has been shown, the host praises whoever comes from a won level, and gives other beginners a
// hint, unless he has already said something.
class Greeting : public HomeStep {
public:
    static auto Fields() {
        return Engine::Members<&Greeting::host, &Greeting::win, &Greeting::praises, &Greeting::hints>();
    }

    bool IsDue() const override { return !hasGreeted; }
    Engine::Routine Show() override {
        hasGreeted = true;
        if (host->HasSpoken() || GlobalManager::Instance().round) co_return;
        constexpr int lastBeginnersLevel = 20;
        const int next = GlobalManager::Instance().GetLevelLoadNumber();
        if (win->HasCelebrated()) {
            // One after the other, so that nobody hears the same twice in a row.
            host->Say(praises[static_cast<std::size_t>(next) % praises.size()], next);
        } else if (next <= lastBeginnersLevel) {
            host->SayAnyOf(hints);
        }
    }
    bool LetsPlayerGoOn() const override { return true; }

private:
    Engine::Handle<HostBubble> host;
    Engine::Handle<WinCelebration> win;
    std::vector<std::string> praises;  // each names the next level
    std::vector<std::string> hints;
    bool hasGreeted = false;
};

}  // namespace Game
