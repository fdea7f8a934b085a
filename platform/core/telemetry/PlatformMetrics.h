#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/core/telemetry/Instruments.h"

namespace Vuderaz::Platform {

// All instruments of a platform, by name. Asking again for one that exists gives the same. Asking for another
// kind under its name, or for tags that all have already, is a mistake and throws std::invalid_argument.
class PlatformMetrics {
public:
    PlatformMetrics(const Engine::Clock& clock, TextMap globalTags)
        : clock(clock),
          globalTags(std::move(globalTags)) {}

    // The unit becomes a part of the name that others see: "request_duration", "ms".
    // The tags are told with all that the instrument measures.
    Counter& CreateCounter(const std::string& name, std::string description = {}, std::string unit = {},
                           const TextMap& tags = {});
    Gauge& CreateGauge(const std::string& name, std::string description = {}, std::string unit = {},
                       const TextMap& tags = {});
    Histogram& CreateHistogram(const std::string& name, std::string description = {}, std::string unit = {},
                               std::vector<double> bounds = {}, const TextMap& tags = {});

    std::vector<Counter*> GetCounterList() const;

    // What all of them have recorded since the last call, in the order in which they were made.
    Engine::Json TakeNew();

private:
    template <class T, class... More>
    T& Create(const std::string& name, std::string description, std::string unit, const TextMap& tags,
              More... more);
    TextMap WithGlobalTags(const TextMap& own) const;

    const Engine::Clock& clock;
    TextMap globalTags;
    Engine::OrderedMap<std::string, std::unique_ptr<Instrument>> instruments;
};

}  // namespace Vuderaz::Platform
