/*
 * Hands out counters, gauges and histograms by name, makes each one when it is first asked for,
 * and collects what they record. The three public creators go through Create, which merges the
 * caller's tags with the global ones, looks the name up in instruments and checks the kind.
 * TakeNew walks the same map and takes what is new out of each instrument, so two callers of it
 * would share the data between them instead of both seeing it all.
 */
#include "platform/core/telemetry/PlatformMetrics.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "platform/core/PlainText.h"

namespace Vuderaz::Platform {

template <class T, class... More>
T& PlatformMetrics::Create(const std::string& name, std::string description, std::string unit,
                           const TextMap& tags, More... more) {
    // Comes before the lookup, so a clashing tag throws before instruments gets an entry, and does
    // so even when the instrument exists already.
    TextMap all = WithGlobalTags(tags);
    // The key is the bare name, and the unit goes only into the instrument's own name:
    // "request_duration" with "ms" is joined to "request_duration_ms" but found again as
    // "request_duration". For a name that exists already, a new description, unit, tags or bounds
    // change nothing.
    std::unique_ptr<Instrument>& instrument = instruments[name];
    if (!instrument) {
        std::string full = Sanitize(unit.empty() ? name : name + '_' + unit, "_.");
        instrument = std::make_unique<T>(
            clock,
            InstrumentOptions{std::move(full), std::move(description), std::move(unit), std::move(all)},
            std::move(more)...);
    }
    if (T* same = dynamic_cast<T*>(instrument.get())) return *same;
    throw std::invalid_argument("[Telemetry] Another kind of metric has the name " + name);
}

TextMap PlatformMetrics::WithGlobalTags(const TextMap& own) const {
    TextMap all = globalTags;
    for (const auto& [key, value] : own) {
        if (globalTags.Contains(key)) {
            throw std::invalid_argument("[Telemetry] Cannot add tag `" + key +
                                        "` since it is a default global tag");
        }
        all.Set(key, value);
    }
    return all;
}

Counter& PlatformMetrics::CreateCounter(const std::string& name, std::string description, std::string unit,
                                        const TextMap& tags) {
    return Create<Counter>(name, std::move(description), std::move(unit), tags);
}

Gauge& PlatformMetrics::CreateGauge(const std::string& name, std::string description, std::string unit,
                                    const TextMap& tags) {
    return Create<Gauge>(name, std::move(description), std::move(unit), tags);
}

Histogram& PlatformMetrics::CreateHistogram(const std::string& name, std::string description,
                                            std::string unit, std::vector<double> bounds,
                                            const TextMap& tags) {
    return Create<Histogram>(name, std::move(description), std::move(unit), tags, std::move(bounds));
}

// The pointers still belong to instruments, so callers mustn't delete them or keep them longer
// than this object.
std::vector<Counter*> PlatformMetrics::GetCounterList() const {
    std::vector<Counter*> counters;
    for (const auto& [name, instrument] : instruments) {
        if (auto* counter = dynamic_cast<Counter*>(instrument.get())) counters.push_back(counter);
    }
    return counters;
}

Engine::Json PlatformMetrics::TakeNew() {
    Engine::Json metrics = Engine::Json::array();
    for (auto& [name, instrument] : instruments) {
        // An instrument with nothing new gives no value and is left out, so the array can be
        // empty; Gather in PlatformTelemetry relies on that to skip a flush.
        if (std::optional<Engine::Json> recorded = instrument->TakeNew())
            metrics.push_back(std::move(*recorded));
    }
    return metrics;
}

}  // namespace Vuderaz::Platform
