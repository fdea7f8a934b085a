#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerEvents.h"

namespace Engine {

// Turns what pointers do into events for the elements below them.
class PointerDispatcher {
public:
    void Run(Input& input);

private:
    // What one pointer is about.
    struct Track {
        int pointer;
        Vec2 position;
        PointerEvent event;
        Handle<SceneObject> over;     // with a HoverHandler
        Handle<SceneObject> touched;  // where it went down
        Handle<SceneObject> pressed, clickable, dragged;
    };

    void Follow(const Pointer& pointer, Input& input);
    void Press(Track& track, SceneObject* hit);
    void Drag(Track& track);
    // What moves far presses nothing, unless it drags something.
    void LetSwipeGo(Track& track);
    // Nothing is pressed any more, though the pointer is still down.
    void LetGo(Track& track);
    void Lift(Track& track, SceneObject* hit, bool isCancelled);
    void Hover(Track& track, SceneObject* hit);
    void TurnWheel(const Input& input);

    std::vector<Track> tracks;
};

}  // namespace Engine
