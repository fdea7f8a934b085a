/*
 * Reads the first picture of a GIF out of memory into RGBA pixels, with giflib. ReadGif opens the
 * bytes, which TakeBytes hands over piece by piece; ReachFirstPicture then goes on to the picture,
 * and only after it are its area and colours known. The rows come last, in the order from
 * OrderOfRows.
 */
#include <gif_lib.h>

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/draw/PictureFormats.h"

namespace Engine {
namespace {

using Bytes = std::span<const std::uint8_t>;

// UserData points to the span given to DGifOpen, which shrinks by what was taken. At its end fewer
// bytes than asked for are returned, which giflib takes for a failure.
int TakeBytes(GifFileType* gif, GifByteType* to, int count) {
    Bytes& left = *static_cast<Bytes*>(gif->UserData);
    const std::size_t taken = std::min(left.size(), static_cast<std::size_t>(count));
    std::copy_n(left.data(), taken, to);
    left = left.subspan(taken);
    return static_cast<int>(taken);
}

// What comes before the first picture says which of its colours is none.
bool ReachFirstPicture(GifFileType& gif, int& transparent) {
    GifRecordType kind = UNDEFINED_RECORD_TYPE;
    while (DGifGetRecordType(&gif, &kind) == GIF_OK && kind == EXTENSION_RECORD_TYPE) {
        int code = 0;
        GifByteType* block = nullptr;
        if (DGifGetExtension(&gif, &code, &block) == GIF_ERROR) return false;
        while (block != nullptr) {
            GraphicsControlBlock control;
            // A block begins with its length.
            if (code == GRAPHICS_EXT_FUNC_CODE && DGifExtensionToGCB(block[0], block + 1, &control) == GIF_OK)
                transparent = control.TransparentColor;
            if (DGifGetExtensionNext(&gif, &block) == GIF_ERROR) return false;
        }
    }
    return kind == IMAGE_DESC_RECORD_TYPE && DGifGetImageDesc(&gif) == GIF_OK;
}

// Interlaced ones bring every eighth row first, then those between.
std::vector<int> OrderOfRows(const GifImageDesc& area) {
    struct Pass {
        int first, step;
    };
    // With ten rows the interlaced order is 0, 8, 4, 2, 6, 1, 3, 5, 7, 9.
    constexpr Pass interlaced[] = {{0, 8}, {4, 8}, {2, 4}, {1, 2}}, plain[] = {{0, 1}};
    std::vector<int> rows;
    for (const Pass pass :
         area.Interlace ? std::span<const Pass>(interlaced) : std::span<const Pass>(plain)) {
        for (int row = pass.first; row < area.Height; row += pass.step) rows.push_back(row);
    }
    return rows;
}

}  // namespace

Result<Picture> ReadGif(Bytes bytes) {
    int error = 0;
    const std::unique_ptr<GifFileType, void (*)(GifFileType*)> gif(
        DGifOpen(&bytes, TakeBytes, &error), [](GifFileType* file) { DGifCloseFile(file, nullptr); });
    if (!gif) return MakeError("This is no GIF");
    if (!IsSizeOfAPicture(gif->SWidth, gif->SHeight)) return TooLargeAPicture();
    // Equals no colour number, so without a control block no colour counts as none.
    int transparent = NO_TRANSPARENT_COLOR;
    if (!ReachFirstPicture(*gif, transparent)) return MakeError("The GIF holds no picture");

    const GifImageDesc& area = gif->Image;
    // The picture's own colours go before those of the whole file.
    const ColorMapObject* const colours = area.ColorMap ? area.ColorMap : gif->SColorMap;
    if (colours == nullptr) return MakeError("The GIF has no colours");
    Picture picture(gif->SWidth, gif->SHeight);
    std::vector<GifPixelType> row(static_cast<std::size_t>(area.Width));
    for (const int y : OrderOfRows(area)) {
        // Rows are unpacked one after the other, so those below the canvas must be read as well
        // before they are skipped.
        if (DGifGetLine(gif.get(), row.data(), area.Width) == GIF_ERROR)
            return MakeError("The GIF is broken");
        if (area.Top + y >= picture.height) continue;
        // What sticks out on the right is cut off: 30 wide at 80 on a canvas of 100 leaves 20.
        for (int x = 0; x < std::min(area.Width, picture.width - area.Left); ++x) {
            if (row[x] == transparent || row[x] >= colours->ColorCount) continue;
            const GifColorType& colour = colours->Colors[row[x]];
            const std::uint8_t pixel[] = {colour.Red, colour.Green, colour.Blue, 255};
            std::copy_n(pixel, 4, picture.At(area.Left + x, area.Top + y));
        }
    }
    return picture;
}

}  // namespace Engine
