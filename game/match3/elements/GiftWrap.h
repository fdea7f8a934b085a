#pragma once

#include "engine/draw/TiledPicture.h"
#include "engine/scene/Part.h"
#include "engine/text/TextMesh.h"
#include "game/match3/pieces/Element.h"

namespace Rivoze::Source::Match3 {

// A parcel over several cells that swallows candies of its colour until it is full.
class GiftWrap : public MultiElement {
public:
    static auto Fields() {
        using Self = GiftWrap;
        return MultiElement::Fields() +
               Engine::Members<&Self::box, &Self::print, &Self::ribbonAcross, &Self::ribbonDown, &Self::tag,
                               &Self::bow, &Self::amountRemainingText>();
    }

    CandyColor color = CandyColor::Blue;

    // Counts those that are on their way.
    bool CanCollectCandy() const { return !DamageLocked() && HP() > numIncoming; }
    void FlagCandyIncoming(bool isComing) { numIncoming += isComing ? 1 : -1; }

    // As large as its cells, in its colour, with the number of candies that it still wants.
    void UpdateSprite() override;
    // The tag gives way to a bow.
    void PlayCompletedAnim() override;
    // Out of each of its cells.
    void ShowExplosionFx() override;
    void WhenEnabled() override;

private:
    Engine::Part<Engine::TiledPicture> print;
    Engine::Part<Engine::SpriteRenderer> box, ribbonAcross, ribbonDown, tag, bow;
    Engine::Part<Engine::TextMesh> amountRemainingText;
    int numIncoming = 0;
};

}  // namespace Rivoze::Source::Match3
