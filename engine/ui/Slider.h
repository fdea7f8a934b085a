#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Control.h"

namespace Engine {

// Shows a value between two others as the length of a bar, the place of a handle, or both. One that isn't
// interactable is a meter.
class Slider : public Control, public DragHandler {
public:
    static auto Fields() {
        return Control::Fields() +
               Members<&Slider::minValue, &Slider::maxValue, &Slider::value, &Slider::wholeNumbers,
                       &Slider::vertical, Optional(&Slider::fill), Optional(&Slider::handle)>();
    }

    float Value() const { return value; }
    // Kept between the ends.
    void SetValue(float newValue);
    void SetRange(float min, float max);
    float NormalizedValue() const;

    Event<float> onValueChanged;

    bool IsHit(Vec2 point) const override { return interactable && Control::IsHit(point); }
    void OnPointerDown(const PointerEvent& event) override;
    bool WantsDrag(Vec2 way) const override;
    void OnBeginDrag(const PointerEvent& event) override { Follow(event); }
    void OnDrag(const PointerEvent& event) override { Follow(event); }
    void OnEndDrag(const PointerEvent&) override { PressDone(); }
    void WhenEnabled() override;

private:
    void Follow(const PointerEvent& event);
    void ShowValue();

    float minValue = 0, maxValue = 1, value = 0;
    bool wholeNumbers = false;
    bool vertical = false;
    // Seen as far as the value goes.
    Handle<Image> fill;
    // Moves along its parent.
    Handle<UiRect> handle;
};

}  // namespace Engine
