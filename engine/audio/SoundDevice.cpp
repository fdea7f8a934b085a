#include "engine/audio/SoundDevice.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <cstdint>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/async/ThreadPool.h"
#include "engine/core/Journal.h"
#include "engine/storage/Content.h"

namespace Engine {
namespace {

constexpr int channels = 32;
constexpr int rate = 44100;
// Frames handed to the device at a time: as few as a phone can keep up with, since each is a delay.
constexpr int bufferFrames = 1024;

// Open as long as anything of it is in use, also by a file that is still being read on another thread.
class Device {
public:
    Device() = default;
    ~Device() {
        if (isOpen) Mix_CloseAudio();
        if (isReady) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    Device(const Device&) = delete;
    Device& operator=(const Device&) = delete;

    // It takes a tenth of a second, so whoever reads the first sound opens it, beside the game.
    bool Open() {
        std::call_once(opening, [this] {
            isReady = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
            if (isReady) Mix_Init(MIX_INIT_OGG);
            isOpen = isReady && Mix_OpenAudioDevice(rate, AUDIO_S16SYS, 2, bufferFrames, nullptr, 0) == 0;
            if (isOpen) {
                Mix_AllocateChannels(channels);
            } else {
                Log(std::string("The game is silent: ") + SDL_GetError());
            }
        });
        return isOpen;
    }

private:
    std::once_flag opening;
    bool isReady = false, isOpen = false;
};

struct Sample : SoundSample {
    std::shared_ptr<Device> device;
    Mix_Chunk* chunk = nullptr;
    std::atomic<bool> ready = false;

    explicit Sample(std::shared_ptr<Device> device) : device(std::move(device)) {}
    ~Sample() override { Mix_FreeChunk(chunk); }
    bool IsReady() const override { return ready; }

    virtual bool Read(const std::string& file) { return (chunk = Mix_LoadWAV(file.c_str())) != nullptr; }
    virtual void BeginOn(int /*channel*/) {}
};

// Music that is decoded while it plays. For the device it is a moment of silence that comes again and again,
// over which the tune is written.
struct Tune : Sample {
    using Sample::Sample;
    ~Tune() override { ov_clear(&decoder); }

    bool Read(const std::string& file) override {
        const bool isOpen = ov_fopen(file.c_str(), &decoder) == 0;
        const vorbis_info* const form = isOpen ? ov_info(&decoder, -1) : nullptr;
        if (!form || form->channels != 2 || form->rate != rate) {
            Mix_SetError("music has to be Vorbis, stereo, at %d", rate);
            return false;
        }
        static std::array<Uint8, 4 * bufferFrames> silence{};
        return (chunk = Mix_QuickLoad_RAW(silence.data(), silence.size())) != nullptr;
    }

    void BeginOn(int channel) override {
        const auto write = [](int, void* to, int size, void* tune) {
            static_cast<Tune*>(tune)->Write(static_cast<char*>(to), size);
        };
        Mix_RegisterEffect(channel, write, nullptr, this);
    }

private:
    // On the device's own thread.
    void Write(char* to, int size) {
        for (bool beginsAnew = false; size > 0;) {
            const long written = ov_read(&decoder, to, size, 0, 2, 1, nullptr);
            if (written > 0) {
                to += written;
                size -= static_cast<int>(written);
                beginsAnew = false;
            } else if (std::exchange(beginsAnew, true) || ov_pcm_seek(&decoder, 0) != 0) {
                return;
            }
        }
    }

    OggVorbis_File decoder{};
};

// The same recording, played faster: both higher and shorter, as with a tape.
struct Pitched {
    std::vector<std::int16_t> frames;
    Mix_Chunk chunk;

    Pitched(const Mix_Chunk& original, float pitch) {
        const auto* from = reinterpret_cast<const std::int16_t*>(original.abuf);
        const std::size_t count = original.alen / 4;
        const auto newCount = static_cast<std::size_t>(static_cast<double>(count) / pitch);
        frames.resize(newCount * 2);
        for (std::size_t i = 0; i < newCount; ++i) {
            const double place = static_cast<double>(i) * pitch;
            const auto at = static_cast<std::size_t>(place);
            const std::size_t next = std::min(at + 1, count - 1);
            const auto between = static_cast<float>(place - static_cast<double>(at));
            for (std::size_t side = 0; side < 2; ++side) {
                const float value = std::lerp(static_cast<float>(from[at * 2 + side]),
                                              static_cast<float>(from[next * 2 + side]), between);
                frames[i * 2 + side] = static_cast<std::int16_t>(value);
            }
        }
        chunk = {0, reinterpret_cast<Uint8*>(frames.data()), static_cast<Uint32>(newCount * 4),
                 MIX_MAX_VOLUME};
    }
};

class SdlOutput : public SoundOutput {
public:
    ~SdlOutput() override { Mix_HaltChannel(-1); }

    std::shared_ptr<SoundSample> Load(const std::string& name) override { return Read<Sample>(name); }
    std::shared_ptr<SoundSample> Stream(const std::string& name) override { return Read<Tune>(name); }

    int Play(const std::shared_ptr<SoundSample>& given, float volume, float pitch, bool loop) override {
        const auto sample = std::static_pointer_cast<Sample>(given);
        const int channel = Mix_GroupAvailable(-1);
        if (channel < 0 || sample->chunk->alen == 0) return noChannel;
        Channel& entry = playing[static_cast<std::size_t>(channel)];
        entry = {sample, pitch == 1 ? nullptr : std::make_unique<Pitched>(*sample->chunk, pitch)};
        SetVolume(channel, volume);
        sample->BeginOn(channel);
        return Mix_PlayChannel(channel, entry.pitched ? &entry.pitched->chunk : sample->chunk, loop ? -1 : 0);
    }

    void SetVolume(int channel, float volume) override {
        Mix_Volume(channel, static_cast<int>(std::lround(std::min(volume, 1.0f) * MIX_MAX_VOLUME)));
    }
    void Stop(int channel) override {
        Mix_HaltChannel(channel);
        playing[static_cast<std::size_t>(channel)] = {};
    }
    bool IsPlaying(int channel) const override { return Mix_Playing(channel) != 0; }
    void SetPaused(bool paused) override {
        if (paused) {
            Mix_Pause(-1);
        } else {
            Mix_Resume(-1);
        }
    }

private:
    template <class Recording>
    std::shared_ptr<SoundSample> Read(const std::string& name) {
        auto sample = std::make_shared<Recording>(device);
        const auto path = Content::Current().Find("sounds/" + name, {".ogg"});
        if (!path) {
            LogError("There is no sound " + name);
            return sample;
        }
        ThreadPool::Current().Post([sample, file = path->string()] {
            if (sample->device->Open()) {
                sample->ready = sample->Read(file);
                if (!sample->ready) LogError("Sound " + file + ": " + Mix_GetError());
            }
            // SDL remembers things for each thread, and only frees them by itself for those that it has made.
            SDL_TLSCleanup();
        });
        return sample;
    }

    // What a channel plays must outlive its playing; it goes when the channel is used again.
    struct Channel {
        std::shared_ptr<Sample> sample;
        std::unique_ptr<Pitched> pitched;
    };

    std::shared_ptr<Device> device = std::make_shared<Device>();
    std::array<Channel, channels> playing;
};

}  // namespace

std::unique_ptr<SoundOutput> OpenSoundDevice() { return std::make_unique<SdlOutput>(); }

}  // namespace Engine
