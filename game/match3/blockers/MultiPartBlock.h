#pragma once

#include <optional>
#include <vector>

#include "game/match3/flights/FlyingObject.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

class TileFxChild;

// A block made of parts, each of which is a point of its health and counts for the goal. A hit takes off the
// first that still stands; with the last one the block goes.
class MultiPartBlock : public MultiSpecialBlock {
public:
    static auto Fields() { return MultiSpecialBlock::Fields() + Engine::Members<&MultiPartBlock::flight>(); }

    void WhenCreated() override;
    // As many points as it has parts, whatever the level says.
    void Init(GameBoard* newBoard, int numHp, ParticlePools* newFxPool) override;
    // Coloured parts only heed matches of their colours.
    bool CanNearbyMatchDamage(CandyColor matchColor) const override;
    bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) override;
    // Each part has its own effect.
    void ShowExplosionFx() override;
    void UpdateGameState(GameState&) override {}
    void PlayPressedAnim() override;
    void PlayDamagedAnim() override;

protected:
    // In the order in which hits without a colour take them off. `RandomCandy` asks for any.
    TileFxChild* FirstPart(CandyColor color = CandyColor::RandomCandy) const;
    virtual TileFxChild* PartHitBy(Engine::Name dmgOrigin) const;
    virtual void WhenPartIsOff(int /*moveNumber*/, TileFxChild& part);

    std::vector<TileFxChild*> parts;

private:
    void RockParts();

    // Parts that fly to their goal are counted there.
    std::optional<FlightKind> flight;
};

}  // namespace Rivoze::Source::Match3
