#include "engine/draw/GlTextures.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <future>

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

// With the colours multiplied by their opacity, so that edges blend without a rim.
Picture ReadPage(const std::filesystem::path& file) {
    Result<Picture> picture = Picture::ReadPng(file);
    if (!picture) {
        LogError("This page of pictures can't be read: " + Describe(picture.error()));
        return StandIn();
    }
    std::uint8_t* const end = picture->pixels.data() + picture->pixels.size();
    for (std::uint8_t* pixel = picture->pixels.data(); pixel != end; pixel += 4) {
        const unsigned opacity = pixel[3];
        if (opacity == 255) continue;
        for (int i = 0; i < 3; ++i) pixel[i] = static_cast<std::uint8_t>((pixel[i] * opacity + 127) / 255);
    }
    return std::move(*picture);
}

void SetSampling(int smallerCopies) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, smallerCopies);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                    smallerCopies ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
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
    std::vector<std::pair<Texture*, std::future<Picture>>> reading;
    for (const Page page : pages) {
        Texture& texture = textures[page];
        texture.lastUse = frame;
        const bool isNew = texture.number == 0;
        if (isNew) glGenTextures(1, &texture.number);
        if (page.kind == DrawList::Kind::Letters) {
            TakeLetters(texture, page.number);
        } else if (isNew) {
            const auto& files = Sprites::Current().Pages();
            const std::string name = page.number < files.size() ? files[page.number] : std::string();
            const auto file = Content::Current().Find(name, {""});
            if (!file && !name.empty()) LogError("There is no page of pictures '" + name + "'");
            reading.emplace_back(&texture, std::async(file ? std::launch::async : std::launch::deferred,
                                                      [file] { return file ? ReadPage(*file) : StandIn(); }));
        }
    }
    for (auto& [texture, picture] : reading) TakePicture(*texture, picture.get());
    DropOldest();
}

void GlTextures::TakePicture(Texture& texture, const Picture& picture) {
    glBindTexture(GL_TEXTURE_2D, texture.number);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, picture.width, picture.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 picture.pixels.data());
    // The room between neighbours on a page lasts for one halving.
    SetSampling(0);
    glGenerateMipmap(GL_TEXTURE_2D);
    texture.bytes = picture.pixels.size() * 5 / 4;
    used += texture.bytes;
}

void GlTextures::TakeLetters(Texture& texture, std::uint8_t page) {
    const LetterPages::Page& letters = LetterPages::Current().Pages().at(page);
    if (texture.bytes != 0 && texture.changes == letters.changes) return;
    constexpr int size = LetterPages::size;
    glBindTexture(GL_TEXTURE_2D, texture.number);
    if (texture.bytes == 0) {
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, size, size);
        SetSampling(0);
        texture.bytes = letters.pixels.size();
        used += texture.bytes;
    }
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, size, size, GL_RED, GL_UNSIGNED_BYTE, letters.pixels.data());
    texture.changes = letters.changes;
}

void GlTextures::DropOldest() {
    while (used > room) {
        const auto oldest =
            std::ranges::min_element(textures, {}, [](const auto& entry) { return entry.second.lastUse; });
        if (oldest->second.lastUse == frame) return;
        glDeleteTextures(1, &oldest->second.number);
        used -= oldest->second.bytes;
        textures.erase(oldest);
    }
}

}  // namespace Engine
