/*
 * Moves a content rectangle behind a view, by finger, wheel or call. Every move ends in
 * MoveContent, which shifts the content, notes the position reached in chosen and tells the
 * listeners. A drag runs from OnTouch through OnBeginDrag and OnDrag to OnEndDrag, which hands its
 * speed to Glide; ScrollTo runs Scroll instead. Both are routines that go on frame by frame by the
 * unscaled clock until they arrive or StopMovement ends them, and whatever starts a new movement
 * calls that first. Positions are shares of the hidden size: x from the left, y from the bottom,
 * so 1 is the top.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/async/Waits.h"

namespace Engine {
namespace {

// What is left of a flick's speed after a second.
constexpr float speedKept = 0.135f;
// Below this Glide ends, unless the content is still beyond its end.
constexpr float slowest = 10;  // units a second
// From this speed on nobody aims at what passes by.
constexpr float tooFastToAim = 200;
// How hard the content is drawn back from beyond its end.
constexpr float springRate = 20;
constexpr float stepOfWheel = 120;
constexpr nanoseconds flickTime = std::chrono::milliseconds(100);

float Seconds(nanoseconds span) { return std::chrono::duration<float>(span).count(); }

// Beyond the end the content lags behind the finger, the more the further it goes.
float Lag(float beyond, float view) {
    // In a view of 1000, 100 beyond become about 52 and 1000 become about 355; the result stays
    // below the size of the view.
    return std::copysign((1 - 1 / (std::abs(beyond) * 0.55f / view + 1)) * view, beyond);
}

Vec2 OnAxes(Vec2 v, const ScrollView& view) { return {view.horizontal ? v.x : 0, view.vertical ? v.y : 0}; }

}  // namespace

// --- Where it stands

Rect ScrollView::ContentArea() const {
    const Rect local = content->LocalRect(), view = View().LocalRect();
    const Vec3 scale = content->Object().LocalScale(), place = content->Object().LocalPosition();
    Rect area{place.x + local.x * scale.x, place.y + local.y * scale.y, local.width * scale.x,
              local.height * scale.y};
    const Vec2 pivot = content->Pivot();
    const float spareWidth = std::max(0.0f, view.width - area.width);
    const float spareHeight = std::max(0.0f, view.height - area.height);
    // Content smaller than the view counts as large as the view, so nothing is hidden and it rests
    // by its pivot. With 200 to spare and a pivot at the top (y of 1), all 200 are added below.
    return Insets{spareWidth * pivot.x, spareHeight * (1 - pivot.y), spareWidth * (1 - pivot.x),
                  spareHeight * pivot.y}
        .Around(area);
}

Vec2 ScrollView::HiddenSize() const {
    if (!content) return {};
    return ContentArea().Size() - View().Size();
}

Vec2 ScrollView::NormalizedPosition() const {
    const Vec2 hidden = HiddenSize();
    if (!content) return {0, 1};
    const Rect area = ContentArea(), view = View().LocalRect();
    // With next to nothing hidden there is nothing to divide by, and the position is the
    // beginning: left and top.
    return {hidden.x > 0.01f ? (view.x - area.x) / hidden.x : 0,
            hidden.y > 0.01f ? (view.y - area.y) / hidden.y : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
    StopMovement();
    ShowPosition(position);
}

void ScrollView::ShowPosition(Vec2 position) {
    // The content moves against the position: from 1 to 0.75 with 800 hidden, it goes up by 200.
    MoveContent((NormalizedPosition() - position) * HiddenSize());
}

void ScrollView::MoveContent(Vec2 way) {
    if (!content || way == Vec2()) return;
    content->SetAnchoredPosition(content->AnchoredPosition() + way);
    chosen = NormalizedPosition();
    onValueChanged(chosen);
}

Vec2 ScrollView::WayInside() const {
    const Rect area = ContentArea(), view = View().LocalRect();
    const auto back = [](float low, float high, float viewLow, float viewHigh) {
        // The way that closes a gap: content whose lower edge is 30 above the view's gives -30,
        // and content that covers the view gives 0.
        return low > viewLow ? viewLow - low : high < viewHigh ? viewHigh - high : 0;
    };
    return OnAxes(
        {back(area.x, area.Right(), view.x, view.Right()), back(area.y, area.Top(), view.y, view.Top())},
        *this);
}

// --- By itself

void ScrollView::StopMovement() {
    // A Glide that is stopped doesn't reach its own reset of flickSpeed, so that happens here.
    // With isDragged gone, the rest of a running drag is ignored until another one begins.
    StopRoutines();
    isDragged = false;
    flickSpeed = 0;
}

void ScrollView::ScrollTo(Vec2 position, float seconds, Easing easing) {
    StopMovement();
    Start(Scroll(NormalizedPosition(), position, seconds, easing));
}

void ScrollView::ScrollToTopOf(const SceneObject& part, float margin, float seconds, Easing easing) {
    const float hidden = HiddenSize().y;
    // Covers missing content too, as its HiddenSize is 0.
    if (hidden <= 0) return;
    const Placement toContent = content->Object().WorldPlacement().Inverse();
    const auto topOf = [&](const UiRect& rect) { return toContent.Point(rect.WorldCorners()[1]).y; };
    const float above = topOf(*content) - topOf(*UiRect::Of(part));
    // A part 300 below the top, with a margin of 20 and 800 hidden, leads to 1 - 280 / 800 = 0.65.
    ScrollTo({0, Clamp01(1 - (above - margin) / hidden)}, seconds, easing);
}

Routine ScrollView::Scroll(Vec2 from, Vec2 to, float seconds, Easing easing) {
    const nanoseconds start = Clock::Current().Unscaled();
    for (float share = 0; share < 1;) {
        co_await NextFrame();
        // The lower bound keeps a duration of 0 from dividing by zero; such a scroll arrives in
        // the next frame.
        share = std::min(1.0f, Seconds(Clock::Current().Unscaled() - start) / std::max(seconds, 1e-6f));
        ShowPosition(Mix(from, to, Ease(easing, share)));
    }
}

Routine ScrollView::Glide(Vec2 velocity) {
    while (true) {
        const Vec2 back = WayInside();
        const bool isOutside = std::abs(back.x) + std::abs(back.y) > 0.5f;
        if (!isOutside && velocity.Length() < slowest) break;
        co_await NextFrame();
        flickSpeed = velocity.Length();
        const float time = Seconds(Clock::Current().UnscaledStep());
        const auto step = [time](float beyond, float& speed) {
            if (beyond == 0) {
                // The power of the time makes the loss independent of the frame rate.
                speed *= std::pow(speedKept, time);
                return speed * time;
            }
            // A spring without swing, solved for this moment.
            const float pull = speed - springRate * beyond, fade = std::exp(-springRate * time);
            // The place relative to the end, after this step. From rest at 100 beyond it, 0.1
            // seconds leave (100 + 2000 * 0.1) * exp(-2), about 41.
            const float now = (-beyond + pull * time) * fade;
            speed = (pull - springRate * (-beyond + pull * time)) * fade;
            return now + beyond;
        };
        // Asked again, since content or view may have changed during the wait.
        const Vec2 beyond = WayInside();
        const float x = step(beyond.x, velocity.x), y = step(beyond.y, velocity.y);
        MoveContent({x, y});
    }
    flickSpeed = 0;
    // The loop lets up to half a unit remain; this takes it away.
    MoveContent(WayInside());
}

void ScrollView::SizeChanged() {
    if (!content || isDragged || IsScrollingByItself()) return;
    const Vec2 size = View().Size();
    // The view is as large as before, so the content was resized: it stays where it is unless that
    // leaves a gap.
    if (std::exchange(viewSize, size) == size) return MoveContent(WayInside());
    // Another screen shows the same part, and so does the old one when it is back.
    const Vec2 kept = chosen;
    ShowPosition(kept);
    // MoveContent has put the position it reached into chosen, where an axis with nothing hidden
    // reads 0 or 1. The kept one has to survive for the next change of size.
    chosen = kept;
}

// --- By finger and wheel

bool ScrollView::WantsDrag(Vec2 way) const {
    if (horizontal && vertical) return true;
    // A drag across the only axis is left to an object further up; one at exactly 45 degrees
    // counts as vertical.
    return std::abs(way.x) > std::abs(way.y) ? horizontal : vertical;
}

bool ScrollView::OnTouch(const PointerEvent&) {
    // By another finger.
    if (isDragged) return false;
    // Read before StopMovement sets the speed to 0.
    const bool isFlick = flickSpeed > tooFastToAim;
    StopMovement();
    // What was on its way back from beyond its end still gets there.
    if (content) Start(Glide({}));
    return isFlick;
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    if (!content) return;
    StopMovement();
    isDragged = true;
    dragStart = FromScreen(event.position);
    contentStart = content->AnchoredPosition();
    samples.clear();
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!isDragged || !content) return;
    const Vec2 position = FromScreen(event.position);
    const nanoseconds now = Clock::Current().Unscaled();
    samples.push_back({now, position});
    while (samples.front().time < now - flickTime) samples.pop_front();

    // Reckoned from where the drag began, not from the last event, so that the lag taken off below
    // doesn't add up.
    const Vec2 wanted = contentStart + OnAxes(position - dragStart, *this);
    MoveContent(wanted - content->AnchoredPosition());
    const Vec2 back = WayInside(), view = View().Size();
    if (back == Vec2()) return;
    // The content is at the finger's full way now. If that is 100 beyond the end in a view of
    // 1000, it goes back by 48, and 52 remain.
    MoveContent(back - Vec2{Lag(back.x, view.x), Lag(back.y, view.y)});
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
    if (!isDragged || !content) return;
    isDragged = false;
    const nanoseconds now = Clock::Current().Unscaled();
    while (!samples.empty() && samples.front().time < now - flickTime) samples.pop_front();
    Vec2 velocity;
    // A finger that rested before it was lifted has no earlier sample left, and so no speed. The
    // comparison also keeps the time below from being 0.
    if (inertia && !samples.empty() && samples.front().time < now)
        velocity = OnAxes(FromScreen(event.position) - samples.front().position, *this) /
                   Seconds(now - samples.front().time);
    Start(Glide(velocity));
}

void ScrollView::OnWheel(const PointerEvent&, float notches) {
    if (!content) return;
    StopMovement();
    const float way = -notches * stepOfWheel;
    MoveContent(vertical ? Vec2{0, way} : Vec2{-way, 0});
    // The wheel has no spring: what went too far is back within the same call.
    MoveContent(WayInside());
}

void ScrollView::WhenEnabled() {
    UiPart::WhenEnabled();
    // It may have been hidden on its way back from beyond its end.
    if (content) MoveContent(WayInside());
    chosen = NormalizedPosition();
    viewSize = View().Size();
    viewResized = View().resized.Subscribe([this] { SizeChanged(); });
    if (content) contentResized = content->resized.Subscribe([this] { SizeChanged(); });
}

void ScrollView::WhenDisabled() {
    UiPart::WhenDisabled();
    StopMovement();
    View().resized.Unsubscribe(viewResized);
    // This goes to the content held now, so content mustn't be exchanged while the view is
    // enabled.
    if (content) content->resized.Unsubscribe(contentResized);
}

}  // namespace Engine
