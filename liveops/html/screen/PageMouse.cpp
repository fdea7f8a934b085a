/*
 * Turns the engine's pointer events, key strokes and a look at the mouse in each frame into calls
 * of one HtmlInput, which gets this object as the control to ask about buttons, place and cursor.
 * Presses, releases and moves store the pointer's place in `position` before they are passed on,
 * because MouseLocation() reads that and not the event. Pointers other than the mouse are passed
 * over. WhenEnabled() has to come first, as it fills `page` and `input`, which the handlers use
 * unchecked.
 */
#include "liveops/html/screen/PageMouse.h"

#include <utility>

#include "engine/app/Cursor.h"
#include "engine/core/Clock.h"
#include "engine/ui/Interface.h"
#include "liveops/html/screen/PageMenu.h"
#include "liveops/html/screen/ScreenGraphics.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

using namespace std::chrono_literals;
using Engine::Input;
using Engine::PointerEvent;

void PageMouse::WhenEnabled() {
    page = Object().Get<HtmlPage>();
    page->Page().settings.isSelectionEnabled = true;
    input.emplace(page->Page());
}

void PageMouse::WhenDisabled() {
    CloseContextMenu();
    // The arrow comes back only if the mouse was over the page, so that a shape set by something
    // else stays.
    if (std::exchange(isOver, false)) SetCursorDefault();
}

void PageMouse::EveryFrame() {
    const Engine::Pointer& pointer = Input::Current().Primary();
    if (pointer.id != Input::mouse || pointer.position == position) return;
    position = pointer.position;
    const bool wasOver = std::exchange(isOver, Engine::Interface::Current().ObjectAt(position) == &Object());
    // With the left button held, moves outside the page still count as moves, so that a selection
    // can go on past its edge.
    if (isOver || LeftMouseButton()) {
        input->HandleMouseMove(*this, MouseLocation());
    } else if (wasOver) {
        input->HandleMouseLeave(*this);
    }
}

void PageMouse::OnPointerDown(const PointerEvent& event) {
    constexpr auto doubleClick = 400ms;
    if (event.pointer != Input::mouse) return;
    position = event.position;
    Engine::Interface::Current().SetFocus(this);
    input->HandleMouseDown(*this, MouseLocation());
    // What is selected begins here, however far the mouse comes until the next frame.
    if (LeftMouseButton()) input->HandleMouseMove(*this, MouseLocation());
    const auto now = Engine::Clock::Current().Stopwatch();
    // Has to be asked before `lastPress` is overwritten. Each press is measured from the one
    // before: presses at 0, 300 and 600 ms make two double clicks.
    const bool isSecond = lastPress && now - *lastPress < doubleClick;
    lastPress = now;
    if (isSecond && LeftMouseButton()) input->HandleMouseDoubleClick(*this, MouseLocation());
}

void PageMouse::OnPointerUp(const PointerEvent& event) {
    if (event.pointer != Input::mouse) return;
    position = event.position;
    input->HandleMouseUp(*this, MouseLocation(), {event.button == Engine::PointerButton::Primary});
}

void PageMouse::OnStroke(const Input::Stroke& stroke) {
    input->HandleKeyDown(*this, {true, stroke.key == "SelectAll", stroke.key == "Copy"});
}

bool PageMouse::IsDown(Engine::PointerButton button) const {
    const Engine::Pointer& pointer = Input::Current().Primary();
    return pointer.id == Input::mouse && pointer.IsDown() && pointer.button == button;
}

void PageMouse::SetCursorDefault() { Engine::ShowCursor(Engine::Cursor::Arrow); }
void PageMouse::SetCursorHand() { Engine::ShowCursor(Engine::Cursor::Hand); }
void PageMouse::SetCursorIBeam() { Engine::ShowCursor(Engine::Cursor::Text); }

TextFit PageMouse::MeasureString(std::string_view text, const RFont& font, double maxWidth) {
    // Measuring asks the font alone and draws nothing, so an empty list without place or clip will
    // do.
    Engine::DrawList unseen;
    return ScreenGraphics(unseen, {}, {}).MeasureString(text, font, maxWidth);
}

void PageMouse::ShowContextMenu(RContextMenu items, RPoint) {
    CloseContextMenu();
    // The menu opens at the mouse's place on the screen; the place handed in isn't used.
    menu = OpenPageMenu(items, position);
}

void PageMouse::CloseContextMenu() {
    if (menu) menu->Destroy();
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
