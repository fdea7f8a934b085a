#pragma once

#include <optional>
#include <vector>

#include "engine/core/Easing.h"
#include "engine/core/Math.h"

namespace Engine {

// A value over time, drawn through keys. Between two keys it leaves the first with its outgoing slope and
// reaches the second with its incoming one.
class Curve {
public:
    struct Key {
        float time = 0;
        float value = 0;
        float inSlope = 0;
        float outSlope = 0;
        // How it is reached from the key before, instead of by slopes.
        std::optional<Easing> easing = std::nullopt;

        friend bool operator==(const Key&, const Key&) = default;
    };
    // What lies before the first key and after the last.
    enum class Outside { Hold, Repeat, PingPong };

    Curve() = default;
    explicit Curve(std::vector<Key> keys, Outside outside = Outside::Hold);

    static Curve Constant(float value) { return Curve({{0, value, 0, 0}}); }
    // Straight from key to key; the slopes given are ignored.
    static Curve Straight(std::vector<Key> keys);

    float At(float time) const;
    float Length() const { return keys.empty() ? 0 : keys.back().time; }
    const std::vector<Key>& Keys() const { return keys; }

    friend bool operator==(const Curve&, const Curve&) = default;

private:
    std::vector<Key> keys;
    Outside outside = Outside::Hold;
};

// Colours over time: the tones and the opacity have keys of their own.
class Gradient {
public:
    struct Key {
        float time = 0;
        Color color;

        friend bool operator==(const Key&, const Key&) = default;
    };

    Gradient() = default;
    explicit Gradient(std::vector<Key> keys) : keys(std::move(keys)) {}

    Color At(float time) const;

    friend bool operator==(const Gradient&, const Gradient&) = default;

private:
    std::vector<Key> keys;
};

// A number that effects read over time, fixed, drawn, or somewhere between two of either. The blend chooses
// between the two: a particle keeps its own.
struct MinMaxCurve {
    enum class Mode { Constant, Curve, TwoCurves, TwoConstants };

    Mode mode = Mode::Constant;
    float multiplier = 1;
    Curve minCurve, maxCurve;
    float minConstant = 0, maxConstant = 0;

    MinMaxCurve() = default;
    MinMaxCurve(float constant) : minConstant(constant), maxConstant(constant) {}
    MinMaxCurve(Engine::Curve curve, float multiplier = 1)
        : mode(Mode::Curve),
          multiplier(multiplier),
          maxCurve(std::move(curve)) {}

    float At(float time, float blend = 1) const;
    // The highest value that can come, as far as the keys tell.
    float Largest() const;

    friend bool operator==(const MinMaxCurve&, const MinMaxCurve&) = default;
};

struct MinMaxColor {
    enum class Mode { Color, Gradient, TwoColors, TwoGradients, RandomColor };

    Mode mode = Mode::Color;
    Gradient minGradient, maxGradient;
    Color minColor, maxColor;

    Color At(float time, float blend = 1) const;

    friend bool operator==(const MinMaxColor&, const MinMaxColor&) = default;
};

}  // namespace Engine
