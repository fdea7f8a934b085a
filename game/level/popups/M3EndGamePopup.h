#pragma once

#include "game/scenes/Popup.h"

namespace Rivoze::Source::Match3 {

// The short banner at a level's end. It goes by itself.
class M3EndGamePopup : public Game::Popup {
public:
    static auto Fields() {
        return Popup::Fields() + Engine::Members<&M3EndGamePopup::sound, &M3EndGamePopup::seconds>();
    }

    bool RequiresBackgroundPanelBlock() const override { return false; }
    void FirstFrame() override;

private:
    Engine::Routine AutoClose();

    std::string sound;
    float seconds = 3;  // As long as it is open, the board takes no moves.
};

}  // namespace Rivoze::Source::Match3
