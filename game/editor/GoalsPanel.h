#pragma once

#include <vector>

#include "game/editor/EditorSession.h"
#include "game/editor/ListRow.h"

namespace Rivoze::Source::Match3 {

// What the level asks for. A new goal asks for what the brush paints, as often as it lies on the board.
class GoalsPanel : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&GoalsPanel::rows, &GoalsPanel::add, &GoalsPanel::count>();
    }

    void FirstFrame() override;

private:
    void Refresh();
    void Add();

    // As many as a level's screen has room for.
    std::vector<Engine::Handle<ListRow>> rows;
    Engine::Handle<Engine::Button> add;
    Engine::Handle<Engine::Label> count;
};

}  // namespace Rivoze::Source::Match3
