/*
 * Sets a slider to a value, over time or at once. The id of the one tween is kept in `fill`, so
 * that a new run or a jump first cancels the one under way and two never write to the bar
 * together.
 */
#include "engine/ui/motion/FillingBar.h"

namespace Engine {

void FillingBar::FillTo(float value, std::function<void()> whenThere) {
    Slider* const bar = Get<Slider>();
    if (!bar || !IsInPlay()) {
        SetAtOnce(value);
        if (whenThere) whenThere();
        return;
    }
    Tweens::Current().Cancel(fill);
    goal = value;
    const auto show = [bar](float now) { bar->SetValue(now); };
    fill = Tweens::Current()
               .Value(bar->Value(), value, seconds, show, this)
               .Ease(Easing::InOutQuad)
               .Then(std::move(whenThere));
}

void FillingBar::SetAtOnce(float value) {
    Tweens::Current().Cancel(fill);
    if (Slider* const bar = Get<Slider>()) bar->SetValue(value);
}

void FillingBar::WhenDisabled() {
    if (Tweens::Current().IsRunning(fill)) SetAtOnce(goal);
}

}  // namespace Engine
