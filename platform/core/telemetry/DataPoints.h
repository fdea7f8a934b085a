#pragma once

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <mutex>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Clock.h"

namespace Vuderaz::Platform {

// Tells apart what one instrument measures: {{"method", "GET"}, {"success", "True"}}.
struct MetricTag {
    std::string_view key, value;
};
using MetricTags = std::initializer_list<MetricTag>;
using PointTags = std::vector<std::pair<std::string, std::string>>;

// What one instrument has measured since it was last read out: a value for each set of tags. Any thread may
// record at any time.
template <class Value>
class DataPoints {
public:
    struct Point {
        PointTags tags;
        Value value{};
        std::int64_t milliseconds = 0;  // when it was last recorded, since 1970
    };

    explicit DataPoints(const Engine::Clock& clock) : clock(clock) {}

    template <class Change>
    void Record(MetricTags tags, Change change) {
        const std::int64_t now = clock.UtcNow().UnixMilliseconds();
        std::lock_guard lock(mutex);
        Point& point = PointOf(tags);
        change(point.value);
        point.milliseconds = now;
    }

    // Begins anew from nothing.
    std::vector<Point> TakeAll() {
        std::lock_guard lock(mutex);
        return std::exchange(points, {});
    }

private:
    Point& PointOf(MetricTags tags) {
        const auto isSame = [](const auto& own, const MetricTag& tag) {
            return own.first == tag.key && own.second == tag.value;
        };
        for (Point& point : points) {
            if (std::ranges::equal(point.tags, tags, isSame)) return point;
        }
        Point& added = points.emplace_back();
        for (const MetricTag& tag : tags) added.tags.emplace_back(tag.key, tag.value);
        return added;
    }

    const Engine::Clock& clock;
    std::mutex mutex;
    std::vector<Point> points;
};

}  // namespace Vuderaz::Platform
