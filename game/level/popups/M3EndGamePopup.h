#pragma once

#include "game/scenes/Popup.h"
#include "localization/LocalizedText.h"

namespace Rivoze::Source::Match3 {

// The short banner at a level's end. It goes by itself.
class M3EndGamePopup : public Game::Popup {
public:
    static auto Fields() {
        return Popup::Fields() +
               Engine::Members<&M3EndGamePopup::sound, &M3EndGamePopup::seconds,
                               Engine::Optional(&M3EndGamePopup::title), &M3EndGamePopup::words>();
    }

    bool RequiresBackgroundPanelBlock() const override { return false; }
    void WhenCreated() override;
    void FirstFrame() override;

private:
    Engine::Routine AutoClose();

    std::string sound;
    // Says one of several words.
    Engine::Handle<Vuderaz::Localization::LocalizedText> title;
    std::vector<std::string> words;
    float seconds = 3;  // As long as it is open, the board takes no moves.
};

}  // namespace Rivoze::Source::Match3
