/*
 * Counts values in classes of equal width, so memory stays the same however many arrive, and
 * quantiles are only as fine as a class.
 */
#include "metrics/stats/Histogram.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace Vuderaz::Graphics {

int Histogram::ClassOf(float value) const {
    const float place = value / step;
    // Clamping leaves NaN as it is, and converting that to an integer is undefined.
    if (std::isnan(place)) return 0;
    return static_cast<int>(std::clamp(place, 0.0f, static_cast<float>(counts.size() - 1)));
}

void Histogram::Add(float value) {
    ++counts[ClassOf(value)];
    ++samples;
}

void Histogram::Clear() {
    std::ranges::fill(counts, 0);
    samples = 0;
}

float Histogram::Quantile(float share) const {
    // Five values in the classes 10 to 14, each 1 wide, need 3 for a share of 0.5, which class 12
    // reaches: 12.5.
    const float wanted = std::ceil(share * static_cast<float>(samples));
    int below = 0;
    for (std::size_t i = 0; i < counts.size(); ++i) {
        below += counts[i];
        if (static_cast<float>(below) >= wanted)
            return (step * static_cast<float>(i) + step * static_cast<float>(i + 1)) * 0.5f;
    }
    return NAN;
}

float Histogram::ShareBetween(float low, float high) const {
    // The end is exclusive, hence the 1 that takes in the class of the higher value.
    const auto first = counts.begin() + ClassOf(low), last = counts.begin() + ClassOf(high) + 1;
    return static_cast<float>(std::accumulate(first, last, 0)) / static_cast<float>(samples);
}

}  // namespace Vuderaz::Graphics
