#include "game/ui/SettingSwitch.h"

#include "engine/audio/Haptics.h"
#include "engine/ui/Toggle.h"
#include "game/state/GlobalManager.h"

namespace Game {

Stored<int>& SettingSwitch::Value() const {
    PlayerData& player = GlobalManager::Instance().playerData;
    switch (setting) {
        case Setting::Sound: return player.soundSetting;
        case Setting::Vibration: return player.vibrationSetting;
        default: return player.musicSetting;
    }
}

void SettingSwitch::WhenEnabled() { Get<Engine::Toggle>()->Show(Value().Get() != 0); }

void SettingSwitch::Change() {
    Value().Set(Get<Engine::Toggle>()->IsOn());
    // Felt only when it was turned on.
    if (setting == Setting::Vibration) Engine::Haptics::Current().Play(Engine::Haptic::LightImpact);
}

}  // namespace Game
