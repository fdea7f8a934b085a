/*
 * Draws a parcel to the size of its cells and in its colour, and switches its tag for a bow when
 * it is complete. Sizes, sprites and the number shown are all set in UpdateSprite, so a change of
 * colour, size or health shows only after that has run.
 */
#include "game/match3/elements/GiftWrap.h"

#include "engine/core/EnumNames.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/pools/PoolSets.h"

namespace Rivoze::Source::Match3 {

void GiftWrap::WhenEnabled() {
    MultiElement::WhenEnabled();
    // A count left from earlier use would make CanCollectCandy refuse candies too soon.
    numIncoming = 0;
    tag->Object().SetActive(true);
    bow->Object().SetActive(false);
}

void GiftWrap::UpdateSprite() {
    constexpr float margin = 0.06f, ribbonMargin = 0.18f, ribbonWidth = 0.5f;
    const float width = BoardGrid::tileW * static_cast<float>(sizeX);
    const float height = BoardGrid::tileH * static_cast<float>(sizeY);
    box->size = {width - margin, height - margin};
    constexpr float printSize = 0.64f;
    // Whole prints only: a width of 2 gives 1.8 / 0.64 = 2.8 and so two columns.
    print->columns = static_cast<int>((width - 0.2f) / printSize);
    print->rows = static_cast<int>((height - 0.2f) / printSize);
    ribbonAcross->size = {width - ribbonMargin, ribbonWidth};
    // The height goes in as the first dimension, since both ribbons use the same picture,
    // lengthwise.
    ribbonDown->size = {height - ribbonMargin, ribbonWidth};

    const auto inItsColor = [&](const char* part) {
        return Engine::Name(part + std::string(Engine::NameOf(color)));
    };
    ribbonAcross->SetSprite(inItsColor("pieces/GiftWrapRibbon-"));
    ribbonDown->SetSprite(inItsColor("pieces/GiftWrapRibbon-"));
    tag->SetSprite(inItsColor("pieces/GiftWrapTag-"));
    bow->SetSprite(inItsColor("pieces/GiftWrapBow-"));
    amountRemainingText->SetText(std::to_string(HP()));
}

void GiftWrap::ShowExplosionFx() {
    for (const auto [cellX, cellY] : coords) {
        board->fxPool->Burst(EffectOfHit(), *board->boardCenter, board->grid.GetTilePosition(cellX, cellY));
    }
}

void GiftWrap::PlayCompletedAnim() {
    tag->Object().SetActive(false);
    bow->Object().SetActive(true);
    MultiElement::PlayCompletedAnim();
}

}  // namespace Rivoze::Source::Match3
