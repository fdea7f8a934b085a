#pragma once

#include <functional>
#include <string>

#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiRect.h"
#include "game/scenes/Popup.h"
#include "game/ui/RoundButton.h"

namespace Game {

// The dialog for a plain message: a title, a text, and up to two buttons. Opened first, then set up.
class GenericPopupWithText : public Popup {
public:
    static auto Fields() {
        using Self = GenericPopupWithText;
        return Popup::Fields() +
               Engine::Members<&Self::titleText, &Self::popupText, &Self::roundButton1, &Self::roundButton2,
                               &Self::canvas, &Self::contentContainer>();
    }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&GenericPopupWithText::PopupCloseButton>();
    }

    // What it says and over what it lies. A height of 1 or more fixes that of the text's room; `onClose` runs
    // when the close button is pressed.
    struct Content {
        std::string title, text;
        int canvasIndex = 0;
        int fixedHeight = 0;
        std::function<void()> onClose;
    };
    // Pressing a button runs its action, then closes the dialog.
    struct Choice {
        std::string text;
        RoundButton::ButtonColor color = RoundButton::ButtonColor::Green;
        std::function<void()> onClick;
    };

    void SetupPopup(Content content);
    void SetupPopupWithButton(Content content, Choice choice);
    void SetupPopupWithTwoButtons(Content content, Choice first, Choice second);
    void PopupCloseButton();

private:
    void Offer(RoundButton& button, Choice choice);

    Engine::Handle<Engine::Label> titleText, popupText;
    Engine::Handle<RoundButton> roundButton1, roundButton2;
    Engine::Handle<Engine::Canvas> canvas;
    Engine::Handle<Engine::UiRect> contentContainer;
    std::function<void()> popupOnClose;
};

}  // namespace Game
