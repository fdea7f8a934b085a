#pragma once

namespace Engine {

// How a motion spends its time. The names are those of the usual curves: In starts slowly, Out ends slowly.
enum class Easing {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce,
    // Passes its goal and swings back to it.
    Spring,
    // Trembles about the start and ends there.
    Shake,
};

// The share of the way made after the share `t` of the time. 0 and 1 stay exactly 0 and 1 (Shake ends at 0).
float Ease(Easing easing, float t);

}  // namespace Engine
