/*
 * Replays recorded moves level by level in a running GameScene and compares each final board with
 * a stored one. Begin prepares the scene and starts Run, which loads both levels, waits for Replay
 * and collects the names that fail; ShowResults then lists them. The routines and the scene's
 * signal share hasEnded. Quick mode changes the pace of frames and the volume of effects, and has
 * to be ended through SetQuick(false) to restore both.
 */
#include "game/editor/MatchValidation.h"

#include <algorithm>

#include "engine/async/Waits.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/storage/Content.h"
#include "game/level/GameScene.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/SwapRecorder.h"
#include "game/match3/level/LevelFile.h"
#include "game/match3/level/LevelHelper.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source::Match3 {

// The scene is kept as a plain pointer and must outlive the run.
void MatchValidation::Begin(GameScene& newScene, std::vector<std::string> names, bool isQuick) {
    scene = &newScene;
    SetQuick(isQuick);
    scene->onLevelEnded.Subscribe(Engine::Handle<MatchValidation>(this), [this](bool) { hasEnded = true; });
    scene->gameBoard->recorder.mode = SwapRecorder::Mode::Replaying;
    results->SetActive(false);
    Start(Run(std::move(names)));
}

void MatchValidation::SetQuick(bool isQuick) {
    constexpr int pace = 100;
    // The old pace is dropped before a new one is set, so calling this twice with the same value
    // does no harm.
    quickFrames.reset();
    if (isQuick) quickFrames.emplace(pace);
    // What sounds in a hundred frames would be heard at once.
    const int setting = Game::GlobalManager::Instance().playerData.soundSetting.Get();
    Game::SetRtpc("rtpc_volume_sfx", isQuick ? 0 : static_cast<float>(setting));
}

// The names are taken by value because the routine goes on after Begin has returned; the reference
// to a name below stays good across the waits for the same reason.
Engine::Routine MatchValidation::Run(std::vector<std::string> names) {
    // The scene begins with its own level first.
    co_await Engine::NextFrame();
    std::vector<std::string> failures;
    for (std::size_t tested = 0; tested < names.size(); ++tested) {
        ShowProgress(tested, names.size());
        const std::string& name = names[tested];
        const auto level = LevelFile::Load(name);
        const auto record = Engine::Content::Current().Text("MatchValidation/VBSFiles/" + name + "_vbs");
        const auto expected = LevelFile::Read(record.value_or(""));
        // A level or record that can't be read counts as failed and isn't played, while the rest
        // still are.
        if (!level || !expected) {
            failures.push_back(name);
            continue;
        }
        // Moves that were written into the level's own file come first.
        auto& moves = (*level)->recordedSwaps;
        // Only the loaded copy gets the record's moves; nothing is written to a file here.
        if (!moves || moves->empty()) moves = (*expected)->recordedSwaps;
        co_await Replay(*level);
        const bool isSame =
            !LevelHelper::AreLevelsDifferent(**expected, scene->gameBoard->recorder.PrintBoardToLevel(),
                                             {.areCandiesEquivalent = true, .shouldCheckQueue = false});
        if (!isSame) failures.push_back(name);
    }
    ShowProgress(names.size(), names.size());
    ShowResults(std::move(failures), names.size());
}

Engine::Routine MatchValidation::Replay(std::shared_ptr<Level> level) {
    // The chances of the day of the record.
    constexpr int seed = 1;
    Engine::Randoms::Current().Seed(seed);
    // Cleared before the restart, otherwise the end of the level before would stop this one at
    // once.
    hasEnded = false;
    scene->level = level->id;
    scene->RestartGame(level, true);
    co_await Engine::Seconds(1);
    const GameBoard& board = *scene->gameBoard;
    // Having no moves left isn't enough: the last one may still set pieces falling, and the board
    // is compared as soon as this returns.
    while (!hasEnded && (board.recorder.MovesRemaining() || board.rest.IsGameInMotion()))
        co_await Engine::NextFrame();
}

void MatchValidation::ShowProgress(std::size_t tested, std::size_t all) {
    progress->SetText(Engine::Format("Levels Tested: {0}/{1}", tested, all));
}

void MatchValidation::ShowResults(std::vector<std::string> failures, std::size_t all) {
    SetQuick(false);
    results->SetActive(true);
    banner->SetColor(failures.empty() ? successColor : failColor);
    std::string text = "All boards end as they did";
    if (!failures.empty()) {
        // The count is taken before repeated names are dropped. If one level is tested five times
        // and fails three, the text says 3 / 5 but names it once. Only neighbours are merged,
        // which suits repeats that follow each other.
        text = Engine::Format("Number of Levels Failed: {0} / {1}\n", failures.size(), all);
        const auto again = std::ranges::unique(failures);
        failures.erase(again.begin(), again.end());
        for (const std::string& name : failures) text += name + ", ";
    }
    failed->SetText(text);
}

}  // namespace Rivoze::Source::Match3
