/*
 * Keeps the canvases in play and the focus, and finds which object a pixel, a finger or a key
 * reaches. Run works in a fixed order: it refits the canvases if the camera has moved, lets the
 * dispatcher handle the pointers, then passes the strokes on, so a press can change the focus
 * before the letters of the same frame arrive. Tap feeds a press and a release back into Input,
 * which is how a back key becomes an ordinary press on a button.
 */
#include "engine/ui/Interface.h"

#include <algorithm>

#include "engine/frame/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/BackKeyButton.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/UiLayout.h"
#include "engine/ui/UiPart.h"

namespace Engine {
namespace {

bool IsOnScreen(Vec2 pixel) {
    const Vec2 size = Screen::Current().Size();
    return Rect{0, 0, size.x, size.y}.Contains(pixel);
}

}  // namespace

Interface::Interface() {
    screenResized = Screen::Current().resized.Subscribe([this] { FitCanvases(); });
}

Interface::~Interface() { Screen::Current().resized.Unsubscribe(screenResized); }

void Interface::Add(Canvas& canvas) {
    // One that comes back takes its old place among those of the same order.
    const auto later = [&](const Canvas* other) { return other->arrival > canvas.arrival; };
    // The list stays sorted by arrival: with 1, 2 and 5 in it, a canvas of arrival 3 goes in
    // before the 5.
    canvases.insert(std::ranges::find_if(canvases, later), &canvas);
}

std::vector<const Canvas*> Interface::FromTheTop() const {
    // Turned round before the stable sort, so that among canvases equal in layer, order and depth
    // the latest arrival comes first.
    std::vector<const Canvas*> sorted(canvases.rbegin(), canvases.rend());
    std::ranges::stable_sort(sorted, [](const Canvas* a, const Canvas* b) {
        if (a->layer != b->layer) return a->layer > b->layer;
        if (a->order != b->order) return a->order > b->order;
        // Cameras look along z.
        return a->Object().Position().z < b->Object().Position().z;
    });
    return sorted;
}

SceneObject* Interface::ObjectAt(Vec2 pixel) const {
    UiLayout::Current().Refresh();
    for (const Canvas* canvas : FromTheTop()) {
        if (SceneObject* hit = canvas->ObjectAt(pixel)) return hit;
    }
    return nullptr;
}

std::optional<Vec2> Interface::MiddleOnScreen(const SceneObject& object) const {
    const UiRect* rect = UiRect::Of(object);
    const Canvas* canvas = object.GetInParents<Canvas>();
    if (!rect || !canvas || !canvas->IsInPlay()) return std::nullopt;
    return canvas->ToScreen(object.WorldPlacement().Point(rect->LocalRect().Center()));
}

bool Interface::IsInReach(const SceneObject& object) const {
    const std::optional<Vec2> middle = MiddleOnScreen(object);
    // The hit may be a child, such as the label on a button, so the walk goes up from it until it
    // meets the object or runs out of parents. A middle off the screen counts as out of reach.
    const SceneObject* hit = middle && IsOnScreen(*middle) ? ObjectAt(*middle) : nullptr;
    while (hit && hit != &object) hit = hit->Parent();
    return hit != nullptr;
}

bool Interface::IsInSight(const SceneObject& object) const {
    const std::optional<Vec2> middle = MiddleOnScreen(object);
    if (!middle || !IsOnScreen(*middle)) return false;
    // The canvas can't be null here: MiddleOnScreen gives no value without one.
    const Vec3 world = object.GetInParents<Canvas>()->ToWorld(*middle);
    // Any ancestor can hide the object, by an opacity of 0 or by a window that leaves the middle
    // out. Each window is in its own object's space, so the point is converted anew at each step.
    for (const SceneObject* at = &object; at; at = at->Parent()) {
        const UiRect* rect = UiRect::Of(*at);
        if (!rect) continue;
        for (const UiPart* part : rect->Parts()) {
            const std::optional<Rect> window = part->Window();
            if (part->Opacity() <= 0) return false;
            if (window && !window->Contains(at->WorldPlacement().Inverse().Point(world).Flat())) return false;
        }
    }
    const SceneObject* hit = ObjectAt(*middle);
    // A hit on the object itself, on a part of it or on something behind it doesn't hide it.
    return !hit || !IsBefore(*hit, object);
}

// Whether an object covers another one that isn't part of it, as the canvases are drawn.
bool Interface::IsBefore(const SceneObject& object, const SceneObject& other) const {
    const Canvas *canvas = object.GetInParents<Canvas>(), *otherCanvas = other.GetInParents<Canvas>();
    if (canvas != otherCanvas) {
        const std::vector<const Canvas*> sorted = FromTheTop();
        // The list begins with the topmost canvas, so the smaller position is the one in front.
        return std::ranges::find(sorted, canvas) < std::ranges::find(sorted, otherCanvas);
    }
    // Lists the sibling indices from the root down to an object. Ways of 0, 2, 1 and 0, 1, 4 part
    // at the second step, and 2 is greater than 1, so the first object is drawn later and covers
    // the other. If one way is the beginning of the other, one object holds the other and neither
    // covers it.
    const auto wayDown = [](const SceneObject* at) {
        std::vector<int> way;
        for (; at->Parent(); at = at->Parent()) way.push_back(at->SiblingIndex());
        std::ranges::reverse(way);
        return way;
    };
    const std::vector<int> way = wayDown(&object), otherWay = wayDown(&other);
    const auto [parting, otherParting] = std::ranges::mismatch(way, otherWay);
    return parting != way.end() && otherParting != otherWay.end() && *parting > *otherParting;
}

void Interface::Tap(const SceneObject& object, int with) {
    const std::optional<Vec2> middle = MiddleOnScreen(object);
    if (!middle) return;
    // Both can be told at once, because Input spreads them over two frames.
    Input::Current().Press(with, *middle);
    Input::Current().Release(with, *middle);
}

void Interface::Run() {
    FollowCamera();
    Input& input = Input::Current();
    pointers.Run(input);
    if (!input.Strokes().empty()) PassOnStrokes();
}

void Interface::FollowCamera() {
    const Placement now = Camera::MainView();
    if (now.origin == view.origin && now.right == view.right) return;
    view = now;
    FitCanvases();
}

void Interface::FitCanvases() {
    for (Canvas* canvas : canvases) {
        if (canvas->IsRoot()) canvas->Fit();
    }
}

// --- Keys

void Interface::SetFocus(Component* component) {
    if (focus == component) return;
    KeyHandler* const before = dynamic_cast<KeyHandler*>(focus.Get());
    // Changed before the old holder is told, so that HasFocus is already false in its
    // WhenFocusLost; an InputField hides its caret by that.
    focus = component;
    if (before) before->WhenFocusLost();
    if (KeyHandler* now = dynamic_cast<KeyHandler*>(focus.Get())) now->WhenFocused();
}

bool Interface::IsTyping() const { return dynamic_cast<const InputField*>(focus.Get()) != nullptr; }

// A press on the focused object or on something within it keeps the focus; one elsewhere, or on
// nothing, ends it.
void Interface::PressedOn(const SceneObject* hit) {
    while (focus && hit && hit != &focus->Object()) hit = hit->Parent();
    if (!hit) SetFocus(nullptr);
}

void Interface::PassOnStrokes() {
    const std::vector<Input::Stroke> strokes = Input::Current().Strokes();
    for (const Input::Stroke& stroke : strokes) {
        if (stroke.key == Input::backKey) {
            // While something has the focus, the back key only ends that; it takes another one to
            // go back.
            focus ? SetFocus(nullptr) : GoBack();
        } else if (KeyHandler* handler = dynamic_cast<KeyHandler*>(focus.Get())) {
            World::Guard(focus->Object(), [&] { handler->OnStroke(stroke); });
        }
    }
}

void Interface::GoBack() {
    // The latest is the way out of what was opened last.
    const auto answering = std::ranges::find_if(backKeyButtons.rbegin(), backKeyButtons.rend(),
                                                [&](auto* button) { return IsInReach(button->Object()); });
    if (answering == backKeyButtons.rend()) return backKeyUnanswered();
    Tap((*answering)->Object());
}

}  // namespace Engine
