#include "game/sound/AudioManager.h"

namespace Game {
namespace {

using Engine::SceneObject;
using Engine::SoundId;
using Engine::SoundIdOf;
using Engine::SoundMixer;

SoundMixer& Mixer() { return SoundMixer::Current(); }

// Makes an object known to the mixer for as long as something is asked of it.
class Registered {
public:
    explicit Registered(const SceneObject& object)
        : number(object.InstanceNumber()),
          isNew(Mixer().RegisterObject(number) == SoundMixer::Answer::Success) {}
    ~Registered() {
        if (isNew) Mixer().UnregisterObject(number);
    }
    Registered(const Registered&) = delete;
    Registered& operator=(const Registered&) = delete;

    const Engine::SoundObject number;

private:
    const bool isNew;
};

}  // namespace

void AudioManager::WhenCreated() {
    Singleton::WhenCreated();
    Mixer().RegisterObject(Object().InstanceNumber());
    LoadDefaultSoundBanks();
    InitializeSoundLibrary();
}

void AudioManager::WhenDestroyed() {
    UnLoadDefaultSoundBanks();
    Mixer().UnregisterObject(Object().InstanceNumber());
}

void AudioManager::LoadDefaultSoundBanks() {
    LoadBank("system_control");
    LoadBank("sb_ui_meta");
}

void AudioManager::UnLoadDefaultSoundBanks() {
    UnloadBank("system_control");
    UnloadBank("sb_ui_meta");
}

void AudioManager::InitializeSoundLibrary() {
    if (soundLibraries.empty()) return;
    std::vector<std::string> keys;
    std::vector<AudioEventReference> references;
    for (const SoundLibrary& library : soundLibraries) library.Init(keys, references);
    audioEventsByKey.clear();
    for (std::size_t i = 0; i < keys.size(); ++i) audioEventsByKey.emplace(keys[i], references[i]);
}

const SoundLibrary::AudioEventReference* AudioManager::Find(std::string_view key) const {
    const auto known = audioEventsByKey.find(key);
    return known == audioEventsByKey.end() ? nullptr : &known->second;
}

void AudioManager::PostEvent(std::string_view key, SceneObject* gameObj) {
    if (const AudioEventReference* known = Find(key)) PostEvent(known->playAudioEvent.Value(), gameObj);
}

void AudioManager::StopEvent(std::string_view key, SceneObject* gameObj) {
    if (const AudioEventReference* known = Find(key)) PostEvent(known->stopAudioEvent.Value(), gameObj);
}

void AudioManager::PostEvent(SoundId eventID, SceneObject* gameObj) {
    if (eventID == 0) return;
    if (!gameObj) return Mixer().PostEvent(eventID, Object().InstanceNumber());
    const Registered on(*gameObj);
    Mixer().PostEvent(eventID, on.number);
}

void AudioManager::SetRTPC(std::string_view id, float value, SceneObject* gameObj) {
    if (!Initialized()) return;
    if (!gameObj) return SetGlobalRTPC(id, value);
    const Registered on(*gameObj);
    Mixer().SetParameter(SoundIdOf(id), value, on.number);
}

void AudioManager::SetGlobalRTPC(std::string_view id, float value) {
    Mixer().SetParameter(SoundIdOf(id), value);
}

void AudioManager::SetState(std::string_view group, std::string_view stateID) {
    Mixer().SetState(SoundIdOf(group), SoundIdOf(stateID));
}

void AudioManager::LoadBank(std::string_view id) { Mixer().LoadBank(std::string(id)); }
void AudioManager::UnloadBank(std::string_view id) { Mixer().UnloadBank(std::string(id)); }

}  // namespace Game
