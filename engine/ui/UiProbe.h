#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Engine {

class Control;

// The interface by the names of its objects, for whoever has neither eyes nor fingers: tests and tools.
// Nothing is named or pressed that a player couldn't see or press.
class UiProbe {
public:
    // From the top down.
    std::vector<std::string> Buttons() const;
    std::vector<std::string> Texts() const;

    // Taps one as a finger does, in the next frames; of equal names the topmost. Throws std::invalid_argument
    // when there is none to press.
    void Press(const std::string& name);
    // An animated button's click comes after its animation.
    bool IsPressUnderWay() const;
    // Whether the press has done its work, once it is over: something else may have come first.
    bool HasPressed() const;

private:
    Handle<Control> pressed;
    int pressesBefore = 0;
    std::int64_t pressedIn = 0;
};

}  // namespace Engine
