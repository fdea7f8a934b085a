#pragma once

#include <string>
#include <vector>

#include "game/level/lessons/LessonFinger.h"
#include "game/park/HomeStep.h"
#include "game/park/LevelButton.h"
#include "game/ui/HostBubble.h"

namespace Game {

// The host says something to whoever comes home, unless he already has. New players are shown where to go on
// if they hesitate.
class Greeting : public HomeStep {
public:
    static auto Fields() {
        using Self = Greeting;
        return Engine::Members<&Self::host, &Self::levelButton, &Self::finger, &Self::welcome,
                               &Self::welcomeBack, &Self::hints>();
    }

    bool IsDue() const override { return !hasGreeted; }
    Engine::Routine Show() override;
    bool LetsPlayerGoOn() const override { return true; }

private:
    void Greet(int level);
    void PointAtLevelButton();

    Engine::Handle<HostBubble> host;
    Engine::Handle<LevelButton> levelButton;
    Engine::Handle<Rivoze::Source::Match3::LessonFinger> finger;
    // What he says to new players, to those who come back with levels to learn from ahead, and to all others.
    std::string welcome, welcomeBack;  // the second names the next level
    std::vector<std::string> hints;
    bool hasGreeted = false;
};

}  // namespace Game
