#include "platform/core/telemetry/PlatformMetrics.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "platform/core/PlainText.h"

namespace Vuderaz::Platform {

template <class T, class... More>
T& PlatformMetrics::Create(const std::string& name, std::string description, std::string unit, More... more) {
    std::unique_ptr<Instrument>& instrument = instruments[name];
    if (!instrument) {
        std::string full = Sanitize(unit.empty() ? name : name + '_' + unit, "_.");
        instrument = std::make_unique<T>(
            clock, InstrumentOptions{std::move(full), std::move(description), std::move(unit), globalTags},
            std::move(more)...);
    }
    if (T* same = dynamic_cast<T*>(instrument.get())) return *same;
    throw std::invalid_argument("[Telemetry] Another kind of metric has the name " + name);
}

Counter& PlatformMetrics::CreateCounter(const std::string& name, std::string description, std::string unit) {
    return Create<Counter>(name, std::move(description), std::move(unit));
}

Gauge& PlatformMetrics::CreateGauge(const std::string& name, std::string description, std::string unit) {
    return Create<Gauge>(name, std::move(description), std::move(unit));
}

Histogram& PlatformMetrics::CreateHistogram(const std::string& name, std::string description,
                                            std::string unit, std::vector<double> bounds) {
    return Create<Histogram>(name, std::move(description), std::move(unit), std::move(bounds));
}

Engine::Json PlatformMetrics::TakeNew() {
    Engine::Json metrics = Engine::Json::array();
    for (auto& [name, instrument] : instruments) {
        if (std::optional<Engine::Json> recorded = instrument->TakeNew())
            metrics.push_back(std::move(*recorded));
    }
    return metrics;
}

}  // namespace Vuderaz::Platform
