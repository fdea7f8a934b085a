#pragma once

#include "engine/scene/SceneObject.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class GameBoard;

// A moving goal that a block has released, on the lookout for a candy whose place it can take.
class SpawningMovingGoal : public Engine::Component {
public:
    void Init(GameBoard& board, Engine::Vec3 from, MovingGoalType type);

private:
    Engine::Routine LookForPlace(GameBoard& board, MovingGoalType type);
};

}  // namespace Rivoze::Source::Match3
