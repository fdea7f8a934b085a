#pragma once

#include <algorithm>

#include "engine/ui/ScrollView.h"

namespace Game {

// Rivals below each other, or a text that says who would stand there.
class RivalList : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&RivalList::rows, &RivalList::nobody>(); }

    Engine::SceneObject& Rows() const { return rows->content->Object(); }
    // Once its rows have been made, and it is seen.
    void Fit() {
        const bool isEmpty = Rows().Children().empty();
        nobody->SetActive(isEmpty);
        rows->Object().SetActive(!isEmpty);
        // Where there are more, half a row shows that the list goes on.
        constexpr float most = 920;
        Engine::UiRect::Of(rows->Object())->SetHeight(std::min(rows->content->Size().y, most));
    }

private:
    Engine::Handle<Engine::ScrollView> rows;
    Engine::Handle<Engine::SceneObject> nobody;
};

}  // namespace Game
