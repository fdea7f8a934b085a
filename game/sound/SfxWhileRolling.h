#pragma once

#include <string>

#include "engine/data/Members.h"
#include "engine/scene/Component.h"

namespace Game {

// Lets a sound go on for as long as the number on its object rolls up.
class SfxWhileRolling : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&SfxWhileRolling::loop>(); }

    std::string loop;

    void EveryFrame() override;
    void WhenDisabled() override;

private:
    void Hear(bool rolls);

    bool isPlaying = false;
};

}  // namespace Game
