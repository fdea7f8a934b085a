#pragma once

#include "engine/animation/Animated.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"

namespace Rivoze::Source::Match3 {

// Starts one of its figure's animations at any moment of it, so that those of one machine don't move in step.
class SyncPlushAnim : public Engine::Component {
public:
    static auto Fields() {
        using Self = SyncPlushAnim;
        return Engine::Members<&Self::animNames, &Self::startTimeVariation, &Self::loop>();
    }

    void WhenEnabled() override { PlayAnimation(); }
    void PlayAnimation() {
        auto* figure = Get<Engine::PlaysAnimations>();
        if (!figure || animNames.empty()) return;
        auto& random = Engine::Randoms::Current().decoration;
        const Engine::Name name = animNames[random.Int(static_cast<int>(animNames.size()))];
        figure->PlayAnimation(name, loop, random.Float(0, startTimeVariation));
    }

private:
    std::vector<Engine::Name> animNames;
    float startTimeVariation = 0;
    bool loop = true;
};

}  // namespace Rivoze::Source::Match3
