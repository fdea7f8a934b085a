#pragma once

#include <map>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "game/match3/level/Level.h"

namespace Rivoze::Source::Match3 {

// Gives a board another size. All that still fits stays where it is, and what a smaller board loses comes
// back with a larger one. Copies remember on their own.
class BoardSize {
public:
    void Change(Level& level, int width, int height);

private:
    // A block or a parcel, which covers several cells.
    struct Wide {
        std::shared_ptr<SpecialBlockTileMulti> block;
        std::shared_ptr<LevelElementMulti> parcel;
        Coord root = {};

        MultiCell& Shape() const { return block ? static_cast<MultiCell&>(*block) : *parcel; }
        void TakeFrom(Level& level) const;
        // Unless something else was put there meanwhile.
        void PutBack(Level& level) const;
    };
    static std::vector<Wide> WideOnes(const Level& level);

    void Remember(const Level& level);
    void Fill(Level& level);

    struct Cell {
        std::shared_ptr<LevelTile> tile;
        std::optional<LevelSpawner> spawner;
    };
    // All that were ever on the board.
    std::map<std::pair<int, int>, Cell> cells;
    // What drops into a column from above, whichever its highest cell is.
    std::map<int, std::optional<LevelSpawner>> sources;
    // Those that an edge has cut.
    std::vector<Wide> cut;
};

}  // namespace Rivoze::Source::Match3
