#pragma once

#include "liveops/html/container/HtmlContainerInt.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Lets somebody point at a page and press keys upon it. The control is where that happens, and places are
// those within it. What goes wrong is told as an error.
class HtmlInput {
public:
    explicit HtmlInput(HtmlContainerInt& container) : container(container) {}

    void HandleMouseDown(RControl& parent, RPoint location);
    void HandleMouseUp(RControl& parent, RPoint location, RMouseEvent event);
    void HandleMouseDoubleClick(RControl& parent, RPoint location);
    void HandleMouseMove(RControl& parent, RPoint location);
    void HandleMouseLeave(RControl& parent);
    void HandleKeyDown(RControl& parent, RKeyEvent event);

private:
    bool IsMouseInContainer(RPoint location) const;
    template <class Action>
    void Handle(const char* problem, const Action& action);

    HtmlContainerInt& container;
};

// Tells the program. A place within the page is shown; anywhere else only the program can lead.
void HandleLinkClicked(HtmlContainerInt& container, const CssBox& link);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
