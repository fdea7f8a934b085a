#include "metrics/Marker.h"

#include <algorithm>
#include <cmath>

namespace Vuderaz::Graphics {

void Marker::ProcessValue(const LoggerPtr& logger, float value) {
    if (!std::isfinite(value)) return;
    if (warmUp > 0) {
        --warmUp;
        return;
    }
    auto metric = std::ranges::find(metrics, logger, &Metric::logger);
    if (metric == metrics.end()) metric = metrics.insert(metric, {logger, logger->createStats()});
    metric->stats->AddMeasurement(value);
}

void Marker::ClearData() {
    for (const Metric& metric : metrics) metric.stats->ClearData();
}

}  // namespace Vuderaz::Graphics
