#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "game/match3/level/LevelFile.h"
#include "game/startup/Startup.h"
#include "game/state/GlobalManager.h"
#include "game/tools/LevelMeasure.h"
#include "tests/support/NewPlayer.h"

namespace Game {
namespace {

using Rivoze::Source::Match3::LevelFile;
using Rivoze::Source::Match3::LimitType;

// As far as a minute takes them.
TEST(JourneyTest, ANewPlayerGetsOnFromTheFirstLevel) {
    constexpr int lastLevel = 400, mostTries = 25, patience = 200;
    NewPlayer player(1);
    const auto& level = GlobalManager::Instance().playerData.matchLevel;
    for (int glances = 0, reached = 1; reached < lastLevel; ++glances) {
        if (level.Get() != reached) reached = level.Get(), glances = 0;
        ASSERT_LT(glances, patience) << "level " << reached << player.Sight();
        ASSERT_LT(player.Tries(), mostTries) << "level " << reached << " can't be won";
        player.LookAndAct();
    }
}

// With the time that people take to think.
TEST(JourneyTest, EachLevelAgainstTheClockIsWonInTime) {
    constexpr int mostTries = 10;
    Engine::Journal::Instance().SetEcho(false);
    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
    Prepare(runtime);
    LevelMeasure measure(runtime);
    int levels = 0;
    for (int number = 1; LevelFile::Exists(std::to_string(number)); ++number) {
        const std::string name = std::to_string(number);
        const auto level = LevelFile::Load(name);
        if (!level || (*level)->limitType != LimitType::Time) continue;
        ++levels;
        const auto isWon = [&](int seed) {
            const auto played =
                measure.Play(name, LevelMeasure::Skill::Usual, static_cast<std::uint64_t>(seed));
            return played.isWon && played.limitNeeded <= (*level)->limit;
        };
        int tries = 1;
        while (tries <= mostTries && !isWon(tries)) ++tries;
        EXPECT_LE(tries, mostTries) << "level " << name << " can't be won";
    }
    EXPECT_GT(levels, 0);
}

}  // namespace
}  // namespace Game
