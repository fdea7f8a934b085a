/*
 * Shows the session's brush and lets its kind, amount and details be chosen. The choices that stay
 * the same are offered once, before anything is marked. A press changes the brush in the session
 * and marks nothing here; all marks, pictures and hidden rows are set in one place, which runs on
 * the first frame and whenever the session reports a change. Choices report a press by its index,
 * so the order in which things are offered has to match the enum or array that the index is turned
 * into.
 */
#include "game/editor/BrushPanel.h"

#include <algorithm>
#include <array>

#include "engine/core/EnumNames.h"

namespace Rivoze::Source::Match3 {
namespace {

// What a cell can be besides holding something.
struct CellBrush {
    BrushType type;
    // Copied into the brush on a press. For Spawner it is a SpawnerBrush, so 0 begins with Add.
    int detail;
    const char *name, *picture;
};
constexpr std::array cellBrushes{
    CellBrush{BrushType::Empty, 0, "Empty", "pieces/Empty"},
    CellBrush{BrushType::Hole, 0, "Hole", "pieces/Hole"},
    CellBrush{BrushType::Floor, 0, "Floor", "pieces/Floor"},
    CellBrush{BrushType::Spawner, 0, "Spawner", "pieces/Spawner"},
    // No element takes the place of all.
    CellBrush{BrushType::Element, static_cast<int>(ElementType::None), "Wipe", "ui/cross"}};

// In the order of BrushMode, as the index of a press is cast to it.
constexpr std::array modeNames{"Cell", "Row", "Column", "All"};

// In the order of SpawnerBrush.
constexpr std::array spawnerBrushes{"Add", "Copy", "Erase"};

// Of parcels, in cells.
constexpr std::array parcelSizes{Coord{2, 8}, Coord{2, 9}, Coord{3, 8}, Coord{3, 9},
                                 Coord{4, 4}, Coord{5, 5}, Coord{8, 3}, Coord{9, 3}};

}  // namespace

void BrushPanel::FirstFrame() {
    OfferAll();
    Listen();
    // Shows the brush that the session has already, without waiting for its first change.
    Refresh();
}

void BrushPanel::OfferAll() {
    const EditorSession& session = EditorSession::Instance();
    std::vector<Choices::Offer> offers;
    // Each page is pictured by its first entry, so no page may be empty.
    for (const PalettePage& one : session.palette)
        offers.push_back({one.name, one.entries.front().picture, one.name});
    pages->Show(offers);
    offers.clear();
    for (const CellBrush& one : cellBrushes) offers.push_back({one.name, one.picture, one.name});
    cells->Show(offers);
    offers.clear();
    for (const char* name : modeNames) offers.push_back({name, {}, name});
    modes->Show(offers);
    offers.clear();
    // The colours before RandomCandy are offered in the order of the enum, so that an index is the
    // colour's own value.
    for (int color = 0; color < static_cast<int>(CandyColor::RandomCandy); ++color) {
        const std::string name(Engine::NameOf(static_cast<CandyColor>(color)));
        offers.push_back({name, "pieces/" + name + "Candy", ""});
    }
    colors->Show(offers);
    offers.clear();
    for (const std::string name : spawnerBrushes) offers.push_back({name + "Spawners", {}, name});
    spawners->Show(offers);
    offers.clear();
    for (const Coord size : parcelSizes) {
        const std::string name = std::to_string(size.x) + " x " + std::to_string(size.y);
        offers.push_back({name, {}, name});
    }
    sizes->Show(offers);
}

void BrushPanel::Listen() {
    EditorSession& session = EditorSession::Instance();
    const Engine::Handle<BrushPanel> self(this);
    session.changed.Subscribe(self, [this] { Refresh(); });
    pages->pressed.Subscribe(self, [&](int at) {
        page = at;
        // A page opens with its first entry as the brush; otherwise the brush would still be a
        // thing of another page.
        session.TakeBrush(session.palette[at].entries.front());
    });
    entries->pressed.Subscribe(self,
                               [&, this](int at) { session.TakeBrush(session.palette[page].entries[at]); });
    cells->pressed.Subscribe(self, [&](int at) {
        session.ChangeBrush([at](Brush& brush) {
            brush.type = cellBrushes[at].type, brush.detail = cellBrushes[at].detail, brush.health = 1;
        });
    });
    // Makes a handler out of a function that sets one property of the brush. The function is
    // copied into the handler, which is called long after this method has returned.
    const auto change = [&session](auto set) {
        return [&session, set](int value) { session.ChangeBrush([&](Brush& brush) { set(brush, value); }); };
    };
    modes->pressed.Subscribe(
        self, change([](Brush& brush, int mode) { brush.mode = static_cast<BrushMode>(mode); }));
    colors->pressed.Subscribe(
        self, change([](Brush& brush, int color) { brush.color = static_cast<CandyColor>(color); }));
    // For a spawner brush the detail is the SpawnerBrush, not a kind of piece.
    spawners->pressed.Subscribe(self, change([](Brush& brush, int way) { brush.detail = way; }));
    sizes->pressed.Subscribe(self, change([](Brush& brush, int size) { brush.size = parcelSizes[size]; }));
    health->changed.Subscribe(self, change([](Brush& brush, int hits) { brush.health = hits; }));
    group->changed.Subscribe(self, change([](Brush& brush, int number) { brush.group = number; }));
}

int BrushPanel::PageOfBrush() const {
    const EditorSession& session = EditorSession::Instance();
    const auto holds = [entry = session.BrushEntry()](const PalettePage& one) {
        // Entries are told apart by address, so the session's entry has to point into its own
        // palette, not to a copy.
        return std::ranges::any_of(one.entries, [&](const PaletteEntry& other) { return &other == entry; });
    };
    const auto found = std::ranges::find_if(session.palette, holds);
    // A brush from no page, such as a hole, leaves the page that was open.
    return found == session.palette.end() ? page : static_cast<int>(found - session.palette.begin());
}

void BrushPanel::Refresh() {
    const EditorSession& session = EditorSession::Instance();
    const Brush& brush = session.brush;
    const PaletteEntry* entry = session.BrushEntry();
    const auto cell = std::ranges::find_if(cellBrushes, [&](const CellBrush& one) {
        // A spawner brush counts whatever its detail: with Erase, which is 2, it is still the
        // Spawner cell, though that one is listed with 0.
        const bool isSame = one.detail == brush.detail || one.type == BrushType::Spawner;
        return one.type == brush.type && isSame && !entry;
    });
    // -1 stands for no cell brush; the iterator is then the end and must not be read, hence the
    // checks below.
    const int cellAt = cell == cellBrushes.end() ? -1 : static_cast<int>(cell - cellBrushes.begin());
    picture->SetSprite(entry ? entry->picture : Engine::Name(cellAt < 0 ? "" : cell->picture));
    brushName->SetText(entry ? entry->ForPeople() : cellAt < 0 ? "" : cell->name);

    // Must come before the entries are offered and marked, as both go by this page.
    page = PageOfBrush();
    std::vector<Choices::Offer> offers;
    for (const PaletteEntry& one : session.palette[page].entries)
        offers.push_back({one.name, one.picture, ""});
    entries->Show(offers);
    entries->Mark([&](int at) { return &session.palette[page].entries[at] == entry; });
    // No button has the index -1, so a brush from outside the palette leaves every page unmarked.
    pages->Mark(entry ? page : -1);
    cells->Mark(cellAt);
    modes->Mark(static_cast<int>(brush.mode));

    // What isn't from the palette takes one hit, and a row with nothing to choose is hidden.
    const int most = entry ? entry->mostHealth : 1;
    health->SetLimits(1, most);
    health->Show(brush.health);
    healthRow->SetActive(most > 1);
    group->Show(brush.group);
    groupRow->SetActive(brush.IsBlock(SpecialBlockType::DuckTarget));
    const bool isParcel = brush.IsElement(ElementType::GiftWrap);
    colors->Object().SetActive(isParcel || brush.IsBlock(SpecialBlockType::Jellyfish));
    colors->Mark(static_cast<int>(brush.color));
    spawners->Object().SetActive(brush.type == BrushType::Spawner);
    // For other brushes the detail means something else, but then these buttons are hidden.
    spawners->Mark(brush.detail);
    sizes->Object().SetActive(isParcel);
    // A size that isn't offered marks nothing. The 4 x 4 that a brush starts with is the fifth
    // button.
    sizes->Mark([&](int at) { return parcelSizes[at] == brush.size; });
}

}  // namespace Rivoze::Source::Match3
