#pragma once

#include <cstdint>
#include <functional>

#include "engine/animation/Tweens.h"
#include "engine/ui/Label.h"
#include "engine/ui/motion/Motion.h"

namespace Engine {

// A label with an amount. When it grows it rolls up to the new one; when it falls it is there at once.
class RollingNumber : public Component {
public:
    static auto Fields() {
        using Self = RollingNumber;
        return Members<Optional(&Self::label), &Self::pattern, &Self::seconds, &Self::delay,
                       &Self::perSecond>();
    }

    // How long it rolls, and how long it waits before. With 0 seconds it takes as long as the amount does at
    // `perSecond`.
    struct Pace {
        float seconds, delay = 0;
    };

    // A roll that is still under way ends without its `whenThere`.
    void Show(std::int64_t amount, std::function<void()> whenThere = {}) {
        Show(amount, Pace{seconds, delay}, std::move(whenThere));
    }
    void Show(std::int64_t amount, Pace pace, std::function<void()> whenThere = {});
    void ShowAtOnce(std::int64_t amount);
    std::int64_t Amount() const { return amount; }
    bool IsRolling() const { return Tweens::Current().IsRunning(roll); }

    void WhenDisabled() override;

private:
    void Write(std::int64_t number);

    // That of its own object if not given.
    Handle<Label> label;
    // What is written, with the number in place of {0}.
    std::string pattern = "{0:N0}";
    float seconds = Motion::rollSeconds, delay = 0;
    float perSecond = 0;

    std::int64_t amount = 0, shown = 0;
    TweenId roll;
};

}  // namespace Engine
