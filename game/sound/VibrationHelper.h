#pragma once

#include "engine/data/Members.h"
#include "engine/scene/Component.h"

namespace Game {

// Lets clips and buttons shake the phone, once a frame at most: what was asked for together comes one frame
// after the other, strongest first. Promised to other programs.
class VibrationHelper : public Engine::Component {
public:
    static auto Operations() {
        return Engine::Members<&VibrationHelper::LightVibrate, &VibrationHelper::MediumVibrate,
                               &VibrationHelper::HeavyVibrate>();
    }

    void LightVibrate() { triggerVibrateLight = true; }
    void MediumVibrate() { triggerVibrateMedium = true; }
    void HeavyVibrate() { triggerVibrateHeavy = true; }

    void WhenEnabled() override;

private:
    Engine::Routine Throttle();

    Engine::RoutineHandle vibrationThrottle;
    bool triggerVibrateLight = false, triggerVibrateMedium = false, triggerVibrateHeavy = false;
};

}  // namespace Game
