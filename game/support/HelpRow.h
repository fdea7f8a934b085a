#pragma once

#include "engine/ui/AnimatedButton.h"
#include "engine/ui/Label.h"

namespace Rivoze::Support {

// Leads to a topic, which has a picture, or to an answer.
class HelpRow : public Engine::Component {
public:
    static auto Fields() {
        using Self = HelpRow;
        return Engine::Members<&Self::button, &Self::label, Engine::Optional(&Self::picture)>();
    }

    Engine::Handle<Engine::AnimatedButton> button;
    Engine::Handle<Engine::Label> label;
    Engine::Handle<Engine::Image> picture;
};

}  // namespace Rivoze::Support
