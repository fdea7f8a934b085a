/*
 * Decodes Ogg Vorbis recordings and plays them through one SDL audio device. Asking for a sound
 * answers at once with a recording that isn't ready; a thread pool job then opens the device, if
 * none has done so yet, and reads the file. SDL's callback, on a thread of its own, has the
 * channels write each buffer. The jobs share the device with the output, so it is closed by
 * whoever lets go of it last.
 */
#include "engine/audio/SoundDevice.h"

#include <SDL.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <cstdint>
#include <mutex>
#include <span>
#include <utility>
#include <vector>

#include "engine/async/ThreadPool.h"
#include "engine/audio/SoundChannels.h"
#include "engine/core/Journal.h"
#include "engine/storage/Content.h"

namespace Engine {
namespace {

constexpr int rate = 44100;
// Frames handed to the device at a time: as few as a phone can keep up with, since each is a delay.
constexpr int bufferFrames = 1024;
constexpr std::size_t sides = SoundChannels::sides;

class Recording : public SoundChannels::Recording {
public:
    using Channel = SoundChannels::Channel;

    bool IsReady() const override { return isReady; }
    void Read(const std::string& file) {
        if (Open(file)) {
            // Set after Open has finished: whoever sees it through the atomic also sees everything
            // that Open wrote on the other thread.
            isReady = true;
        } else {
            LogError("Sound " + file + " can't be played");
        }
    }

private:
    virtual bool Open(const std::string& file) = 0;

    std::atomic<bool> isReady = false;
};

struct Vorbis {
    Vorbis() = default;
    Vorbis(const Vorbis&) = delete;
    Vorbis& operator=(const Vorbis&) = delete;
    ~Vorbis() { ov_clear(&file); }

    bool Open(const std::string& path) { return ov_fopen(path.c_str(), &file) == 0; }
    const vorbis_info& Form() { return *ov_info(&file, -1); }
    // How many values there were; 0 at the end.
    std::size_t Read(std::span<std::int16_t> values) {
        // Asks for little-endian, two-byte, signed values. A call may give fewer than fit, so
        // callers go on until 0. An error is negative and counts as the end, too.
        const long bytes =
            ov_read(&file, reinterpret_cast<char*>(values.data()), static_cast<int>(values.size_bytes()), 0,
                    sizeof(std::int16_t), 1, nullptr);
        return bytes > 0 ? static_cast<std::size_t>(bytes) / sizeof(std::int16_t) : 0;
    }

    OggVorbis_File file{};
};

// Ready in memory. Played faster it is both higher and shorter, as with a tape.
class Sample : public Recording {
public:
    float LoudFor() const override { return loudFor; }
    // Walks through the recording by a fractional place and blends the two nearest frames: at
    // 10.25 it takes three quarters of frame 10 and one quarter of frame 11. False means that it
    // ran out; the rest of `heard`, which must hold whole frames, is then left as it was.
    bool Fill(std::span<float> heard, Channel& channel) override {
        const std::size_t count = values.size() / width;
        for (std::size_t i = 0; i < heard.size(); i += sides) {
            if (channel.place >= static_cast<double>(count)) {
                if (!channel.isLoop) return false;
                // Keeps what went past the end, so that the loop stays in step: of 100 frames,
                // place 100.5 becomes 0.5.
                channel.place = std::fmod(channel.place, static_cast<double>(count));
            }
            const auto at = static_cast<std::size_t>(channel.place);
            // The last frame has no follower: a loop blends into its first frame, anything else
            // stays on the last.
            const std::size_t next = at + 1 < count ? at + 1 : channel.isLoop ? 0 : at;
            const auto between = static_cast<float>(channel.place - static_cast<double>(at));
            for (std::size_t side = 0; side < sides; ++side) {
                const std::size_t from = side % width;
                heard[i + side] = std::lerp(static_cast<float>(values[at * width + from]),
                                            static_cast<float>(values[next * width + from]), between);
            }
            // A recording at 22050 Hz has a pace of 0.5, so it moves half a frame at pitch 1 and a
            // whole one at pitch 2.
            channel.place += pace * channel.pitch;
        }
        return true;
    }

private:
    bool Open(const std::string& file) override {
        Vorbis decoder;
        if (!decoder.Open(file)) return false;
        width = static_cast<std::size_t>(decoder.Form().channels);
        pace = static_cast<double>(decoder.Form().rate) / rate;
        // The total counts frames, not values. It is negative if it can't be told; that becomes 0,
        // and the file is refused below.
        values.resize(static_cast<std::size_t>(std::max<ogg_int64_t>(ov_pcm_total(&decoder.file, -1), 0)) *
                      width);
        std::span rest(values);
        while (const std::size_t read = rest.empty() ? 0 : decoder.Read(rest)) rest = rest.subspan(read);
        // Cuts off what the decoder didn't deliver, which would be heard as silence.
        values.resize(values.size() - rest.size());
        if (values.empty()) return false;
        FindItsEcho();
        return true;
    }
    // Finds the last value above a sixth of the strongest; what follows is echo. If the last loud
    // value of a mono recording at 22050 Hz is its 11025th, that makes 0.5 seconds. Needs at least
    // one value; when all are 0 none is loud, and the answer is 0 seconds.
    void FindItsEcho() {
        const auto strength = [](std::int16_t value) { return std::abs(static_cast<int>(value)); };
        const int strongest = strength(std::ranges::max(values, {}, strength));
        const auto isLoud = [&](std::int16_t value) { return strength(value) > strongest / 6; };
        const auto echo = std::find_if(values.rbegin(), values.rend(), isLoud).base();
        loudFor = static_cast<float>(static_cast<double>((echo - values.begin()) / width) / (pace * rate));
    }

