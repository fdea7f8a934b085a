#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "engine/core/Result.h"
#include "engine/core/Service.h"
#include "engine/data/Json.h"

namespace Engine {

struct Picture;

// A picture in the atlas. Lengths are in units of the layouts (1080 to the screen's width), so that the atlas
// may hold it finer or coarser.
struct Sprite {
    // So many of these units make one unit of the world, as the main camera shows it by default.
    static constexpr float perWorldUnit = 100;

    std::uint8_t page = 0;
    Rect texture;  // on the page, from 0 to 1; y goes down there
    Vec2 size;     // with the empty margin that the packer cut off
    Rect trimmed;  // what is left of it, from the lower left of `size`
    Vec2 pivot{0.5f, 0.5f};
    // The borders that keep their size when the picture is stretched: left, top, right, bottom. All 0: none.
    float left = 0, top = 0, right = 0, bottom = 0;

    friend bool operator==(const Sprite&, const Sprite&) = default;

    bool IsSliced() const { return left + top + right + bottom > 0; }
    // Where a share of what the packer left of it lies on the page.
    Vec2 OnPage(Vec2 share) const;
    // The same picture, of which only the part between two shares of its width and height is seen.
    Sprite Cut(Vec2 from, Vec2 to) const;
};

// All pictures of the game by name: "ui/btn-green", "pieces/RedCandy". What the build made of the sources is
// listed in "sprites.json", which is read when the first picture is asked for; only drawing needs the pages
// themselves.
class Sprites : public Service<Sprites> {
public:
    // Reads the list (again); a broken one is reported and leaves every name a stand-in.
    void Load();

    // A name that nobody knows is logged once and gives a stand-in that can't be overlooked.
    const Sprite& Get(Name name);
    bool Contains(Name name);
    // What pictures are drawn from: a file within the content, or a picture from elsewhere. The stand-in has
    // neither.
    struct Page {
        std::string file;
        std::shared_ptr<const Picture> picture;
        std::uint32_t changes = 0;
        std::uint32_t sum = 0;  // of the file, as it was written
        Vec2 size;              // in pixels
    };
    const std::vector<Page>& Pages();
    // Grows whenever one of them gets other pictures.
    std::uint32_t PageChanges() const { return pageChanges; }

    // Pictures that needn't always be there, such as those of one part of the park: a folder of the content
    // with pages and a list of its own. They are there as long as somebody holds them.
    class Bundle;
    Result<std::shared_ptr<const Bundle>> Open(const std::string& folder);

    // It will soon be drawn, so that its page may be read before that would hold up a frame.
    void Expect(Name name);
    // For whoever draws: the pages expected since this was last asked.
    std::vector<std::uint8_t> TakeExpected() { return std::exchange(expected, {}); }

    // One made in code, for tests and tools.
    void Put(Name name, const Sprite& sprite);

    // One that didn't come with the game: an offer's. It has a page to itself until it is removed, and a
    // pixel of it is as large as a unit of the layouts. False when there is no page left.
    bool Add(Name name, Picture picture);
    void Remove(Name name);

private:
    struct Listing {
        std::vector<Name> names;
        std::vector<std::uint8_t> pages;
    };
    // All of a folder's list or, when that is broken, nothing.
    Listing Read(const std::string& folder);
    void Close(const Listing& listing);
    bool HasRoomFor(std::size_t morePages) const;
    std::uint8_t TakePage(Page page);
    void FreePage(std::uint8_t page);

    bool isLoaded = false;
    std::vector<Page> pages;
    std::uint32_t pageChanges = 0;
    // Those that removed pictures left.
    std::vector<std::uint8_t> freePages;
    std::vector<std::uint8_t> expected;
    std::map<std::string, std::weak_ptr<const Bundle>> bundles;
    // Bundles of an earlier list know by it that there is nothing left to close.
    std::shared_ptr<Sprites*> door;
    std::vector<Sprite> sprites;
    // Where in `sprites` a picture stands, by its name's number. At 0 stands the stand-in.
    std::vector<std::uint32_t> places;
    std::vector<Name> reported;
};

}  // namespace Engine
