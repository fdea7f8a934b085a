#include "engine/draw/Picture.h"

#include <png.h>

namespace Engine {
namespace {

Exception Failure(const std::filesystem::path& file, const png_image& png) {
    return MakeError(file.string() + ": " + png.message);
}

Result<Picture> ReadPixels(png_image& png) {
    png.format = PNG_FORMAT_RGBA;
    Picture picture(static_cast<int>(png.width), static_cast<int>(png.height));
    if (!png_image_finish_read(&png, nullptr, picture.pixels.data(), 0, nullptr))
        return MakeError(png.message);
    return picture;
}

}  // namespace

Result<Picture> Picture::FromPng(std::span<const std::uint8_t> bytes) {
    // A few bytes can claim to be a picture that fills the memory.
    constexpr std::uint64_t mostPixels = 4096 * 4096;
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return MakeError(png.message);
    if (std::uint64_t{png.width} * png.height <= mostPixels) return ReadPixels(png);
    png_image_free(&png);
    return MakeError("The picture is too large");
}

Result<Picture> Picture::ReadPng(const std::filesystem::path& file) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&png, file.c_str())) return Failure(file, png);
    Result<Picture> picture = ReadPixels(png);
    return picture ? picture : Failure(file, png);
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
