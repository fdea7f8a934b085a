#pragma once

#include <string>

#include "engine/data/Members.h"
#include "engine/scene/Component.h"

namespace Game {

// Lets timelines and clips play sounds. Promised to other programs.
class SfxTimelineHelper : public Engine::Component {
public:
    static auto Operations() { return Engine::Members<&SfxTimelineHelper::PlaySfx>(); }

    void PlaySfx(const std::string& sfxKey);
};

}  // namespace Game
