/*
 * Answers primary clicks while interactable, calling PressDone before the event.
 */
#include "engine/ui/Button.h"

namespace Engine {

void Button::OnPointerClick(const PointerEvent& event) {
    if (event.button != PointerButton::Primary || !interactable) return;
    PressDone();
    onClick();
}

}  // namespace Engine
