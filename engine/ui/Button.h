#pragma once

#include "engine/scene/DataEvent.h"
#include "engine/ui/Control.h"

namespace Engine {

// Raises its event when it is pressed and let go.
class Button : public Control, public ClickHandler {
public:
    static auto Fields() { return Control::Fields() + Members<&Button::onClick>(); }

    DataEvent onClick;

    void OnPointerClick(const PointerEvent& event) override;
};

}  // namespace Engine
