/*
 * Keeps a chosen index into a list of texts and shows its text on a label. The keyboard focus
 * doubles as the open state: a click toggles it, gaining it builds the list, and losing it takes
 * the list down, whatever the cause.
 */
#include "engine/ui/Dropdown.h"

#include <utility>

#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Interface.h"

namespace Engine {

void Dropdown::SetOptions(std::vector<std::string> newOptions, int chosen) {
    options = std::move(newOptions);
    value = chosen;
    ShowValue();
}

void Dropdown::SetValue(int chosen) {
    // The event is raised for real changes alone; SetOptions raises none, even if another text is
    // shown.
    if (value == chosen || chosen < 0 || chosen >= static_cast<int>(options.size())) return;
    value = chosen;
    ShowValue();
    onValueChanged(value);
}

void Dropdown::ShowValue() {
    // An index outside the options shows an empty label.
    const bool isKnown = value >= 0 && value < static_cast<int>(options.size());
    if (label) label->SetText(isKnown ? options[value] : "");
}

void Dropdown::OnPointerClick(const PointerEvent&) {
    if (!interactable) return;
    Interface& interface = Interface::Current();
    interface.SetFocus(interface.HasFocus(*this) ? nullptr : this);
    PressDone();
}

void Dropdown::Open() {
    if (!list || !option) return;
    list->SetActive(true);
    for (int i = 0; i < static_cast<int>(options.size()); ++i) {
        SceneObject& copy = World::Current().Copy(*option, option->Parent());
        // Filled in while still hidden, then switched on below.
        copy.SetName(options[i]);
        if (Label* text = copy.GetInChildren<Label>(true)) text->SetText(options[i]);
        if (Button* button = copy.Get<Button>()) {
            button->onClick.AddListener([this, i] {
                // Closes the list before the value changes, so listeners of onValueChanged find it
                // closed.
                Interface::Current().SetFocus(nullptr);
                SetValue(i);
            });
        }
        copy.SetActive(true);
        shown.emplace_back(copy);
    }
}

void Dropdown::WhenFocusLost() {
    // Empties the member before destroying the copies, so the next opening starts with none.
    for (const Handle<SceneObject>& copy : std::exchange(shown, {})) {
        if (copy) copy->Destroy();
    }
    if (list) list->SetActive(false);
}

void Dropdown::WhenEnabled() {
    Control::WhenEnabled();
    ShowValue();
}

void Dropdown::WhenDisabled() {
    // Gives up the focus first, which closes the list.
    if (Interface::Current().HasFocus(*this)) Interface::Current().SetFocus(nullptr);
    Control::WhenDisabled();
}

}  // namespace Engine
