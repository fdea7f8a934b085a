#pragma once

#include "engine/data/Members.h"
#include "engine/scene/Component.h"
#include "game/state/Stored.h"

namespace Game {

// Makes the toggle beside it turn one of the player's settings on and off, at once.
class SettingSwitch : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&SettingSwitch::setting>(); }
    static auto Operations() { return Engine::Members<&SettingSwitch::Change>(); }

    enum class Setting { Music, Sound, Vibration };

    void Change();

    void WhenEnabled() override;

private:
    Stored<int>& Value() const;

    Setting setting = Setting::Music;
};

}  // namespace Game
