#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Easing.h"
#include "engine/scene/SceneObject.h"
#include "game/match3/level/Coord.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class GameBoard;
class Tile;

// What the rockets of one firing share, so that none of them hits a piece twice.
struct RocketData {
    enum class Combo { None, RocketRocket, RocketBomb };

    FireworkDirection direction = FireworkDirection::Horizontal;
    Coord origin;
    Combo combo = Combo::None;
    int moveNumber = -1;
    // Each rocket calls it at the end of its way.
    std::function<void()> onComplete;
    // Whether the lines that it sweeps are being refilled.
    bool hasLetFall = false;
    std::vector<int> tileIDsHit;

    void AddTileHit(const Tile& tile);
    bool HasHit(const Tile& tile) const;
    // Whether the rocket that flies this way lets pieces fall again: the one with the longer way.
    bool ShouldTriggerGravity(const GameBoard& board, CardinalDirection way) const;
};

// A rocket that crosses the board cell by cell and hits what it meets. The cells that it empties are refilled
// only when it is past them.
class FlyingFirework : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&FlyingFirework::velocity, &FlyingFirework::easing>(); }

    struct Flight {
        Coord cell;
        Engine::Vec3 from;
        CardinalDirection direction = CardinalDirection::Up;
        // Whether it lets pieces fall when it has left them behind; undecided: as its firing says.
        std::optional<bool> triggersGravity;
        bool damageOnStart = false;
        // Before it sets out.
        float delay = 0;
    };
    void Trigger(GameBoard& newBoard, const Flight& newFlight, std::shared_ptr<RocketData> newData);

    // "Firework (Left) at (3, 4)"
    std::string ToString() const;

    void EveryFrame() override;
    void WhenDisabled() override;

private:
    void Step(float delay = 0);
    void WhenStepDone();
    void DamageFromRocket();
    void HitPieceAt(Coord cell, bool onlyFalling);
    void CheckGravity();
    void LetFall();
    // How far it has come in its direction.
    float Reach() const;

    float velocity = 24;  // units a second
    // Of all steps but the first, with which it sets out.
    Engine::Easing easing = Engine::Easing::Linear;

    GameBoard* board = nullptr;
    std::shared_ptr<RocketData> data;
    CardinalDirection direction = CardinalDirection::Up;
    Coord cell;
    bool shouldTriggerGravity = false;
    bool isFlying = false;
    float gravityLine = 0, endLine = 0;
    int numMoves = 0;
};

}  // namespace Rivoze::Source::Match3
