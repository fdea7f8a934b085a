#pragma once

#include <vector>

#include "game/level/GoalUiElement.h"
#include "game/scenes/Popup.h"

namespace Rivoze::Source::Match3 {

// A word about the level: it goes by itself, or leads to where its SceneTransition says.
// Promised to other programs.
class LevelNotePopup : public Game::Popup {
public:
    static auto Fields() {
        return Popup::Fields() + Engine::Members<&LevelNotePopup::seconds, &LevelNotePopup::goals>();
    }
    static auto Operations() { return Popup::Operations() + Engine::Members<&LevelNotePopup::Leave>(); }

    // Without a way out it stays.
    void Leave();

    void WhenCreated() override;
    void FirstFrame() override;

private:
    Engine::Routine AutoClose();

    // After which it closes; 0: when the player wants it.
    float seconds = 0;
    // Filled with those of the level.
    std::vector<Engine::Handle<GoalUiElement>> goals;
};

}  // namespace Rivoze::Source::Match3
