#include "liveops/html/dom/DomParser.h"

#include <utility>
#include <vector>

#include "liveops/html/css/CssParser.h"
#include "liveops/html/dom/ParseDocument.h"
#include "liveops/html/style/Cascade.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// Rules of later style elements come after those of earlier ones.
void ReadStyleElements(const CssBox& box, CssData& styles, std::string_view media) {
    for (const auto& child : box.Boxes()) {
        if (box.IsNamed("style") && child->Text()) {
            CssParser::ParseStyleSheet(styles, child->Text()->Text(), media);
        }
        ReadStyleElements(*child, styles, media);
    }
}

// White space counts between words and pictures, not between blocks or at the ends of one.
bool IsNeeded(const CssBox& text, const CssBox* previous, const CssBox* next) {
    if (!text.Text()->IsEmptyOrWhitespace()) return true;
    const std::string_view whiteSpace = text.Get(CssProperty::WhiteSpace);
    if (whiteSpace == "pre" || whiteSpace == "pre-wrap") return true;
    if (previous == nullptr && next == nullptr) return true;
    const auto isInline = [&](const CssBox* neighbour) {
        return neighbour != nullptr ? neighbour->IsInline() : text.ParentBox()->IsInline();
    };
    return isInline(previous) && isInline(next);
}

void CorrectTextBoxes(CssBox& box) {
    const CssBox::Children& boxes = box.Boxes();
    std::vector<const CssBox*> needless;
    const CssBox* next = nullptr;
    for (std::size_t i = boxes.size(); i-- > 0;) {
        CssBox& child = *boxes[i];
        if (!child.Text()) {
            CorrectTextBoxes(child);
        } else if (IsNeeded(child, i > 0 ? boxes[i - 1].get() : nullptr, next)) {
            child.ParseToWords();
        } else {
            needless.push_back(&child);
            continue;
        }
        next = &child;
    }
    // They were found from the last to the first.
    box.RemoveBoxes([&](const CssBox& child) {
        if (needless.empty() || &child != needless.back()) return false;
        needless.pop_back();
        return true;
    });
}

}  // namespace

StyledPage GenerateCssTree(std::string html, const std::shared_ptr<const CssData>& baseCssData,
                           std::string_view media, std::shared_ptr<PageContext> page, CssData linked) {
    std::unique_ptr<CssBox> root = ParseDocument(std::move(html), std::move(page));
    auto styles = std::make_shared<CssData>(std::move(linked));
    ReadStyleElements(*root, *styles, media);
    Cascade({baseCssData.get(), styles.get()}).Apply(*root);
    CorrectTextBoxes(*root);
    return {std::move(root), std::move(styles)};
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
