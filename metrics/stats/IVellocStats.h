#pragma once

#include <vector>

namespace Vuderaz::Graphics {

// One thing that is told about many values: "Med", 16.5.
struct VellocStat {
    const char* name;
    float value;
};

// Sums up the values of one figure while a marker runs, without keeping them.
class IVellocStats {
public:
    virtual ~IVellocStats() = default;

    virtual void AddMeasurement(float measurement) = 0;
    virtual int GetSampleAmount() const = 0;
    virtual void ClearData() = 0;
    // What isn't a number can't be told yet.
    virtual std::vector<VellocStat> PopulateStats() const = 0;
};

}  // namespace Vuderaz::Graphics
