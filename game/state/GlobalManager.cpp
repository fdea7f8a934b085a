#include "game/state/GlobalManager.h"

#include <algorithm>
#include <cctype>

#include "engine/audio/Haptics.h"
#include "engine/frame/AppState.h"
#include "game/state/GainBook.h"
#include "protocol/reward.pb.h"

namespace Game {

void GlobalManager::WhenCreated() {
    Singleton::WhenCreated();
    const Engine::Handle<GlobalManager> self(this);
    Engine::AppState& app = Engine::AppState::Current();
    app.focusChanged.Subscribe(self, [this](bool hasFocus) {
        sessions.ChangeFocus(hasFocus);
        // A phone may end an app that was put away without giving it another frame.
        if (!hasFocus) Engine::PreferenceStore::Current().Commit();
    });
    app.quits.Subscribe(self, [this] { Quit(); });

    // A developer's choice of level holds for one run.
    playerData.debugOverrideMatchLevel.Set("");

    const auto setVibration = [](int setting) { Engine::Haptics::Current().isOn = setting == 1; };
    setVibration(playerData.vibrationSetting.Get());
    playerData.vibrationSetting.Subscribe(self, setVibration);

    anotherPlayerBegins.Subscribe(self, [this] {
        using enum PreLevelPowerUpType;
        for (const auto chosen : {Rocket, Bomb, ColorBomb})
            playerData.powerUpData.TogglePowerUpUsage(chosen, false);
    });
}

std::string GlobalManager::GetLevelLoadName() const {
    return HasForcedLevel() ? playerData.debugOverrideMatchLevel.Get() : std::to_string(GetLevelLoadNumber());
}

bool GlobalManager::HasForcedLevel() const {
    const std::string& name = playerData.debugOverrideMatchLevel.Get();
    const auto isPlain = [](unsigned char letter) { return std::isalnum(letter) != 0; };
    return isDeveloperRun && !name.empty() && std::ranges::all_of(name, isPlain);
}

void GlobalManager::Quit() {
    // The introduction gives its coins anew when it begins again. Who has won a level is past it.
    const bool beginsAgain = playerData.newUserFtueComplete.Get() == 0 && playerData.matchLevel.Get() == 1;
    if (beginsAgain) GainBook().Correct(protos::AWARD_COINS, 0);
}

}  // namespace Game
