/*
 * Works out how much a purchase brings from the player's match level and league bonus. The steps
 * for this are the game's own when the singleton is created, and the server's once Listen has
 * received them.
 */
#include "game/store/StoreBonusManager.h"

#include <algorithm>
#include <limits>

#include "engine/data/ReadData.h"
#include "game/server/GameInitializer.h"
#include "game/state/GlobalManager.h"
#include "game/state/LeaguesDivisionsData.h"

namespace Game {

void StoreBonusManager::Listen() {
    GameInitializer::Instance().WhenConfigured("StoreBonus", [](const Engine::Json& config) {
        auto told = Engine::ReadAs<Rules::StoreBonus>(config);
        // Checked before it is assigned: if reading or checking throws, the steps in use stay.
        told.Check();
        Instance().steps = std::move(told);
    });
}

void StoreBonusManager::WhenCreated() {
    Singleton::WhenCreated();
    steps = GlobalManager::Instance().rules.storeBonus;
}

int StoreBonusManager::AmountFor(protos::AwardType award, std::int64_t amount, float leagueBonusShown) const {
    constexpr std::int64_t most = std::numeric_limits<int>::max();
    const int matchLevel = GlobalManager::Instance().playerData.matchLevel.Get();
    // The larger one counts: shown 0.2 and now 0.1, the player still gets 0.2.
    const float leagueBonus = std::max(LeaguesDivisionsData::Instance().PurchasesBonus(), leagueBonusShown);
    const std::int64_t grown =
        steps.AmountAt(matchLevel, award, std::clamp<std::int64_t>(amount, 0, most), leagueBonus);
    return static_cast<int>(std::min(grown, most));
}

}  // namespace Game
