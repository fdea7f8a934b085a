#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Service.h"

namespace Engine {

// One step of a frame: something to run, then the steps below it.
struct FrameStep {
    std::string name;
    std::function<void()> run;
    std::vector<FrameStep> steps;
};

// The phases of a frame, in the order in which they come.
namespace Phase {
inline constexpr std::string_view time = "time";
inline constexpr std::string_view arrivals = "arrivals";
inline constexpr std::string_view physics = "physics";
inline constexpr std::string_view update = "update";
inline constexpr std::string_view delayedActions = "delayed actions";
inline constexpr std::string_view routines = "routines";
inline constexpr std::string_view tweens = "tweens";
inline constexpr std::string_view animators = "animators";
inline constexpr std::string_view lateUpdate = "late update";
inline constexpr std::string_view draw = "draw";
inline constexpr std::string_view endOfFrame = "end of frame";
}  // namespace Phase

// The frame as a list that code may read, change and hand back. A change takes effect in the next frame, but
// what was removed never runs again.
class FrameLoop : public Service<FrameLoop> {
public:
    FrameLoop();

    std::vector<FrameStep> Phases() const { return changed.empty() ? phases : changed; }
    void SetPhases(std::vector<FrameStep> wanted) { changed = std::move(wanted); }

    // Appends a step to a phase.
    void Add(std::string_view phase, std::string name, std::function<void()> run);
    // Puts a step next to another one, or to a phase. An unknown one throws.
    void AddBefore(std::string_view other, FrameStep step) { Insert(other, false, std::move(step)); }
    void AddAfter(std::string_view other, FrameStep step) { Insert(other, true, std::move(step)); }
    // Takes out all steps of that name.
    void Remove(std::string_view name);

    // All steps of the next frame by name, one a line, those below others further in.
    std::string Outline() const;

    // An exception in one step is logged, and the frame goes on.
    void Run();

private:
    void Insert(std::string_view other, bool after, FrameStep step);

    std::vector<FrameStep> phases, changed;
    std::vector<std::string> removed;  // in this frame
};

}  // namespace Engine
