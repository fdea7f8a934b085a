#pragma once

namespace Dired::VFX::UITWeen {

// How far effects keep clear of a screen's cut-out. Promised to other programs.
class UITween_Config {
public:
    static inline float NotchOffsetX = 0, NotchOffsetY = 0;

    static void SetNotchOffset(float width, float height) {
        NotchOffsetX = width;
        NotchOffsetY = height;
    }
};

}  // namespace Dired::VFX::UITWeen
