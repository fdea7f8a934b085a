#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <string>

#include "liveops/html/dom/DomParser.h"
#include "liveops/view/DynamicViewHTMLParser.h"

using namespace VUV::Liveops::DynamicRenderer;
using namespace HtmlParser;

namespace {

// Goes where layout and painting go, and asks for what they ask.
void Visit(const CssBox& box, int depth) {
    if (depth > 300) std::abort();
    box.ActualFont();
    box.TextShadows();
    box.ActualColor();
    box.ActualMarginLeft();
    for (const auto& child : box.Boxes()) {
        if (child->ParentBox() != &box) std::abort();
        Visit(*child, depth + 1);
    }
}

}  // namespace

// Whatever comes as a page turns into boxes that know how they look, and an offer's into objects.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::string page(reinterpret_cast<const char*>(data), size);
    Visit(*GenerateCssTree(page, CssData::Default(), size % 2 == 0 ? "all" : "portrait").root, 0);
    DynamicViewHTMLParser("<body>" + page, {1080, 1920}).Parse();
    return 0;
}
