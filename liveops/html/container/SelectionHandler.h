#pragma once

#include <chrono>
#include <optional>
#include <string>

#include "liveops/html/adapter/RControl.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class CssRect;
class HtmlContainerInt;

// What somebody has selected of a page: by dragging, by a double click on a word, or all of it. Places are
// those of the page, before it scrolls.
class SelectionHandler {
public:
    // How much of a word is selected: from and up to a letter, told in bytes of its text and in pixels.
    // Without these from its beginning and to its end.
    struct Part {
        std::optional<TextFit> start, end;
    };

    SelectionHandler(CssBox& root, HtmlContainerInt& container) : root(root), container(container) {}

    void HandleMouseDown(RControl& parent, RPoint location, bool isMouseInContainer);
    // Whether this was no click, but the end of something else.
    bool HandleMouseUp(RControl& parent, bool leftMouseButton);
    void HandleMouseMove(RControl& parent, RPoint location);
    void HandleMouseLeave(RControl& parent);

    void SelectWord(RControl& control, RPoint location);
    void SelectAll(RControl& control);
    void ClearSelection();

    std::string GetSelectedText() const;
    std::string GetSelectedHtml() const;
    void CopySelectedHtml() const;

    Part PartOf(const CssRect& word) const;

private:
    using Time = std::chrono::nanoseconds;

    // Where a selection begins or ends: before a letter of a word, or at the word's own edge.
    struct Edge {
        CssRect* word = nullptr;
        std::optional<TextFit> letter;

        friend bool operator==(const Edge&, const Edge&) = default;
    };

    void ExtendTo(RControl& control, RPoint location);
    bool SelectsSomething(RPoint location) const;
    void ShowCursor(RControl& parent, RPoint location);
    // All words from one edge to the other, whichever comes first on the page.
    void Mark();
    RClipboardData Data() const { return {GetSelectedHtml(), GetSelectedText()}; }

    CssBox& root;
    HtmlContainerInt& container;

    Edge start, end;  // as they were made
    bool isBackward = false;
    RPoint startPoint;

    std::optional<Time> lastMouseDown;
    bool isMouseDown = false, isDoubleClick = false, isOnSelection = false;
    // A drag since the last press has selected something.
    bool hasDragged = false;
    bool isCursorChanged = false;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
