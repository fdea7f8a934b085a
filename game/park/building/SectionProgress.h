#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/motion/FillingBar.h"
#include "localization/LocalizedText.h"

namespace Game {

// The player's section by name, and how far it is built.
class SectionProgress : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&SectionProgress::parkName, &SectionProgress::progress,
                               &SectionProgress::progressText>();
    }

    void WhenCreated() override;
    // A stage was built, or lost.
    void Refresh();

private:
    Engine::Handle<Vuderaz::Localization::LocalizedText> parkName;
    Engine::Handle<Engine::FillingBar> progress;
    Engine::Handle<Engine::Label> progressText;
};

}  // namespace Game
