/*
 * Keeps the selection of a page as two edges, start and end, each a word and perhaps a letter
 * within it, and marks the words between them by pointing their `selection` at this handler. A
 * press notes the time and what it hit; moves with the button down then extend the selection or
 * drag selected text away; the release resets the flags and tells whether the click is used up.
 * The start edge is where the selecting began, so it may lie after the end in the text, which
 * isBackward records. An edge without a letter takes in its whole word.
 */
#include "liveops/html/container/SelectionHandler.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "liveops/html/container/ContextMenuHandler.h"
#include "liveops/html/container/HtmlContainerInt.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/dom/DomUtils.h"
#include "liveops/html/dom/HtmlWriter.h"
#include "liveops/html/dom/SelectedText.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

using namespace std::chrono_literals;

// Two presses less than 400 ms apart select by whole words, selected text must be held for more
// than 200 ms before it is dragged, and a press of more than 1000 ms is no click.
constexpr auto doubleClick = 400ms, beforeDragging = 200ms, longestClick = 1000ms;
// A hand isn't steady: less than this is no drag.
constexpr RPoint smallestDrag{1, 5};

// Every word of the page in order, until `visit(word)` has had enough.
template <class Visit>
bool VisitWords(CssBox& box, const Visit& visit) {
    for (CssRect& word : box.Words()) {
        if (!visit(word)) return false;
    }
    return std::ranges::all_of(box.Boxes(), [&](const auto& child) { return VisitWords(*child, visit); });
}

// The word there or, beside a line, the nearest one on it.
CssRect* NearestWord(const CssBox& root, RPoint location) {
    const CssLineBox* line = DomUtils::GetCssLineBox(root, location);
    if (line == nullptr || line->words.empty()) return nullptr;
    if (CssRect* word = DomUtils::GetCssBoxWord(*line, location)) return word;
    if (location.y > line->area.Bottom()) return line->words.back();
    // The last word that starts at or before the place wins: with words at 0, 50 and 90, a place
    // at 60 gives the one at 50. Left of them all, the first one stays.
    CssRect* nearest = line->words.front();
    for (CssRect* word : line->words) {
        if (word->rectangle.x <= location.x) nearest = word;
    }
    return nearest;
}

// The letter of a word that a place lies before. Where a selection ends, one that is half covered counts.
std::optional<TextFit> LetterAt(RControl& control, const CssRect& word, RPoint location, bool isEnd) {
    // A picture has no letters to cut between, so it is selected whole.
    if (word.IsImage()) return {};
    const double x = location.x - word.rectangle.x;
    const CssLineBox* line = DomUtils::GetCssLineBoxByWord(word);
    if (x > word.rectangle.width || (line != nullptr && location.y > line->area.Bottom())) {
        // Right of the word or below its line, all its letters count as passed.
        return TextFit{word.Text().size(), word.rectangle.width};
    }
    if (x <= 0) return TextFit{};
    return control.MeasureString(word.Text(), word.OwnerBox().ActualFont(),
                                 x + (isEnd ? 1.5 * word.LeftGlyphPadding() : 0));
}

}  // namespace

void SelectionHandler::HandleMouseDown(RControl& parent, RPoint location, bool isMouseInContainer) {
    const auto deselect = [&] {
        ClearSelection();
        parent.Invalidate();
    };
    // Returns before isMouseDown is set, so moving into the page from outside selects nothing.
    if (!isMouseInContainer) return deselect();
    const Time now = Engine::Clock::Current().Stopwatch();
    isMouseDown = true;
    isDoubleClick = lastMouseDown && now - *lastMouseDown < doubleClick;
    lastMouseDown = now;
    isOnSelection = false;

    CssRect* word = DomUtils::GetCssBoxWord(root, location);
    const bool isSelected = word != nullptr && word->selection != nullptr;
    if (container.settings.isSelectionEnabled && parent.LeftMouseButton()) {
        isOnSelection = isSelected;
        // A press on selected text keeps it, because it may become a drag; if it doesn't,
        // HandleMouseUp clears the selection.
        if (!isSelected) deselect();
    } else if (parent.RightMouseButton()) {
        if (container.settings.isContextMenuEnabled) {
            ShowContextMenu(parent, container, word, DomUtils::GetLinkBox(root, location));
        }
        if (!isSelected) deselect();
    }
}

// True tells the caller not to treat the release as a click. The flags are reset in any case, so
// that the next press starts afresh.
bool SelectionHandler::HandleMouseUp(RControl& parent, bool leftMouseButton) {
    isMouseDown = false;
    const bool wasDrag = std::exchange(hasDragged, false);
    const bool wasOnSelection = std::exchange(isOnSelection, false);
    if (container.settings.isSelectionEnabled) {
        if (wasDrag) return true;
        if (leftMouseButton && wasOnSelection) {
            ClearSelection();
            parent.Invalidate();
        }
    }
    return !lastMouseDown || Engine::Clock::Current().Stopwatch() - *lastMouseDown > longestClick;
}

void SelectionHandler::HandleMouseMove(RControl& parent, RPoint location) {
    const bool isSelecting = container.settings.isSelectionEnabled && isMouseDown && parent.LeftMouseButton();
    if (!isSelecting) return ShowCursor(parent, location);
    if (!isOnSelection) return ExtendTo(parent, location);
    // The time is there to read, because HandleMouseDown sets it together with isMouseDown.
    if (Engine::Clock::Current().Stopwatch() - *lastMouseDown <= beforeDragging) return;
    isMouseDown = isOnSelection = false;  // the rest is up to whoever takes it
    parent.DoDragDropCopy(Data());
}

