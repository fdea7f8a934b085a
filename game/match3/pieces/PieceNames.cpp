/*
 * Links pieces, their kinds and their templates by name. NameOfKind goes from a piece to the name
 * of its kind, and OriginalOf goes from a kind through that same name to the piece in its
 * template. Renaming an enumerator therefore also changes which template is looked up.
 */
#include "game/match3/pieces/PieceNames.h"

#include "engine/core/EnumNames.h"
#include "engine/scene/Templates.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/Powerup.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

std::string NameOfKind(CandyColor color) {
    // The names come from CandyType, so each colour must have the same value there as in
    // CandyColor.
    return std::string(Engine::NameOf(static_cast<CandyType>(color)));
}

std::string NameOfKind(const Tile& tile) {
    // Works for any class with a type member. Candies have a colour instead and take the other
    // overload.
    const auto name = [&]<class Kind>(const Kind& kind) { return std::string(Engine::NameOf(kind.type)); };
    switch (tile.family) {
        case Tile::Family::Candy: return NameOfKind(static_cast<const Candy&>(tile).color);
        case Tile::Family::Powerup: return name(static_cast<const Powerup&>(tile));
        case Tile::Family::MovingGoal: return name(static_cast<const MovingGoal&>(tile));
        case Tile::Family::Element: return name(static_cast<const Element&>(tile));
        case Tile::Family::SpecialBlock: return name(static_cast<const SpecialBlock&>(tile));
        case Tile::Family::Floor: break;
    }
    return "Floor";
}

namespace {

template <class Piece, class Kind>
const Piece& Original(Kind kind) {
    // TNT is looked up as "pieces/TNT". Each kind needs such a template with a Piece in it, as the
    // result is dereferenced at once.
    return *Engine::Template<Piece>("pieces/" + std::string(Engine::NameOf(kind)));
}

}  // namespace

const Tile& OriginalOf(CandyColor color) { return Original<Tile>(static_cast<CandyType>(color)); }
const Tile& OriginalOf(PowerupType type) { return Original<Tile>(type); }
const Tile& OriginalOf(MovingGoalType type) { return Original<Tile>(type); }
const Tile& OriginalOf(ElementType type) { return Original<Tile>(type); }
const SpecialBlock& OriginalOf(SpecialBlockType type) { return Original<SpecialBlock>(type); }

}  // namespace Rivoze::Source::Match3
