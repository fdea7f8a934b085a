#pragma once

#include <memory>

#include "engine/scene/Part.h"
#include "game/match3/flights/ArcMotion.h"
#include "game/match3/level/Coord.h"
#include "game/match3/level/PieceKinds.h"

namespace Rivoze::Source::Match3 {

class Firework;
class GameBoard;
class Tile;
class TNT;
struct WingBeat;

// An arc that ends at a piece of the board. On the way it watches whether the piece is still worth a hit, and
// looks for another one when it isn't.
class TargetedArcMotion : public ArcMotion {
public:
    static auto Fields() {
        return ArcMotion::Fields() + Engine::Members<Engine::Optional(&TargetedArcMotion::rotationRoot)>();
    }

    // The piece aimed at. Dead once that went back to its pool, even when it came out again.
    Engine::Handle<Tile> target;

    void Init(GameBoard& newBoard, Tile* newTarget);
    void TargetHeartbeatLost();

    void WhenDisabled() override;

protected:
    virtual void UpdateRotation() {}
    virtual Tile* GetNewTarget() = 0;
    // Flies on from where it is.
    virtual void RestartFlight() = 0;
    // What it carries does the rest; nothing falls into the target's cell because of the flight.
    virtual bool CarriesPiece() const { return false; }

    Engine::Routine ArcMotionCoroutine() override;

    GameBoard* board = nullptr;
    Engine::Part<Engine::SceneObject> rotationRoot;
    float timeAlive = 0;

private:
    bool IsTargetWorthAHit() const;
    Engine::Routine HeartbeatLostCoroutine();

    Engine::RoutineHandle heartbeatLostCoroutine;
};

// A winged bomb on its way, alone or with a TNT or a rocket.
class FlyingWingedBomb : public TargetedArcMotion {
public:
    // Kinds of what it carries; the pieces themselves are back in their pools.
    bool carriesTnt = false;
    std::optional<FireworkDirection> carriedRocket;
    std::shared_ptr<WingBeat> wings;

    void WhenDisabled() override;

protected:
    Tile* GetNewTarget() override;
    void RestartFlight() override;
    bool CarriesPiece() const override { return carriesTnt || carriedRocket; }
};

// A rocket out of a firework box, in the colour of its place there. It turns to where it flies.
class FlyingTargetedFirework : public TargetedArcMotion {
public:
    static auto Fields() {
        using Self = FlyingTargetedFirework;
        return TargetedArcMotion::Fields() +
               Engine::Members<&Self::extraDelayBeforeLookAt, &Self::rotationSpeed>();
    }

    CandyColor color = CandyColor::Blue;

    void InitFw(GameBoard& newBoard, Tile* newTarget, CandyColor newColor, float delay);
    void WhenEnabled() override;

protected:
    void UpdateRotation() override;
    Tile* GetNewTarget() override;
    void RestartFlight() override;

private:
    float extraDelayBeforeLookAt = 0.75f;
    float rotationSpeed = 5;
    float delayBeforeLookAt = 0.75f;
};

}  // namespace Rivoze::Source::Match3
