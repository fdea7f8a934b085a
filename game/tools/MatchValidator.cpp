#include "game/tools/MatchValidator.h"

#include <utility>

#include "engine/data/ReadData.h"
#include "engine/frame/Runtime.h"
#include "game/level/GameScene.h"
#include "game/match3/board/AutoPlayer.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/SwapRecorder.h"
#include "game/match3/level/LevelFile.h"
#include "game/match3/level/LevelHelper.h"

namespace Rivoze::Source::Match3 {
namespace {

using Engine::Result;

constexpr const char* list = "MatchValidation/testLevels";
// A board that still moves then never comes to rest.
constexpr int longestSeconds = 600;

GameScene* CurrentScene() { return dynamic_cast<GameScene*>(Game::BaseScene::CurrentScene.Get()); }

// Sees a level end, won or lost: soon after, the board is gone.
struct EndWatch : Engine::Handled {
    explicit EndWatch(GameScene& scene) {
        const Engine::Handle<EndWatch> self(*this);
        scene.onLevelEnded.Subscribe(self, [this](bool) { hasEnded = true; });
        scene.onOutOfMoves.Subscribe(self, [this] { hasEnded = true; });
    }
    bool hasEnded = false;
};

}  // namespace

Result<std::vector<std::string>> MatchValidator::TestLevels() {
    const auto text = Engine::Content::Current().Text(list);
    if (!text) return Engine::MakeError(std::string("There is no list of recorded levels: ") + list);
    try {
        return Engine::ReadAs<std::vector<std::string>>(Engine::ParseJson(*text).at("testLevels"));
    } catch (const std::exception& error) {
        return Engine::MakeError(std::string(list) + ": " + error.what());
    }
}

GameScene& MatchValidator::EnterScene(std::shared_ptr<Level> level) {
    // A level that has ended is on its way home, and would take the next one along.
    while (CurrentScene() && CurrentScene()->gameState == M3GameStates::GameOver) game.RunFrame();
    game.EnterScene("GameScene");
    GameScene& scene = *CurrentScene();
    scene.level = level->id;
    scene.practiceLevel = std::move(level);
    scene.gameBoard->givesGifts = false;
    constexpr int seed = 1;
    game.randoms.Seed(seed);
    return scene;
}

Result<Level> MatchValidator::Replay(std::shared_ptr<Level> level, Moves moves) {
    level->recordedSwaps = std::move(moves);
    GameScene& scene = EnterScene(level);
    GameBoard& board = *scene.gameBoard;
    board.recorder.mode = SwapRecorder::Mode::Replaying;
    const EndWatch end(scene);
    game.RunFor(1);
    for (int frame = 0; board.recorder.MovesRemaining() || board.rest.IsGameInMotion(); ++frame) {
        if (end.hasEnded) break;
        if (frame > 60 * longestSeconds)
            return Engine::MakeError("the board never comes to rest; what moves: " + board.rest.WhatMoves());
        game.RunFrame();
    }
    Level now = board.recorder.PrintBoardToLevel();
    now.recordedSwaps = level->recordedSwaps;
    return now;
}

Result<std::vector<std::string>> MatchValidator::Validate(const std::string& name) {
    const auto level = LevelFile::Load(name);
    if (!level) return level.error();
    const auto text = Engine::Content::Current().Text("MatchValidation/VBSFiles/" + name + "_vbs");
    if (!text) return Engine::MakeError("it was never recorded");
    const auto expected = LevelFile::Read(*text);
    if (!expected) return Engine::MakeError("its record: " + Engine::Describe(expected.error()));

    // Moves that were written into the level's own file come first.
    const auto& own = (*level)->recordedSwaps;
    const auto end =
        Replay(*level, own && !own->empty() ? *own : (*expected)->recordedSwaps.value_or(Moves()));
    if (!end) return end.error();
    return LevelHelper::Differences(**expected, *end,
                                    {.areCandiesEquivalent = true, .shouldCheckQueue = false});
}

MatchValidator::Moves MatchValidator::FindMoves(std::shared_ptr<Level> level, int count) {
    GameScene& scene = EnterScene(level);
    GameBoard& board = *scene.gameBoard;
    board.recorder.mode = SwapRecorder::Mode::Recording;
    const EndWatch end(scene);
    game.RunFor(1);
    board.autoPlayer.Start();
    const auto& moves = board.level->recordedSwaps;
    for (int frame = 0; !end.hasEnded && frame < 60 * longestSeconds; ++frame) {
        if (moves && static_cast<int>(moves->size()) >= count) break;
        game.RunFrame();
    }
    board.autoPlayer.Stop();
    return moves.value_or(Moves());
}

Result<Level> MatchValidator::Record(const std::string& name, int moves) {
    auto level = LevelFile::Load(name);
    if (!level) return level.error();
    Moves found = (*level)->recordedSwaps.value_or(Moves());
    if (found.empty()) found = FindMoves(*level, moves);
    // Made again as they will be later: a player in a hurry doesn't wait for the board to rest.
    level = LevelFile::Load(name);
    return Replay(*level, std::move(found));
}

}  // namespace Rivoze::Source::Match3
