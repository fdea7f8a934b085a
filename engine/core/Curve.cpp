/*
 * Reads values and colours at a time from keys, and picks between two such sources by a blend.
 * Curve sorts its keys once, so that At can find the two neighbours by binary search; MinMaxCurve
 * and MinMaxColor choose by their mode what to ask. Curves and gradients without keys give a
 * default value.
 */
#include "engine/core/Curve.h"

#include <algorithm>
#include <cmath>

namespace Engine {

Curve::Curve(std::vector<Key> keys, Outside outside) : keys(std::move(keys)), outside(outside) {
    // The parameter hides the member and is already moved from, hence `this`. Keys at the same
    // time keep their order, which lets At jump there from the first's value to the last's.
    std::ranges::stable_sort(this->keys, {}, &Key::time);
}

Curve Curve::Straight(std::vector<Key> keys) {
    Curve curve(std::move(keys));
    for (std::size_t i = 1; i < curve.keys.size(); ++i) {
        Key &from = curve.keys[i - 1], &to = curve.keys[i];
        const float span = to.time - from.time;
        // With both slopes equal to the rise over the span, the cubic in At becomes a line. Keys
        // at the same time get 0 instead of a division by zero. A key's easing still goes before
        // its slopes.
        from.outSlope = to.inSlope = span > 0 ? (to.value - from.value) / span : 0;
    }
    return curve;
}

float Curve::At(float time) const {
    if (keys.empty()) return 0;
    const float first = keys.front().time, last = keys.back().time, length = last - first;
    if (outside != Outside::Hold && length > 0 && (time < first || time > last)) {
        // Folds the time into the keys' range. With keys from 0 to 2, time 2.5 is 1.25 rounds and
        // place 0.5; PingPong runs odd rounds backwards, which gives 1.5. Rounding down keeps the
        // place positive before the first key, and comparing with 0 also catches the remainder -1
        // of negative rounds.
        const float rounds = (time - first) / length;
        const float place = (rounds - std::floor(rounds)) * length;
        const bool backwards = outside == Outside::PingPong && std::fmod(std::floor(rounds), 2.0f) != 0;
        time = first + (backwards ? length - place : place);
    }
    if (time <= first) return keys.front().value;
    if (time >= last) return keys.back().value;

    // The time lies strictly between first and last here, so both neighbours exist and the span is
    // above 0.
    const auto to = std::ranges::upper_bound(keys, time, {}, &Key::time);
    const Key &a = *std::prev(to), &b = *to;
    const float span = b.time - a.time;
    const float t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
    if (b.easing) return Mix(a.value, b.value, Ease(*b.easing, t));
    // A cubic Hermite curve. Slopes are per unit of time while t runs from 0 to 1, so they are
    // multiplied by the span.
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.outSlope +
           (3 * t2 - 2 * t3) * b.value + (t3 - t2) * span * b.inSlope;
}

Color Gradient::At(float time) const {
    if (keys.empty()) return {};
    // The search needs keys in order of time, and the constructor doesn't sort them. Outside them
    // the nearest key's colour holds.
    const auto to = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (to == keys.begin()) return to->color;
    if (to == keys.end()) return keys.back().color;
    const Key &a = *std::prev(to), &b = *to;
    return Mix(a.color, b.color, (time - a.time) / (b.time - a.time));
}

// The multiplier scales curves only; constants are taken as they are.
float MinMaxCurve::At(float time, float blend) const {
    blend = Clamp01(blend);
    switch (mode) {
        case Mode::Constant: return maxConstant;
        case Mode::Curve: return maxCurve.At(time) * multiplier;
        case Mode::TwoCurves: return Mix(minCurve.At(time), maxCurve.At(time), blend) * multiplier;
        case Mode::TwoConstants: return Mix(minConstant, maxConstant, blend);
    }
    return maxConstant;
}

float MinMaxCurve::Largest() const {
    // Looks at keys alone. Between two keys of value 0 at times 0 and 1, with slopes 1 and -1, the
    // curve reaches 0.25, yet this gives 0.
    const auto highest = [](const Engine::Curve& curve) {
        const auto key = std::ranges::max_element(curve.Keys(), {}, &Engine::Curve::Key::value);
        return key == curve.Keys().end() ? 0 : key->value;
    };
    switch (mode) {
        case Mode::Constant: return maxConstant;
        case Mode::Curve: return highest(maxCurve) * multiplier;
        case Mode::TwoCurves: return std::max(highest(minCurve), highest(maxCurve)) * multiplier;
        case Mode::TwoConstants: return std::max(minConstant, maxConstant);
    }
    return maxConstant;
}

Color MinMaxColor::At(float time, float blend) const {
    blend = Clamp01(blend);
    switch (mode) {
        case Mode::Color: return maxColor;
        case Mode::Gradient: return maxGradient.At(time);
        case Mode::TwoColors: return Mix(minColor, maxColor, blend);
        case Mode::TwoGradients: return Mix(minGradient.At(time), maxGradient.At(time), blend);
        // The blend takes the place of time here, so the colour stays the same for as long as the
        // blend does.
        case Mode::RandomColor: return maxGradient.At(blend);
    }
    return maxColor;
}

}  // namespace Engine
