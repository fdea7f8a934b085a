/*
 * Turns the selected words of a page into plain text. PlainText walks the boxes in page order and
 * takes the selected words of each, then its children, and then adds the line breaks or blanks
 * that its kind calls for; Finish cuts off what was added behind the last selected word.
 * SelectedPartOf cuts a single word to the selection, for HtmlWriter as well.
 */
#include "liveops/html/dom/SelectedText.h"

#include <algorithm>
#include <string_view>

#include "liveops/html/container/SelectionHandler.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

class PlainText {
public:
    void Add(const CssBox& box) {
        for (const CssRect& word : box.Words()) {
            if (word.selection == nullptr) continue;
            Append(SelectedPartOf(word));
            end = text.size();
        }
        if (box.Boxes().empty() && box.Words().empty() && box.Text() && !box.Text()->IsEmpty()) Append(" ");
        const std::string_view display = box.Get(CssProperty::Display);
        if (display != "none" && box.Get(CssProperty::Visibility) != "hidden") {
            for (const auto& child : box.Boxes()) Add(*child);
        }
        // Before the first selected word nothing is added, or the text would begin with the breaks
        // of all boxes passed on the way.
        if (!text.empty()) Separate(box, display);
    }

    // Up to the last selected word.
    std::string Finish() {
        text.resize(end);
        return std::string(Trim(text));
    }

private:
    // White space side by side is one blank, as on the page.
    void Append(std::string_view more) {
        const bool followsGap = text.empty() || IsBlank(text.back());
        if (followsGap && more.starts_with(' ')) more.remove_prefix(1);
        text += more;
    }

    void Separate(const CssBox& box, std::string_view display) {
        if (box.IsNamed("hr")) {
            constexpr std::size_t ruleLength = 80;
            EndLine();
            text += std::string(ruleLength, '-');
        }
        if (box.IsBrElement()) text += '\n';
        if (display == "block" || display == "list-item" || display == "table-row" ||
            display == "table-caption")
            EndLine();
        if (display == "table-cell") Append(" ");
        // A block has just ended its line, so this makes an empty one: "one" becomes "one\n\n",
        // and a block around it adds no third break.
        if (box.IsNamed("p") && !text.ends_with("\n\n")) text += '\n';
    }
    void EndLine() {
        if (!text.ends_with('\n')) text += '\n';
    }

    std::string text;
    std::size_t end = 0;
};

}  // namespace

// The word must have a selection. A missing start or end means that the selection goes on beyond
// that side, and takes the gap there with it. In "Hello", start 1 and end 4 give "ell".
std::string SelectedPartOf(const CssRect& word) {
    const SelectionHandler::Part part = word.selection->PartOf(word);
    const std::string& text = word.Text();
    const std::size_t from = part.start ? std::min(part.start->length, text.size()) : 0;
    // Never less than from, or the length below would wrap around.
    const std::size_t to = part.end ? std::clamp(part.end->length, from, text.size()) : text.size();
    const bool beginsWithGap = !part.start && word.HasSpaceBefore(),
               endsWithGap = !part.end && word.HasSpaceAfter();
    return (beginsWithGap ? " " : "") + text.substr(from, to - from) + (endsWithGap ? " " : "");
}

std::string GetSelectedPlainText(const CssBox& root) {
    PlainText text;
    text.Add(root);
    return text.Finish();
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
