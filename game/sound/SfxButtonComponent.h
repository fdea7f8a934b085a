#pragma once

#include <string>

#include "engine/data/Members.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace Game {

enum class SfxBtnTypes { Default, Select, Cancel, None, Custom };

// The sound that a button makes as soon as it is touched.
class SfxButtonComponent : public Engine::Component, public Engine::PressHandler {
public:
    static auto Fields() {
        return Engine::Members<&SfxButtonComponent::btnType, &SfxButtonComponent::customEvent>();
    }

    SfxBtnTypes btnType = SfxBtnTypes::Default;
    std::string customEvent;

    void PlaySfx();

    void OnPointerDown(const Engine::PointerEvent&) override;
    void OnPointerUp(const Engine::PointerEvent&) override {}
};

}  // namespace Game
