#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/state/LeaguesDivisionsData.h"
#include "localization/LocalizedText.h"

namespace Game {

// A division on the ladder, with what it adds elsewhere.
class LeaguesDivisionUIContainer : public Engine::Component {
public:
    static auto Fields() {
        using Self = LeaguesDivisionUIContainer;
        return Engine::Members<&Self::card, &Self::badge, &Self::divisionName, &Self::bonuses,
                               &Self::hourlyBonus, &Self::purchaseBonus, &Self::light>();
    }

    void Setup(const Division& newDivision);
    // The player is there.
    void SetOwn(bool isOwn) { light->SetActive(isOwn); }
    protos::LeagueDivision Id() const { return division; }

private:
    Engine::Handle<Engine::Image> card, badge;
    Engine::Handle<Vuderaz::Localization::LocalizedText> divisionName;
    Engine::Handle<Engine::SceneObject> bonuses;
    Engine::Handle<Engine::Label> hourlyBonus, purchaseBonus;
    Engine::Handle<Engine::SceneObject> light;
    protos::LeagueDivision division{};
};

}  // namespace Game
