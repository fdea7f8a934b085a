#include "game/ui/Switches.h"

namespace Game {

void GenericToggle::Set(bool on, std::function<void()> callback) {
    isOn = on;
    if (callback) updateCallback = std::move(callback);
    RefreshStatus();
}

void GenericToggle::OnClick() {
    isOn = !isOn;
    RefreshStatus();
    if (updateCallback) updateCallback();
}

void GenericToggle::RefreshStatus() {
    if (onText) onText->Object().SetActive(isOn);
    if (offText) offText->Object().SetActive(!isOn);
    if (toggleImage) toggleImage->SetSprite(isOn ? onSprite : offSprite);
}

void SlideToggle::Show(bool on, Engine::Name state) {
    isOn = on;
    if (animator) animator->Play(state);
}

void SwitchButton::Show(Engine::SceneObject& shown, Engine::SceneObject& hidden) {
    shown.SetActive(true);
    hidden.SetActive(false);
}

}  // namespace Game
