#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/events/RankingList.h"
#include "game/park/pages/HomePage.h"
#include "game/ui/GenericTimer.h"
#include "localization/LocalizedText.h"

namespace Game {

// The player's division, what it brings, and how they stand in it. In the bar it tells their place.
class LeaguesPage : public Engine::Component, public TabBadge {
public:
    static auto Fields() {
        using Self = LeaguesPage;
        return Engine::Members<&Self::head, &Self::badgeIcon, &Self::divisionName, &Self::timer, &Self::left,
                               &Self::status, &Self::hourlyBonus, &Self::purchaseBonus, &Self::ranking>();
    }

    std::string Badge() const override;
    RankingList& Ranking() const { return *ranking; }

    void WhenCreated() override;
    void WhenEnabled() override;

private:
    void ShowLeague();

    Engine::Handle<Engine::SceneObject> head;  // there once the player is in a league
    Engine::Handle<Engine::Image> badgeIcon;
    Engine::Handle<Vuderaz::Localization::LocalizedText> divisionName;
    Engine::Handle<GenericTimer> timer;
    Engine::Handle<Engine::SceneObject> left;                     // stands below the time
    Engine::Handle<Vuderaz::Localization::LocalizedText> status;  // in its place once it has run out
    Engine::Handle<Engine::Label> hourlyBonus, purchaseBonus;
    Engine::Handle<RankingList> ranking;
};

}  // namespace Game
