#pragma once

#include "game/park/BusinessScene.h"

namespace Game {

// The arcade's machine takes tokens, and levels bring them. The next one is a press away.
class OutOfTokensPopupController : public Popup {
public:
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&OutOfTokensPopupController::PlayPressed>();
    }

    void PlayPressed() {
        Close();
        Scene<Rivoze::Source::BusinessScene>().OnLevelButtonClicked();
    }
};

}  // namespace Game
