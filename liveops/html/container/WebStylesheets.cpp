/*
 * Asks for each web stylesheet once and keeps its text by address. Get sends the request on the
 * first call and returns what is there so far; Take stores the answer, counts the request as done
 * and calls onAllThere when none is left. Before a text is stored, relative addresses in its url()
 * are joined to the sheet's own address.
 */
#include "liveops/html/container/WebStylesheets.h"

#include <algorithm>

#include "engine/web/Web.h"
#include "liveops/html/container/HtmlContainerInt.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// "https:", "data:" and the like.
bool HasScheme(std::string_view address) {
    // Only a colon before the first slash, question mark or hash belongs to a scheme:
    // "img/a:b.png" has none.
    return address.substr(0, address.find_first_of("/?#")).find(':') != std::string_view::npos;
}

std::string Combine(std::string_view base, std::string_view relative) {
    base = base.substr(0, base.find_first_of("?#"));
    const std::size_t host = base.find("//") + 2, path = std::min(base.find('/', host), base.size());
    if (relative.starts_with("//")) return std::string(base.substr(0, host - 2)).append(relative);
    if (relative.starts_with('/')) return std::string(base.substr(0, path)).append(relative);
    // An address that ends with its host has no folder; the max keeps the length from going below
    // zero then.
    std::string_view folder = base.substr(path, std::max(base.rfind('/') + 1, path) - path);
    while (relative.starts_with("./") || relative.starts_with("../")) {
        const bool isAbove = relative.starts_with("../");
        relative.remove_prefix(isAbove ? 3 : 2);
        // From "/css/", "../img/x.png" leads to "/img/x.png". Steps above the root are dropped.
        if (isAbove && folder.size() > 1) folder = folder.substr(0, folder.rfind('/', folder.size() - 2) + 1);
    }
    return std::string(base.substr(0, path)).append(folder.empty() ? "/" : folder).append(relative);
}

}  // namespace

std::string_view WebStylesheets::Get(const std::string& url) {
    constexpr std::chrono::seconds patience{60};
    // The empty entry made here marks the address as asked for, so further calls send nothing, not
    // even after a failure.
    const auto [text, isNew] = texts.try_emplace(url);
    if (isNew) {
        ++underWay;
        Engine::WebRequest request;
        request.url = url;
        request.timeout = patience;
        Engine::Web::Current().Send(std::move(request), Engine::Handle(*this),
                                    [this, url](const Engine::WebAnswer& answer) { Take(url, answer); });
    }
    return text->second;
}

void WebStylesheets::Take(const std::string& url, const Engine::WebAnswer& answer) {
    const Engine::Handle self(*this);
    if (answer.IsSuccess()) {
        texts[url] = CorrectRelativeUrls(answer.data, url);
    } else {
        container.ReportError(HtmlRenderErrorType::CssParsing, "Exception in handling stylesheet source",
                              Engine::MakeError(answer.error));
    }
    // Whoever hears of it may show another page, and then this is gone.
    if (!self) return;
    // A copy, because the call may destroy this object and the function in it; no member is
    // touched afterwards.
    const auto tell = onAllThere;
    if (--underWay == 0) tell();
}

std::string CorrectRelativeUrls(std::string_view styleSheet, std::string_view baseUrl) {
    constexpr std::string_view opening = "url(";
    std::string corrected;
    while (true) {
        const std::size_t start = FindIgnoringCase(styleSheet, opening);
        const std::size_t end = start == styleSheet.npos ? start : styleSheet.find(')', start);
        if (end == styleSheet.npos) return corrected.append(styleSheet);
        const std::size_t from = start + opening.size();
        const std::string_view address = Trim(styleSheet.substr(from, end - from), " \t\r\n'\"");
        corrected.append(styleSheet.substr(0, from));
        corrected += address.empty() || HasScheme(address) ? std::string(styleSheet.substr(from, end - from))
                                                           : Combine(baseUrl, address);
        // The closing parenthesis stays and is copied with the next piece. Only addresses that
        // were combined lose their quotes and blanks.
        styleSheet.remove_prefix(end);
    }
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
