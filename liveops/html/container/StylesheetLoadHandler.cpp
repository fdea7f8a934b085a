/*
 * Walks the box tree from the root in document order and gathers the stylesheets of links that
 * suit the container's media into one CssData. The stylesheetLoad event comes first for each link,
 * and what the program sets there decides where the rules come from. As all sheets go into the
 * same data, those of later links count more.
 */
#include "liveops/html/container/StylesheetLoadHandler.h"

#include <string>

#include "engine/storage/Files.h"
#include "liveops/html/container/HtmlContainerInt.h"
#include "liveops/html/container/WebStylesheets.h"
#include "liveops/html/css/CssParser.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

void AddStylesheet(HtmlContainerInt& container, WebStylesheets& web, const CssBox& link, CssData& sheets) {
    HtmlStylesheetLoadEventArgs args{std::string(link.HrefLink()), link.Tag()->Attributes()};
    container.Try(HtmlRenderErrorType::CssParsing, "Failed stylesheet load event",
                  [&] { container.events.stylesheetLoad(args); });
    // What the program sets counts in this order: text, then ready data, then another address.
    // With setSrc empty the link's own address is used.
    if (!args.setStyleSheet.empty()) {
        return CssParser::ParseStyleSheet(sheets, args.setStyleSheet, container.Media());
    }
    if (args.setStyleSheetData) return sheets.Add(*args.setStyleSheetData);
    const std::string& source = args.setSrc.empty() ? args.src : args.setSrc;
    if (IsWebAddress(source)) {
        // The text is empty while the sheet is on its way or after it failed.
        return CssParser::ParseStyleSheet(sheets, web.Get(source), container.Media());
    }
    const auto file = container.FileBeside(source);
    const auto text = file ? Engine::ReadWholeFile(*file) : std::nullopt;
    if (!text) {
        return container.ReportError(HtmlRenderErrorType::CssParsing,
                                     "No stylesheet found by path: " + source);
    }
    CssParser::ParseStyleSheet(sheets, *text, container.Media());
}

void AddSheets(HtmlContainerInt& container, WebStylesheets& web, const CssBox& box,
               std::optional<CssData>& sheets) {
    const std::string_view media = box.GetAttribute("media");
    if (box.IsNamed("link") && EqualsIgnoringCase(box.GetAttribute("rel"), "stylesheet") &&
        (media.empty() || CssParser::Concerns(media, container.Media()))) {
        // Made at the first link that fits, even if its sheet then can't be read, so an empty
        // result means that the page has no such link.
        if (!sheets) sheets.emplace();
        AddStylesheet(container, web, box, *sheets);
    }
    for (const auto& child : box.Boxes()) AddSheets(container, web, *child, sheets);
}

}  // namespace

std::optional<CssData> LoadStylesheets(HtmlContainerInt& container, WebStylesheets& web, const CssBox& root) {
    std::optional<CssData> sheets;
    AddSheets(container, web, root, sheets);
    return sheets;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
