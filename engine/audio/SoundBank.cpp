#include "engine/audio/SoundBank.h"

#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/storage/Content.h"

namespace Engine {
namespace {

// A few sounds are named like the event that plays them.
constexpr std::string_view playing = "play_";

}  // namespace

SoundBank SoundBank::Read(const std::string& name) {
    const std::string file = "sounds/banks/" + name;
    try {
        const std::optional<std::string> text = Content::Current().Text(file);
        if (!text) throw DataError("there is no such file");
        return ReadAs<SoundBank>(ParseJson(*text), DataReader(DataReader::UnknownMembers::Refused));
    } catch (const DataError& error) {
        LogError("Sound bank: " + std::string(error.Within(file).what()));
        return {};
    }
}

std::string SoundBank::PlayEventOf(std::string_view sound) {
    return sound.starts_with(playing) ? std::string(sound) : std::string(playing).append(sound);
}

std::string SoundBank::StopEventOf(std::string_view sound) {
    if (sound.starts_with(playing)) sound.remove_prefix(playing.size());
    return std::string("stop_").append(sound);
}

}  // namespace Engine
