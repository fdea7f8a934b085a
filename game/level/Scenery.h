#pragma once

#include <vector>

#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"

namespace Rivoze::Source::Match3 {

// What lies behind the board: another place every few levels, and after the last one the first again.
class Scenery : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&Scenery::levelsEach, &Scenery::pictures>(); }

    // Levels without a number have the first.
    void Show(int level);

private:
    int levelsEach = 20;
    std::vector<Engine::Name> pictures;
};

}  // namespace Rivoze::Source::Match3
