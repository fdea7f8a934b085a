#include "game/level/Scenery.h"

#include <algorithm>

#include "engine/draw/SpriteRenderer.h"

namespace Rivoze::Source::Match3 {

void Scenery::Show(int level) {
    const auto place = static_cast<std::size_t>(std::max(level - 1, 0) / levelsEach);
    Get<Engine::SpriteRenderer>()->SetSprite(pictures[place % pictures.size()]);
}

}  // namespace Rivoze::Source::Match3
