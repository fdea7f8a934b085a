#pragma once

#include <vector>

#include "engine/ui/Label.h"
#include "metrics/IVellocStreamer.h"
#include "metrics/development/FrameChart.h"

namespace Vuderaz::Graphics {

// Shows developers over all else where the time goes: the last frames, the markers that run, and the newest
// value of every figure. Its looks are the template "metrics/FrameOverlay".
class FrameOverlay : public Engine::Component, public IVellocStreamer {
public:
    static auto Fields() {
        using Self = FrameOverlay;
        return Engine::Members<&Self::chart, &Self::markers, &Self::names, &Self::values>();
    }

    void StartMarker(const std::string& marker) override { running.push_back(marker); }
    void StopMarker(const std::string& marker) override;
    void PreVellocTick() override { latest.clear(); }
    void AddFloat(const VellocLogger& logger, float value) override { latest.push_back({&logger, value}); }
    void PostVellocTick() override;

    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    void Write();

    Engine::Handle<FrameChart> chart;
    Engine::Handle<Engine::Label> markers, names, values;

    struct Reading {
        const VellocLogger* logger;
        float value;
    };
    std::vector<Reading> latest;
    std::vector<std::string> running;
    int framesToWrite = 0;
};

}  // namespace Vuderaz::Graphics
