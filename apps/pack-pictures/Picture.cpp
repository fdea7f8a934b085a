#include "apps/pack-pictures/Picture.h"

#include <png.h>
#include <webp/decode.h>

#include <algorithm>
#include <fstream>
#include <iterator>
#include <stdexcept>

namespace {

namespace fs = std::filesystem;

Picture ReadPng(const fs::path& file) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&png, file.c_str())) throw std::runtime_error(png.message);
    png.format = PNG_FORMAT_RGBA;
    Picture picture(int(png.width), int(png.height));
    if (!png_image_finish_read(&png, nullptr, picture.pixels.data(), 0, nullptr)) {
        throw std::runtime_error(png.message);
    }
    return picture;
}

Picture ReadWebp(const fs::path& file) {
    std::ifstream stream(file, std::ios::binary);
    const std::vector<char> bytes{std::istreambuf_iterator<char>(stream), {}};
    const auto* data = reinterpret_cast<const std::uint8_t*>(bytes.data());
    int width = 0, height = 0;
    if (!WebPGetInfo(data, bytes.size(), &width, &height)) throw std::runtime_error("no WebP picture");
    Picture picture(width, height);
    if (!WebPDecodeRGBAInto(data, bytes.size(), picture.pixels.front().data(), picture.pixels.size() * 4,
                            width * 4)) {
        throw std::runtime_error("broken WebP picture");
    }
    return picture;
}

}  // namespace

Picture Picture::Read(const fs::path& file) {
    try {
        return file.extension() == ".webp" ? ReadWebp(file) : ReadPng(file);
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(file.string() + ": " + error.what());
    }
}

void Picture::WritePng(const fs::path& file) const {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = png_uint_32(width);
    png.height = png_uint_32(height);
    png.format = PNG_FORMAT_RGBA;
    if (!png_image_write_to_file(&png, file.c_str(), 0, pixels.data(), 0, nullptr)) {
        throw std::runtime_error(file.string() + ": " + png.message);
    }
}

Picture::Area Picture::Visible() const {
    int left = width, top = height, right = 0, bottom = 0;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            if (At(x, y)[3] == 0) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = std::max(bottom, y + 1);
        }
    }
    if (right == 0) return {0, 0, 1, 1};
    return {left, top, right - left, bottom - top};
}
