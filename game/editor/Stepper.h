#pragma once

#include <string>

#include "engine/core/Event.h"
#include "engine/ui/Button.h"
#include "game/editor/ShortField.h"

namespace Rivoze::Source::Match3 {

// A whole number to type, or to change step by step.
class Stepper : public Engine::Component {
public:
    static auto Fields() {
        using Self = Stepper;
        return Engine::Members<&Self::less, &Self::more, &Self::field, &Self::least, &Self::most,
                               &Self::step>();
    }

    void Show(int newValue);
    void SetLimits(int newLeast, int newMost) { least = newLeast, most = newMost; }

    // With what the player wants, which lies within the limits.
    Engine::Event<int> changed;

    void WhenCreated() override;

private:
    void Want(int wanted);

    Engine::Handle<Engine::Button> less, more;
    Engine::Handle<ShortField> field;
    int least = 1, most = 999, step = 1;
    int value = 0;
};

}  // namespace Rivoze::Source::Match3
