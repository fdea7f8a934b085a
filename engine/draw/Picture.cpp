#include "engine/draw/Picture.h"

#include <png.h>

namespace Engine {
namespace {

Exception Failure(const std::filesystem::path& file, const png_image& png) {
    return MakeError(file.string() + ": " + png.message);
}

}  // namespace

Result<Picture> Picture::ReadPng(const std::filesystem::path& file) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&png, file.c_str())) return Failure(file, png);
    png.format = PNG_FORMAT_RGBA;
    Picture picture(static_cast<int>(png.width), static_cast<int>(png.height));
    if (!png_image_finish_read(&png, nullptr, picture.pixels.data(), 0, nullptr)) return Failure(file, png);
    return picture;
}

Result<> Picture::WritePng(const std::filesystem::path& file) const {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(width);
    png.height = static_cast<png_uint_32>(height);
    png.format = PNG_FORMAT_RGBA;
    // Most of the time would go into making the file a little smaller.
    png.flags = PNG_IMAGE_FLAG_FAST;
    if (!png_image_write_to_file(&png, file.c_str(), 0, pixels.data(), 0, nullptr)) return Failure(file, png);
    return {};
}

}  // namespace Engine
