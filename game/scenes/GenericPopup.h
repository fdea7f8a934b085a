#pragma once

#include "engine/ui/Label.h"
#include "game/scenes/Popup.h"

namespace Rivoze::Source::Popups {

// A dialog with a title and a message.
class GenericPopup : public Game::Popup {
public:
    static auto Fields() {
        return Popup::Fields() + Engine::Members<&GenericPopup::titleLabel, &GenericPopup::messageLabel>();
    }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&GenericPopup::OnCloseButtonPressed>();
    }

    void SetTitle(const std::string& title) { titleLabel->SetText(title); }
    void SetMessage(const std::string& message) { messageLabel->SetText(message); }
    void OnCloseButtonPressed();

private:
    Engine::Handle<Engine::Label> titleLabel, messageLabel;
};

// A dialog that only shows that something is under way.
class LoadingPopup : public Game::Popup {};

}  // namespace Rivoze::Source::Popups
