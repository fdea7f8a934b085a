#pragma once

#include "game/scenes/Popup.h"

namespace Rivoze::Source::Match3 {

// Makes sure that the player wants to give up the level being played.
class QuitLevelPopup : public Game::Popup {
public:
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&QuitLevelPopup::OnLeaveLevelPressed>();
    }

    void OnLeaveLevelPressed();

    void WhenCreated() override;
};

}  // namespace Rivoze::Source::Match3
