#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/events/league/DivisionLook.h"
#include "game/scenes/Popup.h"
#include "localization/LocalizedText.h"

namespace Game {

// The division that the player has reached, and what it adds elsewhere.
class LeaguesPromotionPopup : public Popup {
public:
    static auto Fields() {
        using Self = LeaguesPromotionPopup;
        return Popup::Fields() +
               Engine::Members<&Self::badge, &Self::divisionName, &Self::hourlyBonus, &Self::purchaseBonus>();
    }

    bool CanOpen() const override { return LeaguesDivisionsData::Instance().Own(); }

    void FirstFrame() override {
        const Division& division = *LeaguesDivisionsData::Instance().Own();
        badge->SetSprite(division.badge);
        divisionName->SetText(division.name);
        hourlyBonus->SetText(DivisionLook::Percentage(division.hourlyBonusMultiplier));
        purchaseBonus->SetText(DivisionLook::Percentage(division.purchasesBonusMultiplier));
    }

private:
    Engine::Handle<Engine::Image> badge;
    Engine::Handle<Vuderaz::Localization::LocalizedText> divisionName;
    Engine::Handle<Engine::Label> hourlyBonus, purchaseBonus;
};

}  // namespace Game
