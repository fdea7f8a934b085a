#include "game/sound/SfxButtonComponent.h"

#include "engine/ui/Control.h"
#include "game/sound/Sfx.h"

namespace Game {

void SfxButtonComponent::OnPointerDown(const Engine::PointerEvent&) {
    const auto* const button = Get<Engine::Control>();
    if (!button || button->CanBePressed()) PlaySfx();
}

void SfxButtonComponent::PlaySfx() {
    switch (btnType) {
        case SfxBtnTypes::Default: return PlaySFX("sfx_ui_btn_generic_click");
        case SfxBtnTypes::Select: return PlaySFX("play_sfx_ui_btn_click_soft");
        case SfxBtnTypes::Cancel: return PlaySFX("sfx_ui_btn_generic_close");
        case SfxBtnTypes::None: return;
        case SfxBtnTypes::Custom: return PlaySFX(customEvent);
    }
}

}  // namespace Game
