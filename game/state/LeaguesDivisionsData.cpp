#include "game/state/LeaguesDivisionsData.h"

#include <algorithm>
#include <iterator>

#include "engine/data/ReadData.h"
#include "game/state/GlobalManager.h"
#include "rules/events/EventInfo.h"
#include "rules/events/LeagueInfo.h"

namespace Game {

namespace {

struct DivisionData {
    static auto Fields() {
        using Self = DivisionData;
        return Engine::Members<&Self::name, &Self::hourlyBonusMultiplier, &Self::purchasesBonusMultiplier>();
    }
    protos::LeagueDivision name{};
    float hourlyBonusMultiplier = 0, purchasesBonusMultiplier = 0;
};

}  // namespace

LeaguesDivisionsData::LeaguesDivisionsData()
    : divisions{
          {protos::LEAGUE_DIVISION_BEGINNER, "league_beginner", "things/league-beginner"},
          {protos::LEAGUE_DIVISION_INTERMEDIATE_1, "league_intermediate_1", "things/league-intermediate-1"},
          {protos::LEAGUE_DIVISION_INTERMEDIATE_2, "league_intermediate_2", "things/league-intermediate-2"},
          {protos::LEAGUE_DIVISION_INTERMEDIATE_3, "league_intermediate_3", "things/league-intermediate-3"},
          {protos::LEAGUE_DIVISION_PRO_1, "league_pro_1", "things/league-pro-1"},
          {protos::LEAGUE_DIVISION_PRO_2, "league_pro_2", "things/league-pro-2"},
          {protos::LEAGUE_DIVISION_PRO_3, "league_pro_3", "things/league-pro-3"},
          {protos::LEAGUE_DIVISION_CHAMPION, "league_champion", "things/league-champion"},
          {protos::LEAGUE_DIVISION_GRAND_CHAMPION, "league_grand_champion", "things/league-grand-champion"}} {
    if (const auto* info = GlobalManager::Instance().rules.events.Find<Rules::LeagueInfo>("league"))
        Take(info->divisions);
}

std::vector<Division> LeaguesDivisionsData::GetEnableDivisions() const {
    std::vector<Division> enabled;
    std::ranges::copy_if(divisions, std::back_inserter(enabled), &Division::enable);
    return enabled;
}

const Division* LeaguesDivisionsData::Beside(protos::LeagueDivision id, std::ptrdiff_t steps) const {
    const auto known = std::ranges::find(divisions, id, &Division::id);
    if (known == divisions.end()) return nullptr;
    const std::ptrdiff_t place = known - divisions.begin() + steps;
    return place < 0 || place >= std::ssize(divisions) ? nullptr
                                                       : &divisions[static_cast<std::size_t>(place)];
}

const Division* LeaguesDivisionsData::GetDivision(protos::LeagueDivision id) const { return Beside(id, 0); }

void LeaguesDivisionsData::UpdateDivisions(const Engine::Json& told) {
    Take(Engine::ReadAs<std::vector<DivisionData>>(told));
}

template <class Told>
void LeaguesDivisionsData::Take(const std::vector<Told>& told) {
    for (Division& division : divisions) {
        const auto found = std::ranges::find(told, division.id, &Told::name);
        division.enable = found != told.end();
        division.hourlyBonusMultiplier = division.enable ? found->hourlyBonusMultiplier : 0;
        division.purchasesBonusMultiplier = division.enable ? found->purchasesBonusMultiplier : 0;
    }
}

const Division* LeaguesDivisionsData::Own() const {
    const bool isOpen = GlobalManager::Instance().featureUnlockData.FeatureUnlocked(FeatureNames::Leagues);
    return isOpen ? GetDivision(own) : nullptr;
}

}  // namespace Game
