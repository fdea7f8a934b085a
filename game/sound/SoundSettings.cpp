#include "game/sound/SoundSettings.h"

#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"

namespace Game {

void SoundSettings::WhenCreated() {
    const auto follow = [this](Stored<int>& setting, const char* volume) {
        const auto hear = [volume](int isOn) { SetRtpc(volume, static_cast<float>(isOn)); };
        hear(setting.Get());
        setting.Subscribe(Engine::Handle<SoundSettings>(this), hear);
    };
    PlayerData& playerData = GlobalManager::Instance().playerData;
    follow(playerData.musicSetting, "rtpc_volume_mx");
    follow(playerData.soundSetting, "rtpc_volume_sfx");
}

}  // namespace Game
