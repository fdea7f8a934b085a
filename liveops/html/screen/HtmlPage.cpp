#include "liveops/html/screen/HtmlPage.h"

#include "liveops/html/container/HtmlInput.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/dom/DomUtils.h"
#include "liveops/html/screen/ScreenGraphics.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

constexpr RSize canvas{540, 960};

}  // namespace

HtmlPage::HtmlPage() : page(adapter, canvas) {
    // A finger on a text moves the page.
    page.settings.isSelectionEnabled = false;
    page.events.refresh.Subscribe([this](const HtmlRefreshEventArgs& refresh) {
        if (!refresh.layout) return;
        needsLayout = true;
        GetRect().ContentChanged();
    });
}

void HtmlPage::SetHtml(std::string_view html, const std::filesystem::path& folder) {
    page.settings.folder = folder;
    page.SetHtml(html);
    needsLayout = true;
    GetRect().ContentChanged();
}

void HtmlPage::LayOut() const {
    if (!std::exchange(needsLayout, false)) return;
    page.maxSize = {pageWidth, 0};
    Engine::DrawList unseen;
    ScreenGraphics graphics(unseen, {}, {});
    page.PerformLayout(graphics);
}

float HtmlPage::ContentHeight(float width) const {
    LayOut();
    return static_cast<float>(page.ActualSize().height) * width / pageWidth;
}

void HtmlPage::Draw(const Engine::Brush& brush) const {
    LayOut();
    const Engine::Rect area = GetRect().LocalRect();
    const float scale = Scale();
    Engine::Placement place = Object().WorldPlacement();
    place.origin = place.Point({area.x, area.Top()});
    place.right = place.right * scale;
    place.up = place.up * scale;
    ScreenGraphics graphics(brush.list, place, {0, 0, pageWidth, area.height / scale},
                            brush.opacity * color.a);
    page.SetPageSize({pageWidth, area.height / scale});
    page.PerformPaint(graphics);
}

void HtmlPage::OnPointerClick(const Engine::PointerEvent& event) {
    const Engine::Rect area = GetRect().LocalRect();
    const Engine::Vec2 point = FromScreen(event.position);
    const RPoint place{(point.x - area.x) / Scale(), (area.Top() - point.y) / Scale()};
    if (page.Root() == nullptr) return;
    if (const CssBox* link = DomUtils::GetLinkBox(*page.Root(), page.OffsetByScroll(place))) {
        HandleLinkClicked(page, *link);
    }
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
