#pragma once

#include <optional>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/core/Service.h"
#include "engine/ui/Input.h"
#include "engine/ui/PointerDispatcher.h"

namespace Engine {

class BackKeyButton;
class Canvas;

// All canvases in play, and the way from the player's fingers and keys to what lies on them. Costs nothing
// while nobody touches anything.
class Interface : public Service<Interface> {
public:
    Interface();
    ~Interface();

    // The topmost object there that takes hits, over all canvases.
    SceneObject* ObjectAt(Vec2 pixel) const;
    // The middle of an object's rectangle; none if no canvas shows it.
    std::optional<Vec2> MiddleOnScreen(const SceneObject& object) const;
    // Whether a press there would reach the object, or something on it.
    bool IsInReach(const SceneObject& object) const;
    // Whether it can be seen there: on the screen, not faded out, cut off or behind something that takes
    // hits.
    bool IsInSight(const SceneObject& object) const;

    // Presses the middle of an object as a finger would, in the next frames. Tools that press by name have a
    // finger of their own: they know what they press.
    static constexpr int finger = -1, knowingFinger = -3;
    void Tap(const SceneObject& object, int with = finger);

    // Who gets what is typed: a component with a KeyHandler, or nobody. A press elsewhere ends it.
    void SetFocus(Component* component);
    bool HasFocus(const Component& component) const { return focus == &component; }
    // Whether the player writes a text: a device without keys has to show some on its screen.
    bool IsTyping() const;

    // Asked for each back key that no BackKeyButton answers.
    Event<> backKeyUnanswered;

    // The frame's step, before the components are called.
    void Run();

private:
    friend class Canvas;
    friend class BackKeyButton;
    friend class PointerDispatcher;

    void Add(Canvas& canvas);
    void Remove(const Canvas& canvas) { std::erase(canvases, &canvas); }
    std::vector<const Canvas*> FromTheTop() const;
    bool IsBefore(const SceneObject& object, const SceneObject& other) const;
    void FollowCamera();
    void FitCanvases();
    void PressedOn(const SceneObject* hit);
    void PassOnStrokes();
    void GoBack();

    std::vector<Canvas*> canvases;
    std::vector<BackKeyButton*> backKeyButtons;
    PointerDispatcher pointers;
    Handle<Component> focus;
    Placement view;
    Subscription screenResized;
};

}  // namespace Engine
