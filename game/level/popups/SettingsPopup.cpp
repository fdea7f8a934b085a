/*
 * Hides its exit while the stored match level counts as introduction; otherwise leaving closes
 * this dialog and opens the one that asks again.
 */
#include "game/level/popups/SettingsPopup.h"

#include "game/state/GlobalManager.h"
#include "rules/Introduction.h"

namespace Rivoze::Source::Match3 {

void SettingsPopup::WhenCreated() {
    Popup::WhenCreated();
    exitButton->SetActive(
        !Rules::IsIntroduction(Game::GlobalManager::Instance().playerData.matchLevel.Get()));
}

void SettingsPopup::OnExitPressed() {
    Close();
    OpenDialog("level/popups/QuitLevel");
}

}  // namespace Rivoze::Source::Match3
