#pragma once

#include <optional>

#include "engine/ui/Image.h"
#include "engine/ui/PointerEvents.h"

namespace Engine {

// What changes on a control while it is pressed, or can't be used.
struct ControlLook {
    static auto Fields() {
        return Members<&ControlLook::sprite, &ControlLook::tint, &ControlLook::edge, &ControlLook::shift>();
    }

    // Instead of the face's own picture. A star in the name stands for that one: "*-pressed".
    std::string sprite;
    // Of the face and of the content's pictures.
    Color tint;
    // Of the content's letters, instead of their own.
    std::optional<Color> edge;
    // How far the content moves.
    Vec2 shift;
};

// The base of what a player presses, drags or types into. It takes hits over its whole rectangle, and a
// little around it if that is too small for a finger.
class Control : public UiPart, public HoverHandler, public PressHandler {
public:
    static auto Fields() {
        return Members<&Control::interactable, Optional(&Control::face), Optional(&Control::content),
                       &Control::pressed, &Control::disabled, &Control::focused>();
    }

    virtual void SetInteractable(bool newInteractable);
    // Whether a press would be taken: it is in play, and neither it nor a group around it is locked.
    bool CanBePressed() const;

    // How often a press has done its work.
    int PressesDone() const { return pressesDone; }
    // Some take a while.
    virtual bool IsPressUnderWay() const { return false; }

    bool IsHit(Vec2 point) const override;
    void OnPointerEnter(const PointerEvent&) override;
    void OnPointerExit(const PointerEvent&) override;
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;

    // Subclasses that override these call them.
    void WhenEnabled() override;
    void WhenDisabled() override;

protected:
    void PressDone() { ++pressesDone; }
    // Shows the look of what it is now.
    void RefreshLook();
    virtual bool IsFocused() const { return isOver; }

    bool interactable = true;

private:
    void Wear(const ControlLook& look);

    // The picture that changes, that of its own object if not given; and what moves with it.
    Handle<Image> face;
    Handle<SceneObject> content;
    ControlLook pressed, disabled, focused;

    bool isOver = false, isDown = false;
    Vec2 shifted;
    int pressesDone = 0;
};

}  // namespace Engine
