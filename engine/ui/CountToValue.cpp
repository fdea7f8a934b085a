/*
 * Runs a timer each frame through the delay and then the count, writing the share of the number
 * reached so far.
 */
#include "engine/ui/CountToValue.h"

#include "engine/core/Clock.h"
#include "engine/core/NumberFormat.h"

namespace Engine {

void CountToValue::WhenCreated() {
    if (text) return;
    text = Get<Label>();
    if (text) text->SetText("");
}

void CountToValue::SetValue(int setValue) {
    timer = 0;
    value = setValue;
    if (value > 0) {
        counting = true;
    } else if (text) {
        text->SetText("0");
    }
}

void CountToValue::EveryFrame() {
    if (!counting) return;
    if (timer > Duration + Delay) {
        counting = false;
        // All is reset before the event, so a listener may start another count.
        timer = 0;
        Write(value);
        return onComplete();
    }
    // With a value of 200, a Duration of 1 and a Delay of 0.5, a timer of 1 writes 100.
    if (timer > Delay)
        Write(static_cast<int>(static_cast<float>(value) * Clamp01((timer - Delay) / Duration)));
    timer += Clock::Current().DeltaSeconds();
}

void CountToValue::Write(int number) {
    if (text) text->SetText(FormatNumber(number, "N0", TextStyles::Current().language));
}

}  // namespace Engine
