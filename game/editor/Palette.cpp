/*
 * Builds the pages of pieces that the editor offers, by walking through the enums of each kind.
 * MakePalette puts the pages together from the helpers above it, and FindEntry looks up an entry
 * by brush type and detail, where the detail is the enum value as a number. Apart from sweets,
 * pictures and health come from each piece's original tile.
 */
#include "game/editor/Palette.h"

#include <cctype>

#include "engine/core/EnumNames.h"
#include "game/editor/BoardPainter.h"
#include "game/match3/pieces/PieceNames.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {
namespace {

template <class Kind>
PaletteEntry Entry(BrushType type, Kind kind) {
    const Tile& original = OriginalOf(kind);
    return {type, static_cast<int>(kind), std::string(Engine::NameOf(kind)), original.GoalPicture(),
            original.startHealth};
}

// Walks from first up to countOf, so values must run without gaps. Layers start at 1, which leaves
// out the element with value 0.
template <class Kind>
std::vector<PaletteEntry> AllOf(BrushType type, int first = 0) {
    std::vector<PaletteEntry> entries;
    for (int kind = first; kind < countOf<Kind>; ++kind)
        entries.push_back(Entry(type, static_cast<Kind>(kind)));
    return entries;
}

std::vector<PaletteEntry> Sweets() {
    std::vector<PaletteEntry> entries;
    for (int color = 0; color < countOf<CandyType>; ++color) {
        const std::string name(Engine::NameOf(static_cast<CandyType>(color)));
        // No health is given, so mostHealth stays 1.
        entries.push_back({BrushType::Candy, color, name, "pieces/" + name});
    }
    return entries;
}

std::vector<PaletteEntry> Obstacles(bool areWide) {
    std::vector<PaletteEntry> entries;
    for (int kind = 0; kind < countOf<SpecialBlockType>; ++kind) {
        const auto type = static_cast<SpecialBlockType>(kind);
        // These stand for others.
        if (type == SpecialBlockType::Floor || type == SpecialBlockType::ColorCrate) continue;
        // Each obstacle that isn't skipped lands on exactly one of two pages: "Big" if it has a
        // wide size, "Obstacles" if not.
        if (WideSizeOf(type).has_value() == areWide) entries.push_back(Entry(BrushType::SpecialBlock, type));
    }
    return entries;
}

}  // namespace

std::string PaletteEntry::ForPeople() const {
    std::string text;
    for (const char letter : name) {
        // A capital starts a word only after a small letter, so "TeddyBearBasket" becomes "Teddy
        // bear basket", while a run of capitals as in "TNTBox" stays together.
        const bool isNewWord = !text.empty() && std::isupper(letter) && std::islower(text.back());
        if (isNewWord) text += ' ';
        text += isNewWord ? static_cast<char>(std::tolower(letter)) : letter;
    }
    return text;
}

// The pointer leads into pages and is good only while they live unchanged. Null means no page has
// the piece, as with Floor in the pages of MakePalette.
const PaletteEntry* FindEntry(const std::vector<PalettePage>& pages, BrushType type, int detail) {
    for (const PalettePage& page : pages) {
        for (const PaletteEntry& entry : page.entries) {
            if (entry.type == type && entry.detail == detail) return &entry;
        }
    }
    return nullptr;
}

std::vector<PalettePage> MakePalette() {
    return {{"Sweets", Sweets()},
            {"Specials", AllOf<PowerupType>(BrushType::Powerup)},
            {"Obstacles", Obstacles(false)},
            {"Moving", AllOf<MovingGoalType>(BrushType::MovingGoal)},
            {"Layers", AllOf<ElementType>(BrushType::Element, 1)},
            {"Big", Obstacles(true)}};
}

}  // namespace Rivoze::Source::Match3
