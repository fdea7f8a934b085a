#include "game/startup/SoundSettingsPopup.h"

#include "game/sound/SoundSettings.h"

namespace Game {

void SoundSettingsPopup::WhenCreated() {
    Popup::WhenCreated();
    const SoundSettings& settings = SoundSettings::Instance();
    musicSwitch->Show(settings.music.Balance() != 0);
    soundSwitch->Show(settings.sound.Balance() != 0);
}

void SoundSettingsPopup::SwitchMusic() { SoundSettings::Instance().music.Set(musicSwitch->IsOn()); }

void SoundSettingsPopup::SwitchSound() { SoundSettings::Instance().sound.Set(soundSwitch->IsOn()); }

}  // namespace Game
