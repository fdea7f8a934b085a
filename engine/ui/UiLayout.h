#pragma once

#include <vector>

#include "engine/core/Handle.h"
#include "engine/core/Service.h"

namespace Engine {

class UiRect;

// Lays out what has changed since the last time, and nothing else. That happens before anybody looks: a
// finger, the screen, or code that asks a rectangle for its place.
class UiLayout : public Service<UiLayout> {
public:
    void Refresh();

private:
    friend class UiRect;

    void Add(UiRect& rect);
    void Forget(const UiRect& rect);

    std::vector<UiRect*> changed;
    std::vector<Handle<UiRect>> resized;
    bool isRunning = false;
};

}  // namespace Engine
