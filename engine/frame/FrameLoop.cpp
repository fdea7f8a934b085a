#include "engine/frame/FrameLoop.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Journal.h"
#include "engine/core/Result.h"

namespace Engine {
namespace {

void RunStep(const FrameStep& step) {
    if (step.run) {
        try {
            step.run();
        } catch (...) {
            LogError("The frame's step '" + step.name + "' failed: " + Describe(CaughtException()));
        }
    }
    for (const FrameStep& below : step.steps) RunStep(below);
}

}  // namespace

FrameLoop::FrameLoop() {
    for (const std::string_view name :
         {Phase::time, Phase::arrivals, Phase::physics, Phase::update, Phase::delayedActions, Phase::routines,
          Phase::tweens, Phase::animators, Phase::lateUpdate, Phase::draw, Phase::endOfFrame}) {
        phases.push_back({std::string(name), {}, {}});
    }
}

void FrameLoop::Add(std::string_view phase, std::string name, std::function<void()> run) {
    std::vector<FrameStep> wanted = Phases();
    const auto found = std::ranges::find(wanted, phase, &FrameStep::name);
    if (found == wanted.end()) throw std::invalid_argument("No such phase: " + std::string(phase));
    found->steps.push_back({std::move(name), std::move(run), {}});
    SetPhases(std::move(wanted));
}

void FrameLoop::Run() {
    if (!changed.empty()) phases = std::exchange(changed, {});
    for (const FrameStep& phase : phases) RunStep(phase);
}

}  // namespace Engine
