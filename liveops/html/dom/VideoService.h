#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// What a service tells about one of its videos. Empty is what it doesn't tell.
struct VideoData {
    std::string title, imageUrl, linkUrl;
};

// A place on the web whose videos pages show in frames.
struct VideoService {
    std::string_view name;
    // Part of the host in a frame's address.
    std::string_view domain;
    // Where it tells about a video: {0} stands for the video.
    std::string_view dataAddress;

    // In its answer the title stands behind these keys, one after the other.
    std::array<std::string_view, 2> titleKeys;
    // The pictures have these names, the best first, and may stand in a list.
    std::string_view imageList;
    std::array<std::string_view, 4> imageNames;
    std::string_view linkKey;

    // None when the frame's address names no video.
    std::optional<std::string> DataAddressOf(std::string_view frameAddress) const;
    // None for an answer that makes no sense.
    std::optional<VideoData> Read(std::string_view answer) const;
};

// The one that a frame's address leads to, or none.
const VideoService* FindVideoService(std::string_view frameAddress);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
