#pragma once

#include <vector>

#include "engine/async/Routine.h"
#include "engine/ui/Image.h"
#include "localization/LocalizedText.h"

namespace Rivoze::Source::Match3 {

// The fire streak: three gifts, of which each win at the first try earns the next.
class StreakView : public Engine::Component {
public:
    static auto Fields() {
        using Self = StreakView;
        return Engine::Members<&Self::slots, &Self::ticks, &Self::bars, &Self::message>();
    }

    // It is open, or will be soon. Long before that nobody needs to hear of it.
    static bool IsNear();

    void WhenEnabled() override;

private:
    void Show(int streak);
    // A lost streak is shown as it was, and drains.
    Engine::Routine Drain(int streak);

    std::vector<Engine::Handle<Engine::Image>> slots, bars;  // a bar lies between two slots
    std::vector<Engine::Handle<Engine::SceneObject>> ticks;
    Engine::Handle<Vuderaz::Localization::LocalizedText> message;
};

}  // namespace Rivoze::Source::Match3
