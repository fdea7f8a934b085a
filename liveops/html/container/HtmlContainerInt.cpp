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
    webStylesheets = std::make_unique<WebStylesheets>(*this, [this] {
        Build();
        RequestRefresh(true);
    });
    Build();
}

void HtmlContainerInt::Build() {
    Drop();
    StyledPage styled = GenerateCssTree(source, baseStyles, Media(), context);
    if (auto linked = LoadStylesheets(*this, *styled.root)) {
        styled = GenerateCssTree(source, baseStyles, Media(), context, std::move(*linked));
    }
    root = std::move(styled.root);
    styles = std::move(styled.styles);
    page = std::make_shared<int>();
    selection = std::make_unique<SelectionHandler>(*root, *this);
}

void HtmlContainerInt::Clear() {
    Drop();
    downloader.reset();
    webStylesheets.reset();
    isLoadComplete = false;
}

void HtmlContainerInt::Drop() {
    page.reset();
    selection.reset();
    root.reset();
    actualSize = {};
}

std::string HtmlContainerInt::GetHtml(HtmlGenerationStyle style) const {
    return root ? GenerateHtml(*root, *styles, style, false) : "";
}

// Without a widest width the page is as wide as its longest line.
void HtmlContainerInt::PerformLayout(RGraphics& graphics) {
    actualSize = {};
    if (!root) return;
    ++context->layoutPass;
    const double width = maxSize.width > 0 ? maxSize.width : std::ceil(OuterWidthsOf(*root, graphics).most);
    root->SetContainingWidth(width);
    root->SetLocation(location);
    root->SetSize({width, 0});
    HtmlParser::PerformLayout(*root, graphics);
    MeasureReach(*root);
    const RRect& reach = root->layout.reach;
    actualSize = {reach.Right() - location.x, reach.Bottom() - location.y};
    if (HasItsStylesheets() && !std::exchange(isLoadComplete, true)) events.loadComplete();
}

void HtmlContainerInt::PerformPaint(RGraphics& graphics) {
    const RSize seen = PageSize();
    const RRect clip = maxSize.height > 0
                           ? RRect{location.x, location.y, std::min(maxSize.width, seen.width),
                                   std::min(maxSize.height, seen.height)}
                           : RRect{settings.marginLeft, settings.marginTop, seen.width, seen.height};
    if (!root || clip.IsEmpty()) return;
    graphics.PushClip(clip);
    Paint(*root, {graphics, adapter, scrollOffset, !settings.avoidGeometryAntialias,
                  settings.selectionForeColor, settings.selectionBackColor});
    graphics.PopClip();
}

std::optional<std::string> HtmlContainerInt::GetAttributeAt(RPoint place, std::string_view attribute) const {
    const CssBox* box = root ? DomUtils::GetCssBox(*root, OffsetByScroll(place)) : nullptr;
    for (; box != nullptr; box = box->ParentBox()) {
        if (box->Tag() != nullptr && box->Tag()->HasAttribute(attribute)) {
            return std::string(box->GetAttribute(attribute));
        }
    }
    return {};
}

std::optional<std::string> HtmlContainerInt::GetLinkAt(RPoint place) const {
    const CssBox* link = root ? DomUtils::GetLinkBox(*root, OffsetByScroll(place)) : nullptr;
    return link != nullptr ? std::optional<std::string>(link->HrefLink()) : std::nullopt;
}

std::vector<LinkElementData> HtmlContainerInt::GetLinks() const {
    std::vector<CssBox*> boxes;
    if (root) DomUtils::GetAllLinkBoxes(*root, boxes);
    std::vector<LinkElementData> links;
    for (const CssBox* box : boxes) {
        links.push_back({std::string(box->GetAttribute("id")), std::string(box->HrefLink()),
                         DomUtils::FirstAreaOf(*box)});
    }
    return links;
}

std::optional<RRect> HtmlContainerInt::GetElementRectangle(std::string_view elementId) const {
    const CssBox* box = root ? DomUtils::GetBoxById(*root, elementId) : nullptr;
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

bool HtmlContainerInt::HasItsStylesheets() const { return !webStylesheets->AreUnderWay(); }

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
