#pragma once

#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/ui/Control.h"
#include "engine/ui/Label.h"

namespace Engine {

// Shows one of several texts; a press opens the list of all. It closes when one is chosen or a press goes
// elsewhere.
class Dropdown : public Control, public ClickHandler, public KeyHandler {
public:
    static auto Fields() {
        return Control::Fields() + Members<&Dropdown::label, &Dropdown::list, &Dropdown::option,
                                           &Dropdown::options, &Dropdown::value>();
    }

    void SetOptions(std::vector<std::string> newOptions, int chosen = 0);
    int Value() const { return value; }
    void SetValue(int chosen);
    Event<int> onValueChanged;

    void OnPointerClick(const PointerEvent& event) override;
    void OnStroke(const Input::Stroke&) override {}
    void WhenFocused() override { Open(); }
    void WhenFocusLost() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    void Open();
    void ShowValue();

    Handle<Label> label;
    // Hidden until it is opened, below this object.
    Handle<SceneObject> list;
    // A hidden button with a label, which is copied beside itself for each text.
    Handle<SceneObject> option;
    std::vector<std::string> options;
    int value = 0;
    std::vector<Handle<SceneObject>> shown;
};

}  // namespace Engine
