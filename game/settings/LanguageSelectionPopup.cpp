#include "game/settings/LanguageSelectionPopup.h"

#include "game/sound/Sfx.h"
#include "localization/Localization.h"

namespace Game {

using Vuderaz::Localization::Localization;

void LanguageSelectionPopup::WhenCreated() {
    Popup::WhenCreated();
    UpdateLanguageButtons();
}

void LanguageSelectionPopup::OnChangeLanguage(const std::string& languageId) {
    Localization::Instance().SetPreferredLanguage(languageId);
    UpdateLanguageButtons();
    PlaySFX("play_sfx_ui_btn_click_soft");
}

void LanguageSelectionPopup::UpdateLanguageButtons() {
    const std::string& selected = Localization::Instance().GetSelectedLanguageId();
    for (std::size_t i = 0; i < languages.size(); ++i) {
        const bool isSelected = languages[i] == selected;
        rows[i]->SetSprite(isSelected ? "ui/list-row-done" : "ui/list-row");
        checks[i]->Object().SetActive(isSelected);
    }
}

}  // namespace Game
