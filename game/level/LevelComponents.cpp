/*
 * Makes the level's components known to the engine by type: the scene with its interface and
 * scenery, the boosters and the lessons.
 */
#include "game/level/LevelComponents.h"

#include "engine/scene/Templates.h"
#include "game/level/GameScene.h"
#include "game/level/GameUi.h"
#include "game/level/GoalUiElement.h"
#include "game/level/LowMovesAnimHelper.h"
#include "game/level/Scenery.h"
#include "game/level/boosters/BoosterBar.h"
#include "game/level/lessons/Match3FtueManager.h"
#include "game/match3/board/GameBoard.h"

namespace Rivoze::Source::Match3 {

// Popups are not included; they have RegisterPopupComponents. A new component of these groups must
// be added here.
void RegisterLevelComponents(Engine::ComponentTypes& types) {
    types.AddAll<GameScene, GameUi, GoalUiElement, LowMovesAnimHelper, Scenery>();
    types.AddAll<BoosterBar, BoosterButton, BoosterActiveMenu>();
    types.AddAll<Match3FtueManager, LessonView, LessonFinger>();
}

}  // namespace Rivoze::Source::Match3
