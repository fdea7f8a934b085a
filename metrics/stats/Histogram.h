#pragma once

#include <vector>

namespace Vuderaz::Graphics {

// How often values fell into each of many equal classes, from 0 up. What lies beyond the last counts there.
class Histogram {
public:
    Histogram(float end, int classes) : step(end / static_cast<float>(classes)), counts(classes) {}

    void Add(float value);
    void Clear();

    int SampleCount() const { return samples; }
    // The middle of the class below whose end that share of all values lies.
    float Quantile(float share) const;
    // The share of the values in the classes from that of one value to that of another.
    float ShareBetween(float low, float high) const;

private:
    int ClassOf(float value) const;

    float step;
    std::vector<int> counts;
    int samples = 0;
};

}  // namespace Vuderaz::Graphics
