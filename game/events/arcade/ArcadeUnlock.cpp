#include "game/events/arcade/ArcadeUnlock.h"

#include <memory>

#include "engine/ui/motion/AwardFlight.h"
#include "game/events/arcade/ArcadeManager.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"

namespace Game {

bool ArcadeUnlock::IsDue() const {
    const ArcadeManager& arcade = ArcadeManager::Instance();
    return arcade.IsArcadeVisible() && arcade.arcadeOnboardingDone.Get() != ArcadeManager::isPresented;
}

Engine::Routine ArcadeUnlock::Show() {
    Stored<int>& progress = ArcadeManager::Instance().arcadeOnboardingDone;
    // Until the machine is there.
    locks->Lock("arcade", HomeLock::All);
    if (progress.Get() == 0) co_await HandOverTokens();
    // It may have ended while the player read. Then the next one is shown like the first.
    if (progress.Get() == 0) {
        locks->Unlock("arcade");
        co_return;
    }
    co_await ShowWithout(hidden, ShowDialog("arcade/Opens"));
    progress.Set(ArcadeManager::isPresented);
    ArcadeManager::OpenArcade();
}

Engine::Routine ArcadeUnlock::HandOverTokens() {
    AnalyticsHandler::Instance().SendFTUEAnalytic("ZuzevurArcade");
    darkness->Darken(lit);
    PlaySFX("sfx_coin_dozer_unlock_arcade_appear");
    co_await bin->ShowFull();
    darkness->Lighten();
    co_await genericOnboarding->TellAbout(bin->Object(), "lesson_arcade_bin");
    if (!IsDue()) {
        bin->ShowLevel();
        genericOnboarding->Close();
        co_return;
    }
    darkness->Darken(lit);

    // With this, its button is there.
    ArcadeManager::Instance().arcadeOnboardingDone.Set(ArcadeManager::hasButton);
    while (!button->IsActive()) co_await Engine::NextFrame();
    PlaySFX("sfx_coin_dozer_unlock_coins_collect_start");
    constexpr int count = 8;
    const auto landed = std::make_shared<int>(0);
    Engine::AwardFlight::Launch("things/piece-token", bin->Object().Position(), *button, count,
                                [landed](int there) { *landed = there; });
    while (*landed < count) co_await Engine::NextFrame();
    PlaySFX("sfx_coin_dozer_unlock_coins_collect_end");
    bin->ShowLevel();
    genericOnboarding->Close();
    darkness->Lighten();
}

bool ArcadeUnlockPost::IsDue() const {
    const ArcadeManager& arcade = ArcadeManager::Instance();
    return arcade.enteredArcade && arcade.IsArcadeOnboarded() && arcade.arcadePostOnboardingDone.Get() == 0;
}

Engine::Routine ArcadeUnlockPost::Show() {
    for (const char* text : {"lesson_arcade_back", "lesson_arcade_button"}) {
        co_await genericOnboarding->TellAbout(*button, text);
    }
    genericOnboarding->Close();
    ArcadeManager::Instance().arcadePostOnboardingDone.Set(1);
}

}  // namespace Game
