#pragma once

#include "engine/scene/DataEvent.h"
#include "engine/ui/PointerEvents.h"

namespace Dired::VFX::UITWeen {

// Tells others what pointers do on its element. Promised to other programs.
class UITween_PointerHandler : public Engine::Component,
                               public Engine::HoverHandler,
                               public Engine::PressHandler,
                               public Engine::ClickHandler {
public:
    static auto Fields() {
        using Self = UITween_PointerHandler;
        return Engine::Members<&Self::onClick, &Self::onMouseEnter, &Self::onMouseExit, &Self::onMouseDown,
                               &Self::onMouseUp>();
    }

    Engine::DataEvent onClick, onMouseEnter, onMouseExit, onMouseDown, onMouseUp;

    void OnPointerClick(const Engine::PointerEvent&) override { onClick(); }
    void OnPointerEnter(const Engine::PointerEvent&) override { onMouseEnter(); }
    void OnPointerExit(const Engine::PointerEvent&) override { onMouseExit(); }
    void OnPointerDown(const Engine::PointerEvent&) override { onMouseDown(); }
    void OnPointerUp(const Engine::PointerEvent&) override { onMouseUp(); }
};

}  // namespace Dired::VFX::UITWeen
