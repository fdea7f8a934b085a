/*
 * Collects one frame's readings between PreVellocTick, which empties the list, and PostVellocTick,
 * which feeds the chart and now and then rewrites the labels. It is attached to Velloc only while
 * it is enabled.
 */
#include "metrics/development/FrameOverlay.h"

#include "engine/core/Format.h"
#include "metrics/Velloc.h"

namespace Vuderaz::Graphics {

void FrameOverlay::WhenEnabled() {
    if (Velloc::Exists()) Velloc::Current().AttachStreamer(*this);
}

void FrameOverlay::WhenDisabled() {
    if (Velloc::Exists()) Velloc::Current().DetachStreamer(*this);
}

void FrameOverlay::StopMarker(const std::string& marker) {
    // Takes out one entry only, so a marker that was started twice stays listed until its second
    // stop.
    const auto found = std::ranges::find(running, marker);
    if (found != running.end()) running.erase(found);
}

void FrameOverlay::PostVellocTick() {
    chart->Add(Velloc::Current().LastFrame());
    // As often as one can read it.
    constexpr int framesBetween = 20;
    // Starting from 0, the first tick writes; the next 20 only count down, so the text changes on
    // every 21st.
    if (framesToWrite-- > 0) return;
    framesToWrite = framesBetween;
    Write();
}

void FrameOverlay::Write() {
    std::string listed, name, value;
    for (const std::string& marker : running) listed += (listed.empty() ? "" : ", ") + marker;
    for (const Reading& reading : latest) {
        const bool isMemory = reading.logger->unit == "bytes";
        name += reading.logger->name + '\n';
        value += Engine::Format("{0:F3} {1}\n", isMemory ? reading.value / 1e6f : reading.value,
                                isMemory ? "MB" : reading.logger->unit);
    }
    markers->SetText(listed);
    names->SetText(name);
    values->SetText(value);
}

}  // namespace Vuderaz::Graphics
