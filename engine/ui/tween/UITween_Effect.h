#pragma once

#include <memory>
#include <optional>

#include "engine/core/Curve.h"
#include "engine/data/Json.h"
#include "engine/data/Members.h"

namespace Dired::VFX::UITWeen {

using Engine::Members;
using Engine::MinMaxColor;
using Engine::MinMaxCurve;
using Engine::Vec3;

// How an element moves, turns, grows, fades or changes colour, each channel by curves over a time from 0
// to 1. Those that are left out change nothing. Where a channel has a curve for more than x, each axis
// follows its own; otherwise all follow that of x.
struct UITween_Effect {
    enum class SwipeFrom { Top, Botton, Right, Left };
    enum class BlendMode { Switch, Mix, Add, Multiply, AlphaOnly };

    // Some channels write out a constructor that does nothing: inside this class clang finds no other one for
    // what is optional.

    // In from an edge of the canvas, just outside of which it begins, to where it stands.
    struct Swipe {
        Swipe() {}
        static auto Fields() { return Members<&Swipe::from, &Swipe::curve>(); }
        SwipeFrom from = SwipeFrom::Top;
        MinMaxCurve curve;
    };
    struct Move {
        static auto Fields() { return Members<&Move::offset, &Move::x, &Move::y>(); }
        Vec3 offset;
        MinMaxCurve x;
        std::optional<MinMaxCurve> y;
    };
    struct Scale {
        Scale() {}
        static auto Fields() { return Members<&Scale::multiplier, &Scale::x, &Scale::y>(); }
        float multiplier = 1;
        MinMaxCurve x;
        std::optional<MinMaxCurve> y;
    };
    // To angles, not by them. The turn about y follows the curve of z, and that about z the one of y: the
    // effects were drawn that way.
    struct Rotate {
        static auto Fields() { return Members<&Rotate::angles, &Rotate::x, &Rotate::y, &Rotate::z>(); }
        Vec3 angles;
        MinMaxCurve x;
        std::optional<MinMaxCurve> y, z;
    };
    // To the action's target, with offsets that bend the way.
    struct MoveTowards {
        static auto Fields() {
            return Members<&MoveTowards::x, &MoveTowards::y, &MoveTowards::offsetX, &MoveTowards::offsetY>();
        }
        MinMaxCurve x;
        std::optional<MinMaxCurve> y;
        MinMaxCurve offsetX, offsetY;
    };
    struct Recolor {
        Recolor() {}
        static auto Fields() { return Members<&Recolor::gradient, &Recolor::blend>(); }
        MinMaxColor gradient;
        BlendMode blend = BlendMode::Switch;
    };

    static auto Fields() {
        using Self = UITween_Effect;
        return Members<&Self::swipe, &Self::move, &Self::scale, &Self::rotate, &Self::moveTowards,
                       &Self::recolor, &Self::canvasAlpha>();
    }

    std::optional<Swipe> swipe;
    std::optional<Move> move;
    std::optional<Scale> scale;
    std::optional<Rotate> rotate;
    std::optional<MoveTowards> moveTowards;
    std::optional<Recolor> recolor;
    std::optional<MinMaxCurve> canvasAlpha;
};

// In data the effect itself, or the name of one that others use too: "tweens/NAME.json".
using EffectReference = std::shared_ptr<const UITween_Effect>;
void ReadFrom(const Engine::Json& json, EffectReference& effect);

}  // namespace Dired::VFX::UITWeen
