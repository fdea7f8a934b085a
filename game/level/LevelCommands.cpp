#include "game/level/LevelCommands.h"

#include <filesystem>

#include "engine/drive/Commands.h"
#include "game/level/BoardCommands.h"
#include "game/level/GameScene.h"
#include "game/level/lessons/Match3FtueManager.h"
#include "game/match3/board/AutoPlayer.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/level/LevelFile.h"
#include "game/scenes/Transition.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source::Match3 {
namespace {

using Engine::Json;
using Engine::Task;
using Engine::Words;

// A lesson would go on after the level's end.
GameScene& SceneWithoutLesson() {
    GameScene& scene = ScenePlayed();
    const bool isTaught = scene.ftueManager && scene.ftueManager->FtueActive();
    if (scene.gameState != M3GameStates::Playing || isTaught)
        throw std::runtime_error("no move can be made now");
    return scene;
}

Task<Json> AutoPlay(Words words) {
    GameScene& scene = SceneWithoutLesson();
    const int continues = words.IntOr(0, 0);
    // Told at once: a won level's scene soon leaves.
    Json end;
    struct Listener : Engine::Handled {
    } listener;
    const auto tell = [&](bool hasWon) {
        end = {{"won", hasWon},
               {"movesLeft", scene.gameBoard->ending.movesOnMatchEnded},
               {"played", scene.gameBoard->movesPlayed},
               {"time", Engine::TimeTold()}};
    };
    scene.onLevelEnded.Subscribe(Engine::Handle<Listener>(listener), tell);
    scene.onOutOfMoves.Subscribe(Engine::Handle<Listener>(listener), [&] { tell(false); });
    scene.gameBoard->autoPlayer.Start(AutoPlayer::Skill::Usual, continues);
    constexpr double longest = 3600;
    const Task<> playing = Engine::WaitUntil([&] { return !end.is_null(); }, longest, "the level");
    co_await playing;
    scene.gameBoard->autoPlayer.Stop();
    co_return end;
}

// Nothing else comes of such a level than what fills the bins.
void Win(const Words& words) {
    GameScene& scene = SceneWithoutLesson();
    GameState& counts = scene.gameBoard->gameState;
    auto& collected = counts.collectedCandies;
    for (std::size_t i = 0;
         const CandyColor color : {CandyColor::Green, CandyColor::Yellow, CandyColor::Red, CandyColor::Blue})
        collected[color] = static_cast<int>(words.NumberOr(i++, 0));
    constexpr std::size_t afterPieces = 4;
    for (const PowerupType type :
         {PowerupType::HorizontalFirework, PowerupType::TNT, PowerupType::ColorOrb, PowerupType::WingedBomb})
        counts.collectedPowerups[type] += static_cast<int>(words.NumberOr(afterPieces, 0));
    scene.SetMatchLevelComplete();
}

void Lose(const Words&) {
    GameScene& scene = SceneWithoutLesson();
    scene.gameBoard->currentLimit = 0;
    scene.gameBoard->display->ShowLimit();
    scene.CheckEndGame();
}

// One of the game's own, as 42 or samples/Crate, or one that lies anywhere else.
std::shared_ptr<Level> FindLevel(const std::string& nameOrFile) {
    const auto level = std::filesystem::is_regular_file(nameOrFile) ? LevelFile::ReadFile(nameOrFile)
                                                                    : LevelFile::Load(nameOrFile);
    if (!level) throw std::runtime_error(Engine::Describe(level.error()));
    return *level;
}

}  // namespace

Task<> BeginLevel(std::string nameOrFile, bool withLesson) {
    const auto level = FindLevel(nameOrFile);
    // Whoever is on the way to another scene, as after a level or in the game's first frame, would take the
    // next one along.
    do {
        co_await Engine::EndOfFrame();
    } while ((SceneOfLevel() && SceneOfLevel()->gameState == M3GameStates::GameOver) ||
             Game::Transition::IsUnderWay());
    co_await Engine::World::Current().LoadScene("GameScene")->Done();
    GameScene& scene = *SceneOfLevel();
    scene.level = level->id;
    scene.practiceLevel = level;
    scene.practiceHasLesson = withLesson;
    scene.gameBoard->givesGifts = false;
    // A win counts as one of the level that the player has reached, whatever board it was won on.
    Game::GlobalManager& game = Game::GlobalManager::Instance();
    game.NoteLevelPlayed();
    // Home may not have celebrated the last one yet, and would praise this one instead.
    game.playerData.triggerM3RackUp.Set(false);
    co_await Engine::EndOfFrame();
}

namespace {

Task<> PlayLevel(Words words) {
    const bool withLesson = words.Has(1, "tutorial");
    const Task<> beginning = BeginLevel(words.Text(0), withLesson);
    co_await beginning;
    constexpr double longest = 30;
    const Task<> coming =
        Engine::WaitUntil([] { return !IsLevelInMotion(); }, longest, "the level's beginning");
    co_await coming;
}

}  // namespace

void AddLevelCommands(Engine::Commands& commands) {
    AddBoardCommands(commands);
    commands.Add("level NAME|FILE [tutorial]", "begins a level, without its lesson unless told", PlayLevel);
    commands.Add("autoplay [CONTINUES]", "plays the level to its end, with so many free continues", AutoPlay);
    commands.Add("win [SHIELDS ATTACK RAID ARCADE POWERUPS]",
                 "wins the level at once, with so many pieces for the bins, and power-ups of each kind fired",
                 Win);
    commands.Add("lose", "the level runs out of moves at once", Lose);
}

}  // namespace Rivoze::Source::Match3
