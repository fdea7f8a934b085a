#pragma once

#include <deque>

#include "engine/core/Clock.h"
#include "engine/core/Easing.h"
#include "engine/core/Event.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/UiPart.h"

namespace Engine {

// Moves its content within a smaller view, by finger, wheel or code. It goes on after a flick, and springs
// back from beyond its ends.
class ScrollView : public UiPart, public DragHandler, public WheelHandler {
public:
    static auto Fields() {
        return Members<Optional(&ScrollView::viewport), &ScrollView::content, &ScrollView::horizontal,
                       &ScrollView::vertical, &ScrollView::inertia>();
    }

    // What the content moves in; its own rectangle if not given.
    Handle<UiRect> viewport;
    // A child of the viewport.
    Handle<UiRect> content;
    bool horizontal = false, vertical = true;
    bool inertia = true;

    // Where the view stands along the content, from 0 to 1: from the left, and from the bottom. A content
    // that fits the view counts as seen from its upper left.
    Vec2 NormalizedPosition() const;
    // Ends whatever movement is under way. An axis with nothing to scroll stays as it is.
    void SetNormalizedPosition(Vec2 position);
    void SetVerticalPosition(float y) { SetNormalizedPosition({NormalizedPosition().x, y}); }
    // The same as a step of a movement, which goes on.
    void ShowPosition(Vec2 position);
    // Raised with that position whenever the content has moved.
    Event<Vec2> onValueChanged;

    // Goes there in real time, unless a finger comes between.
    void ScrollTo(Vec2 position, float seconds, Easing easing = Easing::OutQuad);
    // The same, to where a part of the content begins, with a margin above it.
    void ScrollToTopOf(const SceneObject& part, float margin, float seconds, Easing easing = Easing::OutQuad);
    bool IsScrollingByItself() const { return HasRoutines(); }
    bool IsDragged() const { return isDragged; }
    void StopMovement();

    UiRect& View() const { return viewport ? *viewport : GetRect(); }
    // How much longer the content is than the view.
    Vec2 HiddenSize() const;

    bool IsHit(Vec2 point) const override { return GetRect().LocalRect().Contains(point); }
    // A finger that stops a flick presses nothing.
    bool OnTouch(const PointerEvent&) override;
    bool WantsDrag(Vec2 way) const override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnWheel(const PointerEvent& event, float notches) override;

    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    // The content in the viewport's space, widened to the view where it is smaller.
    Rect ContentArea() const;
    // The way back for a content that shows more than its end.
    Vec2 WayInside() const;
    void MoveContent(Vec2 way);
    Routine Glide(Vec2 velocity);
    Routine Scroll(Vec2 from, Vec2 to, float seconds, Easing easing);
    void SizeChanged();

    // Where a finger was, and when: its speed at the end is that of the last moments.
    struct Sample {
        nanoseconds time;
        Vec2 position;
    };
    std::deque<Sample> samples;
    Vec2 dragStart, contentStart;
    // The part that was last chosen to be seen, and the size of the view then.
    Vec2 chosen{0, 1}, viewSize;
    bool isDragged = false;
    float flickSpeed = 0;
    Subscription contentResized = 0, viewResized = 0;
};

}  // namespace Engine
