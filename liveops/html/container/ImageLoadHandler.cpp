/*
 * Finds the picture for a box by asking the program first, then going by the src: inline data, a
 * file beside the page, or the web with its kept files. The ways that come to an end meet in
 * Complete, which stores the picture, reports a problem and calls back once. Files are read and
 * decoded on the thread pool unless the settings forbid it, and the result returns to the thread
 * that asked. Work under way holds the handler only weakly, so it can't keep a dropped one alive.
 */
#include "liveops/html/container/ImageLoadHandler.h"

#include <cstdint>
#include <span>
#include <utility>

#include "engine/async/MainThread.h"
#include "engine/async/ThreadPool.h"
#include "engine/storage/Files.h"
#include "liveops/html/container/HtmlContainerInt.h"
#include "liveops/html/container/ImageDownloader.h"
#include "liveops/html/container/InlineData.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

RImagePtr Decode(RAdapter::ImageReader read, std::string_view bytes) {
    // The reader gets a view of the bytes and not a copy, so they must outlive this call.
    return read({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()});
}

RImagePtr ReadImage(RAdapter::ImageReader read, const std::filesystem::path& file, bool isFromWeb) {
    const auto bytes = Engine::ReadWholeFile(file);
    RImagePtr image = bytes ? Decode(read, *bytes) : nullptr;
    // What isn't a picture is fetched again the next time.
    std::error_code ignored;
    if (!image && isFromWeb) std::filesystem::remove(file, ignored);
    return image;
}

}  // namespace

void ImageLoadHandler::LoadImage(std::string_view src, const CssBox& box) {
    HtmlImageLoadEventArgs args{std::string(src),
                                box.Tag() != nullptr ? box.Tag()->Attributes() : HtmlTag::AttributeMap()};
    // The program may keep this callback as long as it likes: it doesn't own the handler, and an
    // answer after the handler is gone does nothing.
    args.callback = [weak = weak_from_this()](HtmlImageAnswer given) {
        if (const auto self = weak.lock()) self->Take(std::move(given));
    };
    container.Try(HtmlRenderErrorType::Image, "Failed image load event",
                  [&] { container.events.imageLoad(args); });
    // An answer given inside the event has already gone through Take, even if `handled` wasn't
    // set. With `handled` set and no answer yet, the handler stays incomplete until the callback
    // comes.
    if (!args.handled && !isAnswered) {
        if (src.empty()) {
            Complete(nullptr);
        } else if (ToSmall(src.substr(0, 10)) == "data:image") {
            SetFromInlineData(src);
        } else {
            SetImageFromPath(std::string(src));
        }
    }
    // Set last, so that whatever completes during the lines above reports false and whatever comes
    // afterwards reports true.
    isLater = true;
}

void ImageLoadHandler::Take(HtmlImageAnswer given) {
    isAnswered = true;
    answer.part = given.part;
    // A picture wins over a path. With neither, this completes without a picture and without an
    // error.
    if (given.image || given.path.empty()) return Complete(std::move(given.image));
    // Pages get only what lies beside them. A program may name any file.
    if (std::filesystem::path(given.path).is_absolute()) return SetImageFromFile(given.path);
    SetImageFromPath(given.path);
}

void ImageLoadHandler::SetFromInlineData(std::string_view src) {
    const auto bytes = ReadInlineImage(src);
    RImagePtr image = bytes ? Decode(container.Adapter().GetImageReader(), *bytes) : nullptr;
    const std::string problem = image ? "" : "Failed extract image from inline data";
    Complete(std::move(image), problem);
}

void ImageLoadHandler::SetImageFromPath(const std::string& path) {
    if (!IsWebAddress(path)) {
        const auto file = container.FileBeside(path);
        return file ? SetImageFromFile(*file)
                    : Complete(nullptr, "Failed load image, invalid source: " + path);
    }
    const std::filesystem::path kept = ImageDownloader::FileFor(path);
    std::error_code ignored;
    // For a missing file file_size returns its largest value and sets the error, so the size alone
    // would pass for a kept picture. An empty file is fetched again.
    if (std::filesystem::file_size(kept, ignored) > 0 && !ignored) return SetImageFromFile(kept, true);
    container.GetImageDownloader().DownloadImage(path, [weak = weak_from_this(), path](const auto& file) {
        const auto self = weak.lock();
        if (!self) return;
        if (file) return self->SetImageFromFile(file.value(), true);
        self->Complete(nullptr, "Failed to load image from URL: " + path, file.error());
    });
}

void ImageLoadHandler::SetImageFromFile(const std::filesystem::path& file, bool isFromWeb) {
    const std::string problem = "Failed to load image from disk: " + file.string();
    // Taken on this thread, so that the work on the pool needs neither the handler nor the
    // container.
    const RAdapter::ImageReader read = container.Adapter().GetImageReader();
    if (container.settings.avoidAsyncImagesLoading) {
        RImagePtr image = ReadImage(read, file, isFromWeb);
        return Complete(image, image ? "" : problem);
    }
    Engine::ThreadPool::Current().Post(
        [weak = weak_from_this(), read, file, isFromWeb, problem, back = Engine::ThisThread()] {
            // Only asks and doesn't lock: a lock could make this thread the last owner, and the
            // handler would then be destroyed here.
            if (weak.expired()) return;
            // Nothing of it stays behind on this thread.
            back.Post([weak, image = ReadImage(read, file, isFromWeb), problem] {
                if (const auto self = weak.lock()) self->Complete(image, image ? "" : problem);
            });
        });
}

void ImageLoadHandler::Complete(RImagePtr image, const std::string& problem, const Engine::Exception& error) {
    // The first result counts; a second answer from the program neither replaces the picture nor
    // calls back again.
    if (std::exchange(isComplete, true)) return;
    answer.image = std::move(image);
    // Keeps the page alive while the error report and the callback run, as either may reach code
    // that lets go of it.
    const auto page = container.Page().lock();
    if (!problem.empty()) container.ReportError(HtmlRenderErrorType::Image, problem, error);
    onComplete(isLater);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
