/*
 * Fetches pictures by address and writes each to a file named by the SHA-256 of that address.
 * Callers gather in `waiting` under the address; the first one starts the request, and Finish
 * hands the one result, a file or an error, to all of them.
 */
#include "liveops/html/container/ImageDownloader.h"

#include <system_error>

#include "engine/core/Crypto.h"
#include "engine/storage/Files.h"
#include "engine/web/Web.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// Nobody waits longer for a picture than this.
constexpr std::chrono::seconds patience{60};

}  // namespace

std::filesystem::path ImageDownloader::FileFor(std::string_view url) {
    return Engine::Files::Current().PathOf("page-pictures/" + Engine::ToHex(Engine::Sha256(url)));
}

void ImageDownloader::DownloadImage(const std::string& url, OnDownloaded onDownloaded) {
    std::vector<OnDownloaded>& all = waiting[url];
    all.push_back(std::move(onDownloaded));
    // The second caller finds two entries in the list and just waits for the request that is
    // already running.
    if (all.size() > 1) return;
    Engine::WebRequest request;
    request.url = url;
    request.timeout = patience;
    Engine::Web::Current().Send(std::move(request), Engine::Handle(*this),
                                [this, url](const Engine::WebAnswer& answer) { Finish(url, answer); });
}

void ImageDownloader::Finish(const std::string& url, const Engine::WebAnswer& answer) {
    // The list is taken out before anybody is called, so a callback that asks for the same address
    // again starts a new request instead of joining a finished one.
    const std::vector<OnDownloaded> all = std::move(waiting[url]);
    waiting.erase(url);
    const std::filesystem::path file = FileFor(url);
    const std::string kind = answer.headers.Find("Content-Type").value_or("");
    Engine::Result<std::filesystem::path> result = file;
    if (!answer.IsSuccess()) {
        result = Engine::MakeError(answer.error);
    } else if (!ToSmall(kind).starts_with("image")) {
        // "Image/PNG" passes; an answer without a content type counts as "" and fails, and nothing
        // is written then.
        result = Engine::MakeError("Failed to load image, not image content type: " + kind);
    } else if (const Engine::Result<> written = Engine::WriteWholeFile(file, answer.data); !written) {
        result = written.error();
    }
    for (const OnDownloaded& onDownloaded : all) onDownloaded(result);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
