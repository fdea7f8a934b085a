#pragma once

#include "engine/scene/Part.h"
#include "game/match3/flights/FlyingObject.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

// Never breaks, but sends one of the things that the level asks for to their goal with every hit, until
// enough are under way: chicks out of a cannon, gumballs, tickets. Then all of its kind have done their work.
class GoalDispenser : public SpecialBlock {
public:
    static auto Fields() {
        using Self = GoalDispenser;
        return SpecialBlock::Fields() + Engine::Members<Engine::Optional(&Self::spawnRoot), &Self::item,
                                                        &Self::flight, &Self::farewell>();
    }

    bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) override;
    bool CanBoosterDamage() const override { return NumNeeded() > 0 && SpecialBlock::CanBoosterDamage(); }
    // Only hits that send something have an effect.
    void ShowExplosionFx() override {}
    // Locked, it would miss hits.
    void SetPositionLock(Engine::Name, bool) override {}
    void SetDamageLock(Engine::Name, bool) override {}

private:
    // How many more the goal needs than are counted or in the air.
    int NumNeeded() const;
    void Send();
    void Finish();

    Engine::Part<Engine::SceneObject> spawnRoot;
    // The template of what flies.
    Engine::Name item;
    FlightKind flight = FlightKind::Chick;
    // Those that leave the board when they are done do it with this effect; the others stay.
    Engine::Name farewell;
};

}  // namespace Rivoze::Source::Match3
