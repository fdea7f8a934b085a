#include "game/ui/SoundSettingsPopup.h"

#include "game/state/GlobalManager.h"

namespace Game {

void SoundSettingsPopup::WhenCreated() {
    Popup::WhenCreated();
    const PlayerData& playerData = GlobalManager::Instance().playerData;
    musicSwitch->Show(playerData.musicSetting.Get() != 0);
    soundSwitch->Show(playerData.soundSetting.Get() != 0);
}

void SoundSettingsPopup::SwitchMusic() {
    GlobalManager::Instance().playerData.musicSetting.Set(musicSwitch->IsOn());
}

void SoundSettingsPopup::SwitchSound() {
    GlobalManager::Instance().playerData.soundSetting.Set(soundSwitch->IsOn());
}

}  // namespace Game
