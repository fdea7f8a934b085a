#include "game/events/league/LeagueBonus.h"

#include "game/events/league/DivisionLook.h"

namespace Game {

void LeagueBonus::Show(const Division& division) {
    badge->SetSprite(division.badge);
    discount->SetText(DivisionLook::Percentage(division.purchasesBonusMultiplier));
}

void LeagueBonus::Show(const Division& division, bool isReached, bool isOwn) {
    Show(division);
    tick->SetActive(isReached);
    light->SetActive(isOwn);
}

void OwnLeagueBonus::WhenEnabled() {
    const Division* const own = LeaguesDivisionsData::Instance().Own();
    if (!own) return Object().SetActive(false);
    Get<LeagueBonus>()->Show(*own);
}

void LeagueBonusesPopup::WhenCreated() {
    Popup::WhenCreated();
    const Division* const own = LeaguesDivisionsData::Instance().Own();
    for (const Division& division : LeaguesDivisionsData::Instance().GetEnableDivisions())
        league.Make(leagues.Get())
            .Show(division, own && division.id <= own->id, own && division.id == own->id);
}

}  // namespace Game
