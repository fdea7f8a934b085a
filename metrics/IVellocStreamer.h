#pragma once

#include <string>

#include "metrics/VellocLogger.h"

namespace Vuderaz::Graphics {

// Sees every value of every frame as it comes, markers or none.
class IVellocStreamer {
public:
    virtual ~IVellocStreamer() = default;

    // One attached while markers run hears of each, as if it had just begun; one detached, as if it had
    // ended.
    virtual void StartMarker(const std::string&) {}
    virtual void StopMarker(const std::string&) {}

    virtual void PreVellocTick() {}
    virtual void AddFloat(const VellocLogger&, float) {}
    virtual void PostVellocTick() {}
};

}  // namespace Vuderaz::Graphics
