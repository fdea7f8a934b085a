#pragma once

#include "engine/scene/Part.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

// Fills up hit by hit. The third one lets three popcorns out onto the board, or as many as the level still
// asks for.
class PopcornBucket : public MultiSpecialBlock {
public:
    static auto Fields() {
        using Self = PopcornBucket;
        return MultiSpecialBlock::Fields() +
               Engine::Members<&Self::popcornRoots, &Self::spriteByHitIndex, &Self::completedSprite>();
    }

    bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) override;
    bool CanBoosterDamage() const override { return IsAskedFor() && MultiSpecialBlock::CanBoosterDamage(); }
    void ShowExplosionFx() override {}
    void UpdateSprite() override;
    void PlayCompletedAnim() override;
    // Locked for a while it would miss hits. Only when it has done its work it takes no more.
    void SetPositionLock(Engine::Name, bool) override {}
    void SetDamageLock(Engine::Name lockName, bool locked) override;

    void WhenEnabled() override;

private:
    // What the level asks for beyond what is collected, on the board or on its way there.
    int NumNeeded() const;
    bool IsAskedFor() const { return NumNeeded() > 0; }
    void SpawnPopcorn();

    std::vector<Engine::Part<Engine::SceneObject>> popcornRoots;
    std::vector<Engine::Name> spriteByHitIndex;
    Engine::Name completedSprite;
    // Since it last let popcorn out.
    std::size_t numHits = 0;
};

}  // namespace Rivoze::Source::Match3
