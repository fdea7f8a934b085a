/*
 * Reads the interface as lists of words and presses a button by its name. Both lists walk the
 * active objects of the world, keep what can be reached or seen, and sort it by its place on the
 * screen. Press notes the control's count of presses and the frame before it taps; IsPressUnderWay
 * and HasPressed compare against these notes, so they speak of the latest Press.
 */
#include "engine/ui/UiProbe.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"
#include "engine/text/MarkedText.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Control.h"
#include "engine/ui/Interface.h"
#include "engine/ui/Label.h"

namespace Engine {
namespace {

struct Found {
    Vec2 middle;
    SceneObject* object;
    std::string text;
};

// Larger y comes first, as y points up, and at equal height the one further left. The stable sort
// leaves those at the same spot in the order in which they were visited.
std::vector<Found> FromTheTop(std::vector<Found> found) {
    std::ranges::stable_sort(found, [](const Found& a, const Found& b) {
        return a.middle.y != b.middle.y ? a.middle.y > b.middle.y : a.middle.x < b.middle.x;
    });
    return found;
}

std::vector<std::string> Words(const std::vector<Found>& found) {
    std::vector<std::string> words;
    for (const Found& one : found) words.push_back(one.text);
    return words;
}

// A control answers for itself but has to handle clicks too; for any other click handler the
// canvas groups around it decide.
bool CanBePressed(const SceneObject& object) {
    if (const Control* control = object.Get<Control>())
        return control->CanBePressed() && dynamic_cast<const ClickHandler*>(control);
    return object.Get<ClickHandler>() && CanvasGroup::AllInteractable(object);
}

std::vector<Found> FindButtons() {
    const Interface& interface = Interface::Current();
    std::vector<Found> found;
    World::Current().VisitActive([&](const SceneObject& at) {
        if (CanBePressed(at) && interface.IsInReach(at))
            found.push_back({*interface.MiddleOnScreen(at), const_cast<SceneObject*>(&at), at.Name()});
        return true;
    });
    return FromTheTop(std::move(found));
}

// Markup is dropped, picture marks go too, and line breaks become spaces, so that a text is one
// line. A label with nothing but pictures comes out empty, and Texts leaves it out.
std::string PlainText(const Label& label) {
    std::u32string plain = MarkedText(label.Text(), label.Style()).plain;
    std::erase(plain, MarkedText::pictureMark);
    std::ranges::replace(plain, U'\n', U' ');
    return ToUtf8(plain);
}

}  // namespace

std::vector<std::string> UiProbe::Buttons() const { return Words(FindButtons()); }

std::vector<std::string> UiProbe::Texts() const {
    const Interface& interface = Interface::Current();
    std::vector<Found> found;
    World::Current().VisitActive([&](const SceneObject& at) {
        const Label* label = at.Get<Label>();
        if (!label || !label->IsInPlay() || label->Text().empty() || !interface.IsInSight(at)) return true;
        if (std::string text = PlainText(*label); !text.empty())
            found.push_back({*interface.MiddleOnScreen(at), nullptr, std::move(text)});
        return true;
    });
    return Words(FromTheTop(std::move(found)));
}

void UiProbe::Press(const std::string& name) {
    const std::vector<Found> buttons = FindButtons();
    const auto button = std::ranges::find(buttons, name, &Found::text);
    if (button == buttons.end()) throw std::invalid_argument("no button '" + name + "' can be pressed now");
    // Stays empty for a click handler that is no Control; HasPressed then returns true, as there
    // is no count to compare.
    pressed = button->object->Get<Control>();
    // Read before the tap, so that the tap's own press makes a difference.
    pressesBefore = pressed ? pressed->PressesDone() : 0;
    pressedIn = Clock::Current().Frame();
    Interface::Current().Tap(*button->object, Interface::knowingFinger);
}

bool UiProbe::IsPressUnderWay() const {
    // The press comes in one frame, the release in the next.
    if (Clock::Current().Frame() < pressedIn + 2) return true;
    return pressed && pressed->IsPressUnderWay();
}

bool UiProbe::HasPressed() const {
    // What isn't in sight any more has done its work, or was put away by other work.
    return !pressed || !pressed->IsInPlay() || pressed->PressesDone() != pressesBefore;
}

}  // namespace Engine
