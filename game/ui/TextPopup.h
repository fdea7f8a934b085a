#pragma once

#include "game/scenes/Popup.h"
#include "localization/LocalizedText.h"

namespace Game {

// A dialog with looks of its own, whose words depend on what has happened.
class TextPopup : public Popup {
public:
    static auto Fields() {
        return Popup::Fields() + Engine::Members<Engine::Optional(&TextPopup::title), &TextPopup::text>();
    }

    Engine::Handle<Vuderaz::Localization::LocalizedText> title, text;
};

}  // namespace Game
