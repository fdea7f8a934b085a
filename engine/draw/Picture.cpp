/*
 * Reads pictures of several formats into rows of RGBA bytes and writes them as PNG. From chooses a
 * reader by the first bytes of the data, never by a file's name. The readers here go the same way:
 * they take the size from the header, refuse one that is too large, and only then make the picture
 * and decode into its memory. Failures come back as errors, to which Read adds the file's path.
 */
#include "engine/draw/Picture.h"

#include <png.h>
#include <turbojpeg.h>
#include <webp/decode.h>
#include <webp/demux.h>

#include <memory>
#include <string_view>

#include "engine/draw/PictureFormats.h"
#include "engine/storage/Files.h"

namespace Engine {
namespace {

using Bytes = std::span<const std::uint8_t>;

Result<Picture> FromPng(Bytes bytes) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return MakeError(png.message);
    // Only the header has been read so far, so a false size costs no memory. Leaving here needs
    // png_image_free; png_image_finish_read does that by itself.
    if (!IsSizeOfAPicture(png.width, png.height)) {
        png_image_free(&png);
        return TooLargeAPicture();
    }
    png.format = PNG_FORMAT_RGBA;
    Picture picture(static_cast<int>(png.width), static_cast<int>(png.height));
    if (!png_image_finish_read(&png, nullptr, picture.pixels.data(), 0, nullptr))
        return MakeError(png.message);
    return picture;
}

Result<Picture> FromWebp(Bytes bytes) {
    WebPDecoderConfig how;
    WebPInitDecoderConfig(&how);
    if (WebPGetFeatures(bytes.data(), bytes.size(), &how.input) != VP8_STATUS_OK)
        return MakeError("This is no WebP picture");
    if (!IsSizeOfAPicture(how.input.width, how.input.height)) return TooLargeAPicture();
    Picture picture(how.input.width, how.input.height);
    std::uint8_t* corner = picture.pixels.data();
    // One that moves shows its beginning, which may be a part of its canvas.
    if (how.input.has_animation) {
        // The canvas keeps its full size and the first frame is decoded into its part of it. The
        // rest stays 0, which is transparent.
        const WebPData file{bytes.data(), bytes.size()};
        const std::unique_ptr<WebPDemuxer, void (*)(WebPDemuxer*)> parts(WebPDemux(&file), WebPDemuxDelete);
        WebPIterator first;
        if (!parts || !WebPDemuxGetFrame(parts.get(), 1, &first))
            return MakeError("The moving WebP picture is broken");
        // This points into the file's own bytes, so it outlives the iterator and the demuxer.
        bytes = {first.fragment.bytes, first.fragment.size};
        corner = picture.At(first.x_offset, first.y_offset);
        WebPDemuxReleaseIterator(&first);
    }
    // How many bytes lie before the frame's corner. On a canvas 100 wide, a frame at 10, 5 begins
    // at (5 * 100 + 10) * 4 = 2040.
    const std::size_t before = corner - picture.pixels.data();
    how.options.use_threads = 1;
    how.output.colorspace = MODE_RGBA;
    how.output.is_external_memory = 1;
    // A row is as long as the canvas, not the frame, so that the frame's rows land below each
    // other. The size counts only what is left after the corner, or the decoder could write past
    // the end.
    how.output.u.RGBA = {corner, picture.width * 4, picture.pixels.size() - before};
    if (WebPDecode(bytes.data(), bytes.size(), &how) != VP8_STATUS_OK)
        return MakeError("The WebP picture is broken");
    return picture;
}

Result<Picture> FromJpeg(Bytes bytes) {
    const std::unique_ptr<void, int (*)(tjhandle)> reader(tjInitDecompress(), tjDestroy);
    int width = 0, height = 0, samples = 0, colours = 0;
    if (tjDecompressHeader3(reader.get(), bytes.data(), bytes.size(), &width, &height, &samples, &colours))
        return MakeError(tjGetErrorStr2(reader.get()));
    if (!IsSizeOfAPicture(width, height)) return TooLargeAPicture();
    Picture picture(width, height);
    // One that ends early shows what has arrived.
    if (tjDecompress2(reader.get(), bytes.data(), bytes.size(), picture.pixels.data(), width, 0, height,
                      TJPF_RGBA, 0) &&
        tjGetErrorCode(reader.get()) == TJERR_FATAL)
        return MakeError(tjGetErrorStr2(reader.get()));
    return picture;
}

struct Format {
    std::string_view beginning;
    Result<Picture> (*read)(Bytes);
};

constexpr Format formats[] = {
    {"\x89PNG", FromPng}, {"RIFF", FromWebp}, {"\xFF\xD8", FromJpeg}, {"GIF8", ReadGif}};

}  // namespace

// Data shorter than a beginning doesn't match it, so empty data falls through to the error.
Result<Picture> Picture::From(Bytes bytes) {
    const std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    for (const Format& format : formats) {
        if (text.starts_with(format.beginning)) return format.read(bytes);
    }
    return MakeError("This is no picture");
}

Result<Picture> Picture::Read(const std::filesystem::path& file) {
    // A file that can't be read counts as empty and so ends as no picture, with its path.
    const std::string bytes = ReadWholeFile(file).value_or("");
    Result<Picture> picture = From({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()});
    return picture ? std::move(picture) : MakeError(file.string() + ": " + Describe(picture.error()));
}

Result<> Picture::WritePng(const std::filesystem::path& file) const {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(width);
    png.height = static_cast<png_uint_32>(height);
    png.format = PNG_FORMAT_RGBA;
    // Most of the time would go into making the file a little smaller.
    png.flags = PNG_IMAGE_FLAG_FAST;
    if (png_image_write_to_file(&png, file.c_str(), 0, pixels.data(), 0, nullptr)) return {};
    return MakeError(file.string() + ": " + png.message);
}

}  // namespace Engine
