#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Handle.h"
#include "engine/core/Result.h"
#include "engine/web/WebRequest.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Fetches the pictures of a page from the web. Each is fetched once, however many boxes want it, and stays
// among the player's files for the next time. When the page goes, nobody is called any more.
class ImageDownloader : public Engine::Handled {
public:
    // The file that holds the picture then.
    using OnDownloaded = std::function<void(const Engine::Result<std::filesystem::path>&)>;

    // Never calls back inside of this.
    void DownloadImage(const std::string& url, OnDownloaded onDownloaded);

    // Where the picture of an address is kept.
    static std::filesystem::path FileFor(std::string_view url);

private:
    void Finish(const std::string& url, const Engine::WebAnswer& answer);

    std::map<std::string, std::vector<OnDownloaded>, std::less<>> waiting;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
