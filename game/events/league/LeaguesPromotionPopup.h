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
    // The game may hold an older answer, or one of the next league, by now.
    void Praise(protos::LeagueDivision newDivision) { reached = newDivision; }

    void FirstFrame() override {
        const auto& ladder = LeaguesDivisionsData::Instance();
        const Division* const told = ladder.GetDivision(reached);
        const Division& division = told ? *told : *ladder.Own();
        badge->SetSprite(division.badge);
        divisionName->SetText(division.name);
        hourlyBonus->SetText(DivisionLook::Percentage(division.hourlyBonusMultiplier));
        purchaseBonus->SetText(DivisionLook::Percentage(division.purchasesBonusMultiplier));
    }

private:
    protos::LeagueDivision reached{};
    Engine::Handle<Engine::Image> badge;
    Engine::Handle<Vuderaz::Localization::LocalizedText> divisionName;
    Engine::Handle<Engine::Label> hourlyBonus, purchaseBonus;
};

}  // namespace Game
