/*
 * Puts an HTML page into the engine's UI and translates between the two spaces: page pixels count
 * down from the top of the view, the object's units count up. View finds the visible part, and
 * SetView hands it to the page as size and scroll offset, laying out again if needed. Drawing,
 * touching and scrolling all go through SetView first, so they agree on where things are. Layout
 * is put off until then or until the height is asked for.
 */
#include "liveops/html/screen/HtmlPage.h"

#include <algorithm>

#include "engine/ui/ScrollView.h"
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
    // Both listeners hold this object's address, so it must not move while the page can raise
    // events.
    page.events.refresh.Subscribe([this](const HtmlRefreshEventArgs& refresh) {
        if (!refresh.layout) return;
        needsLayout = true;
        GetRect().ContentChanged();
    });
    page.events.scrollChange.Subscribe(
        [this](const HtmlScrollEventArgs& scroll) { ScrollTo(scroll.location); });
}

void HtmlPage::SetHtml(std::string_view html, const std::filesystem::path& folder) {
    page.settings.folder = folder;
    page.SetHtml(html);
    needsLayout = true;
    GetRect().ContentChanged();
}

void HtmlPage::LayOut() const {
    // The flag is cleared before the work, so a refresh that comes up during layout sets it again
    // and is not lost.
    if (!std::exchange(needsLayout, false)) return;
    page.maxSize = {pageWidth, 0};
    // Layout needs graphics to measure with; this list is never shown.
    Engine::DrawList unseen;
    ScreenGraphics graphics(unseen, {}, {});
    page.PerformLayout(graphics);
}

float HtmlPage::ContentHeight(float width) const {
    LayOut();
    // A page 1200 high and 540 wide, shown at a width of 270, takes up 600.
    return static_cast<float>(page.ActualSize().height) * width / pageWidth;
}

Engine::Rect HtmlPage::View() const {
    const auto* scroll = Object().GetInParents<Engine::ScrollView>();
    if (scroll == nullptr) return GetRect().LocalRect();
    const auto corners = scroll->View().WorldCorners();
    // The scroll view's corners go through world space into this object's own, where the page's
    // rectangle is also measured.
    const Engine::Placement toObject = Object().WorldPlacement().Inverse();
    const Engine::Vec3 lowerLeft = toObject.Point(corners[0]), upperRight = toObject.Point(corners[2]);
    return {lowerLeft.x, lowerLeft.y, upperRight.x - lowerLeft.x, upperRight.y - lowerLeft.y};
}

// Places in the view are those that the page is painted at and touched at.
void HtmlPage::SetView(const Engine::Rect& view) const {
    const Engine::Rect area = GetRect().LocalRect();
    const float scale = Scale();
    const RSize size{view.width / scale, view.height / scale};
    // What has a fixed place may stand at a share of it.
    if (size != page.PageSize()) needsLayout = true;
    page.SetPageSize(size);
    // Turns negative as the page moves up: with the view's top 300 units below the page's and a
    // scale of 0.5, y is -600.
    page.scrollOffset = {(area.x - view.x) / scale, (view.Top() - area.Top()) / scale};
    LayOut();
}

void HtmlPage::ScrollTo(RPoint place) const {
    constexpr float duration = 0.3f;
    auto* scroll = Object().GetInParents<Engine::ScrollView>();
    const float hidden = scroll != nullptr ? scroll->HiddenSize().y : 0;
    // Also keeps the division below from meeting a zero.
    if (hidden <= 0) return;
    SetView(View());
    // How far the target lies below the view's top, in units. The position falls from 1 at the top
    // to 0: with 1000 hidden, a target 250 below moves it from 1 to 0.75.
    const float below = static_cast<float>(place.y + page.scrollOffset.y) * Scale();
    const Engine::Vec2 now = scroll->NormalizedPosition();
    scroll->ScrollTo({now.x, std::clamp(now.y - below / hidden, 0.0f, 1.0f)}, duration);
}

void HtmlPage::Draw(const Engine::Brush& brush) const {
    const Engine::Rect view = View();
    SetView(view);
    const float scale = Scale();
    Engine::Placement place = Object().WorldPlacement();
    // The origin moves to the view's upper left corner and the axes are scaled, so that
    // ScreenGraphics can work in page pixels.
    place.origin = place.Point({view.x, view.Top()});
    place.right = place.right * scale;
    place.up = place.up * scale;
    const RSize size = page.PageSize();
    ScreenGraphics graphics(brush.list, place, {0, 0, size.width, size.height}, brush.opacity * color.a);
    page.PerformPaint(graphics);
}

RPoint HtmlPage::PlaceAt(Engine::Vec2 pixel) const {
    const Engine::Rect view = View();
    SetView(view);
    const Engine::Vec2 point = FromScreen(pixel);
    return {(point.x - view.x) / Scale(), (view.Top() - point.y) / Scale()};
}

void HtmlPage::OnPointerClick(const Engine::PointerEvent& event) {
    // Where a mouse may select texts, PageMouse knows what was a click.
    const bool isForMouse = page.settings.isSelectionEnabled && event.pointer == Engine::Input::mouse;
    if (page.Root() == nullptr || isForMouse) return;
    // PlaceAt also brings the scroll offset up to date, which OffsetByScroll then uses to get from
    // the view to the page.
    const RPoint place = page.OffsetByScroll(PlaceAt(event.position));
    if (const CssBox* link = DomUtils::GetLinkBox(*page.Root(), place)) {
        HandleLinkClicked(page, *link);
    }
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
