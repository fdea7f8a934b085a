#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/motion/FillingBar.h"
#include "localization/LocalizedText.h"

namespace Game {

// The player's streak, and how far the next crate is, for dialogs of levels that feed or risk it. It is there
// only while there is a streak.
class DropZoneMini : public Engine::Component {
public:
    static auto Fields() {
        using Self = DropZoneMini;
        return Engine::Members<&Self::streak, &Self::crate, &Self::bar, &Self::number, &Self::isWon>();
    }

    void WhenCreated() override;
    void FirstFrame() override;
    void EveryFrame() override;

private:
    Engine::Handle<Vuderaz::Localization::LocalizedText> streak;
    Engine::Handle<Engine::Image> crate;  // the next one
    Engine::Handle<Engine::FillingBar> bar;
    Engine::Handle<Engine::Label> number;  // of the wins that it takes
    bool isWon = false;                    // a level has just fed it
};

}  // namespace Game
