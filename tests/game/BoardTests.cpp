#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/core/Random.h"
#include "engine/frame/Runtime.h"
#include "game/GameComponents.h"
#include "game/level/GameScene.h"
#include "game/match3/board/AutoPlayer.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/level/LevelFile.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/Powerup.h"
#include "tests/support/TestFolder.h"

namespace Rivoze::Source::Match3 {
namespace {

using Engine::Journal;

class BoardTest : public testing::Test {
protected:
    BoardTest() {
        Journal::Instance().Reset();
        Engine::Randoms::Current().Seed(7);
        Game::RegisterGameComponents(runtime.componentTypes);
        runtime.world.LoadScene("GameScene");
        runtime.RunFor(0.1);
        scene = runtime.world.FindOfType<GameScene>();
        board = scene->gameBoard.Get();
    }

    // A level out of letters, the top row first: b g p r y for candies, . for any, - for a cell without a
    // piece, H V T O W for special pieces, c for a crate.
    void Play(const std::vector<std::string>& rows, std::vector<std::shared_ptr<Goal>> goals = {},
              bool refills = false) {
        Level level("1");
        level.width = static_cast<int>(rows[0].size());
        level.height = static_cast<int>(rows.size());
        level.limit = 20;
        level.tiles.clear();
        level.spawners.assign(rows.size() * rows[0].size(), std::nullopt);
        for (int y = 0; y < level.height; ++y) {
            for (int x = 0; x < level.width; ++x) level.tiles.push_back(Cell(rows[rows.size() - 1 - y][x]));
        }
        if (refills) {
            for (int x = 0; x < level.width; ++x)
                level.spawners[level.Index(x, level.height - 1)].emplace(x, level.height - 1);
        }
        if (goals.empty()) {
            const auto goal = std::make_shared<CollectCandyGoal>();
            goal->candyType = CandyColor::Purple;
            goal->amount = 99;
            goals.push_back(goal);
        }
        level.goals = std::move(goals);
        folder.Write("Levels/test.json", LevelFile::Write(level));
        ASSERT_TRUE(scene->RestartGame("test", false));
        runtime.RunFor(0.2);
    }

    static std::shared_ptr<LevelTile> Cell(char letter) {
        const std::string candies = "bgpry.", powerups = "HVTOW";
        if (const auto color = candies.find(letter); color != std::string::npos) {
            const auto tile = std::make_shared<CandyTile>();
            tile->type = static_cast<CandyType>(color);
            return tile;
        }
        if (const auto type = powerups.find(letter); type != std::string::npos) {
            const auto tile = std::make_shared<PowerupTile>();
            tile->type = static_cast<PowerupType>(type);
            return tile;
        }
        if (letter == 'c') return std::make_shared<SpecialBlockTile>();
        return std::make_shared<EmptyTile>();
    }

    // The board in the same letters.
    std::vector<std::string> Seen() const {
        std::vector<std::string> rows;
        for (int y = board->Height() - 1; y >= 0; --y) {
            std::string& row = rows.emplace_back();
            for (int x = 0; x < board->Width(); ++x) {
                Tile* tile = board->grid.GetTile(x, y);
                const Candy* candy = As<Candy>(tile);
                const Powerup* powerup = As<Powerup>(tile);
                row += candy     ? "bgpry"[static_cast<int>(candy->color)]
                       : powerup ? "HVTOW"[static_cast<int>(powerup->type)]
                       : tile    ? 'c'
                                 : '-';
            }
        }
        return rows;
    }

    void Rest() {
        for (int frame = 0; frame < 60 * 30; ++frame) {
            runtime.RunFrame();
            if (!board->rest.IsGameInMotion()) return;
        }
        FAIL() << "still in motion after half a minute";
    }

    static std::string Faults() {
        std::string faults;
        for (const auto& entry : Journal::Instance().TakeNew()) {
            if (entry.kind == Journal::Kind::Error) faults += entry.text + "\n";
        }
        return faults;
    }

    TestFolder folder;
    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {folder.path, LOOPRIDE_BUILT_CONTENT, LOOPRIDE_SOURCE "/content"}}};
    GameScene* scene = nullptr;
    GameBoard* board = nullptr;
};

using Rows = std::vector<std::string>;

TEST_F(BoardTest, SwapsMakeWhatTheirShapeEarns) {
    const struct {
        const char* what;
        Rows before;
        Coord from, to;
        Rows after;
    } cases[] = {
        {"three vanish", {"ybg", "yrb", "rgr"}, {1, 0}, {1, 1}, {"---", "ybg", "ygb"}},
        {"four in a row", {"ybgb", "ygrb", "rrgr"}, {2, 0}, {2, 1}, {"--g-", "ybgb", "ygVb"}},
        {"four upright", {"grg", "bry", "ygr", "grb"}, {1, 1}, {2, 1}, {"g-g", "b-y", "y-g", "gHb"}},
        {"five in a row", {"ygybp", "ybrpy", "rrgrr"}, {2, 0}, {2, 1}, {"--y--", "yggbp", "ybOpy"}},
        {"a block of four", {"ybg", "rrb", "rgr"}, {1, 0}, {2, 0}, {"--g", "-bb", "yWg"}},
        {"a T", {"brb", "yrg", "rgr", "brb"}, {1, 1}, {1, 0}, {"---", "b-b", "yTg", "bgb"}},
        {"nothing", {"gbgg", "ryby", "yyrb"}, {0, 0}, {0, 1}, {"gbgg", "ryby", "yyrb"}},
        {"a crate breaks beside it",
         {"ybg", "yrb", "rgr", "bcb"},
         {1, 1},
         {1, 2},
         {"---", "y-g", "ybb", "bgb"}},
    };
    for (const auto& [what, before, from, to, after] : cases) {
        SCOPED_TRACE(what);
        Play(before);
        board->input.Swap(from, to);
        runtime.RunFor(0.5);
        Rest();
        EXPECT_EQ(Seen(), after);
    }
    EXPECT_EQ(Faults(), "");
}

TEST_F(BoardTest, AutoPlayEndsLevelsWithoutAFault) {
    for (int seed = 0; seed < 5; ++seed) {
        SCOPED_TRACE(seed);
        Engine::Randoms::Current().Seed(seed);
        const auto goal = std::make_shared<CollectCandyGoal>();
        goal->candyType = CandyColor::Red;
        goal->amount = 30;
        Play(Rows(9, "........."), {goal}, true);
        board->autoPlayer.Start();
        bool hasEnded = false;
        scene->onLevelEnded.Subscribe([&](bool) { hasEnded = true; });
        scene->onOutOfMoves.Subscribe([&] { hasEnded = true; });
        for (int second = 0; second < 300 && !hasEnded; ++second) runtime.RunFor(1);
        EXPECT_TRUE(hasEnded) << "state " << static_cast<int>(scene->gameState) << ", " << board->currentLimit
                              << " moves left";
        for (const GridSpace& cell : board->grid.Cells()) {
            if (!cell.tile) continue;
            EXPECT_EQ(cell.tile->GetCoord(), (Coord{cell.x, cell.y}));
        }
    }
    EXPECT_EQ(Faults(), "");
}

}  // namespace
}  // namespace Rivoze::Source::Match3
