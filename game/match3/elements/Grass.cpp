#include "game/match3/elements/Grass.h"

#include "game/match3/pieces/LayerConstants.h"

namespace Rivoze::Source::Match3 {

void Grass::UpdateSprite() {
    Element::UpdateSprite();
    // Worn grass lies lower than the thick one beside it.
    const bool isWorn = HP() == 1;
    SetSortingOrder(isWorn ? LayerConstants::Grass1 : LayerConstants::Grass2);
    const auto health = static_cast<std::size_t>(HP() - 1);
    if (!border || health >= borderSpriteByHealth.size()) return;
    border->SetSprite(borderSpriteByHealth[health]);
    border->order = isWorn ? LayerConstants::GrassBorder1 : LayerConstants::GrassBorder2;
}

}  // namespace Rivoze::Source::Match3
