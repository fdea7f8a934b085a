#pragma once

#include "engine/scene/DataEvent.h"
#include "engine/ui/Label.h"

namespace Engine {

// A label that counts up to a number.
class CountToValue : public Component {
public:
    static auto Fields() {
        return Members<&CountToValue::Duration, &CountToValue::Delay, &CountToValue::onComplete,
                       &CountToValue::text>();
    }

    // Seconds of the count, and before it begins.
    float Duration = 1, Delay = 0;
    DataEvent onComplete;

    // Counts from 0. What isn't above it is written as "0" at once.
    void SetValue(int setValue);

    void WhenCreated() override;
    void EveryFrame() override;

private:
    void Write(int number);

    // That of its own object if not given.
    Handle<Label> text;
    float timer = 0;
    int value = 0;
    bool counting = false;
};

}  // namespace Engine
