#pragma once

#include "engine/scene/Looks.h"
#include "engine/ui/UiPart.h"

namespace Engine {

// Fades its object and all that lies below it, and decides whether they can be touched.
class CanvasGroup : public UiPart, public HasGroupAlpha {
public:
    static auto Fields() {
        return Members<&CanvasGroup::alpha, &CanvasGroup::asOne, &CanvasGroup::interactable,
                       &CanvasGroup::blocksRaycasts>();
    }

    float alpha = 1;
    // Fades as a picture of it all, not each part by itself: what lies behind another part stays hidden. It
    // takes a second screen in memory meanwhile.
    bool asOne = false;
    // Controls below one that isn't take no presses, but still keep them off what lies behind.
    bool interactable = true;
    // Pointers pass through one that doesn't, as if nothing were there.
    bool blocksRaycasts = true;

    float GetGroupAlpha() const override { return alpha; }
    void SetGroupAlpha(float newAlpha) override { alpha = newAlpha; }

    // Whether all groups on an object and above it let its controls be used.
    static bool AllInteractable(const SceneObject& object);

    float Opacity() const override { return alpha; }
    bool FadesAsOne() const override { return asOne; }
    bool IsOpenToPointers() const override { return blocksRaycasts; }
};

}  // namespace Engine
