#include "game/ui/GenericPopupWithText.h"

#include "engine/ui/AnimatedButton.h"
#include "game/scenes/BaseScene.h"

namespace Game {

GenericPopupWithText* GenericPopupWithText::Tell(const std::string& title, const std::string& text,
                                                 const std::vector<Choice>& choices) {
    const auto setUp = [&](GenericPopupWithText& dialog) { dialog.Say(title, text, choices); };
    return BaseScene::CurrentScene->OpenPopup<GenericPopupWithText>("kit/Message", setUp);
}

void GenericPopupWithText::Say(const std::string& title, const std::string& text,
                               const std::vector<Choice>& choices) {
    titleText->SetText(title);
    popupText->SetText(text);
    for (const Choice& choice : choices) Offer(choice);
}

void GenericPopupWithText::Offer(const Choice& choice) {
    const Engine::Template<Engine::AnimatedButton> looks(choice.isGrave ? "kit/ButtonRed" : "kit/Button");
    Engine::AnimatedButton& button = looks.Make(buttons.Get());
    button.Object().GetInChildren<Engine::Label>()->SetText(choice.text);
    button.onClick.AddListener([this, onClick = choice.onClick] {
        if (onClick) onClick();
        Close();
    });
}

}  // namespace Game
