/*
 * Turns pointer and key input on a control into calls on the page's selection handler, and into
 * followed links. The handlers go through Handle, which does nothing while the container has no
 * selection handler and otherwise runs the step inside the container's Try, so that a failure
 * becomes a KeyboardMouse error. Places arrive relative to the control and are shifted by the
 * scroll before the selection or the boxes see them. A released button goes to the selection
 * first, and a link is followed only if that hasn't used the click up.
 */
#include "liveops/html/container/HtmlInput.h"

#include "liveops/html/container/SelectionHandler.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/dom/DomUtils.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

template <class Action>
void HtmlInput::Handle(const char* problem, const Action& action) {
    SelectionHandler* selection = container.Selection();
    if (selection == nullptr) return;
    // Keeps the page alive until the action and Try have returned, because a followed link calls
    // out to the program.
    const auto page = container.Page().lock();
    container.Try(HtmlRenderErrorType::KeyboardMouse, problem, [&] { action(*selection); });
}

bool HtmlInput::IsMouseInContainer(RPoint location) const {
    const RPoint onPage = container.OffsetByScroll(location) - container.location;
    const RSize size = container.ActualSize();
    // Both edges count as inside: on a page 300 wide, x from 0 to 300 passes.
    return onPage.x >= 0 && onPage.x <= size.width && onPage.y >= 0 && onPage.y <= size.height;
}

void HtmlInput::HandleMouseDown(RControl& parent, RPoint location) {
    Handle("Failed mouse down handle", [&](SelectionHandler& selection) {
        selection.HandleMouseDown(parent, container.OffsetByScroll(location), IsMouseInContainer(location));
    });
}

void HtmlInput::HandleMouseUp(RControl& parent, RPoint location, RMouseEvent event) {
    Handle("Failed mouse up handle", [&](SelectionHandler& selection) {
        // True here means the press was a drag or was held too long, so it must not open the link
        // under it.
        if (selection.HandleMouseUp(parent, event.leftButton)) return;
        if (!event.leftButton || !IsMouseInContainer(location)) return;
        const CssBox* link = DomUtils::GetLinkBox(*container.Root(), container.OffsetByScroll(location));
        if (link != nullptr) HandleLinkClicked(container, *link);
    });
}

void HtmlInput::HandleMouseDoubleClick(RControl& parent, RPoint location) {
    if (!IsMouseInContainer(location)) return;
    Handle("Failed mouse double click handle", [&](SelectionHandler& selection) {
        selection.SelectWord(parent, container.OffsetByScroll(location));
    });
}

void HtmlInput::HandleMouseMove(RControl& parent, RPoint location) {
    if (!IsMouseInContainer(location)) return;
    Handle("Failed mouse move handle", [&](SelectionHandler& selection) {
        selection.HandleMouseMove(parent, container.OffsetByScroll(location));
    });
}

void HtmlInput::HandleMouseLeave(RControl& parent) {
    Handle("Failed mouse leave handle",
           [&](SelectionHandler& selection) { selection.HandleMouseLeave(parent); });
}

void HtmlInput::HandleKeyDown(RControl& parent, RKeyEvent event) {
    if (!event.control) return;
    Handle("Failed key down handle", [&](SelectionHandler& selection) {
        if (event.aKeyCode) selection.SelectAll(parent);
        if (event.cKeyCode) selection.CopySelectedHtml();
    });
}

void HandleLinkClicked(HtmlContainerInt& container, const CssBox& link) {
    HtmlLinkClickedEventArgs args{std::string(link.HrefLink()), link.Tag()->Attributes()};
    // Has to be made before the call: the program's handler may close the page, and this tells
    // afterwards whether the container is still there.
    const Engine::Handle shown(container);
    try {
        container.events.linkClicked(args);
    } catch (const std::exception&) {
        throw HtmlLinkClickedException(Engine::CaughtException());
    }
    // The link is read from args again, so one that the program has changed there is the one
    // followed.
    if (!shown || args.handled || args.link.empty()) return;
    // A lone "#" names no element and goes to the adapter like an outside address, while "#top"
    // looks up "top" in the page.
    if (args.link.size() < 2 || args.link.front() != '#') return container.Adapter().OpenLink(args.link);
    if (const auto target = container.GetElementRectangle(args.link.substr(1))) {
        container.events.scrollChange({target->Location()});
    }
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
