#pragma once

#include <cstdint>
#include <functional>

#include "engine/animation/Tweens.h"
#include "engine/ui/Label.h"

namespace Engine {

// A label with an amount. When it grows it rolls up to the new one; when it falls it is there at once.
class RollingNumber : public Component {
public:
    static auto Fields() { return Members<&RollingNumber::label, &RollingNumber::pattern>(); }

    // A roll that is still under way ends without its `whenThere`.
    void Show(std::int64_t amount, std::function<void()> whenThere = {});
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

    std::int64_t amount = 0, shown = 0;
    TweenId roll;
};

}  // namespace Engine
