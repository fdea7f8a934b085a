#include "game/match3/matching/MatchSearch.h"

#include "engine/core/EnumNames.h"
#include "game/match3/board/SwapInput.h"
#include "tests/game/BoardTest.h"

namespace Rivoze::Source::Match3 {
namespace {

using enum MatchType;
using Found = std::vector<std::pair<MatchType, int>>;

class MatchSearchTest : public BoardTest {
protected:
    // Red candies where the drawing has an r, among others that match nothing.
    void Lay(std::vector<std::string> rows) {
        for (std::size_t y = 0; y < rows.size(); ++y) {
            for (std::size_t x = 0; x < rows[y].size(); ++x) {
                if (rows[y][x] != 'r') rows[y][x] = "bgpy"[(x + 2 * y) % 4];
            }
        }
        Play(rows);
    }
    static Found Shapes(const std::vector<Match>& matches) {
        Found found;
        for (const Match& match : matches) found.emplace_back(match.type, match.Size());
        return found;
    }
};

TEST_F(MatchSearchTest, OverTheWholeBoardNoCandyIsPartOfTwo) {
    const struct {
        const char* what;
        std::vector<std::string> rows;
        Found found;
    } cases[] = {
        {"two are none", {"rr.r", "..r."}, {}},
        {"a line counts once", {"rrrrr"}, {{Horizontal, 5}}},
        {"a T takes its lines", {"rrr", ".r.", ".r."}, {{TShaped, 5}}},
        {"an L goes on to its ends", {"r....", "r....", "rrrrr"}, {{LShaped, 7}}},
        {"a cross leaves its last cell over", {"..r..", "..r..", "rrrrr", "..r..", "..r.."}, {{TShaped, 8}}},
        {"a block with one beside it", {".rr", "rrr"}, {{Square, 5}}},
        {"a long line beats a block", {"rr..", "rrrr"}, {{Horizontal, 4}}},
        {"of crossing lines the one across", {".r..", "rrr.", ".r.."}, {{Horizontal, 3}}},
    };
    for (const auto& [what, rows, found] : cases) {
        SCOPED_TRACE(what);
        Lay(rows);
        EXPECT_EQ(Shapes(board->matchSearch.GetBoardMatches()), found);
    }
}

TEST_F(MatchSearchTest, AroundOneCandyCornersCountAsJoints) {
    const struct {
        const char* what;
        std::vector<std::string> rows;
        Coord cell;
        Found found;
    } cases[] = {
        {"the middle of a line", {"rrrrr"}, {2, 0}, {{Horizontal, 5}}},
        {"the corner of an L", {"r....", "r....", "rrrrr"}, {0, 0}, {{TShaped, 7}}},
        {"the end of a T's stem", {"rrr", ".r.", ".r."}, {1, 0}, {{Vertical, 3}}},
        {"a block with one beside it", {"rr.", "rrr"}, {0, 0}, {{Square, 5}}},
        {"another colour", {"rrr", "..."}, {1, 0}, {}},
    };
    for (const auto& [what, rows, cell, found] : cases) {
        SCOPED_TRACE(what);
        Lay(rows);
        const Candy* candy = As<Candy>(board->grid.GetTile(cell.x, cell.y));
        EXPECT_EQ(Shapes(board->matchSearch.GetLocalMatches(candy)), found);
    }
}

TEST_F(MatchSearchTest, ATOfFiveEarnsTntAndOneOfSevenAColorOrb) {
    const struct {
        std::vector<std::string> rows;
        PowerupType earned;
    } cases[] = {{{"bgrgb", "grbrg", "gbrbg", "bgrgb"}, PowerupType::TNT},
                 {{"bgrgb", "rrbrr", "gbrbg", "bgrgb"}, PowerupType::ColorOrb}};
    for (const auto& [rows, earned] : cases) {
        SCOPED_TRACE(Engine::NameOf(earned));
        Play(rows);
        ASSERT_TRUE(board->input.Swap({2, 3}, {2, 2}));
        Rest();
        const auto* powerup = As<Powerup>(board->grid.GetTile(2, 0));
        ASSERT_TRUE(powerup);
        EXPECT_EQ(powerup->type, earned);
    }
}

}  // namespace
}  // namespace Rivoze::Source::Match3
