#pragma once

#include <memory>

#include "engine/async/Routine.h"
#include "game/match3/flights/FlyingFirework.h"

namespace Rivoze::Source::Match3 {

// The board's part in rockets: their flights, and the refill behind them.
class Rockets {
public:
    explicit Rockets(GameBoard& board) : board(board) {}

    void Launch(const FlyingFirework::Flight& flight, const std::shared_ptr<RocketData>& data,
                bool isVisible = true);
    // A rocket that goes off in a cell without having stood there.
    void SpawnFakeRocket(int x, int y, FireworkDirection direction, int moveNumber);
    // Lets the lines that were swept fall and refill.
    void TriggerRocketOnExit(const RocketData& data);

    // Three rows and three columns at once.
    void RocketTntCombo(Coord cell, Engine::Vec3 place, std::shared_ptr<RocketData> data);

private:
    Engine::Routine RocketTNTComboCoroutine(Coord cell, Engine::Vec3 place, std::shared_ptr<RocketData> data);
    void LaunchAround(Coord cell, Engine::Vec3 place, const std::shared_ptr<RocketData>& data);

    GameBoard& board;
    Engine::RoutineHandle rocketTntCombo;
};

}  // namespace Rivoze::Source::Match3
