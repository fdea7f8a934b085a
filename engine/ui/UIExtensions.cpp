/*
 * Works out where a scroll view must stand to show a certain part, and moves it there at once or
 * step by step. Centring measures the target in the view's space, turns the distance into a share
 * of the hidden length and corrects the present position by it. The animated forms stop the view's
 * own movement and then start a routine on it, which moves it through ShowPosition. The focus
 * functions go by the content's size instead and only return a position.
 */
#include "engine/ui/UIExtensions.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/async/Waits.h"

namespace Engine {
namespace UIExtensions {
namespace {

// Close enough to be put on the goal without being seen to jump.
constexpr float arrived = 0.01f;

float Of(Vec3 vector, int axis) {
    switch (axis) {
        case 0: return vector.x;
        case 1: return vector.y;
        case 2: return vector.z;
        default: throw std::out_of_range("An axis is 0, 1 or 2");
    }
}

// The scroll position, not yet clamped, that brings the target into the middle along an axis.
float CenteredPosition(const ScrollView& scrollRect, const UiRect& target, int axis) {
    const UiRect& view = scrollRect.View();
    // From the target's middle to the view's: the way the content has to move.
    const Vec2 way = view.LocalRect().Center() - TransformBoundsTo(&target, view.Object()).center.Flat();
    const float now = Of(scrollRect.NormalizedPosition(), axis);
    // Nothing is hidden along this axis, so the division below would be by zero or less.
    if (Of(scrollRect.HiddenSize(), axis) <= 0) return now;
    // The position falls as the content rises. With a content of 1000, a view of 200 and a target
    // 100 below the middle, 100 / 800 = 0.125 takes 0.5 to 0.375.
    return now - NormalizeScrollDistance(scrollRect, axis, Of(way, axis));
}

}  // namespace

Bounds TransformBoundsTo(const UiRect* source, const SceneObject& target) {
    // No source gives default bounds instead of a failure.
    if (!source) return {};
    const Placement toTarget = target.WorldPlacement().Inverse();
    std::array<Vec3, 4> corners = source->WorldCorners();
    for (Vec3& corner : corners) corner = toTarget.Point(corner);
    // Starts from a real corner; starting from zero would stretch the box to the target's origin.
    Vec3 low = corners[0], high = corners[0];
    for (const Vec3& corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y), std::min(low.z, corner.z)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y), std::max(high.z, corner.z)};
    }
    return {(low + high) * 0.5f, high - low};
}

float NormalizeScrollDistance(const ScrollView& scrollRect, int axis, float distance) {
    const UiRect& view = scrollRect.View();
    // Measured in the view's space, so that a scaled content counts with the length it has there.
    // It must differ from the view's length, which callers have to see to.
    const Vec3 content = TransformBoundsTo(scrollRect.content.Get(), view.Object()).size;
    return distance / (Of(content, axis) - Of(Vec3(view.Size()), axis));
}

void ScrollToCenter(ScrollView& scrollRect, const UiRect& target) {
    scrollRect.SetVerticalPosition(Clamp01(CenteredPosition(scrollRect, target, 1)));
}

void ScrollToCenterAnimated(ScrollView& scrollRect, const UiRect& target) {
    // One movement at a time: two would pull the content to and fro.
    scrollRect.StopMovement();
    // The position goes in unclamped, as the routine clamps it itself.
    scrollRect.Start(ScrollAnimatedTo(scrollRect, CenteredPosition(scrollRect, target, 1)));
}

void ScrollToCenterAnimatedHorizontal(ScrollView& scrollRect, const UiRect& target) {
    scrollRect.StopMovement();
    scrollRect.Start(ScrollAnimatedToHorizontal(scrollRect, CenteredPosition(scrollRect, target, 0)));
}

Routine ScrollAnimatedTo(ScrollView& scrollRect, float dest) {
    const float destination = Clamp01(dest);
    // An even pace, fixed at the start: from 0.5 to 1 it is 0.02 for each fixed step, about 25
    // steps in all. Its sign also tells later whether the goal has been passed, as what is left
    // then has the opposite one.
    const float step = (destination - scrollRect.NormalizedPosition().y) / 25;
    while (true) {
        const float left = destination - scrollRect.NormalizedPosition().y;
        // Whoever has moved the content meanwhile may have carried it past the goal.
        if (std::abs(left) <= arrived || left * step <= 0) break;
        scrollRect.ShowPosition({scrollRect.NormalizedPosition().x, destination - left + step});
        co_await FixedStep();
    }
    // Covers the last 0.01 or less, or returns to the goal if the content was carried past it.
    scrollRect.ShowPosition({scrollRect.NormalizedPosition().x, destination});
}

Routine ScrollAnimatedToHorizontal(ScrollView& scrollRect, float dest) {
    const float destination = Clamp01(dest);
    while (true) {
        const float left = destination - scrollRect.NormalizedPosition().x;
        if (std::abs(left) <= arrived) break;
        // Goes a fifth of what is left each frame, so it slows down: 0.5 becomes 0.4, then 0.32.
        // It would never quite arrive, which is why the loop ends at a small distance.
        scrollRect.ShowPosition({destination - left + left / 5, scrollRect.NormalizedPosition().y});
        co_await EndOfFrame();
    }
    scrollRect.ShowPosition({destination, scrollRect.NormalizedPosition().y});
}

Vec2 CalculateFocusedScrollPosition(const ScrollView& scrollView, Vec2 focusPoint) {
    const SceneObject& content = scrollView.content->Object();
    // The focus point comes in the content's unscaled units from its lower left; both it and the
    // size are scaled to compare with the view.
    const Vec2 scale = content.LocalScale().Flat(), contentSize = scrollView.content->Size() * scale;
    const UiRect* parent = scrollView.content->Parent();
    const Vec2 viewSize = parent ? parent->Size() : Vec2(), focus = focusPoint * scale;
    // The lower left of a view with the focus in its middle. Along a content of 1000 with a view
    // of 200, a focus at 300 gives 200 of 800, so 0.25.
    const Vec2 from = focus - viewSize * 0.5f, room = contentSize - viewSize;
    // An axis that doesn't scroll, or has no room to, keeps its present position.
    Vec2 position = scrollView.NormalizedPosition();
    if (scrollView.horizontal && room.x > 0) position.x = Clamp01(from.x / room.x);
    if (scrollView.vertical && room.y > 0) position.y = Clamp01(from.y / room.y);
    return position;
}

Vec2 CalculateFocusedScrollPosition(const ScrollView& scrollView, const UiRect& item) {
    const UiRect& content = *scrollView.content;
    const Vec3 middle = item.Object().WorldPlacement().Point(item.LocalRect().Center());
    const Vec2 point = content.Object().WorldPlacement().Inverse().Point(middle).Flat();
    // Local points count from the pivot, the focus from the lower left: with a width of 400 and a
    // pivot of 0.5, -200 becomes 0.
    return CalculateFocusedScrollPosition(scrollView, point + content.Size() * content.Pivot());
}

}  // namespace UIExtensions

Vec2 ScrollRectExtensions::GetSnapToPositionToBringChildIntoView(const ScrollView& instance,
                                                                 const UiRect& child) {
    // Asking for a size lays out whatever has changed.
    child.Size();
    // Moving by the opposite of both offsets cancels them: a child at (30, -400) in a view at (0,
    // 0) gives (-30, 400).
    return (instance.View().Object().LocalPosition() + child.Object().LocalPosition()).Flat() * -1;
}

}  // namespace Engine
