#pragma once

#include "engine/scene/Part.h"
#include "game/match3/blockers/MultiPartBlock.h"

namespace Rivoze::Source::Match3 {

// A box of rockets in four colours. Each that is hit flies off to a target of its own and lights a lamp; when
// the box is empty, it takes the whole board with it.
class FireworkBox : public MultiPartBlock {
public:
    static auto Fields() {
        return MultiPartBlock::Fields() +
               Engine::Members<&FireworkBox::litSegments, &FireworkBox::litButton>();
    }

    void Init(GameBoard* newBoard, int numHp, ParticlePools* newFxPool) override;
    bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) override;
    void ShowExplosionFx() override {}

protected:
    TileFxChild* PartHitBy(Engine::Name dmgOrigin) const override;
    void WhenPartIsOff(int moveNumber, TileFxChild& firework) override;

private:
    void UpdateLitSegments();
    Engine::Routine Explode();

    // What shines of each lamp and of the button.
    std::vector<Engine::Part<Engine::SceneObject>> litSegments;
    Engine::Part<Engine::SceneObject> litButton;
};

}  // namespace Rivoze::Source::Match3
