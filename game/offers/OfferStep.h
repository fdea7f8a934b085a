#pragma once

#include "game/offers/OfferRule.h"
#include "game/park/HomeStep.h"
#include "game/ui/GenericTimer.h"

namespace Game {

// The way to an offer at home, there as long as that is on.
class OfferDisplayButton : public Engine::Component {
public:
    static auto Fields() {
        using Self = OfferDisplayButton;
        return Engine::Members<&Self::rule, &Self::timer, &Self::warning>();
    }
    static auto Operations() { return Engine::Members<&OfferDisplayButton::OnClick>(); }

    void OnClick();

    const OfferRule& Rule() const { return OfferRule::Named(rule); }
    void Show(const ShownOffer& offer, std::function<void()> whenOver);
    Engine::Event<> opened;

private:
    std::string rule;
    Engine::Handle<GenericTimer> timer;
    // The player hasn't looked at it today.
    Engine::Handle<Engine::SceneObject> warning;
};

// Shows an offer's button, and opens its dialog when it is new.
class OfferStep : public HomeStep {
public:
    static auto Fields() { return Engine::Members<&OfferStep::button>(); }

    bool IsDue() const override { return isNew; }
    Engine::Routine Show() override;
    bool IsInvitation() const override { return true; }
    bool GoesByLevel() const override { return true; }

    void FirstFrame() override;

private:
    void Refresh();

    Engine::Handle<OfferDisplayButton> button;
    bool isNew = false;
};

}  // namespace Game
