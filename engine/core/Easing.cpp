#include "engine/core/Easing.h"

#include <cmath>

#include "engine/core/Math.h"

namespace Engine {
namespace {

constexpr float overshoot = 1.70158f;

using Curve = float (*)(float);

// The other two forms of a curve follow from its In form.
template <Curve in>
float Out(float t) {
    return 1 - in(1 - t);
}
template <Curve in>
float InOut(float t) {
    return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

template <int power>
float Power(float t) {
    float result = t;
    for (int i = 1; i < power; ++i) result *= t;
    return result;
}

float Sine(float t) { return 1 - std::cos(t * pi / 2); }
float Expo(float t) { return std::exp2(10 * t - 10); }
float Circ(float t) { return 1 - std::sqrt(1 - t * t); }
float Back(float t) { return t * t * ((overshoot + 1) * t - overshoot); }
// Swings wider on the way both in and out, or it would hardly show at half the length.
float WideBack(float t) {
    constexpr float wide = overshoot * 1.525f;
    return t * t * ((wide + 1) * t - wide);
}
float Elastic(float t) { return -std::exp2(10 * t - 10) * std::sin((t * 10 - 10.75f) * 2 * pi / 3); }

float OutBounce(float t) {
    constexpr float height = 7.5625f, width = 2.75f;
    // Each hop is a parabola about its own middle, and ends where the next begins.
    const auto hop = [&](float middle, float top) { return height * (t - middle) * (t - middle) + top; };
    if (t < 1 / width) return hop(0, 0);
    if (t < 2 / width) return hop(1.5f / width, 0.75f);
    if (t < 2.5f / width) return hop(2.25f / width, 0.9375f);
    return hop(2.625f / width, 0.984375f);
}
float Bounce(float t) { return 1 - OutBounce(1 - t); }

float Spring(float t) {
    const float swing = std::sin(t * pi * (0.2f + 2.5f * t * t * t));
    const float left = std::pow(1 - t, 2.2f);
    return (swing * left + t) * (1 + 1.2f * (1 - t));
}
float Shake(float t) { return std::sin(t * 10 * pi) * (1 - t); }

}  // namespace

float Ease(Easing easing, float t) {
    if (t <= 0) return 0;
    if (t >= 1) return easing == Easing::Shake ? 0 : 1;
    switch (easing) {
        case Easing::Linear: return t;
        case Easing::InSine: return Sine(t);
        case Easing::OutSine: return Out<Sine>(t);
        case Easing::InOutSine: return InOut<Sine>(t);
        case Easing::InQuad: return Power<2>(t);
        case Easing::OutQuad: return Out<Power<2>>(t);
        case Easing::InOutQuad: return InOut<Power<2>>(t);
        case Easing::InCubic: return Power<3>(t);
        case Easing::OutCubic: return Out<Power<3>>(t);
        case Easing::InOutCubic: return InOut<Power<3>>(t);
        case Easing::InQuart: return Power<4>(t);
        case Easing::OutQuart: return Out<Power<4>>(t);
        case Easing::InOutQuart: return InOut<Power<4>>(t);
        case Easing::InQuint: return Power<5>(t);
        case Easing::OutQuint: return Out<Power<5>>(t);
        case Easing::InOutQuint: return InOut<Power<5>>(t);
        case Easing::InExpo: return Expo(t);
        case Easing::OutExpo: return Out<Expo>(t);
        case Easing::InOutExpo: return InOut<Expo>(t);
        case Easing::InCirc: return Circ(t);
        case Easing::OutCirc: return Out<Circ>(t);
        case Easing::InOutCirc: return InOut<Circ>(t);
        case Easing::InBack: return Back(t);
        case Easing::OutBack: return Out<Back>(t);
        case Easing::InOutBack: return InOut<WideBack>(t);
        case Easing::InElastic: return Elastic(t);
        case Easing::OutElastic: return Out<Elastic>(t);
        case Easing::InOutElastic: return InOut<Elastic>(t);
        case Easing::InBounce: return Bounce(t);
        case Easing::OutBounce: return OutBounce(t);
        case Easing::InOutBounce: return InOut<Bounce>(t);
        case Easing::Spring: return Spring(t);
        case Easing::Shake: return Shake(t);
    }
    return t;
}

}  // namespace Engine
