#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"
#include "game/match3/level/PieceKinds.h"

namespace Game {

// Beside a picture or a label that takes another look on hard levels and on very hard ones. Each list has the
// usual look, the hard one and the very hard one. What has captions is only there for a level that has one.
class DifficultyLook : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&DifficultyLook::sprites, &DifficultyLook::edges, &DifficultyLook::captions>();
    }

    // Changes all that lies on an object or below it.
    static void Apply(const Engine::SceneObject& object, Rivoze::Source::Match3::LevelDifficulty difficulty);

private:
    void Show(std::size_t look);

    std::vector<Engine::Name> sprites;
    std::vector<Engine::Color> edges;   // of the letters
    std::vector<std::string> captions;  // keys of what a label below says, or nothing
};

}  // namespace Game
