#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace Rivoze::Source::Match3 {

class BoardGrid;

// Brings a board of any shape into the middle of the room that the level's screen leaves for it, with cells
// as large as fit there. Lengths are those of the layouts.
class BoardCamera : public Engine::Component {
public:
    static auto Fields() {
        using Self = BoardCamera;
        return Engine::Members<&Self::background, &Self::largestCell, &Self::room, &Self::above,
                               &Self::below>();
    }

    void Frame(const BoardGrid& grid);
    // Where the room for the board ends, in the world.
    float Top() const { return top; }
    float Bottom() const { return bottom; }
    // The lower right corner of what can be seen, in the world.
    Engine::Vec2 Corner() const { return corner; }
    // The board or the screen is another.
    Engine::Event<> framed;

    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    void Place();

    // Keeps its size on the screen.
    Engine::Handle<Engine::SceneObject> background;
    float largestCell = 128;
    // For the cells, without their frame.
    Engine::Vec2 room{1052, 1284};
    // What lies at the screen's edges. On long screens the room between grows, and the board stays as it is.
    float above = 290, below = 330;

    // In the world.
    Engine::Vec2 middle, corner;
    float top = 0, bottom = 0;
    Engine::Subscription screenResized = 0;
};

}  // namespace Rivoze::Source::Match3
