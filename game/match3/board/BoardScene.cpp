/*
 * Switches the scene to a new state and leaves a breadcrumb first, while the old state can still
 * be named.
 */
#include "game/match3/board/BoardScene.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Journal.h"

namespace Rivoze::Source::Match3 {

void BoardScene::ChangeGameState(M3GameStates state) {
    Engine::Breadcrumb("M3-GameState changed to  " + std::string(Engine::NameOf(state)) + "  from  " +
                       std::string(Engine::NameOf(gameState)));
    gameState = state;
}

}  // namespace Rivoze::Source::Match3
