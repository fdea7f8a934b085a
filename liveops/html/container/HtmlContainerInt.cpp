#include "liveops/html/container/HtmlContainerInt.h"

#include <algorithm>
#include <cmath>

#include "engine/storage/Files.h"
#include "liveops/html/container/ImageDownloader.h"
#include "liveops/html/container/SelectionHandler.h"
#include "liveops/html/container/StylesheetLoadHandler.h"
#include "liveops/html/container/WebStylesheets.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/dom/DomParser.h"
#include "liveops/html/dom/DomUtils.h"
#include "liveops/html/dom/HtmlWriter.h"
#include "liveops/html/layout/BoxLayout.h"
#include "liveops/html/layout/ContentWidths.h"
#include "liveops/html/layout/Reach.h"
#include "liveops/html/paint/Painting.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

struct HtmlContainerInt::Content {
    Content(std::unique_ptr<CssBox> boxes, HtmlContainerInt& container)
        : root(std::move(boxes)),
          selection(*root, container) {}

    std::unique_ptr<CssBox> root;
    SelectionHandler selection;
};

HtmlContainerInt::HtmlContainerInt(RAdapter& adapter, RSize canvas)
    : adapter(adapter),
      context(std::make_shared<PageContext>()) {
    context->canvasWidth = static_cast<int>(canvas.width);
    context->canvasHeight = static_cast<int>(canvas.height);
    context->adapter = &adapter;
    context->container = this;
}

HtmlContainerInt::~HtmlContainerInt() = default;

void HtmlContainerInt::SetHtml(std::string_view htmlSource, std::shared_ptr<const CssData> baseCssData) {
    Clear();
    if (htmlSource.empty()) return;
    source = htmlSource;
    baseStyles = baseCssData ? std::move(baseCssData) : CssData::Default();
    webStylesheets = std::make_shared<WebStylesheets>(*this, [this] {
        Build();
        RequestRefresh(true);
    });
    Build();
}

void HtmlContainerInt::Build() {
    Drop();
    const auto sheets = webStylesheets;
    StyledPage styled = GenerateCssTree(source, baseStyles, Media(), context);
    if (auto linked = LoadStylesheets(*this, *sheets, *styled.root)) {
        if (sheets != webStylesheets) return;  // another page is there by now
        styled = GenerateCssTree(source, baseStyles, Media(), context, std::move(*linked));
    }
    styles = std::move(styled.styles);
    page = std::make_shared<Content>(std::move(styled.root), *this);
}

void HtmlContainerInt::Clear() {
    Drop();
    downloader.reset();
    webStylesheets.reset();
    isLoadComplete = false;
}

void HtmlContainerInt::Drop() {
    page.reset();
    actualSize = {};
}

CssBox* HtmlContainerInt::Root() const { return page ? page->root.get() : nullptr; }

SelectionHandler* HtmlContainerInt::Selection() const { return page ? &page->selection : nullptr; }

std::string HtmlContainerInt::GetHtml(HtmlGenerationStyle style) const {
    return page ? GenerateHtml(*page->root, *styles, style, false) : "";
}

// Without a widest width the page is as wide as its longest line.
void HtmlContainerInt::PerformLayout(RGraphics& graphics) {
    actualSize = {};
    const auto shown = page;
    if (!shown) return;
    CssBox& root = *shown->root;
    ++context->layoutPass;
    const double width = maxSize.width > 0 ? maxSize.width : std::ceil(OuterWidthsOf(root, graphics).most);
    root.SetContainingWidth(width);
    root.SetLocation(location);
    root.SetSize({width, 0});
    HtmlParser::PerformLayout(root, graphics);
    if (shown != page) return;  // the program lays out the other one
    MeasureReach(root);
    const RRect& reach = root.layout.reach;
    actualSize = {reach.Right() - location.x, reach.Bottom() - location.y};
    if (HasItsStylesheets() && !std::exchange(isLoadComplete, true)) events.loadComplete();
}

