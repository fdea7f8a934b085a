#include <benchmark/benchmark.h>

#include "engine/audio/SoundMixer.h"
#include "engine/core/Journal.h"

namespace Engine {
namespace {

// Goal: a sound that nobody hears costs a simulated game well under a microsecond.
void SilentEvent(benchmark::State& state) {
    SoundMixer mixer;
    SoundBank bank;
    bank.sounds["sfx_gp_tile_match_three"] = {};
    mixer.Put("bank", bank);
    mixer.LoadBank("bank");
    mixer.RegisterObject(1);
    const SoundId event = SoundIdOf("play_sfx_gp_tile_match_three");
    for (auto _ : state) mixer.PostEvent(event, 1);
    Journal::Instance().Reset();
}
BENCHMARK(SilentEvent);

}  // namespace
}  // namespace Engine
