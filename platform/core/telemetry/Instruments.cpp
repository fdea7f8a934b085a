/*
 * Turns what instruments have recorded into JSON for a collector of metrics. `TakeNew` is the way
 * out for each kind: it empties the store through `TakePoints` and wraps the points with the name,
 * unit and description. The kinds write their own values into a point and leave tags and times to
 * `Describe`. Recording is guarded by the lock in `DataPoints`, but `isKnown` has none, so calls
 * of `TakeNew` on one instrument mustn't overlap.
 */
#include "platform/core/telemetry/Instruments.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/core/Journal.h"
#include "platform/core/PlainText.h"

namespace Vuderaz::Platform {
namespace {

using Engine::Json;

constexpr std::size_t longestTag = 200;
constexpr std::int64_t nanosecondsInMillisecond = 1'000'000;

void AddAttribute(Json& attributes, std::string_view key, std::string_view value) {
    constexpr std::string_view signs = "_./-";
    const std::string cleanKey = Sanitize(key, signs), cleanValue = Sanitize(value, signs);
    // Key and value count together, after cleaning: 20 and 180 pass, 20 and 181 don't. Only this
    // tag is dropped; its point is still told.
    if (cleanKey.size() + cleanValue.size() > longestTag) {
        return Engine::LogWarning("Ignoring invalid tag " + cleanKey + " with value " + cleanValue +
                                  ", errors found: should have at most 200 characters.");
    }
    attributes.push_back({{"key", cleanKey}, {"value", {{"stringValue", cleanValue}}}});
}

}  // namespace

Instrument::Instrument(const Engine::Clock& clock, InstrumentOptions options)
    : options(std::move(options)),
      startMilliseconds(clock.UtcNow().UnixMilliseconds()) {}

std::optional<Json> Instrument::TakeNew() {
    // The points leave the store here, so a caller that loses the result can't get them again.
    Json points = TakePoints();
    if (points.empty() && isKnown) return std::nullopt;
    isKnown = true;
    constexpr int sinceLastTime = 1;
    Json data{{"aggregationTemporality", sinceLastTime}, {"dataPoints", std::move(points)}};
    if (Kind() == "sum") data["isMonotonic"] = true;
    return Json{{"description", options.description},
                {"name", options.name},
                {"unit", options.unit},
                {std::string(Kind()), std::move(data)}};
}

// Runs before anything is recorded, so a refused tag leaves no trace. Repeating the instrument's
// own value is allowed.
void Instrument::Check(MetricTags tags) const {
    for (const auto& [key, value] : tags) {
        const std::string* own = options.tags.Find(key);
        if (own && *own != value) {
            throw std::invalid_argument("[Telemetry] The tag `" + std::string(key) + "` of " + options.name +
                                        " has a value already");
        }
    }
}

void Instrument::Describe(Json& point, const PointTags& tags, std::int64_t milliseconds) const {
    Json& attributes = point["attributes"] = Json::array();
    for (const auto& [key, value] : options.tags) AddAttribute(attributes, key, value);
    for (const auto& [key, value] : tags) {
        // Own tags are listed already; a repeated one would appear twice.
        if (!options.tags.Contains(key)) AddAttribute(attributes, key, value);
    }
    point["startTimeUnixNano"] = startMilliseconds * nanosecondsInMillisecond;
    point["timeUnixNano"] = milliseconds * nanosecondsInMillisecond;
}

Json Counter::TakePoints() {
    Json points = Json::array();
    for (const auto& [tags, sum, time] : sums.TakeAll()) {
        Describe(points.emplace_back(Json{{"asDouble", sum}}), tags, time);
    }
    return points;
}

// A set of tags that isn't set again before the next reading is absent from it, as its last value
// isn't kept.
Json Gauge::TakePoints() {
    Json points = Json::array();
    for (const auto& [tags, value, time] : latest.TakeAll()) {
        Describe(points.emplace_back(Json{{"asDouble", value}}), tags, time);
    }
    return points;
}

Histogram::Histogram(const Engine::Clock& clock, InstrumentOptions options, std::vector<double> bounds)
    : Instrument(clock, std::move(options)),
      bounds(std::move(bounds)),
      spreads(clock) {
    // The parameter of the same name has been moved from, hence `this`. `Add` searches by halves
    // and needs the order.
    std::ranges::sort(this->bounds);
}

void Histogram::Add(double value, Spread& spread) const {
    ++spread.count;
    spread.sum += value;
    spread.min = std::min(spread.min, value);
    spread.max = std::max(spread.max, value);
    // A new spread has no buckets yet. Its first value makes them, one more than there are bounds;
    // later this changes nothing.
    spread.buckets.resize(bounds.size() + 1);
    // Finds the first bound that isn't below the value. With bounds 1 and 5, 1 goes to bucket 0, 3
    // to bucket 1 and 9 to bucket 2, past the last bound.
    ++spread.buckets[std::ranges::lower_bound(bounds, value) - bounds.begin()];
}

Json Histogram::TakePoints() {
    Json points = Json::array();
    for (const auto& [tags, spread, time] : spreads.TakeAll()) {
        Json& point = points.emplace_back(Json{{"flags", 1}});
        Describe(point, tags, time);
        point["sum"] = spread.sum;
        point["count"] = spread.count;
        point["min"] = spread.min;
        point["max"] = spread.max;
        point["explicitBounds"] = bounds;
        point["bucketCounts"] = spread.buckets;
    }
    return points;
}

}  // namespace Vuderaz::Platform
