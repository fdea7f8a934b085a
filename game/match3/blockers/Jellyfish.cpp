/*
 * Gives the block and its remaining parts one colour, first from the level's record and then the
 * next in a fixed cycle after each move.
 */
#include "game/match3/blockers/Jellyfish.h"

#include "game/match3/blockers/TileFxChild.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

void Jellyfish::TakeShape(const SpecialBlockTileMulti& record) {
    MultiPartBlock::TakeShape(record);
    // A record of another type has no colour to give, so blue is used.
    const auto* withColor = dynamic_cast<const JellyfishTileMulti*>(&record);
    SetColor(withColor ? withColor->color : CandyColor::Blue);
}

void Jellyfish::SetColor(CandyColor newColor) {
    color = newColor;
    for (TileFxChild* part : parts) {
        // The cast is unchecked, so each part in the template has to be a `JellyfishPip`.
        if (!part->HasPopped()) static_cast<JellyfishPip*>(part)->ChangeColor(color);
    }
}

void Jellyfish::ChangeColor() {
    using enum CandyColor;
    SetColor(color == Blue ? Green : color == Green ? Red : color == Red ? Yellow : Blue);
    Game::PlaySFX("sfx_gp_obstacle_jellyfish_hit");
}

}  // namespace Rivoze::Source::Match3
