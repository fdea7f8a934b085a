#pragma once

#include "engine/core/Random.h"
#include "engine/draw/SpriteRenderer.h"

namespace Rivoze::Source::Match3 {

// Gives what flies another of its looks each time it sets out.
class FlyingGumball : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&FlyingGumball::gumballSprites>(); }

    void WhenEnabled() override {
        if (gumballSprites.empty()) return;
        const int choice = Engine::Randoms::Current().decoration.Int(static_cast<int>(gumballSprites.size()));
        Get<Engine::SpriteRenderer>()->SetSprite(gumballSprites[choice]);
    }

private:
    std::vector<Engine::Name> gumballSprites;
};

}  // namespace Rivoze::Source::Match3
