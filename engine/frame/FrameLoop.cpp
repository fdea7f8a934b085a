/*
 * Holds the frame as a tree of named steps and runs it from top to bottom, a step before those
 * below it. Changes are made on a copy that waits in changed, and Run puts it in force when the
 * next frame begins, so the list being walked stays as it is. Names removed since then are kept
 * apart, which stops their steps within the current frame.
 */
#include "engine/frame/FrameLoop.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Journal.h"
#include "engine/core/Result.h"

namespace Engine {
namespace {

// Whoever added a step may be gone as soon as it is removed, even in the middle of a frame.
void RunStep(const FrameStep& step, const std::vector<std::string>& removed) {
    // The list is the loop's own, not a copy, so a removal by an earlier step of this frame counts
    // here. The steps below a removed one are left out with it.
    if (std::ranges::count(removed, step.name) > 0) return;
    if (step.run) {
        try {
            step.run();
        } catch (...) {
            LogError("The frame's step '" + step.name + "' failed: " + Describe(CaughtException()));
        }
    }
    // These run even when the step itself has thrown.
    for (const FrameStep& below : step.steps) RunStep(below, removed);
}

using Steps = std::vector<FrameStep>;

// The list in which a step stands, and where; phases first, then what lies in them.
std::pair<Steps*, Steps::iterator> FindStep(Steps& steps, std::string_view name) {
    // A whole level is searched before going deeper, so a phase is found before a step of the same
    // name inside one. Of several equal names the first in order is taken.
    const auto found = std::ranges::find(steps, name, &FrameStep::name);
    if (found != steps.end()) return {&steps, found};
    for (FrameStep& step : steps) {
        if (const auto below = FindStep(step.steps, name); below.first) return below;
    }
    return {};
}

void RemoveStep(Steps& steps, std::string_view name) {
    std::erase_if(steps, [&](const FrameStep& step) { return step.name == name; });
    for (FrameStep& step : steps) RemoveStep(step.steps, name);
}

void WriteOutline(const Steps& steps, std::size_t depth, std::string& text) {
    for (const FrameStep& step : steps) {
        text += std::string(depth, '\t') + step.name + '\n';
        WriteOutline(step.steps, depth + 1, text);
    }
}

}  // namespace

FrameLoop::FrameLoop() {
    for (const std::string_view name :
         {Phase::time, Phase::arrivals, Phase::physics, Phase::update, Phase::delayedActions, Phase::routines,
          Phase::tweens, Phase::animators, Phase::lateUpdate, Phase::draw, Phase::endOfFrame}) {
        phases.push_back({std::string(name), {}, {}});
    }
}

void FrameLoop::Insert(std::string_view other, bool after, FrameStep step) {
    // Phases() returns the waiting copy if there is one, so several changes in one frame build on
    // each other.
    Steps wanted = Phases();
    const auto [list, place] = FindStep(wanted, other);
    if (!list) throw std::invalid_argument("No such step in a frame: " + std::string(other));
    list->insert(place + (after ? 1 : 0), std::move(step));
    SetPhases(std::move(wanted));
}

void FrameLoop::Add(std::string_view phase, std::string name, std::function<void()> run) {
    Steps wanted = Phases();
    const auto found = std::ranges::find(wanted, phase, &FrameStep::name);
    if (found == wanted.end()) throw std::invalid_argument("No such phase: " + std::string(phase));
    found->steps.push_back({std::move(name), std::move(run), {}});
    SetPhases(std::move(wanted));
}

void FrameLoop::Remove(std::string_view name) {
    Steps wanted = Phases();
    RemoveStep(wanted, name);
    SetPhases(std::move(wanted));
    removed.emplace_back(name);
}

std::string FrameLoop::Outline() const {
    std::string text;
    WriteOutline(Phases(), 0, text);
    return text;
}

void FrameLoop::Run() {
    // An empty list means that nothing has changed. No step may call Run, as this could replace
    // the list while the outer call walks through it.
    if (!changed.empty()) phases = std::exchange(changed, {});
    // Cleared only now that the list without those steps is in force. A step added anew under an
    // old name can run from here on.
    removed.clear();
    for (const FrameStep& phase : phases) RunStep(phase, removed);
}

}  // namespace Engine
