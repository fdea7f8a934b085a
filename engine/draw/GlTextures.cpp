/*
 * Keeps the textures of picture and letter pages on the card and limits their memory. Prepare goes
 * through one drawing: it starts reading what is missing, waits for that, takes up at most one
 * page that is only expected, and then drops what is closed or old. Pictures are read and halved
 * on threads of their own, while the OpenGL calls stay on the thread that calls Prepare. `used`
 * adds up the bytes of the textures and `frame` counts the drawings; a texture whose `lastUse`
 * equals it is never dropped.
 */
#include "engine/draw/GlTextures.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <bit>
#include <cstring>
#include <future>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "engine/draw/LetterPages.h"
#include "engine/draw/Picture.h"
#include "engine/storage/Content.h"

namespace Engine {
namespace {

// Shown for what can't be read: squares of two loud colours.
Picture StandIn() {
    constexpr int size = 64, square = 16;
    Picture picture(size, size);
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const bool dark = (x / square + y / square) % 2;
            const std::uint8_t pixel[] = {static_cast<std::uint8_t>(dark ? 40 : 255), 0,
                                          static_cast<std::uint8_t>(dark ? 40 : 255), 255};
            std::copy_n(pixel, 4, picture.At(x, y));
        }
    }
    return picture;
}

// It gives a picture even when the file can't be read, so that drawing goes on.
Picture ReadPage(const std::filesystem::path& file) {
    Result<Picture> picture = Picture::Read(file);
    if (picture) return std::move(*picture);
    LogError("This page of pictures can't be read: " + Describe(picture.error()));
    return StandIn();
}

// A pixel in one piece, so that two of its channels can be reckoned with at a time: there is room above each.
using Pixel = std::uint32_t;
constexpr Pixel everySecondChannel = 0x00ff00ff;

Pixel PixelAt(const std::uint8_t* place) {
    Pixel pixel = 0;
    std::memcpy(&pixel, place, sizeof pixel);
    return pixel;
}

// With the colours multiplied by their opacity, so that edges blend without a rim.
Picture ForBlending(Picture picture) {
    constexpr Pixel half = 0x00800080;
    // Together with the shift by 8 that follows, this divides by 255 and rounds. A colour of 200
    // with opacity 128 gives 25600 + 128 = 25728, plus its own upper byte 100 is 25828, and a
    // shift by 8 leaves 100.
    const auto over255 = [](Pixel two) { return two + (two >> 8 & everySecondChannel); };
    std::uint8_t* const begin = picture.pixels.data();
    for (std::size_t at = 0; at < picture.pixels.size(); at += sizeof(Pixel)) {
        const Pixel pixel = PixelAt(begin + at), opacity = pixel >> 24;
        const Pixel redAndBlue = over255((pixel & everySecondChannel) * opacity + half);
        // What was opacity becomes 255 times itself, and so itself again.
        const Pixel greenAndOpacity = over255(((pixel >> 8 & 0xff) | 0xff0000) * opacity + half);
        // Red and blue move down to their places. Green and opacity were taken 8 bits lower
        // before, so their results already lie where they belong.
        const Pixel blended =
            (redAndBlue >> 8 & everySecondChannel) | (greenAndOpacity & ~everySecondChannel);
        std::memcpy(begin + at, &blended, sizeof blended);
    }
    return picture;
}

// What is drawn smaller is taken from here, or from the half of it. The room between neighbours on a page
// lasts for two halvings.
Picture Halve(const Picture& picture) {
    Picture half(std::max(1, picture.width / 2), std::max(1, picture.height / 2));
    // A side of one pixel has no neighbour, so the same pixel is counted again. With an odd side
    // above 1 the last row or column is left out: 5 becomes 2.
    const int right = picture.width > 1 ? 4 : 0, below = picture.height > 1 ? picture.width * 4 : 0;
    for (int y = 0; y < half.height; ++y) {
        const std::uint8_t* const from = picture.At(0, 2 * y);
        std::uint8_t* const to = half.At(0, y);
        for (int x = 0; x < half.width; ++x) {
            // The 2 in each half rounds the mean: 10, 10, 11 and 12 add up to 43, and 45 / 4 gives
            // 11. A sum is at most 1022, so it doesn't run into the channel above.
            Pixel redAndBlue = 0x00020002, greenAndOpacity = redAndBlue;
            for (const int neighbour : {0, right, below, below + right}) {
                const Pixel pixel = PixelAt(from + 8 * x + neighbour);
                redAndBlue += pixel & everySecondChannel;
                greenAndOpacity += pixel >> 8 & everySecondChannel;
            }
            const Pixel mean =
                (redAndBlue >> 2 & everySecondChannel) | (greenAndOpacity >> 2 & everySecondChannel) << 8;
            std::memcpy(to + 4 * x, &mean, sizeof mean);
        }
    }
    return half;
}

