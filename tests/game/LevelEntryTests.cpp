/*
 * Follows a level from its start through loss, retry or win, and checks what carries over between
 * attempts. The tests set the player's data first, start a board through Play or EnterScene, then
 * advance the clock in steps, since banners, gifts and popups take time. Player data and feature
 * flags live in one global manager that the game code reads too, so what a test sets must be in
 * place before the step that reads it.
 */
#include "engine/core/EnumNames.h"
#include "engine/ui/Label.h"
#include "game/match3/board/BoardPieces.h"
#include "game/server/Referee.h"
#include "tests/game/BoardTest.h"

namespace Rivoze::Source::Match3 {
namespace {

// How levels begin, for the first time and again.
class LevelEntryTest : public BoardTest {
protected:
    // References into the singleton, not copies: a change made through them is what the game sees.
    Game::GlobalManager& game = Game::GlobalManager::Instance();
    Game::PlayerData& player = game.playerData;
};

TEST_F(LevelEntryTest, ALostLevelHasItsMusicAgainAfterTheBanner) {
    // Made before the scene is entered and kept across scenes, so that entering one doesn't take
    // the audio away.
    runtime.templates.Make("sound/AudioManager").KeepAcrossScenes();
    EnterScene();
    Play({"bgb", "grg"});
    runtime.RunFor(1);
    // Returns the last new journal entry ending in "mus_match", which "stop_mus_match" does as
    // well, so one helper sees both start and stop. Entries are used up by each call; an empty
    // result means that the music was left alone since the last one.
    const auto lastOfMusic = [] {
        std::string last;
        for (const auto& entry : Engine::Journal::Instance().TakeNew())
            if (entry.text.ends_with("mus_match")) last = entry.text;
        return last;
    };
    EXPECT_EQ(lastOfMusic(), "mus_match");
    board->currentLimit = 0;
    scene->CheckEndGame();
    runtime.RunFor(1);
    // One second after the loss the music has stopped for the banner, and a second later it must
    // be back.
    EXPECT_EQ(lastOfMusic(), "stop_mus_match");
    runtime.RunFor(1);
    EXPECT_EQ(lastOfMusic(), "mus_match");
    scene->AcceptLoss();
    ASSERT_TRUE(scene->PlayLevel());
    runtime.RunFor(1);
    // The retry must let the running music go on instead of starting it over.
    EXPECT_EQ(lastOfMusic(), "");
    EXPECT_EQ(scene->gameState, M3GameStates::Playing);
}

TEST_F(LevelEntryTest, ALostStreakIsSeenToGoOnceThoughItsPlayerIsInAHurry) {
    player.matchLevel.Set(40);
    Play({"bgb", "grg"});
    player.streak.Set(3);
    board->currentLimit = 0;
    scene->CheckEndGame();
    runtime.RunFor(2);
    scene->AcceptLoss();
    runtime.RunFor(0.5);
    // The player in a hurry: popups are closed half a second after the loss is accepted. The
    // selector opened next must not tell of the lost streak again.
    scene->Popups().CloseAll();
    runtime.RunFor(1);
    const Game::Popup& again = *scene->OpenBetSelector();
    runtime.RunFor(3);
    for (const auto* label : again.Object().GetAllInChildren<Engine::Label>())
        EXPECT_EQ(label->Text().find("streak is over"), std::string::npos);
}

TEST_F(LevelEntryTest, GiftsArriveBeforeATornadoCanMixTheBoard) {
    player.matchLevel.Set(40);
    player.streak.Set(3);
    Play({"bgbgb", "rgrbg", "grgbr"});
    runtime.RunFor(0.5);
    // Chosen half a second in, while the streak's gifts may still be on their way. All four must
    // be on the board in the end.
    scene->ChooseBooster("Tornado");
    runtime.RunFor(8);
    EXPECT_EQ(board->pieces.GetPowerups().size(), 4u);
}

TEST_F(LevelEntryTest, ALevelThatIsTriedOutIsPlayedAgainAndWonWhenItAsksForNothing) {
    const auto nothing = std::make_shared<CollectCandyGoal>();
    nothing->amount = 0;
    // An ASSERT that fails in here leaves just the lambda, and the test goes on. practiceLevel has
    // to be set before PlayLevel for the drawn level to be the one played.
    const auto tryOut = [this](Level level) {
        level.id = "not among the game's";
        scene->practiceLevel = std::make_shared<Level>(std::move(level));
        ASSERT_TRUE(scene->PlayLevel());
        runtime.RunFor(3);
    };
    tryOut(Draw({"bgb", "grg"}));
    EXPECT_EQ(scene->gameState, M3GameStates::Playing);
    EXPECT_EQ(board->level->id, "not among the game's");
    // A goal of amount 0 is met from the start, so the level goes to its bonus without a move.
    tryOut(Draw({"bgb", "grg"}, {nothing}));
    EXPECT_EQ(scene->gameState, M3GameStates::BonusMode);
}

TEST_F(LevelEntryTest, OnlyWhatIsNotTaughtAtHomeIsTaughtOnTheBoard) {
    for (const auto& [level, state] : {std::pair{6, M3GameStates::Ftue},
                                       {7, M3GameStates::Playing},
                                       {25, M3GameStates::Playing},
                                       {50, M3GameStates::Playing},
                                       {80, M3GameStates::Playing}}) {
        SCOPED_TRACE(level);
        // The same lesson is written for each level, so the level number alone decides whether it
        // is shown on the board.
        folder.Write("tutorials/" + std::to_string(level) + ".json",
                     R"({ "pages": [ { "text": "lesson_dart", "look": ["Dart"] } ] })");
        EnterScene(level);
        runtime.RunFor(2);
        EXPECT_EQ(scene->gameState, state) << Engine::NameOf(scene->gameState);
    }
}

TEST_F(LevelEntryTest, WhatIsSwitchedOffPromisesNoLevelThatOpensIt) {
    for (const char* feature : {Game::FeatureNames::Dart, Game::FeatureNames::PreLevelPowerUps})
        game.featureUnlockData.AddFeatureFlag(feature, false);
    EnterScene();
    // Looks through the labels of the scene and of the selector opened here, where a feature
    // without an opening level could show up as 0 or -1.
    for (const auto* shown : {&scene->Object(), &scene->OpenBetSelector()->Object()}) {
        for (const auto* label : shown->GetAllInChildren<Engine::Label>()) {
            EXPECT_EQ(label->Text().find("Level 0"), std::string::npos);
            EXPECT_EQ(label->Text().find("-1"), std::string::npos);
        }
    }
}

TEST_F(LevelEntryTest, ADeveloperMayPlayAnotherLevelThanTheNext) {
    player.matchLevel.Set(12);
    const struct {
        std::string chosen;
        bool isDeveloper;
        std::string played;
    } cases[] = {{"40", true, "40"}, {"40", false, "12"}, {"../secret", true, "12"}, {"", true, "12"}};
    // An override counts only in a developer run and when it is a usable level name; a path or an
    // empty text falls back to level 12.
    for (const auto& [chosen, isDeveloper, played] : cases) {
        game.isDeveloperRun = isDeveloper;
        player.debugOverrideMatchLevel.Set(chosen);
        EXPECT_EQ(game.GetLevelLoadName(), played) << chosen;
    }
    // The loop's last case left isDeveloperRun true, so this override is in force when the win is
    // reported, and 12 must not become 13.
    player.debugOverrideMatchLevel.Set("40");
    Game::Referee::Instance().FinishLevel({.isWon = true});
    EXPECT_EQ(player.matchLevel.Get(), 12) << "the win leaves the player where they were";
}

}  // namespace
}  // namespace Rivoze::Source::Match3
