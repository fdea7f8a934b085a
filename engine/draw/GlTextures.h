#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <future>
#include <map>
#include <vector>

#include "engine/draw/DrawPlan.h"
#include "engine/draw/Picture.h"

namespace Engine {

// The pages of pictures and letters on the graphics card. One is read when it is expected or first drawn; of
// those that were not drawn for a while, only as many stay as fit.
class GlTextures {
public:
    using Page = DrawPlan::Page;

    GlTextures() = default;
    GlTextures(GlTextures&&) = default;
    ~GlTextures();

    // Begins to read what is expected, also while there is no graphics card to talk to yet.
    void ReadExpected();
    // Makes ready what one frame needs. Pages that are missing are read side by side.
    void Prepare(const std::vector<Page>& pages);
    // The texture's number; only for pages made ready.
    unsigned Get(Page page) const { return textures.at(page).number; }

private:
    // The picture, and the same at half and at a quarter of the size.
    using Levels = std::array<Picture, 3>;
    struct Texture {
        unsigned number = 0;
        int width = 0, height = 0;
        int comingWidth = 0, comingHeight = 0;
        std::size_t bytes = 0;
        std::uint64_t lastUse = 0;
        std::uint32_t changes = 0;    // of the page, when it was last looked at
        std::future<Levels> reading;  // while it is on its way
    };
    // Begins to read the page's picture, unless that has happened.
    void Read(Texture& texture, std::uint8_t page);
    // For a picture of this size and its smaller copies. It is filled with nothing, which can take as long as
    // reading does.
    void MakeRoom(Texture& texture, int width, int height);
    void TakeWhatWasRead(Texture& texture);
    // Those that will be drawn soon, one a frame, so that none is held up.
    void TakeExpected();
    // Whether a page can stay with all that was needed in this frame.
    bool HasRoomBeside(std::uint8_t expected) const;
    void TakeLetters(Texture& texture, std::uint8_t page);
    void DropClosed();
    void DropOldest();
    void Drop(std::map<Page, Texture>::iterator texture);

    // Enough for home, its dialogs and the pieces of levels. What one frame needs stays in any case.
    static constexpr std::size_t room = 80u << 20;

    std::map<Page, Texture> textures;
    std::size_t used = 0;
    std::uint64_t frame = 0;
};

}  // namespace Engine
