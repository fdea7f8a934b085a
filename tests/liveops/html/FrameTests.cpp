/*
 * Checks how the address of a video frame leads to a service, and how that service's JSON answer
 * becomes a title, an image and a link. FindVideoService picks the service, DataAddressOf gives
 * the address to ask, and Read turns an answer, written out here as a literal, into a video.
 */
#include <gtest/gtest.h>

#include "liveops/html/dom/VideoService.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

TEST(VideoFrames, AskOnlyForVideosOfKnownServices) {
    const std::pair<const char*, const char*> cases[] = {
        {"https://www.youtube.com/embed/aB-3_x?start=9",
         "https://gdata.youtube.com/feeds/api/videos/aB-3_x?v=2&alt=json"},
        {"http://player.vimeo.com/video/76979871", "https://vimeo.com/api/v2/video/76979871.json"},
        {"https://www.youtube.com/aB", ""},
        {"https://www.youtube.com/embed/..%2f..%2fsecret", ""},
        {"https://notyoutube.com/embed/x", "nobody"},
        {"https://example.org/youtube.com/embed/x", "nobody"},
        {"file:///etc/hostname", "nobody"},
        {"youtube.com/embed/x", "nobody"}};
    for (const auto& [frame, data] : cases) {
        const VideoService* const service = FindVideoService(frame);
        // Keeps three outcomes apart: "nobody" for a null service, an empty string for a known
        // service without a data address, and otherwise the address itself.
        EXPECT_EQ(service != nullptr ? service->DataAddressOf(frame).value_or("") : "nobody", data) << frame;
    }
}

TEST(VideoFrames, ReadWhatTheServicesTell) {
    const VideoService& first = *FindVideoService("https://youtube.com/embed/x");
    const auto video = first.Read(
        R"({"link":[{"href":"http:\/\/v.example\/1"}],"media$title":{"$t":"A \"big\" w\u00fcrfel","type":"plain"},)"
        R"("media$thumbnail":[{"url":"http://i.example/d.jpg","name":"default"},{"url":"http://i.example/h.jpg","name":"hqdefault"}]})");
    ASSERT_TRUE(video);
    EXPECT_EQ(video->title, "A \"big\" würfel");
    // The picture named hqdefault wins although default stands before it in the list.
    EXPECT_EQ(video->imageUrl, "http://i.example/h.jpg");
    EXPECT_EQ(video->linkUrl, "http://v.example/1");

    const VideoService& second = *FindVideoService("https://vimeo.com/video/1");
    const auto other = second.Read(R"([{"title":"Boat","thumbnail_medium":"https:\/\/i.example\/m.jpg"}])");
    ASSERT_TRUE(other);
    EXPECT_EQ(other->imageUrl, "https://i.example/m.jpg");
    EXPECT_EQ(other->linkUrl, "");
    EXPECT_FALSE(second.Read(R"({"title":"never closed)"));
    // An empty list still gives a video, with an empty title, while JSON that breaks off gives
    // none.
    EXPECT_EQ(second.Read("[]")->title, "");
}

}  // namespace
}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