// One pixel has no half.
int LevelsOf(int width, int height) {
    // A longer side of 1 gives one level, 2 or 3 give two, and from 4 on there are three.
    return std::min<int>(std::bit_width(static_cast<unsigned>(std::max(width, height))), 3);
}

// With its half and its quarter.
std::size_t BytesOf(int width, int height) { return std::size_t(width) * height * 21 / 4; }

// Begins a new texture that is bound from now on.
void Begin(unsigned& texture, int levels, GLenum format, int width, int height) {
    // Storage from glTexStorage2D keeps its size and format for good, so a change needs a new
    // texture. Deleting number 0 does nothing.
    glDeleteTextures(1, &texture);
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, levels, format, width, height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, levels > 1 ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

}  // namespace

GlTextures::~GlTextures() {
    for (const auto& [page, texture] : textures) glDeleteTextures(1, &texture.number);
}

void GlTextures::Prepare(const std::vector<Page>& pages) {
    ++frame;
    // Pointers into the map stay good while entries are added, and nothing is dropped before they
    // are done with.
    std::vector<Texture*> awaited;
    for (const Page page : pages) {
        Texture& texture = textures[page];
        texture.lastUse = frame;
        if (page.kind == DrawList::Kind::Letters) {
            TakeLetters(texture, page.number);
            continue;
        }
        Read(texture, page.number);
        if (texture.reading.valid()) awaited.push_back(&texture);
    }
    if (!awaited.empty()) {
        Clock& clock = Clock::Current();
        const nanoseconds begun = clock.Stopwatch();
        // All textures are made before the first wait, so that the threads go on reading in the
        // meantime.
        for (Texture* texture : awaited) MakeRoom(*texture, texture->comingWidth, texture->comingHeight);
        for (Texture* texture : awaited) TakeWhatWasRead(*texture);
        // The time spent waiting for pages is taken out of the clock.
        clock.LeaveOut(clock.Stopwatch() - begun);
    }
    TakeExpected();
    DropClosed();
    DropOldest();
}

void GlTextures::Read(Texture& texture, std::uint8_t page) {
    const Sprites::Page& source = Sprites::Current().Pages().at(page);
    const bool isKnown = texture.bytes > 0 || texture.reading.valid();
    // A page is read again only when its count of changes has moved on. One that is still being
    // read counts as known.
    if (isKnown && texture.changes == source.changes) return;
    texture.changes = source.changes;
    const auto file = Content::Current().Find(source.file, {""});
    if (!file && !source.file.empty()) LogError("There is no page of pictures '" + source.file + "'");
    texture.reading = std::async(std::launch::async, [file, given = source.picture] {
        Picture whole = ForBlending(given ? *given : file ? ReadPage(*file) : StandIn());
        Picture half = Halve(whole), quarter = Halve(half);
        return Levels{std::move(whole), std::move(half), std::move(quarter)};
    });
    texture.comingWidth = static_cast<int>(source.size.x);
    texture.comingHeight = static_cast<int>(source.size.y);
}

void GlTextures::MakeRoom(Texture& texture, int width, int height) {
    // A size below 1 isn't known yet. TakeWhatWasRead calls this again with the size of the
    // picture itself.
    if ((texture.width == width && texture.height == height) || width < 1 || height < 1) return;
    Begin(texture.number, LevelsOf(width, height), GL_RGBA8, width, height);
    texture.width = width;
    texture.height = height;
    used -= texture.bytes;
    texture.bytes = BytesOf(width, height);
    used += texture.bytes;
}

