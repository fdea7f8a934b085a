/*
 * Tells what is going on on a board: a kind of motion goes on for as long as one of its tokens is
 * out.
 */
#include "game/match3/board/Motions.h"

#include <algorithm>

#include "engine/core/EnumNames.h"

namespace Rivoze::Source::Match3 {

bool Motions::HasAny() const { return std::ranges::any_of(kinds, &Engine::Tokens::AnyOut); }

// Names follow the order of the enum. With nothing going on the string is empty.
std::string Motions::ToString() const {
    std::string names;
    for (int number = 0; number < countOf<Motion>; ++number) {
        const auto motion = static_cast<Motion>(number);
        if (Has(motion)) names += (names.empty() ? "" : ", ") + std::string(Engine::NameOf(motion));
    }
    return names;
}

void Motions::Clear() {
    for (Engine::Tokens& kind : kinds) kind.Forget();
}

}  // namespace Rivoze::Source::Match3
