#pragma once

#include "engine/scene/DataEvent.h"
#include "engine/ui/Control.h"

namespace Engine {

// A switch that each press turns on or off.
class Toggle : public Control, public ClickHandler {
public:
    static auto Fields() {
        return Control::Fields() +
               Members<&Toggle::isOn, &Toggle::shownWhenOn, Optional(&Toggle::shownWhenOff),
                       &Toggle::isOneOfSeveral, &Toggle::onChange>();
    }

    bool IsOn() const { return isOn; }
    // Raises the event if that changes something.
    void Set(bool on);
    void Show(bool on);

    // By listeners in data and code; they ask for the new state.
    DataEvent onChange;

    void OnPointerClick(const PointerEvent& event) override;
    void WhenEnabled() override;

private:
    bool isOn = false;
    Handle<SceneObject> shownWhenOn, shownWhenOff;
    // Among its siblings of the same kind one is always on: tabs, choices.
    bool isOneOfSeveral = false;
};

}  // namespace Engine
