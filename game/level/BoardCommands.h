#pragma once

namespace Engine {
class Commands;
}

namespace Rivoze::Source::Match3 {

class GameScene;

// Lets developers put a finger on the board, and tells what stands there.
void AddBoardCommands(Engine::Commands& commands);

// Where levels are played; none elsewhere.
GameScene* SceneOfLevel();
// An error when no level is being played.
GameScene& ScenePlayed();
// Whether the player has to wait. A dialog with a button waits for them, as the board does.
bool IsLevelInMotion();

}  // namespace Rivoze::Source::Match3
