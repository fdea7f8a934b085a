/*
 * Collects rectangles that need a layout and works them off in one go when Refresh is called, then
 * raises their resized events.
 */
#include "engine/ui/UiLayout.h"

#include <algorithm>

#include "engine/scene/World.h"
#include "engine/ui/UiRect.h"

namespace Engine {

void UiLayout::Add(UiRect& rect) {
    if (!std::exchange(rect.isListed, true)) changed.push_back(&rect);
}

void UiLayout::Refresh() {
    // Code within a layout may ask for a size, which calls Refresh again; isRunning makes that
    // return at once.
    if (isRunning || (changed.empty() && resized.empty())) return;
    isRunning = true;
    // Counted by index, since a layout may append to the list while it is walked.
    for (std::size_t i = 0; i < changed.size(); ++i) {
        UiRect* rect = changed[i];
        if (!rect) continue;
        rect->isListed = false;
        if (rect->isDirty) World::Guard(rect->Object(), [&] { rect->LayWithinParent(); });
    }
    changed.clear();
    isRunning = false;
    // The list is taken out first, so handlers may cause further layouts and fill it anew.
    for (const Handle<UiRect>& rect : std::exchange(resized, {})) {
        if (rect) World::Guard(rect->Object(), [&] { rect->resized(); });
    }
}

// Leaves a gap instead of erasing, so the indices in Refresh stay right.
void UiLayout::Forget(const UiRect& rect) {
    std::ranges::replace(changed, &rect, nullptr, [](const UiRect* at) { return at; });
}

}  // namespace Engine
