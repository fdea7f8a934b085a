#pragma once

#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "game/editor/Stepper.h"

namespace Game {

// A line of the developers' page: a heading, a button, or a value with its name. Each template has what it
// needs of this.
class CheatRow : public Engine::Component {
public:
    static auto Fields() {
        using Self = CheatRow;
        return Engine::Members<&Self::label, Engine::Optional(&Self::second), Engine::Optional(&Self::button),
                               Engine::Optional(&Self::number), Engine::Optional(&Self::toggle),
                               Engine::Optional(&Self::text)>();
    }

    Engine::Handle<Engine::Label> label, second;
    Engine::Handle<Engine::Button> button;
    Engine::Handle<Rivoze::Source::Match3::Stepper> number;
    Engine::Handle<Engine::Toggle> toggle;
    Engine::Handle<Engine::InputField> text;
};

}  // namespace Game
