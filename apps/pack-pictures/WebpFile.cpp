#include "apps/pack-pictures/WebpFile.h"

#include <webp/encode.h>

#include <stdexcept>

std::string AsWebp(const Engine::Picture& picture, bool isExact) {
    WebPConfig how;
    WebPConfigInit(&how);
    if (isExact) {
        WebPConfigLosslessPreset(&how, 4);
    } else {
        how.quality = 76;
        how.method = 4;
        how.use_sharp_yuv = 1;
    }
    WebPPicture page;
    WebPPictureInit(&page);
    page.use_argb = 1;
    page.width = picture.width;
    page.height = picture.height;
    WebPMemoryWriter written;
    WebPMemoryWriterInit(&written);
    page.writer = WebPMemoryWrite;
    page.custom_ptr = &written;
    const bool isWritten =
        WebPPictureImportRGBA(&page, picture.pixels.data(), picture.width * 4) && WebPEncode(&how, &page);
    std::string bytes(reinterpret_cast<const char*>(written.mem), written.size);
    WebPMemoryWriterClear(&written);
    WebPPictureFree(&page);
    if (!isWritten) throw std::runtime_error("A page can't be written as WebP");
    return bytes;
}
