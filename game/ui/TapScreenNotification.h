#pragma once

#include "engine/scene/DataEvent.h"
#include "engine/ui/Button.h"

namespace Game {

// A banner slides up from the lower edge, and the whole screen is a button for whoever asked:
//
//     TapScreenNotification::Show([this] { GoOn(); });
class TapScreenNotification : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&TapScreenNotification::screenButton>(); }

    // It comes once, and takes the banner away.
    static void Show(std::function<void()> whenTapped);

private:
    Engine::Handle<Engine::Button> screenButton;
};

}  // namespace Game
