/*
 * Holds a value between two ends and shows its share of the range on a bar and a handle. Presses
 * and drags become a share of the track and go through SetValue, as calls from code do, so both
 * are rounded, clamped and announced alike. Listeners hear of a change after the value and its
 * display are up to date.
 */
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void Slider::SetValue(float newValue) {
    if (wholeNumbers) newValue = std::round(newValue);
    // std::clamp needs ends in order; with a maximum below the minimum, the minimum wins.
    newValue = std::clamp(newValue, minValue, std::max(minValue, maxValue));
    if (value == newValue) return;
    value = newValue;
    ShowValue();
    onValueChanged(value);
}

void Slider::SetRange(float min, float max) {
    minValue = min;
    maxValue = max;
    SetValue(value);
    // The share can change though the value doesn't: 5 is half of 0 to 10, but a quarter of 0 to
    // 20.
    ShowValue();
}

float Slider::NormalizedValue() const {
    // An empty or reversed range counts as 0, which also avoids dividing by zero.
    return maxValue > minValue ? Clamp01((value - minValue) / (maxValue - minValue)) : 0;
}

void Slider::WhenEnabled() {
    Control::WhenEnabled();
    ShowValue();
}

void Slider::ShowValue() {
    const float share = NormalizedValue();
    if (fill) {
        if (fill->fill == Image::Fill::Whole)
            fill->fill = vertical ? Image::Fill::FromBottom : Image::Fill::FromLeft;
        fill->SetAmount(share);
    }
    if (handle) handle->SetAnchor(vertical ? Spot(0.5f, share) : Spot(share, 0.5f));
}

void Slider::Follow(const PointerEvent& event) {
    if (!interactable) return;
    // The handle's middle follows the finger, within what the handle moves along.
    const UiRect* track = handle ? handle->Parent() : &GetRect();
    const Rect area = track->LocalRect();
    // From the screen to the slider's space, to the world, to the track's space, as the track may
    // be placed or scaled differently.
    const Vec2 inTrack = track->Object()
                             .WorldPlacement()
                             .Inverse()
                             .Point(Object().WorldPlacement().Point(FromScreen(event.position)))
                             .Flat();
    // A track from -100 with a width of 200 and a finger at 50 give 0.75.
    const float share = vertical ? (inTrack.y - area.y) / area.height : (inTrack.x - area.x) / area.width;
    SetValue(Mix(minValue, maxValue, Clamp01(share)));
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    Follow(event);
}

bool Slider::WantsDrag(Vec2 way) const {
    // A drag of (3, 1) suits a horizontal slider and (1, 3) a vertical one; equal parts count as
    // vertical.
    return interactable && (std::abs(way.x) > std::abs(way.y)) != vertical;
}

}  // namespace Engine