void HtmlContainerInt::PerformPaint(RGraphics& graphics) {
    const RSize seen = PageSize();
    const RRect clip = maxSize.height > 0
                           ? RRect{location.x, location.y, std::min(maxSize.width, seen.width),
                                   std::min(maxSize.height, seen.height)}
                           : RRect{settings.marginLeft, settings.marginTop, seen.width, seen.height};
    const auto shown = page;
    if (!shown || clip.IsEmpty()) return;
    graphics.PushClip(clip);
    Paint(*shown->root, {graphics, adapter, scrollOffset, !settings.avoidGeometryAntialias,
                         settings.selectionForeColor, settings.selectionBackColor});
    graphics.PopClip();
}

std::optional<std::string> HtmlContainerInt::GetAttributeAt(RPoint place, std::string_view attribute) const {
    const CssBox* box = page ? DomUtils::GetCssBox(*page->root, OffsetByScroll(place)) : nullptr;
    for (; box != nullptr; box = box->ParentBox()) {
        if (box->Tag() != nullptr && box->Tag()->HasAttribute(attribute)) {
            return std::string(box->GetAttribute(attribute));
        }
    }
    return {};
}

std::optional<std::string> HtmlContainerInt::GetLinkAt(RPoint place) const {
    const CssBox* link = page ? DomUtils::GetLinkBox(*page->root, OffsetByScroll(place)) : nullptr;
    return link != nullptr ? std::optional<std::string>(link->HrefLink()) : std::nullopt;
}

std::vector<LinkElementData> HtmlContainerInt::GetLinks() const {
    std::vector<CssBox*> boxes;
    if (page) DomUtils::GetAllLinkBoxes(*page->root, boxes);
    std::vector<LinkElementData> links;
    for (const CssBox* box : boxes) {
        links.push_back({std::string(box->GetAttribute("id")), std::string(box->HrefLink()),
                         DomUtils::FirstAreaOf(*box)});
    }
    return links;
}

std::optional<RRect> HtmlContainerInt::GetElementRectangle(std::string_view elementId) const {
    const CssBox* box = page ? DomUtils::GetBoxById(*page->root, elementId) : nullptr;
    return box != nullptr ? std::optional(DomUtils::FirstAreaOf(*box)) : std::nullopt;
}

void HtmlContainerInt::Try(HtmlRenderErrorType type, const std::string& problem,
                           const std::function<void()>& action) const {
    try {
        action();
    } catch (const HtmlLinkClickedException&) {
        throw;
    } catch (const std::exception&) {
        ReportError(type, problem, Engine::CaughtException());
    }
}

void HtmlContainerInt::ReportError(HtmlRenderErrorType type, const std::string& message,
                                   const Engine::Exception& exception) const {
    events.renderError({type, message, exception});
}

void HtmlContainerInt::RequestRefresh(bool layout) const {
    Try(HtmlRenderErrorType::General, "Failed refresh request", [&] { events.refresh({layout}); });
}

bool HtmlContainerInt::HasItsStylesheets() const { return webStylesheets && !webStylesheets->AreUnderWay(); }

ImageDownloader& HtmlContainerInt::GetImageDownloader() {
    if (!downloader) downloader = std::make_unique<ImageDownloader>();
    return *downloader;
}

std::optional<std::filesystem::path> HtmlContainerInt::FileBeside(std::string_view name) const {
    const auto within = settings.folder.empty() ? std::nullopt : Engine::PathWithin(name);
    if (!within) return {};
    std::filesystem::path file = settings.folder / *within;
    std::error_code ignored;
    // A pipe or a device could hold up whoever reads it.
    return std::filesystem::is_regular_file(file, ignored) ? std::optional(std::move(file)) : std::nullopt;
}

bool IsWebAddress(std::string_view address) {
    return address.starts_with("http://") || address.starts_with("https://");
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
