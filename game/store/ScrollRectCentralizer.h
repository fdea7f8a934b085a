#pragma once

#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"

namespace Game {

// Keeps one of the cards in a strip in the middle, however many there are, and goes on to the next by itself
// every few seconds. A finger moves it on by one card.
class ScrollRectCentralizer : public Engine::Component {
public:
    static auto Fields() {
        using Self = ScrollRectCentralizer;
        return Engine::Members<&Self::scroll, &Self::frame, &Self::dots, &Self::dot>();
    }

    void FocusOnIndex(int index);
    // It stands while the player looks at one of the cards. The next finger starts it again.
    void SetAutoscroll(bool isOn) { autoscroll = isOn; }

    void EveryFrame() override;

private:
    int Cards() const { return static_cast<int>(scroll->content->Object().Children().size()); }
    // Begins with the first card.
    void Setup();
    void LetGo();

    Engine::Handle<Engine::ScrollView> scroll;
    // Lies on the card in the middle.
    Engine::Template<Engine::UiRect> frame;
    // One for each card.
    Engine::Handle<Engine::SceneObject> dots;
    Engine::Template<Engine::Image> dot;

    Engine::Handle<Engine::UiRect> shownFrame;
    int focusedIndex = 0, knownCards = 0;
    float timer = 0, dragStart = 0;
    bool autoscroll = true, wasDragged = false;
};

}  // namespace Game
