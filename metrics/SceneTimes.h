#pragma once

#include <vector>

#include "metrics/IVellocStreamer.h"
#include "metrics/stats/Histogram.h"

namespace Vuderaz::Graphics {

// Compares the scenes of a whole run by what the game had to do for a frame of each.
class SceneTimes : public IVellocStreamer {
public:
    struct Scene {
        std::string name;
        int frames;
        // What half of its frames and one in twenty exceed, in milliseconds.
        float usual, longest;
    };
    // The slowest first.
    std::vector<Scene> Compare() const;
    // For people, in one line; once there is something to compare.
    std::string Describe() const;

    void StartMarker(const std::string& scene) override { running = scene; }
    void StopMarker(const std::string& scene) override {
        if (running == scene) running.clear();
    }
    void PostVellocTick() override;

private:
    std::string running;
    std::vector<std::pair<std::string, Histogram>> times;
};

}  // namespace Vuderaz::Graphics
