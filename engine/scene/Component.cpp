/*
 * Brings a component into play and out again, calling each hook once per change however the calls
 * nest: a flag is set before its hook runs, so a hook may itself enable or disable the component.
 */
#include "engine/scene/Component.h"

#include "engine/scene/DelayedActions.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace Engine {

void Component::SetEnabled(bool wanted) {
    enabled = wanted;
    // Not on an object yet: the wish is kept, and Wake heeds it later.
    if (!object) return;
    if (!enabled) return LeavePlay();
    if (object->IsActive()) Wake();
}

void Component::Wake() {
    if (!created) {
        created = true;
        World::Guard(*object, [this] { WhenCreated(); });
    }
    // Being created may have taken it, or its object, out of play again.
    if (enabled && !inPlay && object->IsActive()) EnterPlay();
}

void Component::EnterPlay() {
    inPlay = true;
    World::Current().List(*this);
    World::Guard(*object, [this] { WhenEnabled(); });
}

void Component::LeavePlay() {
    if (!inPlay) return;
    inPlay = false;
    World::Guard(*object, [this] { WhenDisabled(); });
}

std::string Component::RoutineOwnerName() const { return "'" + object->Name() + "'"; }

void Component::After(float seconds, std::function<void()> action) {
    DelayedActions::Current().Add(*this, seconds, std::move(action));
}

void Component::DropDelayed() { DelayedActions::Current().Drop(*this); }

}  // namespace Engine