    std::vector<std::int16_t> values;
    std::size_t width = 1;  // values of a frame: one for both sides, or one for each
    double pace = 1;
    float loudFor = 0;
};

// Music that is decoded while it plays, round and round.
class Tune : public Recording {
public:
    // Decodes on from where the last call stopped. The place is the decoder's own, so a tune
    // serves one channel at a time, and the channel's pitch isn't used.
    bool Fill(std::span<float> heard, Channel&) override {
        std::array<std::int16_t, sides * bufferFrames> values;
        // An end sends it back to the start. A second end without a value in between means that
        // there is nothing to play, and going on would never finish.
        for (bool beginsAnew = false; !heard.empty();) {
            const std::size_t read =
                decoder.Read(std::span(values).first(std::min(values.size(), heard.size())));
            std::copy_n(values.begin(), read, heard.begin());
            heard = heard.subspan(read);
            if (read > 0) {
                beginsAnew = false;
            } else if (std::exchange(beginsAnew, true) || ov_pcm_seek(&decoder.file, 0) != 0) {
                return false;
            }
        }
        return true;
    }

private:
    // Fill copies the values as they are, so only recordings of the device's own width and rate
    // will do.
    bool Open(const std::string& file) override {
        return decoder.Open(file) && decoder.Form().channels == sides && decoder.Form().rate == rate;
    }

    Vorbis decoder;
};

// Open as long as anybody holds them, also somebody who still reads a file on another thread.
class Loudspeakers {
public:
    Loudspeakers() = default;
    ~Loudspeakers() {
        if (device != 0) {
            // Two buffers, so that what was stopped has faded.
            SDL_Delay(2 * 1000 * bufferFrames / rate);
            // Ends the callback, which uses `channels`, before that member is destroyed.
            SDL_CloseAudioDevice(device);
        }
        if (isReady) SDL_AudioQuit();
    }
    Loudspeakers(const Loudspeakers&) = delete;
    Loudspeakers& operator=(const Loudspeakers&) = delete;

    // It takes a tenth of a second, so whoever reads the first sound opens them, beside the game.
    bool Open() {
        // Whoever comes while another thread is opening waits here until it is done. It is tried
        // once; after a failure each later call answers false.
        std::call_once(opening, [this] {
            // Alone, as the window may open at the same time, and SDL counts its parts for one thread only.
            isReady = SDL_AudioInit(nullptr) == 0;
            SDL_AudioSpec wanted{};
            wanted.freq = rate;
            wanted.format = AUDIO_S16SYS;
            wanted.channels = sides;
            wanted.samples = bufferFrames;
            wanted.userdata = this;
            wanted.callback = [](void* speakers, Uint8* bytes, int count) {
                static_cast<Loudspeakers*>(speakers)->channels.Write(
                    {reinterpret_cast<std::int16_t*>(bytes), static_cast<std::size_t>(count) / 2});
            };
            // No changes are allowed, so SDL converts if the hardware wants something else, and
            // the callback can rely on `wanted`.
            if (isReady) device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
            if (device == 0) Log(std::string("The game is silent: ") + SDL_GetError());
            if (device != 0) SDL_PauseAudioDevice(device, 0);
        });
        return device != 0;
    }

    SoundChannels channels;

private:
    std::once_flag opening;
    bool isReady = false;
    SDL_AudioDeviceID device = 0;
};

class SdlOutput : public SoundOutput {
public:
    ~SdlOutput() override { speakers->channels.StopAll(); }

    std::shared_ptr<SoundSample> Load(const std::string& name) override { return Read<Sample>(name); }
    std::shared_ptr<SoundSample> Stream(const std::string& name) override { return Read<Tune>(name); }

    int Play(const std::shared_ptr<SoundSample>& sample, float volume, float pitch, bool loop) override {
        // Holds only for samples from this output, as Load and Stream make nothing but recordings.
        return speakers->channels.Play(std::static_pointer_cast<Recording>(sample), volume, pitch, loop);
    }
    void SetVolume(int channel, float volume) override { speakers->channels.SetVolume(channel, volume); }
    void Stop(int channel) override { speakers->channels.Stop(channel); }
    bool IsPlaying(int channel) const override { return speakers->channels.IsPlaying(channel); }
    void SetPaused(bool paused) override { speakers->channels.SetPaused(paused); }

private:
    template <class Kind>
    std::shared_ptr<SoundSample> Read(const std::string& name) {
        auto recording = std::make_shared<Kind>();
        const auto path = Content::Current().Find("sounds/" + name, {".ogg"});
        if (!path) {
            LogError("There is no sound " + name);
            return recording;
        }
        // Takes copies of both pointers, not `this`: the output may be gone before the job runs.
        ThreadPool::Current().Post([recording, speakers = speakers, file = path->string()] {
            if (speakers->Open()) recording->Read(file);
            // SDL remembers things for each thread, and only frees them by itself for those that it has made.
            SDL_TLSCleanup();
        });
        return recording;
    }

    std::shared_ptr<Loudspeakers> speakers = std::make_shared<Loudspeakers>();
};

}  // namespace

std::unique_ptr<SoundOutput> OpenSoundDevice() { return std::make_unique<SdlOutput>(); }

}  // namespace Engine
