#include "engine/draw/DrawList.h"
#include "engine/draw/Stage.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/flights/TargetedArcMotion.h"
#include "tests/game/BoardTest.h"

namespace Rivoze::Source::Match3 {
namespace {

// Every pair of special pieces on a full board of sweets and obstacles: each show comes to its end, and is
// drawn in few enough calls for a phone.
TEST_F(BoardTest, EveryPairGoesOffWithinTheBudget) {
    constexpr std::size_t mostCalls = 30;
    for (const std::string pair : {"OO", "OT", "OH", "OW", "Or", "TT", "TH", "HV", "WW", "WT", "WH"}) {
        std::vector<std::string> rows;
        for (int y = 0; y < 11; ++y) rows.push_back(y % 2 ? "bgryprgby" : "yrgbybpgr");
        rows[9] = rows[10] = "ccccccccc";
        rows[5].replace(3, 2, pair);
        Play(rows, {}, true);
        ASSERT_TRUE(board->input.Swap({3, 5}, {4, 5})) << pair;
        std::size_t calls = 0;
        for (int frame = 0; frame < 60 * 20 && (frame < 10 || board->rest.IsGameInMotion()); ++frame) {
            runtime.RunFrame();
            if (frame % 3) continue;
            Engine::DrawList list;
            list.Begin(runtime.screen.Size());
            Engine::Stage::Current().Draw(list);
            calls = std::max(calls, list.Batches().size());
        }
        EXPECT_FALSE(board->rest.IsGameInMotion()) << pair;
        EXPECT_LE(calls, mostCalls) << pair;
        EXPECT_EQ(Faults(), "") << pair;
    }
}

TEST_F(BoardTest, AWingedBombThatLosesItsTargetTakesItsLoadToAnother) {
    Play(std::vector<std::string>{"bgrybrg", "yrgbyrb", "bgrybrg", "yrgbyrb", "bgrybrg", "yrgbyrb",
                                  "WTrybrg"});
    ASSERT_TRUE(board->input.Swap({0, 0}, {1, 0}));
    int numLost = 0;
    while (numLost < 3) {
        runtime.RunFor(0.2);
        const auto* flight = runtime.world.FindOfType<FlyingWingedBomb>();
        if (!flight || !flight->target) continue;
        board->damage.RemoveTile(*flight->target, {});
        ++numLost;
    }
    const auto numPieces = [&] {
        return std::ranges::count_if(board->grid.Cells(), [](const auto& cell) { return cell.tile; });
    };
    const int before = numPieces();
    Rest();
    EXPECT_LT(numPieces(), before - 8) << "the TNT went off";
}

TEST_F(BoardTest, WingsBeatUntilTheLastWingedBombHasLanded) {
    runtime.templates.Make("sound/AudioManager").KeepAcrossScenes();
    EnterScene();
    Play({"bgrybg", "gWbgry", "rybrgb", "ygrbyr", "bgryWg", "yrgbry"});
    board->damage.Damage(board->grid.GetTile(1, 4), {});
    runtime.RunFor(0.4);
    board->damage.Damage(board->grid.GetTile(4, 1), {});
    runtime.RunFor(0.2);
    ASSERT_EQ(board->collection.Count(FlightKind::WingedBomb), 2);
    Rest();
    const auto heard = Engine::Journal::Instance().TakeNew();
    EXPECT_EQ(std::ranges::count(heard, "stop_sfx_gp_booster_spinner_loop", &Engine::Journal::Entry::text),
              1);
}

TEST_F(BoardTest, WingedBombsFallSilentWithTheirLevel) {
    runtime.templates.Make("sound/AudioManager").KeepAcrossScenes();
    EnterScene();
    Play({"bgry", "gWbg", "rybr", "ygrb"});
    board->damage.Damage(board->grid.GetTile(1, 2), {});
    runtime.RunFor(0.3);
    ASSERT_GT(board->collection.Count(FlightKind::WingedBomb), 0);
    Play({"bgry", "gybg", "rybr", "ygrb"});
    std::string last;
    for (const auto& entry : Engine::Journal::Instance().TakeNew()) {
        if (entry.text.ends_with("spinner_loop")) last = entry.text;
    }
    EXPECT_EQ(last, "stop_sfx_gp_booster_spinner_loop");
}

}  // namespace
}  // namespace Rivoze::Source::Match3
