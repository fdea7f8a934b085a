/*
 * Picks the health table by a piece's family and the entry by its type.
 */
#include "game/match3/pieces/StartHpData.h"

#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

// Null, candies, special pieces and floor all give 1. The family must match the real class, as the
// casts rely on it.
int StartHpData::GetTileStartHealth(const Tile* tile) {
    if (!tile) return 1;
    switch (tile->family) {
        case Tile::Family::Element: return GetMaxStartHealthElement(static_cast<const Element*>(tile)->type);
        case Tile::Family::MovingGoal:
            return GetMaxStartHealthMovingGoal(static_cast<const MovingGoal*>(tile)->type);
        case Tile::Family::SpecialBlock:
            return GetMaxStartHealthSpecialBlock(static_cast<const SpecialBlock*>(tile)->type);
        default: return 1;
    }
}

}  // namespace Rivoze::Source::Match3
