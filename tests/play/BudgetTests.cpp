#include <gtest/gtest.h>

#include "engine/draw/DrawList.h"
#include "engine/draw/Stage.h"
#include "engine/frame/Runtime.h"
#include "game/level/GameScene.h"
#include "game/match3/board/AutoPlayer.h"
#include "game/match3/board/GameBoard.h"
#include "game/startup/Startup.h"
#include "game/state/GlobalManager.h"

namespace Game {
namespace {

using Rivoze::Source::Match3::M3GameStates;

// Phones pay for each draw call, however little it draws.
TEST(BudgetTest, ALevelIsDrawnInFewCalls) {
    constexpr std::size_t budget = 30;
    Engine::Runtime runtime(
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}});
    runtime.randoms.Seed(1);
    Prepare(runtime);
    GlobalManager::Instance().playerData.matchFtueLevelIndex.Set(1);
    runtime.world.LoadScene("GameScene");
    runtime.RunFor(2);
    auto& scene = dynamic_cast<Rivoze::Source::Match3::GameScene&>(*BaseScene::CurrentScene);
    scene.gameBoard->autoPlayer.Start();
    std::size_t most = 0;
    while (scene.gameState != M3GameStates::GameOver) {
        runtime.RunFor(0.1);
        Engine::DrawList list;
        list.Begin(runtime.screen.Size());
        Engine::Stage::Current().Draw(list);
        most = std::max(most, list.Batches().size());
        if (scene.gameState == M3GameStates::OutOfMoves) scene.Continue();
    }
    EXPECT_LE(most, budget);
}

}  // namespace
}  // namespace Game
