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

LevelMeasure::Try LevelMeasure::Play(const std::string& level, Skill skill, std::uint64_t seed) {
    constexpr float secondsOfThought = 3;
    constexpr int framesASecond = 60, patience = 40;  // seconds
    PlayerData& player = GlobalManager::Instance().playerData;
    if (!dynamic_cast<GameScene*>(BaseScene::CurrentScene.Get())) {
        player.matchLevel.Set(1);
        game.EnterScene("GameScene");
        game.RunFrame();
    }
    player.butlerStreak.Set(0);
    auto& scene = dynamic_cast<GameScene&>(*BaseScene::CurrentScene);
    GameBoard& board = *scene.gameBoard;
    game.randoms.Seed(seed);
    const auto loaded = LevelFile::LoadOrRepeat(level);
    if (!loaded) throw std::runtime_error(Engine::Describe(loaded.error()));
    // The clock wouldn't wait for the thinking, which is added afterwards. So moves are played, and timed.
    const auto playedLevel = std::make_shared<Level>(**loaded);
    const bool isAgainstClock = playedLevel->limitType == LimitType::Time;
    playedLevel->limitType = LimitType::Moves;
    scene.RestartGame(playedLevel, false);
    board.autoPlayer.Start(skill, mostExtraMoves);

    Try played;
    const int limit = board.level->limit, shufflesBefore = board.shuffle.ShuffleCounter();
    int frames = 0, framesWithinLimit = 0, frameOfLastMove = 0;
    while (!scene.IsGameFinished() && board.movesPlayed < limit + mostExtraMoves) {
        game.RunFrame();
        ++frames;
        if (board.movesPlayed != played.limitNeeded) frameOfLastMove = frames;
        played.limitNeeded = board.movesPlayed;
        if (played.limitNeeded <= limit && scene.gameState != M3GameStates::OutOfMoves)
            framesWithinLimit = frames;
        played.isDeadEnd = frames - frameOfLastMove > patience * framesASecond;
        if (played.isDeadEnd) break;
    }
    board.autoPlayer.Stop();
    played.isWon = scene.IsGameFinished();
    played.shuffles = board.shuffle.ShuffleCounter() - shufflesBefore;
    played.seconds = static_cast<float>(framesWithinLimit) / framesASecond +
                     secondsOfThought * static_cast<float>(std::min(played.limitNeeded, limit));
    if (isAgainstClock) played.limitNeeded = static_cast<int>(std::ceil(played.seconds));
    return played;
}

}  // namespace Game
