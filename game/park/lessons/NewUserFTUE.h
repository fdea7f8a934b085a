#pragma once

#include "engine/ui/AnimatedButton.h"
#include "game/park/HomeStep.h"
#include "game/park/lessons/GenericOnboarding.h"
#include "game/state/GlobalManager.h"

namespace Game {

class BuildMenuController;

// A new player's first visits: the host hands over the first coins, has them build, and shows the way into
// each of the first levels. Who ends the game in the middle of it goes on where they were.
class NewUserFTUE : public HomeStep {
public:
    static auto Fields() {
        using Self = NewUserFTUE;
        return Engine::Members<&Self::genericOnboarding, &Self::buildButton, &Self::levelButton,
                               &Self::coinGift>();
    }

    bool IsDue() const override;
    Engine::Routine Show() override;
    bool GoesByLevel() const override { return true; }
    // Who goes on at once is asked to build first.
    bool MustBeSeen() const override { return IsDue() && IsTimeToBuildAgain(); }
    // All else is dark, and can't be pressed.
    bool LetsPlayerGoOn() const override { return !MustBeSeen(); }

private:
    static bool IsTimeToBuildAgain();
    Engine::Routine HandOverCoins();
    // Until so many stages stand.
    Engine::Routine LetBuild(std::string text, int stages);
    Engine::Routine ForcePlayLevel();

    Engine::Handle<GenericOnboarding> genericOnboarding;
    Engine::Handle<Engine::AnimatedButton> buildButton, levelButton;
    Engine::Template<Engine::Component> coinGift;

    Stored<int> initialCoinGrant{"initialCoinGrant", GlobalManager::Instance().rules.newPlayer.coinGrant};
    Stored<int> buildFtueComplete{"buildFtueComplete"};
    bool isDone = false;
};

}  // namespace Game
