#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Handle.h"
#include "liveops/html/adapter/RAdapter.h"
#include "liveops/html/container/HostEvent.h"
#include "liveops/html/container/HtmlEvents.h"
#include "liveops/html/dom/PageContext.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class CssData;
class ImageDownloader;
class SelectionHandler;
class WebStylesheets;
enum class HtmlGenerationStyle;

// Shows a page: reads it, lays it out and paints it. The program lays it out and paints it again when it asks
// for that. HtmlInput lets somebody point at it.
class HtmlContainerInt : public Engine::Handled {
public:
    struct Settings {
        // Round corners get hard edges.
        bool avoidGeometryAntialias = false;
        // Pictures beside the page are read at once, and not while the game goes on.
        bool avoidAsyncImagesLoading = false;
        // Pictures are wanted when the page is laid out, and not only once they come into sight.
        bool avoidImagesLateLoading = false;
        bool isSelectionEnabled = true, isContextMenuEnabled = true;
        // Of selected text; without a colour letters keep their own, and the ground is blue.
        RColor selectionForeColor, selectionBackColor;
        // What its menu speaks.
        std::string language = "en";
        // Where the files lie that a page may ask for. Without it, it gets none.
        std::filesystem::path folder;
        // It goes on paper: lines and rows aren't cut in two where one sheet of PageSize ends and the next
        // begins, and style sheets may have rules for paper. Set before the page.
        bool isPaged = false;
        // Where the first page begins when nothing limits its height.
        double marginLeft = 0, marginTop = 0;
    };

    // Whoever hears one may show another page. Who follows a link may even destroy the container, and then
    // nothing more happens.
    struct Events {
        // The page has been laid out with all its style sheets, and keeps its boxes from now on.
        Engine::Event<> loadComplete;
        HostEvent<HtmlLinkClickedEventArgs&> linkClicked;
        HostEvent<const HtmlRefreshEventArgs&> refresh;
        Engine::Event<const HtmlScrollEventArgs&> scrollChange;
        Engine::Event<const HtmlRenderErrorEventArgs&> renderError;
        HostEvent<HtmlStylesheetLoadEventArgs&> stylesheetLoad;
        HostEvent<HtmlImageLoadEventArgs&> imageLoad;
    };

    // Shares of the screen are shares of the canvas.
    HtmlContainerInt(RAdapter& adapter, RSize canvas);
    ~HtmlContainerInt();
    HtmlContainerInt(const HtmlContainerInt&) = delete;
    HtmlContainerInt& operator=(const HtmlContainerInt&) = delete;

    Settings settings;
    Events events;

    RAdapter& Adapter() const { return adapter; }

    // Takes the place of the page before. An empty text leaves none. The program may have other rules than
    // the usual ones for how a page looks that says nothing.
    void SetHtml(std::string_view htmlSource, std::shared_ptr<const CssData> baseCssData = {});
    void Clear();
    std::string GetHtml(HtmlGenerationStyle style) const;
    // None without a page.
    CssBox* Root() const;
    const CssData& Styles() const { return *styles; }
    std::string_view Media() const { return settings.isPaged ? "print" : "all"; }
    SelectionHandler* Selection() const;

    // Where the page lies, and how wide and high it may get; 0 for as much as it needs.
    RPoint location;
    RSize maxSize;
    // Added to where everything lies: negative once the page has scrolled down.
    RPoint scrollOffset;
    // What is seen of the page at a time; nothing shows without.
    RSize PageSize() const { return context->pageSize; }
    void SetPageSize(RSize size) { context->pageSize = size; }
    // What it needs, once laid out.
    RSize ActualSize() const { return actualSize; }

    void PerformLayout(RGraphics& graphics);
    void PerformPaint(RGraphics& graphics);

    // Places are those of the program's own space.
    RPoint OffsetByScroll(RPoint place) const { return place - scrollOffset; }
    // Of the innermost element there that has it, or the nearest one around that does.
    std::optional<std::string> GetAttributeAt(RPoint place, std::string_view attribute) const;
    std::optional<std::string> GetLinkAt(RPoint place) const;
    // Where they lie on the page, before it scrolls.
    std::vector<LinkElementData> GetLinks() const;
    std::optional<RRect> GetElementRectangle(std::string_view elementId) const;

    // Does something that may fail, which is then told as an error. Only what a program does with a link is
    // its own affair.
    void Try(HtmlRenderErrorType type, const std::string& problem, const std::function<void()>& action) const;
    void ReportError(HtmlRenderErrorType type, const std::string& message,
                     const Engine::Exception& exception = {}) const;
    // Something looks different now; with `layout` it may want more or less room.
    void RequestRefresh(bool layout) const;

    ImageDownloader& GetImageDownloader();
    // Until its style sheets are there a page shows without them, and then it is read again.
    bool HasItsStylesheets() const;
    // A file in the page's folder. None for a name that would lead out of it.
    std::optional<std::filesystem::path> FileBeside(std::string_view name) const;
    // For what happens later: expires with the page. And for what goes on within the page after it has told
    // the program something: as long as it is held, all boxes stay, even when another page is shown by then.
    std::weak_ptr<const void> Page() const { return page; }

private:
    struct Content;

    void Build();
    void Drop();

    RAdapter& adapter;
    std::shared_ptr<PageContext> context;
    std::shared_ptr<Content> page;
    std::shared_ptr<const CssData> styles;  // that the page brought along
    std::unique_ptr<ImageDownloader> downloader;
    std::string source;
    std::shared_ptr<const CssData> baseStyles;
    std::shared_ptr<WebStylesheets> webStylesheets;
    RSize actualSize;
    bool isLoadComplete = false;
};

// http:// and https://
bool IsWebAddress(std::string_view address);

// Does something for a box. An error ends that, is told to the page's container, and goes no further.
template <class Action>
void ReportingErrors(const HtmlContainerInt* container, HtmlRenderErrorType type, const char* problem,
                     const Action& action) {
    try {
        action();
    } catch (const std::exception&) {
        if (container != nullptr) container->ReportError(type, problem, Engine::CaughtException());
    }
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
