#include "liveops/html/container/ContextMenuHandler.h"

#include <filesystem>
#include <string>

#include "liveops/html/container/ContextMenuTexts.h"
#include "liveops/html/container/HtmlInput.h"
#include "liveops/html/container/SelectionHandler.h"
#include "liveops/html/dom/CssBox.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// Puts a menu together. What a player chooses from it happens later, when the page may be gone: then nothing
// does.
class Menu {
public:
    explicit Menu(HtmlContainerInt& container) : container(container) {}

    void BeginGroup() { beginsGroup = !menu.items.empty(); }
    void Add(std::string_view text, bool enabled, std::string_view problem, std::function<void()> action) {
        const auto click = [page = container.Page(), &container = container, problem = std::string(problem),
                            action = std::move(action)] {
            const auto asked = page.lock();
            if (asked && asked == container.Page().lock())
                container.Try(HtmlRenderErrorType::ContextMenu, problem, action);
        };
        menu.items.push_back({std::string(text), enabled, click, beginsGroup});
        beginsGroup = false;
    }
    const RContextMenu& Whole() const { return menu; }

private:
    HtmlContainerInt& container;
    RContextMenu menu;
    bool beginsGroup = false;
};

}  // namespace

void ShowContextMenu(RControl& parent, HtmlContainerInt& container, CssRect* word, CssBox* link) {
    const ContextMenuTexts& texts = ContextMenuTexts::In(container.settings.language);
    const bool canSelect = container.settings.isSelectionEnabled;
    const bool isVideo = link != nullptr && link->IsVideo();
    Menu menu(container);
    if (link != nullptr) {
        const std::string href(link->HrefLink());
        menu.Add(isVideo ? texts.openVideo : texts.openLink, !href.empty(), "Failed to open link",
                 [&container, link] { HandleLinkClicked(container, *link); });
        if (canSelect) {
            menu.Add(isVideo ? texts.copyVideoUrl : texts.copyLink, !href.empty(),
                     "Failed to copy link url to clipboard",
                     [&container, href] { container.Adapter().SetToClipboard(href); });
        }
        menu.BeginGroup();
    }
    if (word != nullptr && word->IsImage() && !isVideo) {
        const RImagePtr image = word->Image().image;
        const std::string src(word->OwnerBox().Src());
        menu.Add(texts.saveImage, image != nullptr, "Failed to save image", [&container, image, src] {
            const std::filesystem::path name = std::filesystem::path(src).filename();
            container.Adapter().SaveToFile(image, name.string(), name.extension().string());
        });
        if (canSelect) {
            menu.Add(texts.copyImageLink, !src.empty(), "Failed to copy image url to clipboard",
                     [&container, src] { container.Adapter().SetToClipboard(src); });
            if (container.Adapter().CopiesImages()) {
                menu.Add(texts.copyImage, image != nullptr, "Failed to copy image to clipboard",
                         [&container, image] { container.Adapter().SetToClipboard(image); });
            }
        }
        menu.BeginGroup();
    }
    if (canSelect) {
        if (word != nullptr) {
            menu.Add(texts.copy, word->selection != nullptr, "Failed to copy text to clipboard",
                     [&container] { container.Selection()->CopySelectedHtml(); });
        }
        menu.Add(texts.selectAll, true, "Failed to select all text",
                 [&container, &parent] { container.Selection()->SelectAll(parent); });
    }
    if (!menu.Whole().items.empty()) parent.ShowContextMenu(menu.Whole(), parent.MouseLocation());
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
