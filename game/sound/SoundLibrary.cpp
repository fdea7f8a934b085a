#include "game/sound/SoundLibrary.h"

#include "engine/audio/SoundMixer.h"
#include "engine/data/ReadData.h"

namespace Game {

using Engine::SoundBank;
using Engine::SoundIdOf;

void SoundLibrary::Init(std::vector<std::string>& keysFromLibraries,
                        std::vector<AudioEventReference>& audioEventsFromLibraries) const {
    for (const AudioEventReference& reference : audioEventReferences) {
        if (reference.key.empty() || reference.playAudioEvent.Value() == 0) continue;
        keysFromLibraries.push_back(reference.key);
        audioEventsFromLibraries.push_back(reference);
    }
}

void ReadFrom(const Engine::Json& json, SoundLibrary& library) {
    const SoundBank& bank = Engine::SoundMixer::Current().Describe(Engine::ReadAs<std::string>(json));
    std::vector<SoundLibrary::AudioEventReference> references;
    for (const auto& [name, sound] : bank.sounds) {
        const SoundEventRef play(SoundIdOf(SoundBank::PlayEventOf(name)));
        const SoundEventRef stop(sound.CanBeStopped() ? SoundIdOf(SoundBank::StopEventOf(name)) : 0);
        references.push_back({name, play, stop});
    }
    library = SoundLibrary(std::move(references));
}

}  // namespace Game
