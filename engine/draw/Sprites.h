#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "engine/core/Service.h"

namespace Engine {

// A picture in the atlas. Lengths are in units of the layouts (1080 to the screen's width), so that the atlas
// may hold it finer or coarser.
struct Sprite {
    std::uint8_t page = 0;
    Rect texture;  // on the page, from 0 to 1; y goes down there
    Vec2 size;     // with the empty margin that the packer cut off
    Rect trimmed;  // what is left of it, from the lower left of `size`
    Vec2 pivot{0.5f, 0.5f};
    // The borders that keep their size when the picture is stretched: left, top, right, bottom. All 0: none.
    float left = 0, top = 0, right = 0, bottom = 0;

    bool IsSliced() const { return left + top + right + bottom > 0; }
};

// All pictures of the game by name: "ui/btn-green", "pieces/RedCandy". What the build made of the sources is
// listed in "sprites.json"; only drawing needs the pages themselves.
class Sprites : public Service<Sprites> {
public:
    // Reads the list; a broken one is reported and leaves every name a stand-in.
    void Load();

    // A name that nobody knows is logged once and gives a stand-in that can't be overlooked.
    const Sprite& Get(Name name) const;
    bool Contains(Name name) const { return sprites.contains(name); }
    const std::vector<std::string>& Pages() const { return pages; }

private:
    std::vector<std::string> pages;
    std::unordered_map<Name, Sprite> sprites;
    Sprite standIn;
    mutable std::vector<Name> reported;
};

}  // namespace Engine
