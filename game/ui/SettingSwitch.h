#pragma once

#include <cmath>

#include "engine/data/Members.h"
#include "engine/ui/PointerEvents.h"
#include "game/state/Stored.h"

namespace Game {

// Makes the toggle beside it turn one of the player's settings on and off, at once. It can be slid as well as
// pressed.
class SettingSwitch : public Engine::Component, public Engine::DragHandler {
public:
    static auto Fields() { return Engine::Members<&SettingSwitch::setting>(); }
    static auto Operations() { return Engine::Members<&SettingSwitch::Change>(); }

    enum class Setting { Music, Sound, Vibration };

    void Change();

    void WhenEnabled() override;
    bool WantsDrag(Engine::Vec2 way) const override { return std::abs(way.x) > std::abs(way.y); }
    void OnBeginDrag(const Engine::PointerEvent& event) override;
    void OnEndDrag(const Engine::PointerEvent&) override {}

private:
    Stored<int>& Value() const;

    Setting setting = Setting::Music;
};

}  // namespace Game
