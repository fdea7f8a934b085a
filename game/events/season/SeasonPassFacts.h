#pragma once

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "game/events/season/SeasonPass.h"
#include "game/ui/GenericTimer.h"
#include "localization/LocalizedText.h"

namespace Game {

// On the pass's cards in the shop: how many gifts come at once, and for how long others can still be won.
class SeasonPassFacts : public Engine::Component {
public:
    static auto Fields() {
        using Engine::Optional;
        using Self = SeasonPassFacts;
        return Engine::Members<Optional(&Self::gifts), Optional(&Self::giftsAmount), Optional(&Self::others),
                               Optional(&Self::timeLeft)>();
    }

    void WhenEnabled() override {
        const SeasonPass& pass = SeasonPass::Instance();
        const int amount = pass.PlaceOf(pass.Points()).reached;
        if (gifts) gifts->SetTokens(amount);
        if (giftsAmount) giftsAmount->SetText(Engine::Format("x{0}", amount));
        if (others) others->SetActive(amount < pass.Milestones().size());
        if (timeLeft) ShowTimeLeft();
    }

private:
    void ShowTimeLeft() {
        const Engine::TimeSpan left = SeasonPass::Instance().EndsAt() - Engine::Clock::Current().UtcNow();
        timeLeft->SetTokens(GenericTimer::TimeSpanLetters(std::max(left, Engine::TimeSpan::zero())));
        After(1, [this] { ShowTimeLeft(); });
    }

    Engine::Handle<Vuderaz::Localization::LocalizedText> gifts, timeLeft;
    Engine::Handle<Engine::Label> giftsAmount;
    Engine::Handle<Engine::SceneObject> others;  // says that playing brings more
};

}  // namespace Game
