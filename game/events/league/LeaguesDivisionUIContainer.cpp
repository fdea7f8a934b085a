#include "game/events/league/LeaguesDivisionUIContainer.h"

#include "game/events/league/DivisionLook.h"

namespace Game {

void LeaguesDivisionUIContainer::Setup(const Division& newDivision) {
    division = newDivision.id;
    const DivisionLook look = DivisionLook::Of(division);
    card->SetSprite(look.card);
    badge->SetSprite(newDivision.badge);
    divisionName->SetText(newDivision.name);
    divisionName->Get<Engine::Label>()->WearEdge(look.edge);
    // The first one has none.
    bonuses->SetActive(newDivision.hourlyBonusMultiplier > 0 || newDivision.purchasesBonusMultiplier > 0);
    hourlyBonus->SetText(DivisionLook::Percentage(newDivision.hourlyBonusMultiplier));
    purchaseBonus->SetText(DivisionLook::Percentage(newDivision.purchasesBonusMultiplier));
}

}  // namespace Game
