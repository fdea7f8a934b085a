/*
 * Adds an overlay and recording files to a measurement, each only on request. The overlay attaches
 * itself when it is enabled, while the two streamers are owned, attached and detached here.
 * Reported events go to a third file, opened either by PrepareProfilingTools or by the first
 * event.
 */
#include "metrics/development/VellocDevelopmentTools.h"

#include <stdexcept>

#include "engine/core/Journal.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/Templates.h"
#include "engine/storage/Files.h"
#include "metrics/Velloc.h"
#include "metrics/development/FrameOverlay.h"

namespace Vuderaz::Graphics {

static constexpr const char* eventsFile = "velloc_events.txt";

void RegisterMetricsComponents(Engine::ComponentTypes& types) { types.AddAll<FrameChart, FrameOverlay>(); }

// The streamers are destroyed only after this body, so they are detached here while they and the
// measurement still exist.
VellocDevelopmentTools::~VellocDevelopmentTools() {
    if (overlay) overlay->SetActive(false);
    if (readings) measurement.DetachStreamer(*readings);
    if (trace) measurement.DetachStreamer(*trace);
}

void VellocDevelopmentTools::PrepareDebugTools() {
    if (overlay) return;
    overlay = Engine::Templates::Current().Make("metrics/FrameOverlay");
    overlay->KeepAcrossScenes();
}

void VellocDevelopmentTools::PrepareProfilingTools(const std::filesystem::path& folder) {
    // The readings are made after all else that is opened here, so a call that threw on opening a
    // file can be repeated.
    if (readings) return;
    std::filesystem::create_directories(folder);
    // Assigned rather than opened, because earlier events may already have opened the stream
    // elsewhere; that file is closed by this.
    events = std::ofstream(folder / eventsFile);
    if (!events) throw std::runtime_error("Events can't be written to " + folder.string());
    trace = std::make_unique<ProfilerTrace>(folder / "velloc_trace.json");
    readings = std::make_unique<ReadingsFile>(folder / "velloc_readings.bin", measurement.Loggers());
    measurement.AttachStreamer(*readings);
    measurement.AttachStreamer(*trace);
    Engine::Log("[Velloc] Writing profile results to " + folder.string());
    PrintPlayerLoop();
}

void VellocDevelopmentTools::PrintPlayerLoop() {
    Engine::Log("[Velloc] Each frame does this, in this order:\n" + Engine::FrameLoop::Current().Outline());
}

void VellocDevelopmentTools::LogVellocEventData(std::string_view header, const Platform::TextMap& data) {
    if (!events.is_open()) {
        const auto path = Engine::Files::Current().PathOf(eventsFile);
        std::filesystem::create_directories(path.parent_path());
        events.open(path);
    }
    events << header << '\n';
    for (const auto& [key, value] : data) events << key << ' ' << value << '\n';
    // Flushed after each report, so that it isn't left in the stream's buffer if the game is
    // killed.
    events.flush();
}

}  // namespace Vuderaz::Graphics
