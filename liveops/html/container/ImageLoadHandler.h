#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "liveops/html/container/HtmlEvents.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class HtmlContainerInt;

// Gets one picture for one box: from the program, if it wants to see to that, else from the text of the page
// itself, a file beside the page or the web. What is still on its way when the box goes is dropped.
class ImageLoadHandler : public std::enable_shared_from_this<ImageLoadHandler> {
public:
    // Called once, with or without a picture: inside of LoadImage, or `later`.
    using LoadComplete = std::function<void(bool later)>;

    ImageLoadHandler(HtmlContainerInt& container, LoadComplete onComplete)
        : container(container),
          onComplete(std::move(onComplete)) {}

    void LoadImage(std::string_view src, const CssBox& box);

    // None until it is there, and if it never comes.
    const RImagePtr& Image() const { return answer.image; }
    // What of it to show; empty for all.
    const RRect& Rectangle() const { return answer.part; }
    bool IsComplete() const { return isComplete; }

private:
    void Take(HtmlImageAnswer given);
    void SetFromInlineData(std::string_view src);
    void SetImageFromPath(const std::string& path);
    void SetImageFromFile(const std::filesystem::path& file, bool isFromWeb = false);
    // What went wrong is told to the container.
    void Complete(RImagePtr image, const std::string& problem = {}, const Engine::Exception& error = {});

    HtmlContainerInt& container;
    LoadComplete onComplete;
    HtmlImageAnswer answer;
    bool isLater = false, isAnswered = false, isComplete = false;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
