/*
 * Plays the click of a close button, then closes the dialog.
 */
#include "game/scenes/GenericPopup.h"

#include "game/sound/Sfx.h"

namespace Rivoze::Source::Popups {

void GenericPopup::OnCloseButtonPressed() {
    Game::PlaySFX("sfx_ui_btn_generic_close");
    Close();
}

}  // namespace Rivoze::Source::Popups
