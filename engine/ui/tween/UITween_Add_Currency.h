#pragma once

#include <string>

#include "engine/animation/Tweens.h"
#include "engine/core/Curve.h"
#include "engine/scene/DataEvent.h"
#include "engine/ui/Label.h"

namespace Dired::VFX::UITWeen {

// Lets its label count from one number to another, as a balance does when coins come in.
// Promised to other programs.
class UITween_Add_Currency : public Engine::Component {
public:
    static auto Fields() {
        using Self = UITween_Add_Currency;
        return Engine::Members<&Self::fromCurrent, &Self::from, &Self::to, &Self::duration, &Self::curve,
                               &Self::prefix, &Self::sufix, &Self::playOnEnable, &Self::onStopEvent,
                               &Self::keepAddedValue>();
    }
    static auto Operations() {
        using Self = UITween_Add_Currency;
        return Engine::Members<&Self::Play, &Self::PlayTo, &Self::PlayAdd, &Self::Stop, &Self::StopToFinal>();
    }

    // Begin with the number that the label shows.
    bool fromCurrent = false;
    std::int32_t from = 0, to = 0;
    float duration = 1;
    Engine::MinMaxCurve curve{Engine::Curve::Straight({{0, 0}, {1, 1}})};
    std::string prefix, sufix;
    bool playOnEnable = false;
    Engine::DataEvent onStopEvent;
    // The next count begins where this one has ended.
    bool keepAddedValue = false;

    void Play();
    void PlayTo(std::int32_t value);
    // A count that hasn't ended yet is not added to: both begin at the same number.
    void PlayAdd(std::int32_t value);
    // The number stays as it is now, and nobody is told.
    void Stop() { Engine::Tweens::Current().Cancel(count); }
    // Ends the count at once.
    void StopToFinal();

    void WhenEnabled() override;
    void FirstFrame() override;

private:
    void Write(std::int32_t number);

    Engine::TweenId count;
};

}  // namespace Dired::VFX::UITWeen
