/*
 * Reads one small picture from seven kinds of file and expects the same 16 by 16 pixels from each.
 * A helper hands raw bytes to From instead, for input that must be refused: files cut short,
 * nothing at all, and a header that claims far more than it brings.
 */
#include "engine/draw/Picture.h"

#include <gtest/gtest.h>

#include "engine/storage/Files.h"

namespace Engine {
namespace {

// Each shows a red half and a blue one, and from the interlaced one's first row the canvas shines through.
TEST(PictureTest, EveryFormatIsReadAndBrokenOnesAreRefused) {
    const std::filesystem::path folder = LOOPRIDE_SOURCE "/tests/fuzz/seeds/Pictures";
    const auto read = [](const std::string& bytes) {
        return Picture::From({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()});
    };
    for (const char* name : {"two.png", "two.webp", "two-moving.webp", "two-unpadded.webp", "two.jpg",
                             "two.gif", "two-interlaced.gif"}) {
        SCOPED_TRACE(name);
        const Result<Picture> picture = Picture::Read(folder / name);
        ASSERT_TRUE(picture) << Describe(picture.error());
        ASSERT_EQ(picture->width, 16);
        ASSERT_EQ(picture->height, 16);
        const bool isSeeThrough = std::string(name) == "two-interlaced.gif";
        for (int y = 0; y < 16; ++y) {
            // Columns 2 and 13 lie well inside the halves, away from the edge at 8 where lossy
            // formats blend the colours. The tolerance of 12 allows for what such formats change
            // elsewhere.
            for (const int x : {2, 13}) {
                const std::uint8_t* const pixel = picture->At(x, y);
                EXPECT_EQ(pixel[3], isSeeThrough && y == 0 ? 0 : 255) << y;
                if (pixel[3] == 0) continue;
                EXPECT_NEAR(pixel[0], x < 8 ? 255 : 0, 12) << x << ' ' << y;
                EXPECT_NEAR(pixel[2], x < 8 ? 0 : 255, 12) << x << ' ' << y;
            }
        }
        const std::string whole = ReadWholeFile(folder / name).value();
        EXPECT_FALSE(read(whole.substr(0, 20)));
    }
    EXPECT_FALSE(read(""));
    EXPECT_FALSE(Picture::Read(folder / "none.png"));
    // Twenty bytes that want four gigabytes.
    EXPECT_FALSE(read(std::string("GIF89a\xFF\xFF\xFF\xFF\x80\0\0\0\0\0\0\0\0,", 20)));
}

}  // namespace
}  // namespace Engine
