#include "game/state/GlobalManager.h"

#include "engine/audio/Haptics.h"
#include "engine/frame/AppState.h"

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
    playerData.debugOverrideMatchLevel.StoreString("");

    const auto setVibration = [](int setting) { Engine::Haptics::Current().isOn = setting == 1; };
    setVibration(playerData.vibrationSetting.Balance());
    playerData.vibrationSetting.Subscribe(self, setVibration);
}

void GlobalManager::Quit() {
    // The introduction gives its coins anew when it begins again. Who has won a level is past it.
    const bool beginsAgain =
        playerData.newUserFtueComplete.Balance() == 0 && playerData.matchLevel.Balance() == 1;
    if (beginsAgain) playerData.coins.Set(0);
}

}  // namespace Game
