#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "game/scenes/Popup.h"

namespace Game {

// The dialog for a plain message: a title, a text, and as many buttons as there are choices.
class GenericPopupWithText : public Popup {
public:
    static auto Fields() {
        using Self = GenericPopupWithText;
        return Popup::Fields() + Engine::Members<&Self::titleText, &Self::popupText, &Self::buttons>();
    }

    // Runs its action, then closes the dialog.
    struct Choice {
        std::string text;
        std::function<void()> onClick;
        bool isGrave = false;  // shown in red
    };
    // Opens it in the scene that is shown. What comes after it is for `onClose`.
    static GenericPopupWithText* Tell(const std::string& title, const std::string& text,
                                      const std::vector<Choice>& choices = {});
    // For one that was opened elsewhere.
    void Say(const std::string& title, const std::string& text, const std::vector<Choice>& choices);

private:
    void Offer(const Choice& choice);

    Engine::Handle<Engine::Label> titleText, popupText;
    Engine::Handle<Engine::SceneObject> buttons;  // above the place for them
};

}  // namespace Game
