/*
 * Switches between two states, shows the objects that belong to each, and turns off the other
 * choices of a group before it raises its own event.
 */
#include "engine/ui/Toggle.h"

namespace Engine {

void Toggle::OnPointerClick(const PointerEvent& event) {
    if (event.button != PointerButton::Primary || !interactable) return;
    // A choice that is on stays on when clicked, or its group would be left with none.
    if (!isOneOfSeveral || !isOn) Set(!isOn);
    PressDone();
}

void Toggle::Set(bool on) {
    if (isOn == on) return;
    Show(on);
    if (on && isOneOfSeveral && Object().Parent()) {
        // Whoever hears of it may add to them.
        const auto& siblings = Object().Parent()->Children();
        for (std::size_t i = 0; i < siblings.size(); ++i) {
            Toggle* const other = siblings[i]->Get<Toggle>();
            if (other && other != this && other->isOneOfSeveral) other->Set(false);
        }
    }
    onChange();
}

void Toggle::Show(bool on) {
    isOn = on;
    if (shownWhenOn) shownWhenOn->SetActive(on);
    if (shownWhenOff) shownWhenOff->SetActive(!on);
}

void Toggle::WhenEnabled() {
    Control::WhenEnabled();
    // Brings the objects in line with the stored state without raising the event.
    Show(isOn);
}

}  // namespace Engine
