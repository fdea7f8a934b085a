/*
 * Passes a dialog to the scene on a press, or logs a warning for the first condition that fails.
 */
#include "game/scenes/PopupButton.h"

#include "engine/core/Journal.h"

namespace Game {

void PopupButton::OpenPopup() {
    // Searched for when none is set, and kept for the next press.
    if (!targetScene) targetScene = Engine::World::Current().FindOfType<BaseScene>();
    if (!targetScene) {
        return Engine::LogWarning("[Popup Button] No reference of target scene. Cannot open Popup.");
    }
    if (!popupReference) return Engine::LogWarning("[Popup Button] No reference of popup has been assigned.");
    if (!popupReference->CanOpen()) {
        return Engine::LogWarning("[Popup Button] The popup is not ready to be displayed.");
    }
    targetScene->OpenPopup(popupReference);
}

}  // namespace Game
