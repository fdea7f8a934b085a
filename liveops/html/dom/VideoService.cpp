#include "liveops/html/dom/VideoService.h"

#include <algorithm>
#include <cctype>

#include "engine/core/Format.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

constexpr std::array<VideoService, 2> services{
    {{"YouTube",
      "youtube.com",
      "https://gdata.youtube.com/feeds/api/videos/{0}?v=2&alt=json",
      {"media$title", "$t"},
      {"sddefault", "hqdefault", "mqdefault", "default"},
      true,
      "link"},
     {"Vimeo",
      "vimeo.com",
      "https://vimeo.com/api/v2/video/{0}.json",
      {"title", {}},
      {"thumbnail_large", "thumbnail_medium", "thumbnail_small", {}},
      false,
      "url"}}};

// What follows the scheme of an address: its host, and then its path.
std::string_view BehindScheme(std::string_view address) {
    for (const std::string_view scheme : {"http://", "https://"}) {
        if (EqualsIgnoringCase(address.substr(0, scheme.size()), scheme))
            return address.substr(scheme.size());
    }
    return {};
}

std::size_t FindKey(std::string_view answer, std::string_view key, std::size_t from = 0) {
    return answer.find("\"" + std::string(key) + "\"", from);
}

// The text that begins at `start`, up to its closing quote.
std::optional<std::string> ReadText(std::string_view answer, std::size_t start) {
    std::string text;
    for (std::size_t at = start; at < answer.size(); ++at) {
        if (answer[at] == '"') return text;
        const bool isEscaped =
            answer[at] == '\\' && at + 1 < answer.size() && (answer[at + 1] == '"' || answer[at + 1] == '/');
        if (isEscaped) ++at;
        text += answer[at];
    }
    return std::nullopt;
}

std::string ReadAddress(std::string_view answer, std::size_t start) {
    return start == std::string_view::npos ? std::string() : ReadText(answer, start).value_or("");
}

}  // namespace

// The video is the second part of the path: /embed/VIDEO. Nothing but its name may get into another address.
std::optional<std::string> VideoService::DataAddressOf(std::string_view frameAddress) const {
    std::string_view path = BehindScheme(frameAddress);
    for (int slash = 0; slash < 2; ++slash) {
        const std::size_t end = path.find('/');
        if (end == std::string_view::npos) return std::nullopt;
        path.remove_prefix(end + 1);
    }
    const std::string_view video = path.substr(0, path.find_first_of("/?#"));
    const bool isName = !video.empty() && std::all_of(video.begin(), video.end(), [](char letter) {
        return std::isalnum(static_cast<unsigned char>(letter)) || letter == '-' || letter == '_';
    });
    if (!isName) return std::nullopt;
    return Engine::Format(dataAddress, video);
}

std::optional<VideoData> VideoService::Read(std::string_view answer) const {
    VideoData video;
    std::size_t title = 0;
    for (const std::string_view key : titleKeys) {
        if (key.empty() || title == std::string_view::npos) continue;
        title = FindKey(answer, key, title);
        if (title != std::string_view::npos) title += key.size() + 2;
    }
    const std::size_t quote = title == std::string_view::npos ? title : answer.find('"', title);
    if (quote != std::string_view::npos) {
        const std::optional<std::string> text = ReadText(answer, quote + 1);
        if (!text) return std::nullopt;
        video.title = *text;
    }
    for (const std::string_view name : imageNames) {
        const std::size_t found = name.empty() ? std::string_view::npos : FindKey(answer, name);
        if (found == std::string_view::npos) continue;
        video.imageUrl =
            ReadAddress(answer, imageStandsBefore ? answer.rfind("http", found) : answer.find("http", found));
        break;
    }
    const std::size_t link = FindKey(answer, linkKey);
    if (link != std::string_view::npos) video.linkUrl = ReadAddress(answer, answer.find("http", link));
    return video;
}

const VideoService* FindVideoService(std::string_view frameAddress) {
    const std::string_view rest = BehindScheme(frameAddress);
    const std::string host = ToSmall(rest.substr(0, rest.find_first_of("/?#")));
    for (const VideoService& service : services) {
        // youtube.com and www.youtube.com, not myyoutube.com.
        if (host == service.domain || host.ends_with("." + std::string(service.domain))) return &service;
    }
    return nullptr;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
