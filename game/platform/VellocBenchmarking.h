#pragma once

#include <memory>
#include <optional>
#include <string>

#include "metrics/SceneTimes.h"
#include "metrics/Velloc.h"
#include "metrics/development/VellocDevelopmentTools.h"

namespace Engine {
class Commands;
}

namespace Game {
class GamePlatform;
}

namespace Rivoze {

// Measures the game scene by scene, if the configuration "Velloc" wants that. What one took is reported when
// the next begins, and at the end of the run it is told which was the slowest.
class VellocBenchmarking {
public:
    using Stopwatch = Vuderaz::Graphics::SegmentedFrameTimer::Stopwatch;

    // Developers measure whatever the configuration says.
    explicit VellocBenchmarking(const Game::GamePlatform& platform, bool always = false,
                                Stopwatch stopwatch = Vuderaz::Graphics::Velloc::MachineSeconds);
    ~VellocBenchmarking();

    // Another configuration than the game's own has arrived; none ends the measuring. It counts from the next
    // scene on.
    void Initialize(const std::optional<Vuderaz::Graphics::VellocConfig>& config);

    // None while nothing is measured.
    Vuderaz::Graphics::VellocDevelopmentTools* Tools() { return measuring ? &measuring->tools : nullptr; }

    // frames: how long those of each scene take, the slowest first
    // device: lets the device tell another heat, or a shortage
    void AddTo(Engine::Commands& commands);

private:
    struct Measuring {
        Measuring(const Vuderaz::Graphics::VellocConfig& config, Stopwatch stopwatch,
                  Vuderaz::Graphics::DeviceSource device)
            : velloc(config, std::move(stopwatch), std::move(device)),
              tools(velloc) {
            velloc.AttachStreamer(times);
        }
        Vuderaz::Graphics::Velloc velloc;
        Vuderaz::Graphics::SceneTimes times;
        Vuderaz::Graphics::VellocDevelopmentTools tools;
    };

    std::optional<Vuderaz::Graphics::DeviceReadings> ReadDevice() const;
    void Run(const std::string& scene);
    // Ends the marker that runs, and reports it.
    void Stop();
    void SendBenchmarkingData();

    const Game::GamePlatform& platform;
    Stopwatch stopwatch;
    std::unique_ptr<Measuring> measuring;
    std::string currentMarker;
    // In place of what the device says; what isn't a number holds.
    Vuderaz::Graphics::DeviceReadings pretended;
    Engine::Subscription sceneChanged;
};

}  // namespace Rivoze
