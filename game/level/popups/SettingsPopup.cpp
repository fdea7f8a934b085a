#include "game/level/popups/SettingsPopup.h"

#include "game/state/GlobalManager.h"

namespace Rivoze::Source::Match3 {

void SettingsPopup::WhenCreated() {
    Popup::WhenCreated();
    constexpr int lastWithoutExit = 5;
    exitButton->SetActive(Game::GlobalManager::Instance().playerData.matchLevel.Get() > lastWithoutExit);
}

void SettingsPopup::OnExitPressed() {
    Close();
    OpenDialog("level/popups/QuitLevel");
}

}  // namespace Rivoze::Source::Match3
