#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/async/Routine.h"
#include "engine/async/Waits.h"
#include "engine/core/Handle.h"

namespace Engine {

class SceneObject;
struct ComponentKind;

// A piece of behaviour or looks on a scene object. What happens to it, in this order:
//
//     WhenCreated      once, inside the call that adds it to an active object or first activates its object
//     WhenEnabled      each time it comes into play, inside the call that brings it
//     FirstFrame       once, before its first frame
//     EveryFrame       in order of creation; LateInFrame follows when all else in the frame has moved
//     WhenDisabled     each time it leaves play
//     WhenDestroyed    once
//
// Override only what is needed: what isn't overridden is never called and costs nothing.
class Component : public Handled, public RoutineOwner {
public:
    SceneObject& Object() const { return *object; }

    bool IsEnabled() const { return enabled; }
    // Whether it is in play: enabled, on an object that is active with all above it.
    bool IsInPlay() const { return inPlay; }
    // Takes it out of play and back. Its routines go on; deactivating its object ends them.
    void SetEnabled(bool enabled);

    // The first component of a kind on this object, or none.
    template <class T>
    T* Get() const;

    // Does something after so many seconds, if the component is still there, in play or not. See
    // DelayedActions.
    void After(float seconds, std::function<void()> action);
    // Drops all that is still to be done.
    void DropDelayed();

    virtual void WhenCreated() {}
    virtual void WhenEnabled() {}
    virtual void FirstFrame() {}
    virtual void EveryFrame() {}
    virtual void EveryFixedStep() {}
    virtual void LateInFrame() {}
    virtual void WhenDisabled() {}
    virtual void WhenDestroyed() {}
    // Its object got another parent, or another place among its siblings.
    virtual void WhenMovedInTree() {}

    const ComponentKind& Kind() const { return *kind; }

protected:
    std::string RoutineOwnerName() const override;

private:
    friend class SceneObject;
    friend class World;
    friend class CallList;

    void Wake();
    void EnterPlay();
    void LeavePlay();

    SceneObject* object = nullptr;
    const ComponentKind* kind = nullptr;
    std::uint64_t order = 0;
    bool enabled = true;
    bool inPlay = false;
    bool created = false;
    bool hadFirstFrame = false;
    // Whether it stands in the world's lists of what to call; see CallList.
    bool listed[4] = {};
};

}  // namespace Engine
