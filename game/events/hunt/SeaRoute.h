#pragma once

#include <vector>

#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"

namespace Game {

// The way over the sea from island to island, drawn as a row of dots. It winds a little.
class SeaRoute : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&SeaRoute::ports, &SeaRoute::bend, &SeaRoute::dot>(); }

    // In the space of its object: 0 is where it begins, 1 the first island.
    Engine::Vec2 At(float way) const;

    void FirstFrame() override;

private:
    // Where it begins, and where boats lie at each island.
    std::vector<Engine::Vec2> ports;
    float bend = 0;  // to one side and to the other, in turn
    Engine::Template<Engine::Image> dot;
};

}  // namespace Game
