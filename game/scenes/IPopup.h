#pragma once

#include "engine/core/Event.h"
#include "game/scenes/PopupCloseBehavior.h"

namespace Game {
class BaseScene;
}

namespace Rivoze::Global::Features::GenericStructures {

// What a scene's stack of dialogs needs of a dialog.
class IPopup {
public:
    virtual ~IPopup() = default;

    virtual PopupSystem::PopupCloseBehavior CloseBehavior() const = 0;
    // Whether the scene behind it is dimmed and can't be touched while it is open.
    virtual bool RequiresBackgroundPanelBlock() const { return true; }
    // `stackLevel` counts the dialogs that were open before.
    virtual void Open(int stackLevel) = 0;
    virtual void Close() = 0;
    virtual void SetParentScene(Game::BaseScene& scene) = 0;

    // Raised once it has closed, and whenever its object leaves play: listeners accept repeats.
    Engine::Event<IPopup&> OnClose;
};

}  // namespace Rivoze::Global::Features::GenericStructures

namespace Game {
using Rivoze::Global::Features::GenericStructures::IPopup;
}
