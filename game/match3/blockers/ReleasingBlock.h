#pragma once

#include "engine/scene/Part.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

// Bursts with its last hit and lets out what the level asks for: a basket full of teddy bears, a piñata full
// of hard candy. These take the places of candies.
class ReleasingBlock : public MultiSpecialBlock {
public:
    static auto Fields() {
        return MultiSpecialBlock::Fields() + Engine::Members<&ReleasingBlock::spawnPoints>();
    }

    bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) override;

    // Without a hit, only so many. The basket goes with its bears; the piñata stays.
    // Promised to other programs.
    void CollectTeddyBears(int number);
    void SpawnHardCandy(int number) { LetOut(number); }

private:
    void LetOut(int number);

    // One for each that comes out.
    std::vector<Engine::Part<Engine::SceneObject>> spawnPoints;
};

}  // namespace Rivoze::Source::Match3
