#pragma once

#include <string>
#include <vector>

#include "engine/core/Name.h"
#include "game/editor/Brush.h"

namespace Rivoze::Source::Match3 {

// One thing that can be put on a board. What the editor tells of it stands in the piece's template, so that
// new obstacles are offered as soon as they have one.
struct PaletteEntry {
    BrushType type;
    int detail;
    std::string name;  // as files write it
    Engine::Name picture;
    int mostHealth = 1;
    // With which it is painted unless somebody wants another. Parcels rarely ask for hundreds of sweets.
    int UsualHealth() const { return mostHealth < 100 ? mostHealth : 1; }

    // "Teddy bear basket"
    std::string ForPeople() const;
};

// A page of them: what is alike.
struct PalettePage {
    std::string name;
    std::vector<PaletteEntry> entries;
};

const PaletteEntry* FindEntry(const std::vector<PalettePage>& pages, BrushType type, int detail);

std::vector<PalettePage> MakePalette();

}  // namespace Rivoze::Source::Match3
