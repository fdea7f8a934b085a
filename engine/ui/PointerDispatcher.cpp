#include "engine/ui/PointerDispatcher.h"

#include <algorithm>

#include "engine/frame/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Interface.h"

namespace Engine {
namespace {

// A finger never rests quite still, least of all a child's or an old one: only what moves further than this,
// in units of the layouts, is a drag. On a phone these are not quite two millimetres.
constexpr float dragThreshold = 28;
// Whoever moves as far as this wasn't about to press anything, though nothing there can be dragged.
constexpr float swipeThreshold = 100;

template <class Handler>
bool Handles(const SceneObject& object) {
    return std::ranges::any_of(object.Components(), [](const auto& component) {
        return component->IsInPlay() && CastTo<Handler>(*component);
    });
}

// The object itself or the nearest one above it that handles such events; none if its group is locked.
template <class Handler>
SceneObject* FindHandler(SceneObject* from) {
    while (from && !Handles<Handler>(*from)) from = from->Parent();
    return from && CanvasGroup::AllInteractable(*from) ? from : nullptr;
}

template <class Handler, class Call>
void Tell(const Handle<SceneObject>& object, Call&& call) {
    if (!object) return;
    // Any of them may add or remove components, or put the object away.
    for (std::size_t i = 0; object && i < object->Components().size(); ++i) {
        Component* const component = object->Components()[i].get();
        Handler* const handler = component->IsInPlay() ? CastTo<Handler>(*component) : nullptr;
        if (handler) World::Guard(*object, [&] { call(*handler); });
    }
}

}  // namespace

void PointerDispatcher::Run(Input& input) {
    // Handlers may look at the pointers, so these stay as they are.
    for (std::size_t i = 0; i < input.Pointers().size(); ++i) Follow(input.Pointers()[i], input);
    if (input.Wheel() != 0) TurnWheel(input);
}

void PointerDispatcher::Follow(const Pointer& pointer, Input& input) {
    using Phase = Pointer::Phase;
    auto known = std::ranges::find(tracks, pointer.id, &Track::pointer);
    const bool isNew = known == tracks.end();
    if (!isNew && known->position == pointer.position &&
        (pointer.phase == Phase::Resting || pointer.phase == Phase::Hovering)) {
        return;
    }
    Track track = isNew ? Track{pointer.id, pointer.position, {}, {}, {}, {}, {}, {}} : *known;
    track.event.pointer = pointer.id;
    track.event.button = pointer.button;
    track.event.moved = pointer.position - track.position;
    track.event.position = track.position = pointer.position;

    // A drag stays with what it began on: no need to look what lies below.
    SceneObject* const hit = track.dragged ? nullptr : Interface::Current().ObjectAt(pointer.position);
    const bool isOver = pointer.phase == Phase::Ended || pointer.phase == Phase::Cancelled;
    switch (pointer.phase) {
        case Phase::Began:
            if (hit) input.MarkOnInterface(pointer.id);
            Hover(track, hit);
            Press(track, hit);
            break;
        case Phase::Moved:
            if (!track.dragged) Hover(track, hit);
            Drag(track);
            LetSwipeGo(track);
            break;
        case Phase::Ended:
        case Phase::Cancelled:
            // Between two frames a quick finger may have gone all its way and left.
            if (pointer.phase == Phase::Ended) Drag(track);
            LetSwipeGo(track);
            Lift(track, hit, pointer.phase == Phase::Cancelled);
            break;
        case Phase::Hovering:
        case Phase::Resting: Hover(track, hit); break;
    }
    std::erase_if(tracks, [&](const Track& old) { return old.pointer == track.pointer; });
    if (!isOver || pointer.id == Input::mouse) tracks.push_back(track);
}

void PointerDispatcher::Press(Track& track, SceneObject* hit) {
    track.event.pressPosition = track.position;
    track.touched = hit;
    track.pressed = FindHandler<PressHandler>(hit);
    track.clickable = FindHandler<ClickHandler>(hit);
    Interface::Current().PressedOn(hit);
    bool isTaken = false;
    for (SceneObject* at = hit; at; at = at->Parent())
        Tell<DragHandler>(at, [&](DragHandler& handler) { isTaken |= handler.OnTouch(track.event); });
    if (isTaken) track.pressed = track.clickable = nullptr;
    Tell<PressHandler>(track.pressed, [&](PressHandler& handler) { handler.OnPointerDown(track.event); });
}

void PointerDispatcher::Drag(Track& track) {
    const auto tell = [&](auto operation) {
        Tell<DragHandler>(track.dragged, [&](DragHandler& handler) { (handler.*operation)(track.event); });
    };
    if (track.dragged) return tell(&DragHandler::OnDrag);
    const Vec2 way = track.position - track.event.pressPosition;
    const float threshold = dragThreshold * Screen::Current().Scale();
    if (!track.touched || way.Length() < threshold) return;

    const auto wants = [&](const SceneObject& object) {
        return std::ranges::any_of(object.Components(), [&](const auto& component) {
            const auto* handler = dynamic_cast<const DragHandler*>(component.get());
            return handler && component->IsInPlay() && handler->WantsDrag(way);
        });
    };
    SceneObject* found = track.touched.Get();
    while (found && !wants(*found)) found = found->Parent();
    if (!found || !CanvasGroup::AllInteractable(*found)) return;
    // Two fingers would pull it to and fro: it follows the one that came last.
    for (Track& other : tracks) {
        if (other.pointer == track.pointer || other.dragged != found) continue;
        LetGo(other);
        other.touched = other.dragged = nullptr;
    }
    track.dragged = found;
    // What was to be a click has become a scroll.
    if (track.clickable != found) track.clickable = nullptr;
    if (track.pressed != found) LetGo(track);
    Hover(track, found);
    // It began where the pointer went too far, not where it is by now.
    track.event.position = track.event.pressPosition + way * (threshold / way.Length());
    tell(&DragHandler::OnBeginDrag);
    track.event.position = track.position;
    tell(&DragHandler::OnDrag);
}

void PointerDispatcher::LetSwipeGo(Track& track) {
    const float way = (track.position - track.event.pressPosition).Length();
    if (track.clickable && !track.dragged && way > swipeThreshold * Screen::Current().Scale()) LetGo(track);
}

void PointerDispatcher::LetGo(Track& track) {
    Tell<PressHandler>(track.pressed, [&](PressHandler& handler) { handler.OnPointerUp(track.event); });
    track.pressed = track.clickable = nullptr;
}

void PointerDispatcher::Lift(Track& track, SceneObject* hit, bool isCancelled) {
    const bool isClick = !isCancelled && !track.dragged && track.clickable &&
                         track.clickable == FindHandler<ClickHandler>(hit);
    Tell<PressHandler>(track.pressed, [&](PressHandler& handler) { handler.OnPointerUp(track.event); });
    if (isClick) {
        Tell<ClickHandler>(track.clickable,
                           [&](ClickHandler& handler) { handler.OnPointerClick(track.event); });
    }
    Tell<DragHandler>(track.dragged, [&](DragHandler& handler) { handler.OnEndDrag(track.event); });
    track.touched = track.pressed = track.clickable = track.dragged = nullptr;
    // The mouse is still there; a finger isn't.
    if (track.pointer != Input::mouse) Hover(track, nullptr);
}

void PointerDispatcher::Hover(Track& track, SceneObject* hit) {
    SceneObject* const now = FindHandler<HoverHandler>(hit);
    if (track.over == now) return;
    Tell<HoverHandler>(track.over, [&](HoverHandler& handler) { handler.OnPointerExit(track.event); });
    track.over = now;
    Tell<HoverHandler>(track.over, [&](HoverHandler& handler) { handler.OnPointerEnter(track.event); });
}

void PointerDispatcher::TurnWheel(const Input& input) {
    const Pointer& pointer = input.Primary();
    const PointerEvent event{pointer.id, pointer.button, pointer.position, pointer.position, {}};
    SceneObject* const object = FindHandler<WheelHandler>(Interface::Current().ObjectAt(pointer.position));
    Tell<WheelHandler>(object, [&](WheelHandler& handler) { handler.OnWheel(event, input.Wheel()); });
}

}  // namespace Engine
