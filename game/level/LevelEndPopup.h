#pragma once

#include "game/scenes/Popup.h"

namespace Rivoze::Source::Match3 {

// What a player may do when a level is lost.
class LevelEndPopup : public Game::Popup {
public:
    static auto Fields() { return Popup::Fields(); }
    static auto Operations() {
        using Self = LevelEndPopup;
        return Popup::Operations() + Engine::Members<&Self::PlayAgain, &Self::Leave>();
    }

    void PlayAgain();
    void Leave();
};

}  // namespace Rivoze::Source::Match3
