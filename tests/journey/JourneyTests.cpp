#include <gtest/gtest.h>

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "engine/core/Random.h"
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
    NewGame game(1);
    NewPlayer player(std::ref(game));
    const auto& level = GlobalManager::Instance().playerData.matchLevel;
    for (int glances = 0, reached = 1; reached < lastLevel; ++glances) {
        if (level.Get() != reached) reached = level.Get(), glances = 0;
        ASSERT_LT(glances, patience) << "level " << reached << player.Sight();
        ASSERT_LT(player.Tries(), mostTries) << "level " << reached << " can't be won";
        player.LookAndAct();
    }
}

// Nobody plays in peace: something else is pressed, the phone is put away, or somebody wants to leave.
TEST(JourneyTest, ANewPlayerGetsOnWhateverComesInBetween) {
    constexpr int lastLevel = 40, patience = 200;
    NewGame game(1);
    NewPlayer player(std::ref(game));
    const auto pressAll = [&] {
        for (int y = 100; y < 1900; y += 150)
            for (int x = 100; x < 1080; x += 220) game(Engine::Format("touch {0} {1}", x, y));
    };
    const auto leave = [&] {
        for (const char* button : {"SettingsButton", "LeaveButton", "LeaveButton"}) {
            game(std::string("press ") + button);
            game("step 0.4");
        }
    };
    const auto loseBehindTheSettings = [&] {
        game("press SettingsButton");
        game("step 1");
        game("lose");
    };
    const std::function<void()> troubles[] = {pressAll,
                                              leave,
                                              loseBehindTheSettings,
                                              [&] { game("key Back"); },
                                              [&] { game("away 3600"); },
                                              [&] { game("step 130"); }};
    Engine::Random dice;
    dice.Seed(1);
    const auto& level = GlobalManager::Instance().playerData.matchLevel;
    int wonLevel = 0;
    for (int glances = 0, reached = 1; reached < lastLevel; ++glances) {
        if (level.Get() != reached) reached = level.Get(), glances = 0;
        ASSERT_LT(glances, patience) << "level " << reached << player.Sight();
        player.LookAndAct();
        // None at home.
        const std::string play = game("state").value("state", "");
        if (play == "BonusMode") wonLevel = level.Get();
        ASSERT_FALSE(play == "Playing" && wonLevel == level.Get()) << "a won level is played again";
        troubles[dice.Int(static_cast<int>(std::size(troubles)))]();
    }
    for (const Engine::Journal::Entry& entry : Engine::Journal::Instance().TakeNew())
        EXPECT_NE(entry.kind, Engine::Journal::Kind::Error) << entry.text;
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
