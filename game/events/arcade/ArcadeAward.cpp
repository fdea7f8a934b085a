#include "game/events/arcade/ArcadeAward.h"

#include <algorithm>
#include <memory>

#include "engine/core/Format.h"
#include "engine/ui/motion/AwardFlight.h"
#include "game/events/arcade/ArcadeManager.h"
#include "game/events/arcade/ArcadeReferee.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"

namespace Game {

bool ArcadeAward::IsDue() const {
    // The first bin is a lesson of its own.
    return ArcadeReferee::Instance().IsDue() && ArcadeManager::Instance().IsArcadeOnboarded();
}

Engine::Routine ArcadeAward::Show() {
    // They are the player's before anything is shown.
    const int tokens = ArcadeReferee::Instance().Pay();
    arcadeCounter.Add(1);
    Report();

    locks->Lock("arcade", HomeLock::All);
    darkness->Darken(lit);
    PlaySFX("sfx_coin_dozer_coins_full_completed");
    co_await bin->ShowFull();
    amount->SetText(Engine::Format("+{0}", tokens));
    amount->Object().Parent()->SetActive(true);
    PlaySFX("sfx_coin_dozer_coins_full");
    // The flight may outlast this routine.
    const int count = std::min(tokens, 8);
    const auto landed = std::make_shared<int>(0);
    Engine::AwardFlight::Launch("things/piece-token", bin->Object().Position(), *button, count,
                                [landed](int there) { *landed = there; });
    while (*landed < count) co_await Engine::NextFrame();
    co_await Engine::Seconds(0.8);
    amount->Object().Parent()->SetActive(false);
    bin->ShowLevel();
    darkness->Lighten();
    locks->Unlock("arcade");
}

void ArcadeAward::Report() {
    AnalyticsHandler& analytics = AnalyticsHandler::Instance();
    analytics.SendPlayerEvent("BonusCurrencyMeterFill", {{"counter", std::to_string(arcadeCounter.Get())}});
    analytics.SendInventoryAnalytic("BonusCurrencyMeterFill");
}

}  // namespace Game
