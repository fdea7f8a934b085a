#pragma once

#include "engine/ui/ScrollView.h"

namespace Engine {

// A box with sides along the axes.
struct Bounds {
    Vec3 center, size;
};

// Brings items of a scroll view into its middle. Promised to other programs.
namespace UIExtensions {

// The box that a rectangle fills in another object's space; an empty one without a rectangle.
Bounds TransformBoundsTo(const UiRect* source, const SceneObject& target);

// A distance of the content as a share of what the view hides of it, along axis 0 (x), 1 (y) or 2 (z).
float NormalizeScrollDistance(const ScrollView& scrollRect, int axis, float distance);

void ScrollToCenter(ScrollView& scrollRect, const UiRect& target);
void ScrollToCenterAnimated(ScrollView& scrollRect, const UiRect& target);
void ScrollToCenterAnimatedHorizontal(ScrollView& scrollRect, const UiRect& target);
// For the scroll view to start. At an even pace, and slowing down.
Routine ScrollAnimatedTo(ScrollView& scrollRect, float dest);
Routine ScrollAnimatedToHorizontal(ScrollView& scrollRect, float dest);

// The position at which a point of the content, from its lower left, is in the middle.
Vec2 CalculateFocusedScrollPosition(const ScrollView& scrollView, Vec2 focusPoint);
Vec2 CalculateFocusedScrollPosition(const ScrollView& scrollView, const UiRect& item);
inline void FocusOnItem(ScrollView& scrollView, const UiRect& item) {
    ScrollToCenterAnimatedHorizontal(scrollView, item);
}

}  // namespace UIExtensions

// Promised to other programs.
namespace ScrollRectExtensions {

// Where the content has to stand for a child of it to be where the viewport is.
Vec2 GetSnapToPositionToBringChildIntoView(const ScrollView& instance, const UiRect& child);

}  // namespace ScrollRectExtensions

}  // namespace Engine
