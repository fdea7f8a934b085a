#pragma once

#include "engine/ui/Toggle.h"
#include "game/scenes/Popup.h"

namespace Game {

// Turns music and sounds on and off. Its looks are the template "title/SoundSettings", which also says what
// each switch calls.
class SoundSettingsPopup : public Popup {
public:
    static auto Fields() {
        using Self = SoundSettingsPopup;
        return Popup::Fields() + Engine::Members<&Self::musicSwitch, &Self::soundSwitch>();
    }
    static auto Operations() {
        using Self = SoundSettingsPopup;
        return Popup::Operations() + Engine::Members<&Self::SwitchMusic, &Self::SwitchSound>();
    }

    void SwitchMusic();
    void SwitchSound();

    void WhenCreated() override;

private:
    Engine::Handle<Engine::Toggle> musicSwitch, soundSwitch;
};

}  // namespace Game
