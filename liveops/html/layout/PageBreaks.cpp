#include "liveops/html/layout/PageBreaks.h"

#include <cmath>

#include "liveops/html/container/HtmlContainerInt.h"
#include "liveops/html/dom/CssBox.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

double KeepOnPage(const CssBox& box, double top, double height) {
    const HtmlContainerInt* container = box.HtmlContainer();
    const double page =
        container != nullptr && container->settings.isPaged ? container->PageSize().height : 0;
    if (height >= page) return top;
    const double onPage = std::fmod(top - container->settings.marginTop, page);
    return onPage + height > page && !box.IsFixed() ? top + page - onPage + 1 : top;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
