#pragma once

#include <vector>

#include "game/editor/Choices.h"
#include "game/editor/EditorSession.h"
#include "game/editor/ListRow.h"

namespace Rivoze::Source::Match3 {

// What falls out of the chosen spawner: first a queue, then things by chance. New ones are what the brush
// paints.
class SpawnerPanel : public Engine::Component {
public:
    static auto Fields() {
        using Self = SpawnerPanel;
        return Engine::Members<&Self::rows, &Self::queue, &Self::place, &Self::content, &Self::hint>();
    }
    static auto Operations() {
        using Self = SpawnerPanel;
        return Engine::Members<&Self::Add, &Self::GiveToAll, &Self::Remove>();
    }

    void Add();
    // All other spawners become like it.
    void GiveToAll();
    void Remove();

    void FirstFrame() override;

private:
    void Refresh();
    void SetInQueue(std::size_t at);
    // Changes the chosen spawner, if there is one.
    template <class Edit>
    void Change(Edit edit);

    std::vector<Engine::Handle<ListRow>> rows;
    Engine::Handle<Choices> queue;
    Engine::Handle<Engine::Label> place;
    // One of them is seen: with a spawner, and without.
    Engine::Handle<Engine::SceneObject> content, hint;
};

}  // namespace Rivoze::Source::Match3
