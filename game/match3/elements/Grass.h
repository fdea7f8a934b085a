#pragma once

#include "engine/scene/Part.h"
#include "game/match3/pieces/Element.h"

namespace Rivoze::Source::Match3 {

// A lawn, with a fringe that sticks out below that of its neighbours.
class Grass : public Element {
public:
    static auto Fields() {
        return Element::Fields() + Engine::Members<&Grass::border, &Grass::borderSpriteByHealth>();
    }

    void UpdateSprite() override;

private:
    Engine::Part<Engine::SpriteRenderer> border;
    std::vector<Engine::Name> borderSpriteByHealth;
};

}  // namespace Rivoze::Source::Match3
