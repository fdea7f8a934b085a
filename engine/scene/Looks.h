#pragma once

#include "engine/core/Math.h"
#include "engine/core/Name.h"

namespace Engine {

// What animations, tweens and effects change on whatever is drawn, without knowing what draws it. Components
// that show something implement those that fit.

class HasColor {
public:
    virtual ~HasColor() = default;
    virtual Color GetColor() const = 0;
    virtual void SetColor(Color color) = 0;

    void SetAlpha(float alpha) { SetColor(GetColor().WithAlpha(alpha)); }
};

class HasSprite {
public:
    virtual ~HasSprite() = default;
    virtual void SetSprite(Name sprite) = 0;
};

// A group that fades as one.
class HasGroupAlpha {
public:
    virtual ~HasGroupAlpha() = default;
    virtual float GetGroupAlpha() const = 0;
    virtual void SetGroupAlpha(float alpha) = 0;
};

}  // namespace Engine
