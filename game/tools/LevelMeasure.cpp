/*
 * Plays one level with auto-play and reports how many moves or seconds it took, going on beyond
 * the level's own limit up to MostTried. Play enters a game scene if there is none, restarts it
 * with a copy of the level and then runs the game frame by frame, bringing the result up to date
 * after each.
 */
#include "game/tools/LevelMeasure.h"

#include <cmath>
#include <stdexcept>

#include "engine/frame/Runtime.h"
#include "game/level/GameScene.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Shuffle.h"
#include "game/match3/level/LevelFile.h"
#include "game/state/GlobalManager.h"

namespace Game {

using namespace Rivoze::Source::Match3;

// A level of 20 moves is tried for up to 45, one of 60 seconds for up to 160.
int LevelMeasure::MostTried(const Level& level) {
    constexpr int extraMoves = 25, extraSeconds = 100;
    return level.limit + (level.limitType == LimitType::Moves ? extraMoves : extraSeconds);
}

LevelMeasure::Try LevelMeasure::Play(const std::string& level, Skill skill, std::uint64_t seed) {
    constexpr float secondsOfThought = 3;
    constexpr int framesASecond = 60, patience = 40;  // seconds
    PlayerData& player = GlobalManager::Instance().playerData;
    if (!dynamic_cast<GameScene*>(BaseScene::CurrentScene.Get())) {
        player.matchLevel.Set(1);
        game.EnterScene("GameScene");
        game.RunFrame();
    }
    player.streak.Set(0);
    auto& scene = dynamic_cast<GameScene&>(*BaseScene::CurrentScene);
    GameBoard& board = *scene.gameBoard;
    // Seeded after the scene is entered, so that frames run for that don't use up random numbers.
    game.randoms.Seed(seed);
    const auto loaded = LevelFile::LoadOrRepeat(level);
    if (!loaded) throw std::runtime_error(Engine::Describe(loaded.error()));
    const auto playedLevel = std::make_shared<Level>(**loaded);
    const bool isAgainstClock = playedLevel->limitType == LimitType::Time;
    // Both have to be read before the copy's limit is replaced by a day.
    const int limit = playedLevel->limit, mostTried = MostTried(*playedLevel);
    // The clock wouldn't wait for the thinking, which is reckoned besides. So it never runs out.
    constexpr int aDay = 24 * 60 * 60;
    if (isAgainstClock) playedLevel->limit = aDay;
    scene.RestartGame(playedLevel, false);
    board.autoPlayer.Start(skill, mostTried);

    Try played;
    const int shufflesBefore = board.shuffle.ShuffleCounter();
    int frames = 0, moves = 0, frameOfLastMove = 0;
    while (!scene.IsGameFinished() && played.limitNeeded < mostTried) {
        game.RunFrame();
        ++frames;
        if (board.movesPlayed != moves) frameOfLastMove = frames;
        moves = board.movesPlayed;
        // 600 frames with 5 moves make 10 + 15 = 25 seconds.
        const float seconds =
            static_cast<float>(frames) / framesASecond + secondsOfThought * static_cast<float>(moves);
        played.limitNeeded = isAgainstClock ? static_cast<int>(std::ceil(seconds)) : moves;
        // Stops following the time once the limit is passed, while limitNeeded keeps growing.
        if (played.limitNeeded <= limit && scene.gameState != M3GameStates::OutOfMoves)
            played.seconds = seconds;
        // Counted from the start if no move was made yet, so a board without a first move ends
        // here too.
        played.isDeadEnd = frames - frameOfLastMove > patience * framesASecond;
        if (played.isDeadEnd) break;
    }
    board.autoPlayer.Stop();
    played.isWon = scene.IsGameFinished();
    played.shuffles = board.shuffle.ShuffleCounter() - shufflesBefore;
    return played;
}

}  // namespace Game
