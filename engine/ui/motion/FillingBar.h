#pragma once

#include <functional>

#include "engine/animation/Tweens.h"
#include "engine/ui/Slider.h"

namespace Engine {

// Lets its object's bar run to a value instead of jumping there.
class FillingBar : public Component {
public:
    static auto Fields() { return Members<&FillingBar::seconds>(); }

    float seconds = 0.5f;

    // Another value takes the place of one that is still on its way, whose `whenThere` never comes.
    void FillTo(float value, std::function<void()> whenThere = {});
    void SetAtOnce(float value);

    void WhenDisabled() override;

private:
    float goal = 0;
    TweenId fill;
};

}  // namespace Engine
