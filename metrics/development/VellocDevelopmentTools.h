#pragma once

#include <filesystem>
#include <fstream>
#include <memory>
#include <string_view>

#include "engine/scene/SceneObject.h"
#include "metrics/development/ProfilerTrace.h"
#include "metrics/development/ReadingsFile.h"
#include "platform/core/TextMap.h"

namespace Engine {
class ComponentTypes;
}

namespace Vuderaz::Graphics {

class Velloc;

void RegisterMetricsComponents(Engine::ComponentTypes& types);

// What developers may add to a measurement: a look at it on the screen, and files with all of it. Ends before
// the measurement does.
class VellocDevelopmentTools {
public:
    explicit VellocDevelopmentTools(Velloc& measurement) : measurement(measurement) {}
    ~VellocDevelopmentTools();

    // Over every scene from now on.
    void PrepareDebugTools();
    // "velloc_readings.bin", "velloc_trace.json" and "velloc_events.txt" in a folder, each begun anew. Throws
    // std::runtime_error when they can't be written.
    void PrepareProfilingTools(const std::filesystem::path& folder);
    bool AreFilesKept() const { return readings != nullptr; }
    // Adds what was reported to the last of them, which is begun among the player's files if there is none
    // yet.
    void LogVellocEventData(std::string_view header, const Platform::TextMap& data);
    // Logs what each frame does, in its order.
    static void PrintPlayerLoop();

private:
    Velloc& measurement;
    Engine::Handle<Engine::SceneObject> overlay;
    std::unique_ptr<ReadingsFile> readings;
    std::unique_ptr<ProfilerTrace> trace;
    std::ofstream events;
};

}  // namespace Vuderaz::Graphics
