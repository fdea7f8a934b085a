/*
 * Fills its goal elements from the level when created, then either closes after a set time or
 * waits for Leave. The timer starts with the first frame, not with creation.
 */
#include "game/level/popups/LevelNotePopup.h"

#include "engine/async/Waits.h"
#include "game/level/GameScene.h"
#include "game/match3/board/GameBoard.h"
#include "game/scenes/SceneTransition.h"

namespace Rivoze::Source::Match3 {

void LevelNotePopup::WhenCreated() {
    Popup::WhenCreated();
    // A note without goal elements never asks for a GameScene, so it can open elsewhere.
    if (goals.empty()) return;
    GameBoard& board = *Scene<GameScene>().gameBoard;
    for (std::size_t i = 0; i < goals.size(); ++i) {
        // With three elements and two goals the third element is hidden; goals beyond the last
        // element aren't shown.
        const bool isAskedFor = i < board.level->goals.size();
        goals[i]->Object().SetActive(isAskedFor);
        if (isAskedFor) goals[i]->Fill(board, board.level->goals[i], GoalUiDisplayType::ShowGoalAmount);
    }
}

void LevelNotePopup::FirstFrame() {
    Popup::FirstFrame();
    if (seconds > 0) Start(AutoClose());
}

Engine::Routine LevelNotePopup::AutoClose() {
    co_await Engine::Seconds(seconds);
    Close();
}

void LevelNotePopup::Leave() {
    auto* way = Get<Game::SceneTransition>();
    if (!way) return;
    way->PerformTransition();
    Close();
}

}  // namespace Rivoze::Source::Match3
