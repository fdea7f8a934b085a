/*
 * Writes an amount into a label, by a tween when it grows and at once otherwise. `amount` is the
 * goal and `shown` what was last written, so a new roll goes on from the number on view.
 */
#include "engine/ui/motion/RollingNumber.h"

#include <cmath>

#include "engine/core/Format.h"

namespace Engine {

void RollingNumber::Show(std::int64_t newAmount, Pace pace, std::function<void()> whenThere) {
    Tweens& tweens = Tweens::Current();
    tweens.Cancel(roll);
    const std::int64_t from = shown;
    amount = newAmount;
    // Compared with what is shown, not with the old goal: at 150 on the way to 200, a new 180
    // still rolls up.
    if (amount <= from || !IsInPlay()) {
        Write(amount);
        if (whenThere) whenThere();
        return;
    }
    // Shares rather than the numbers themselves, which a float can't tell apart beyond some millions.
    const auto write = [this, from](float share) {
        // `amount` is read anew at each step, so cancel the roll before changing it.
        Write(from + std::llround(static_cast<double>(amount - from) * static_cast<double>(share)));
    };
    const auto growth = static_cast<float>(amount - from);
    // A growth of 200 at 50 per second takes 4 seconds.
    if (pace.seconds == 0 && perSecond > 0) pace.seconds = growth / perSecond;
    roll = tweens.Value(0, 1, pace.seconds, write, this)
               .Ease(Easing::OutCubic)
               .Delay(pace.delay)
               .Then(whenThere);
}

void RollingNumber::ShowAtOnce(std::int64_t newAmount) {
    Tweens::Current().Cancel(roll);
    Write(amount = newAmount);
}

void RollingNumber::Write(std::int64_t number) {
    shown = number;
    if (!label) label = Get<Label>();
    if (label) label->SetText(FormatFor(TextStyles::Current().language, pattern, number));
}

void RollingNumber::WhenDisabled() {
    if (IsRolling()) ShowAtOnce(amount);
}

}  // namespace Engine
