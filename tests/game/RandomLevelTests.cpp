#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/startup/Startup.h"
#include "game/tools/LevelGenerator.h"
#include "game/tools/LevelTrial.h"

namespace Game {
namespace {

// Whatever fails here fails again in the program play-levels, which takes the number of the level.
TEST(RandomLevelTest, AnyPiecesGetOnWithEachOther) {
    Engine::Journal::Instance().Reset();
    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
    Prepare(runtime);
    const LevelGenerator generator;
    LevelTrial trial(runtime);
    int moves = 0;
    for (std::uint64_t seed = 1; moves < 2000; ++seed) {
        const auto outcome = trial.Play(generator.Make(seed), seed);
        moves += outcome.moves;
        for (const std::string& fault : outcome.faults) ADD_FAILURE() << "level " << seed << ": " << fault;
    }
}

}  // namespace
}  // namespace Game
