/*
 * Recognizes the player of a known video service by the address of its frame, and reads what the
 * service tells about the video. FindVideoService picks the service by host, DataAddressOf turns
 * the frame's address into the one for the video's data, and Read takes title, picture and link
 * from the JSON answer. Nothing here does the fetching. The services differ only in their table
 * entries, whose keys steer the search through the answer.
 */
#include "liveops/html/dom/VideoService.h"

#include <algorithm>
#include <cctype>
#include <nlohmann/json.hpp>

#include "engine/core/Format.h"
#include "engine/data/Json.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

using Engine::Json;

// The {0} is filled with the name of the video. Picture names stand in order of preference, as
// Read keeps the first address it finds. Without a name for the list, FindPicture looks for a
// member called like the picture.
constexpr std::array<VideoService, 2> services{
    {{"YouTube",
      "youtube.com",
      "https://gdata.youtube.com/feeds/api/videos/{0}?v=2&alt=json",
      {"media$title", "$t"},
      "media$thumbnail",
      {"sddefault", "hqdefault", "mqdefault", "default"},
      "link"},
     {"Vimeo",
      "vimeo.com",
      "https://vimeo.com/api/v2/video/{0}.json",
      {"title", {}},
      {},
      {"thumbnail_large", "thumbnail_medium", "thumbnail_small", {}},
      "url"}}};

// What follows the scheme of an address: its host, and then its path.
std::string_view BehindScheme(std::string_view address) {
    // Any other scheme, or none, gives an empty view, which the callers take for no address.
    for (const std::string_view scheme : {"http://", "https://"}) {
        if (EqualsIgnoringCase(address.substr(0, scheme.size()), scheme))
            return address.substr(scheme.size());
    }
    return {};
}

// The first member of that name, however deep it lies.
const Json* Find(const Json* json, std::string_view key) {
    // Taking null lets searches be chained, as Read does with the two title keys. A member of the
    // object itself comes before deeper ones. The result points into the searched document and
    // must not outlive it.
    if (json == nullptr || !json->is_structured()) return nullptr;
    if (json->is_object() && json->contains(key)) return &json->at(key);
    for (const Json& part : *json) {
        if (const Json* found = Find(&part, key)) return found;
    }
    return nullptr;
}

std::string TextOf(const Json* json) {
    return json != nullptr && json->is_string() ? json->get<std::string>() : std::string();
}

// What is told of a picture: under its name, or in a list of records that say their names.
const Json* FindPicture(const Json& told, std::string_view list, std::string_view name) {
    if (list.empty()) return Find(&told, name);
    const Json* pictures = Find(&told, list);
    if (pictures == nullptr || !pictures->is_array()) return nullptr;
    const auto isNamed = [&](const Json& picture) {
        // It doesn't matter which member holds the name: a record fits as soon as one of its texts
        // equals it.
        return std::ranges::any_of(picture, [&](const Json& text) { return TextOf(&text) == name; });
    };
    const auto found = std::ranges::find_if(*pictures, isNamed);
    return found == pictures->end() ? nullptr : &*found;
}

// The first address that is told there.
std::string AddressIn(const Json* json) {
    if (json == nullptr) return {};
    if (!json->is_structured()) return BehindScheme(TextOf(json)).empty() ? std::string() : TextOf(json);
    for (const Json& part : *json) {
        if (std::string address = AddressIn(&part); !address.empty()) return address;
    }
    return {};
}

}  // namespace

// The video is the second part of the path: /embed/VIDEO. Nothing but its name may get into another address.
std::optional<std::string> VideoService::DataAddressOf(std::string_view frameAddress) const {
    std::string_view path = BehindScheme(frameAddress);
    // Drops the host and the first part of the path: host/embed/abc?x=1 becomes embed/abc?x=1 and
    // then abc?x=1, of which abc remains below. With fewer than two slashes there is no video.
    for (int slash = 0; slash < 2; ++slash) {
        const std::size_t end = path.find('/');
        if (end == std::string_view::npos) return std::nullopt;
        path.remove_prefix(end + 1);
    }
    const std::string_view video = path.substr(0, path.find_first_of("/?#"));
    const bool isName = !video.empty() && std::all_of(video.begin(), video.end(), [](char letter) {
        // The cast is needed because isalnum is undefined for negative values, which a plain char
        // may have.
        return std::isalnum(static_cast<unsigned char>(letter)) || letter == '-' || letter == '_';
    });
    if (!isName) return std::nullopt;
    return Engine::Format(dataAddress, video);
}

std::optional<VideoData> VideoService::Read(std::string_view answer) const {
    try {
        const Json told = Engine::ParseJson(answer);
        const Json* title = Find(&told, titleKeys[0]);
        if (!titleKeys[1].empty()) title = Find(title, titleKeys[1]);
        VideoData video{TextOf(title), {}, AddressIn(Find(&told, linkKey))};
        for (const std::string_view name : imageNames) {
            if (video.imageUrl.empty()) video.imageUrl = AddressIn(FindPicture(told, imageList, name));
        }
        // What the answer lacks stays empty in the result; an answer that can't be parsed gives no
        // result at all.
        return video;
    } catch (const Engine::DataError&) {
        return std::nullopt;
    }
}

// The result points into the table, which lasts as long as the program, so nobody has to free it.
// It is null when the host fits no service.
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
