#pragma once

#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "game/scenes/Popup.h"

namespace Game {

// Lets the player choose the game's language. The whole screen follows at once.
class LanguageSelectionPopup : public Popup {
public:
    static auto Fields() {
        using Self = LanguageSelectionPopup;
        return Popup::Fields() + Engine::Members<&Self::languages, &Self::rows, &Self::checks>();
    }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&LanguageSelectionPopup::OnChangeLanguage>();
    }

    void OnChangeLanguage(const std::string& languageId);

    void WhenCreated() override;

private:
    void UpdateLanguageButtons();

    // Their ids, and in the same order the row and the tick of each.
    std::vector<std::string> languages;
    std::vector<Engine::Handle<Engine::Image>> rows, checks;
};

}  // namespace Game
