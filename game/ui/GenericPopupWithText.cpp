#include "game/ui/GenericPopupWithText.h"

namespace Game {

void GenericPopupWithText::SetupPopup(Content content) {
    titleText->SetText(content.title);
    popupText->SetText(content.text);
    canvas->order = content.canvasIndex;
    roundButton1->Object().SetActive(false);
    popupOnClose = std::move(content.onClose);
    if (content.fixedHeight >= 1) {
        contentContainer->SetSize({contentContainer->Size().x, static_cast<float>(content.fixedHeight)});
    }
}

void GenericPopupWithText::SetupPopupWithButton(Content content, Choice choice) {
    SetupPopup(std::move(content));
    Offer(*roundButton1, std::move(choice));
}

void GenericPopupWithText::SetupPopupWithTwoButtons(Content content, Choice first, Choice second) {
    SetupPopupWithButton(std::move(content), std::move(first));
    Offer(*roundButton2, std::move(second));
}

void GenericPopupWithText::Offer(RoundButton& button, Choice choice) {
    button.Object().SetActive(true);
    button.Text().SetText(choice.text);
    button.SetButtonColor(choice.color);
    button.Button().onClick.AddListener([this, onClick = std::move(choice.onClick)] {
        if (onClick) onClick();
        Close();
    });
}

void GenericPopupWithText::PopupCloseButton() {
    if (popupOnClose) popupOnClose();
    Close();
}

}  // namespace Game
