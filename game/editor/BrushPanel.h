#pragma once

#include "game/editor/Choices.h"
#include "game/editor/EditorSession.h"
#include "game/editor/Stepper.h"

namespace Rivoze::Source::Match3 {

// What can be put on the board, and how.
class BrushPanel : public Engine::Component {
public:
    static auto Fields() {
        using Self = BrushPanel;
        return Engine::Members<&Self::picture, &Self::brushName, &Self::health, &Self::healthRow,
                               &Self::group, &Self::groupRow, &Self::pages, &Self::entries, &Self::cells,
                               &Self::modes, &Self::colors, &Self::sizes, &Self::spawners>();
    }

    void FirstFrame() override;

private:
    void OfferAll();
    void Listen();
    void Refresh();
    // The page on which the brush's thing lies.
    int PageOfBrush() const;

    Engine::Handle<Engine::Image> picture;
    Engine::Handle<Engine::Label> brushName;
    Engine::Handle<Stepper> health, group;
    // Seen for brushes that have such a thing.
    Engine::Handle<Engine::SceneObject> healthRow, groupRow;
    Engine::Handle<Choices> pages, entries, cells, modes, colors, sizes, spawners;
    int page = 0;
};

}  // namespace Rivoze::Source::Match3
