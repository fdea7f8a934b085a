#pragma once

#include <filesystem>
#include <fstream>

#include "metrics/IVellocStreamer.h"

namespace Vuderaz::Graphics {

// Writes the figures as counters that the profilers of web browsers draw over time.
class ProfilerTrace : public IVellocStreamer {
public:
    // Throws std::runtime_error when the file can't be written.
    explicit ProfilerTrace(const std::filesystem::path& path);

    void PreVellocTick() override;
    void AddFloat(const VellocLogger& logger, float value) override;

private:
    std::ofstream file;
    double microseconds = 0;
};

}  // namespace Vuderaz::Graphics
