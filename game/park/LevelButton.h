#pragma once

#include <vector>

#include "engine/ui/Label.h"
#include "localization/LocalizedText.h"

namespace Game {

// The way into the next level: its number, on a button in the colour of its difficulty. Who has won all
// levels reads that more are coming.
class LevelButton : public Engine::Component {
public:
    static auto Fields() {
        using Self = LevelButton;
        return Engine::Members<&Self::title, &Self::levelValueLabel, &Self::whenPlayable,
                               &Self::comingSoonLabel, &Self::feeTag, &Self::feeText>();
    }

    // The next level, or round of the tournament.
    void ShowNext();
    // The one that was just won, until it moves on to the next for all to see.
    void ShowLast(int level) { Show(level, "level", level); }
    void MoveOn();

private:
    void Show(int level, const char* name, int number);

    Engine::Handle<Vuderaz::Localization::LocalizedText> title;
    Engine::Handle<Engine::Label> levelValueLabel;
    std::vector<Engine::Handle<Engine::SceneObject>> whenPlayable;
    Engine::Handle<Engine::SceneObject> comingSoonLabel, feeTag;
    Engine::Handle<Engine::Label> feeText;
};

}  // namespace Game
