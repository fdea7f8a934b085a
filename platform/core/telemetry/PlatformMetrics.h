#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/core/telemetry/Instruments.h"

namespace Vuderaz::Platform {

// All instruments of a platform, by name. Asking again for one that exists gives the same; asking for another
// kind under its name is a mistake and throws std::invalid_argument.
class PlatformMetrics {
public:
    PlatformMetrics(const Engine::Clock& clock, TextMap globalTags)
        : clock(clock),
          globalTags(std::move(globalTags)) {}

    // The unit becomes a part of the name that others see: "request_duration", "ms".
    Counter& CreateCounter(const std::string& name, std::string description = {}, std::string unit = {});
    Gauge& CreateGauge(const std::string& name, std::string description = {}, std::string unit = {});
    Histogram& CreateHistogram(const std::string& name, std::string description = {}, std::string unit = {},
                               std::vector<double> bounds = {});

    // What all of them have recorded since the last call, in the order in which they were made.
    Engine::Json TakeNew();

private:
    template <class T, class... More>
    T& Create(const std::string& name, std::string description, std::string unit, More... more);

    const Engine::Clock& clock;
    TextMap globalTags;
    Engine::OrderedMap<std::string, std::unique_ptr<Instrument>> instruments;
};

}  // namespace Vuderaz::Platform
