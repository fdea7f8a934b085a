/*
 * Plays a looping tune through SDL's disk driver, which writes the sound to a file, and then
 * compares the samples in that file. The tune's exact length comes from its Ogg file; the
 * recording has to repeat after just that many frames. Loading and playing go on beside the test,
 * so it polls for their results.
 */
#include <gtest/gtest.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <thread>
#include <vector>

#include "engine/audio/SoundDevice.h"
#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "tests/support/TestFolder.h"

namespace Engine {
namespace {

std::size_t FramesOf(const std::string& tune) {
    OggVorbis_File file;
    // A length of 0 stands for a file that can't be opened, and the test's check of the length
    // then stops it.
    if (ov_fopen((LOOPRIDE_BUILT_CONTENT "/sounds/" + tune + ".ogg").c_str(), &file) != 0) return 0;
    const ogg_int64_t frames = ov_pcm_total(&file, -1);
    ov_clear(&file);
    return static_cast<std::size_t>(frames);
}

void Await(const std::function<bool()>& isThere) {
    const auto latest = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    while (!isThere() && std::chrono::steady_clock::now() < latest)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // Asks once more, so a result that came with the last wait still counts. A failure ends only
    // this function, not the test.
    ASSERT_TRUE(isThere());
}

// Into a file, which takes no longer than writing it.
TEST(MusicTest, ATunePlaysRoundAndRoundWithoutAGap) {
    Journal::Instance().SetEcho(false);
    const TestFolder folder;
    const std::filesystem::path file = folder.path / "heard.raw";
    // SDL reads these when the device is opened, so they have to be set before that.
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    setenv("SDL_DISKAUDIODELAY", "0", 1);
    const Runtime runtime({Clock::Source::Hand, {LOOPRIDE_BUILT_CONTENT}});

    constexpr std::size_t second = 44100;  // in frames
    const std::size_t length = FramesOf("mus_match_bonus");
    ASSERT_GT(length, second);
    {
        const std::unique_ptr<SoundOutput> device = OpenSoundDevice();
        const auto tune = device->Stream("mus_match_bonus");
        Await([&] { return tune->IsReady(); });
        const auto before = std::filesystem::file_size(file);
        const int channel = device->Play(tune, 1, 1, true);
        // A frame is two sides of 16 bits, so 4 bytes. The tune and one second more are compared
        // below; the other two seconds leave room for silence before the sound.
        Await([&] { return std::filesystem::file_size(file) > before + 4 * (length + 3 * second); });
        EXPECT_TRUE(device->IsPlaying(channel));
    }

    std::vector<std::uint32_t> heard(std::filesystem::file_size(file) / 4);  // both sides of a frame
    std::ifstream(file, std::ios::binary).read(reinterpret_cast<char*>(heard.data()), heard.size() * 4);
    const auto begin = std::ranges::find_if(heard, [](std::uint32_t frame) { return frame != 0; });
    // Keeps the ranges below within the recording. If all was silent, begin is the end and this
    // fails.
    ASSERT_GT(heard.end() - begin, static_cast<std::ptrdiff_t>(length + second));
    EXPECT_TRUE(std::equal(begin, begin + second, begin + length));
    // Without this, a tune that sounds alike throughout would pass even if it didn't repeat
    // properly.
    EXPECT_FALSE(std::equal(begin, begin + second, begin + second));
}

}  // namespace
}  // namespace Engine
