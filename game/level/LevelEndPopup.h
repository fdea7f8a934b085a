#pragma once

#include "game/scenes/Popup.h"

namespace Rivoze::Source::Match3 {

// What a player may do when a level is over. Which of it a dialog offers, its template says.
class LevelEndPopup : public Game::Popup {
public:
    static auto Fields() { return Popup::Fields(); }
    static auto Operations() {
        using Self = LevelEndPopup;
        return Popup::Operations() + Engine::Members<&Self::PlayNext, &Self::PlayAgain, &Self::Leave>();
    }

    void PlayNext();
    void PlayAgain();
    void Leave();
};

}  // namespace Rivoze::Source::Match3
