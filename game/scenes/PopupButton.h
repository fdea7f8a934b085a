#pragma once

#include "game/scenes/BaseScene.h"

namespace Game {

// Put on a control, it opens a dialog.
class PopupButton : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&PopupButton::targetScene, &PopupButton::popupReference>();
    }
    static auto Operations() { return Engine::Members<&PopupButton::OpenPopup>(); }

    void OpenPopup();

private:
    Engine::Handle<BaseScene> targetScene;
    Engine::Template<Popup> popupReference;
};

}  // namespace Game
