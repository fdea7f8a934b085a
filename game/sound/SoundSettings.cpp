#include "game/sound/SoundSettings.h"

#include "game/sound/Sfx.h"

namespace Game {

void SoundSettings::WhenCreated() {
    Singleton::WhenCreated();
    const auto follow = [this](TrackableInt& setting, const char* volume) {
        const auto hear = [volume](int isOn) { SetRtpc(volume, static_cast<float>(isOn)); };
        hear(setting.Balance());
        setting.Subscribe(Engine::Handle<SoundSettings>(this), hear);
    };
    follow(music, "rtpc_volume_mx");
    follow(sound, "rtpc_volume_sfx");
}

}  // namespace Game