void SelectionHandler::HandleMouseLeave(RControl& parent) {
    // The cursor is put back only if this handler changed it, so one set by somebody else stays.
    if (std::exchange(isCursorChanged, false)) parent.SetCursorDefault();
}

void SelectionHandler::ShowCursor(RControl& parent, RPoint location) {
    if (DomUtils::GetLinkBox(root, location) != nullptr) {
        isCursorChanged = true;
        return parent.SetCursorHand();
    }
    const CssRect* word =
        container.settings.isSelectionEnabled ? DomUtils::GetCssBoxWord(root, location) : nullptr;
    // Over selected text the hand could drag it away.
    const bool isText = word != nullptr && !word->IsImage() && word->selection == nullptr;
    if (!isText) return HandleMouseLeave(parent);
    isCursorChanged = true;
    parent.SetCursorIBeam();
}

void SelectionHandler::ExtendTo(RControl& control, RPoint location) {
    CssRect* word = NearestWord(root, location);
    if (word == nullptr) return;
    // The first move after the selection was cleared fixes the start; later ones move only the
    // end. After SelectWord the start is already there, so moving on extends from that word.
    if (start.word == nullptr) {
        startPoint = location;
        start.word = word;
        if (!isDoubleClick) start.letter = LetterAt(control, *word, location, false);
    }
    end = {word, isDoubleClick ? std::nullopt : LetterAt(control, *word, location, true)};
    // Must come before Mark, which clears the marks instead of setting them while this is false.
    hasDragged = SelectsSomething(location);
    Mark();
    isCursorChanged = true;
    control.SetCursorIBeam();
    control.Invalidate();
}

bool SelectionHandler::SelectsSomething(RPoint location) const {
    if (isDoubleClick) return true;
    const RPoint way = location - startPoint;
    // Moving 1 across and 4 down isn't enough; 2 across or 5 down is, as long as the edges differ.
    const bool hasMoved = std::abs(way.x) > smallestDrag.x || std::abs(way.y) >= smallestDrag.y;
    return hasMoved && start != end;
}

void SelectionHandler::Mark() {
    // Counts the edges met in page order; words are marked at an edge and while the count is 1.
    // With words A B C D, start C and end A, A makes it 1 and sets isBackward, B is marked, C
    // makes it 2, and D is cleared. If both edges are one word, the count jumps from 0 to 2 and
    // only that word is marked. Starting at 2 clears them all.
    int edges = hasDragged ? 0 : 2;  // passed so far
    VisitWords(root, [&](CssRect& word) {
        const bool isEdge = edges < 2 && (&word == start.word || &word == end.word);
        if (isEdge && edges == 0) isBackward = &word != start.word;
        if (isEdge) edges += start.word == end.word ? 2 : 1;
        word.selection = isEdge || edges == 1 ? this : nullptr;
        return true;
    });
    // Within one word the order of words says nothing, so the letters decide: from letter 5 to
    // letter 2 is backward.
    if (start.word == end.word && start.letter && end.letter)
        isBackward = end.letter->length < start.letter->length;
}

void SelectionHandler::SelectWord(RControl& control, RPoint location) {
    CssRect* word = container.settings.isSelectionEnabled ? DomUtils::GetCssBoxWord(root, location) : nullptr;
    if (word == nullptr) return;
    ClearSelection();
    // No letters are set, so the whole word is selected.
    start.word = end.word = word;
    startPoint = location;
    word->selection = this;
    control.Invalidate();
}

void SelectionHandler::SelectAll(RControl& control) {
    if (!container.settings.isSelectionEnabled) return;
    ClearSelection();
    VisitWords(root, [this](CssRect& word) {
        // The start stays at the first word while the end moves on to the last; on a page without
        // words both stay null.
        if (start.word == nullptr) start.word = &word;
        end.word = &word;
        word.selection = this;
        return true;
    });
    control.Invalidate();
}

void SelectionHandler::ClearSelection() {
    // Walks the whole page and not just from start to end, so no mark is left whatever the edges
    // are.
    VisitWords(root, [](CssRect& word) {
        word.selection = nullptr;
        return true;
    });
    start = end = {};
    isBackward = false;
}

std::string SelectionHandler::GetSelectedText() const {
    return container.settings.isSelectionEnabled ? GetSelectedPlainText(root) : "";
}

std::string SelectionHandler::GetSelectedHtml() const {
    return container.settings.isSelectionEnabled
               ? GenerateHtml(root, container.Styles(), HtmlGenerationStyle::Inline, true)
               : "";
}

void SelectionHandler::CopySelectedHtml() const {
    // A selection without plain text leaves the clipboard as it was.
    if (const RClipboardData data = Data(); !data.plainText.empty()) container.Adapter().SetToClipboard(data);
}

SelectionHandler::Part SelectionHandler::PartOf(const CssRect& word) const {
    // Puts the edges in reading order, so that the first cuts the beginning of its word and the
    // last cuts the end. Selecting backward from letter 5 to letter 2 of one word gives 2 and 5; a
    // word between the edges gets none for either side and is taken whole.
    const Edge& first = isBackward ? end : start;
    const Edge& last = isBackward ? start : end;
    return {&word == first.word ? first.letter : std::nullopt,
            &word == last.word ? last.letter : std::nullopt};
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
