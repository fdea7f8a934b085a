#pragma once

#include "engine/core/DateTime.h"

namespace Vuderaz::Services {

// Tells whether somebody has turned the device's clock. The moment at which the device was started stays
// where it is on the calendar, unless its clock is set, or the device is started anew.
class DateChangedDetector {
public:
    // What was noted in an earlier run still counts.
    DateChangedDetector();

    // From now on the clock is as it should be.
    void ValidateDate();
    bool IsDateSameSinceLastValidation() const;

private:
    static Engine::DateTime GetUtcBootTime();

    Engine::DateTime lastTrustableBootTime;
};

}  // namespace Vuderaz::Services
