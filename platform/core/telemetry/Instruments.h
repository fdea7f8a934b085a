#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/Json.h"
#include "platform/core/TextMap.h"
#include "platform/core/telemetry/DataPoints.h"

namespace Vuderaz::Platform {

struct InstrumentOptions {
    std::string name, description, unit;
    // Told of everything that is measured.
    TextMap tags;
};

// Something that the platform measures about itself. Make it once with `PlatformMetrics`, keep it, and record
// from any thread.
class Instrument {
public:
    Instrument(const Engine::Clock& clock, InstrumentOptions options);
    virtual ~Instrument() = default;

    const std::string& Name() const { return options.name; }

    // What was recorded since the last call, as collectors of metrics take it. None when that is nothing; the
    // first time it is told all the same, which makes the instrument known.
    std::optional<Engine::Json> TakeNew();

protected:
    virtual std::string_view Kind() const = 0;
    virtual Engine::Json TakePoints() = 0;
    // Throws std::invalid_argument for one that says something else than the instrument's own.
    void Check(MetricTags tags) const;
    // Adds what all points tell, whatever they measured.
    void Describe(Engine::Json& point, const PointTags& tags, std::int64_t milliseconds) const;

private:
    InstrumentOptions options;
    std::int64_t startMilliseconds;
    bool isKnown = false;
};

// Counts: how many accounts were created.
class Counter : public Instrument {
public:
    Counter(const Engine::Clock& clock, InstrumentOptions options)
        : Instrument(clock, std::move(options)),
          sums(clock) {}

    void Add(std::int32_t count, MetricTags tags = {}) {
        Check(tags);
        sums.Record(tags, [count](std::int64_t& sum) { sum += count; });
    }

private:
    std::string_view Kind() const override { return "sum"; }
    Engine::Json TakePoints() override;

    DataPoints<std::int64_t> sums;
};

// Remembers the latest: how many entries a cache holds.
class Gauge : public Instrument {
public:
    Gauge(const Engine::Clock& clock, InstrumentOptions options)
        : Instrument(clock, std::move(options)),
          latest(clock) {}

    void Set(std::int32_t value, MetricTags tags = {}) {
        Check(tags);
        latest.Record(tags, [value](std::int64_t& last) { last = value; });
    }

private:
    std::string_view Kind() const override { return "gauge"; }
    Engine::Json TakePoints() override;

    DataPoints<std::int64_t> latest;
};

// Tells how values are spread: how long requests take. The bounds part them into buckets; a value that equals
// a bound belongs below it.
class Histogram : public Instrument {
public:
    Histogram(const Engine::Clock& clock, InstrumentOptions options, std::vector<double> bounds);

    void Observe(double value, MetricTags tags = {}) {
        Check(tags);
        spreads.Record(tags, [&](Spread& spread) { Add(value, spread); });
    }

private:
    struct Spread {
        std::int64_t count = 0;
        double sum = 0;
        double min = std::numeric_limits<double>::infinity();
        double max = -std::numeric_limits<double>::infinity();
        std::vector<std::int64_t> buckets;
    };
    void Add(double value, Spread& spread) const;
    std::string_view Kind() const override { return "histogram"; }
    Engine::Json TakePoints() override;

    std::vector<double> bounds;
    DataPoints<Spread> spreads;
};

}  // namespace Vuderaz::Platform
