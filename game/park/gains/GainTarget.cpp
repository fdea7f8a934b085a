#include "game/park/gains/GainTarget.h"

#include <algorithm>

namespace Game {

GainTarget* GainTarget::For(std::string_view kind) {
    const auto takesIt = [&](const GainTarget* target) {
        return std::ranges::count(target->takes, kind) > 0;
    };
    const auto found = std::ranges::find_if(all, takesIt);
    return found == all.end() ? nullptr : *found;
}

}  // namespace Game