void GlTextures::TakeWhatWasRead(Texture& texture) {
    // This waits if the thread isn't done, and leaves `reading` invalid, so that the page isn't
    // taken twice.
    const Levels levels = texture.reading.get();
    MakeRoom(texture, levels[0].width, levels[0].height);
    // MakeRoom binds the texture only when it makes a new one.
    glBindTexture(GL_TEXTURE_2D, texture.number);
    for (int level = 0; level < LevelsOf(texture.width, texture.height); ++level) {
        const Picture& picture = levels[level];
        glTexSubImage2D(GL_TEXTURE_2D, level, 0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE,
                        picture.pixels.data());
    }
}

void GlTextures::ReadExpected() {
    for (const std::uint8_t number : Sprites::Current().TakeExpected()) {
        const Page page{DrawList::Kind::Picture, number};
        // A page that is already there is kept fresh in any case, but a new one is begun only if
        // it fits beside what this drawing uses.
        if (!textures.contains(page) && !HasRoomBeside(number)) continue;
        Texture& texture = textures[page];
        texture.lastUse = frame;
        Read(texture, number);
    }
}

void GlTextures::TakeExpected() {
    ReadExpected();
    const auto there = std::ranges::find_if(textures, [](const auto& entry) {
        const std::future<Levels>& reading = entry.second.reading;
        // Waiting for no time at all only asks whether the thread is done, so an expected page
        // doesn't hold up the drawing.
        return reading.valid() && reading.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    });
    if (there != textures.end()) TakeWhatWasRead(there->second);
}

bool GlTextures::HasRoomBeside(std::uint8_t expected) const {
    const Vec2 size = Sprites::Current().Pages().at(expected).size;
    std::size_t needed = BytesOf(static_cast<int>(size.x), static_cast<int>(size.y));
    for (const auto& [page, texture] : textures) {
        // Older textures can be dropped to make room, so only those of this drawing count. A page
        // of 1024 by 1024 needs 5505024 bytes with its smaller levels.
        if (texture.lastUse != frame) continue;
        needed += texture.bytes > 0 ? texture.bytes : BytesOf(texture.comingWidth, texture.comingHeight);
    }
    return needed <= room;
}

void GlTextures::TakeLetters(Texture& texture, std::uint8_t page) {
    const LetterPages::Page& letters = LetterPages::Current().Pages().at(page);
    if (texture.bytes != 0 && texture.changes == letters.changes) return;
    constexpr int size = LetterPages::size;
    // The texture is made once, and later changes only replace its pixels.
    if (texture.bytes == 0) {
        Begin(texture.number, 1, GL_R8, size, size);
        texture.bytes = letters.pixels.size();
        used += texture.bytes;
    }
    glBindTexture(GL_TEXTURE_2D, texture.number);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, size, size, GL_RED, GL_UNSIGNED_BYTE, letters.pixels.data());
    texture.changes = letters.changes;
}

// Their pictures are gone from the game.
void GlTextures::DropClosed() {
    const std::vector<Sprites::Page>& pages = Sprites::Current().Pages();
    for (auto texture = textures.begin(); texture != textures.end();) {
        // Taken beforehand, as Drop makes the iterator of the dropped entry invalid.
        const auto next = std::next(texture);
        const auto& [page, state] = *texture;
        // A picture page in use has just been brought up to date by Read. For the others a
        // different count means that their pixels are no longer those of the page.
        if (page.kind == DrawList::Kind::Picture && state.lastUse != frame &&
            state.changes != pages.at(page.number).changes)
            Drop(texture);
        texture = next;
    }
}

void GlTextures::DropOldest() {
    while (used > room) {
        const auto oldest =
            std::ranges::min_element(textures, {}, [](const auto& entry) { return entry.second.lastUse; });
        // If even the oldest is from this drawing, all are, and they stay although they take more
        // than `room`.
        if (oldest->second.lastUse == frame) return;
        Drop(oldest);
    }
}

void GlTextures::Drop(std::map<Page, Texture>::iterator texture) {
    glDeleteTextures(1, &texture->second.number);
    // The bytes are subtracted while the entry still exists. Erasing it waits for its thread if
    // that is still reading.
    used -= texture->second.bytes;
    textures.erase(texture);
}

}  // namespace Engine
