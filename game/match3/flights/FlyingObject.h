#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Part.h"
#include "engine/scene/Pool.h"
#include "game/match3/level/PieceKinds.h"

namespace Engine {
class SortingGroup;
class SpriteRenderer;
class Animator;
}  // namespace Engine

namespace Rivoze::Source::Match3 {

class ArcMotion;

// What the board waits for before it counts as at rest. Each flight belongs to one of these.
enum class FlightKind {
    Candy,
    WingedBomb,
    TargetedFirework,
    Rocket,
    ColorOrbBall,
    DispenserTicket,
    TeddyBear,
    Freezer,
    Goldfish,
    Mole,
    HardCandy,
    Jellyfish,
    Gumball,
    Chick,
    Plushie,
    BonusTicket,
    SpawningPopcorn,
    SpawningTeddyBear,
    SpawningHardCandy,
};

// A picture that flies over the board: a collected candy, a winged bomb, a ball of light.
class FlyingObject : public Engine::PooledGeneric<FlyingObject> {
public:
    static auto Fields() {
        using Self = FlyingObject;
        return Engine::Members<Engine::Optional(&Self::graphicRoot), &Self::animationName, &Self::loopAnim>();
    }

    void ToggleGraphic(bool shown);
    void SetSortingOrder(int order);
    // Shows it in another of its looks.
    void SetSkeletonSkin(Engine::Name skin);
    // Colours its light, and the trail it leaves.
    void SetColor(Engine::Color color);
    // The arc it flies, if it flies one.
    ArcMotion* Arc() const;

    void WhenCreated() override;

private:
    Engine::Part<Engine::SceneObject> graphicRoot;
    Engine::Name animationName = "animation";
    bool loopAnim = true;

    std::vector<Engine::SpriteRenderer*> renderers;
    Engine::SortingGroup* sortingGroup = nullptr;
    Engine::Animator* animator = nullptr;
};

}  // namespace Rivoze::Source::Match3
