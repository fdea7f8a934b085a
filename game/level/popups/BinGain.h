#pragma once

#include <string>

#include "engine/async/Routine.h"
#include "engine/ui/Image.h"
#include "engine/ui/motion/RollingNumber.h"

namespace Rivoze::Source::Match3 {

// One of the four bins and what a level has put into it. A bin whose feature isn't open yet is locked.
class BinGain : public Engine::Component {
public:
    static auto Fields() {
        using Self = BinGain;
        return Engine::Members<&Self::feature, &Self::ring, &Self::amount, &Self::lock, &Self::icon>();
    }

    // The bin holds it already.
    void Show(int gain);
    // Counts it in.
    void CountUp();

    void WhenEnabled() override;

private:
    std::string feature;  // a FeatureNames value
    Engine::Handle<Engine::Image> ring;
    Engine::Handle<Engine::RollingNumber> amount;
    Engine::Handle<Engine::SceneObject> lock, icon;
    int gain = 0;
    float full = 0;  // the share that is filled in the end
};

}  // namespace Rivoze::Source::Match3
