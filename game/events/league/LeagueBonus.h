#pragma once

#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/scenes/Popup.h"
#include "game/state/LeaguesDivisionsData.h"

namespace Game {

// A league, and how much more purchases bring there.
class LeagueBonus : public Engine::Component {
public:
    static auto Fields() {
        using Engine::Optional;
        using Self = LeagueBonus;
        return Engine::Members<&Self::badge, &Self::discount, Optional(&Self::tick),
                               Optional(&Self::light)>();
    }

    void Show(const Division& division);
    // Whether the player has come so far, and is there now.
    void Show(const Division& division, bool isReached, bool isOwn);

private:
    Engine::Handle<Engine::Image> badge;
    Engine::Handle<Engine::Label> discount;
    Engine::Handle<Engine::SceneObject> tick, light;
};

// The player's own league at the head of the shop. Who is in none doesn't see it.
class OwnLeagueBonus : public Engine::Component {
public:
    void WhenEnabled() override;
};

// What all leagues add.
class LeagueBonusesPopup : public Popup {
public:
    static auto Fields() {
        return Popup::Fields() + Engine::Members<&LeagueBonusesPopup::leagues, &LeagueBonusesPopup::league>();
    }

    void WhenCreated() override;

private:
    Engine::Handle<Engine::SceneObject> leagues;
    Engine::Template<LeagueBonus> league;
};

}  // namespace Game
