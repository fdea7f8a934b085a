#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/audio/SoundMixer.h"
#include "engine/scene/Singleton.h"
#include "game/sound/SoundLibrary.h"

namespace Game {

// Leads from the game's sound keys to the mixer's events. The rest of the game reaches it through Sfx.h.
class AudioManager : public Engine::Singleton<AudioManager> {
public:
    static auto Fields() { return Engine::Members<&AudioManager::soundLibraries>(); }

    // Where two libraries know a key, the first one counts.
    std::vector<SoundLibrary> soundLibraries;

    // Once it knows a key at all.
    bool Initialized() const { return !audioEventsByKey.empty(); }

    // On the manager's own object where none is given.
    void PostEvent(std::string_view key, Engine::SceneObject* gameObj = nullptr);
    void PostEvent(Engine::SoundId eventID, Engine::SceneObject* gameObj = nullptr);
    void StopEvent(std::string_view key, Engine::SceneObject* gameObj = nullptr);

    void SetRTPC(std::string_view id, float value, Engine::SceneObject* gameObj = nullptr);
    void SetGlobalRTPC(std::string_view id, float value);
    void SetState(std::string_view group, std::string_view stateID);

    void LoadBank(std::string_view id);
    void UnloadBank(std::string_view id);

    void InitializeSoundLibrary();

    void WhenCreated() override;
    void WhenDestroyed() override;

private:
    using AudioEventReference = SoundLibrary::AudioEventReference;

    void LoadDefaultSoundBanks();
    void UnLoadDefaultSoundBanks();
    const AudioEventReference* Find(std::string_view key) const;

    std::map<std::string, AudioEventReference, std::less<>> audioEventsByKey;
};

}  // namespace Game
