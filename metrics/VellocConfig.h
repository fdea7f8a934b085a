#pragma once

#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/data/Members.h"

namespace Vuderaz::Graphics {

// One of the figures that can be taken of every frame.
struct LoggerData {
    bool enabled = false;
    // Classes for each frame a second, of frame rates.
    int histogramPrecision = 1;
    // Which share of a frame its part should take.
    float frameTimeTargetPercentage = 1;

    static auto Fields() {
        using Self = LoggerData;
        return Engine::Members<Engine::As("Enabled", &Self::enabled),
                               Engine::As("HistogramPrecision", &Self::histogramPrecision),
                               Engine::As("FrameTimeTargetPercentage", &Self::frameTimeTargetPercentage)>();
    }
};

// What takes a while to read is read anew after so many seconds.
struct SubsystemData {
    float sampleInterval = 0;

    static auto Fields() {
        return Engine::Members<Engine::As("SampleInterval", &SubsystemData::sampleInterval)>();
    }
};

// Counts the frames that took longer than so many seconds.
struct SlowSessionData {
    bool enabled = false;
    float slowSessionInterval = 0;

    static auto Fields() {
        using Self = SlowSessionData;
        return Engine::Members<Engine::As("Enabled", &Self::enabled),
                               Engine::As("SlowSessionInterval", &Self::slowSessionInterval)>();
    }
};

struct SubsystemConfigs {
    SubsystemData nativeMemoryMonitor, androidMonitor;
    SlowSessionData slowSessionMonitor;

    static auto Fields() {
        using Self = SubsystemConfigs;
        return Engine::Members<Engine::As("NativeMemoryMonitor", &Self::nativeMemoryMonitor),
                               Engine::As("AndroidMonitor", &Self::androidMonitor),
                               Engine::As("SlowSessionMonitor", &Self::slowSessionMonitor)>();
    }
};

// What is measured while the game runs, as the configuration "Velloc" says.
struct VellocConfig {
    bool enabled = false;
    // Values that a marker passes over when it starts and when the player leaves the game or comes back.
    int warmUpFrames = 0;
    // Figures with fewer values are left out of the summary.
    int minimumSamples = 0;
    Engine::OrderedMap<std::string, LoggerData> loggers;
    SubsystemConfigs subsystems;

    static auto Fields() {
        using Self = VellocConfig;
        return Engine::Members<
            Engine::As("Enabled", &Self::enabled), Engine::As("WarmUpFrames", &Self::warmUpFrames),
            Engine::As("MinimumSamples", &Self::minimumSamples), Engine::As("Loggers", &Self::loggers),
            Engine::As("Subsystems", &Self::subsystems)>();
    }
};

}  // namespace Vuderaz::Graphics
