#pragma once

#include "game/scenes/Popup.h"

namespace Rivoze::Source::Match3 {

// The settings within a level. They also lead out of it, once the first levels are done.
class SettingsPopup : public Game::Popup {
public:
    static auto Fields() { return Popup::Fields() + Engine::Members<&SettingsPopup::exitButton>(); }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&SettingsPopup::OnExitPressed>();
    }

    void OnExitPressed();

    void WhenCreated() override;

private:
    Engine::Handle<Engine::SceneObject> exitButton;
};

}  // namespace Rivoze::Source::Match3
