#pragma once

#include "engine/ui/Toggle.h"
#include "game/ui/SoundSettingsPopup.h"

namespace Rivoze::Source::Match3 {

// The settings within a level. They also lead out of it, once the first levels are done.
class SettingsPopup : public Game::SoundSettingsPopup {
public:
    static auto Fields() {
        using Self = SettingsPopup;
        return SoundSettingsPopup::Fields() + Engine::Members<&Self::vibrationSwitch, &Self::exitButton>();
    }
    static auto Operations() {
        using Self = SettingsPopup;
        return SoundSettingsPopup::Operations() +
               Engine::Members<&Self::SwitchVibration, &Self::OnExitPressed>();
    }

    void SwitchVibration();
    void OnExitPressed();

    void WhenCreated() override;

private:
    Engine::Handle<Engine::Toggle> vibrationSwitch;
    Engine::Handle<Engine::SceneObject> exitButton;
};

}  // namespace Rivoze::Source::Match3
