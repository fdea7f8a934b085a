#include "game/level/popups/SettingsPopup.h"

#include "engine/audio/Haptics.h"
#include "game/level/GameScene.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source::Match3 {

using Game::GlobalManager;

void SettingsPopup::WhenCreated() {
    SoundSettingsPopup::WhenCreated();
    const Game::PlayerData& player = GlobalManager::Instance().playerData;
    vibrationSwitch->Show(player.vibrationSetting.Get() != 0);
    constexpr int lastWithoutExit = 5;
    exitButton->SetActive(player.matchLevel.Get() > lastWithoutExit);
}

void SettingsPopup::SwitchVibration() {
    GlobalManager::Instance().playerData.vibrationSetting.Set(vibrationSwitch->IsOn());
    Engine::Haptics::Current().Play(Engine::Haptic::LightImpact);
}

void SettingsPopup::OnExitPressed() {
    Close();
    OpenDialog("level/popups/QuitLevel");
}

}  // namespace Rivoze::Source::Match3
