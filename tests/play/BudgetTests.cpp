/*
 * Holds the game to two limits: how many draw calls a frame of a level may need, and how much
 * memory the pictures of one section may take. The first test lets a level play itself and looks
 * at what is drawn as it goes; the second only does sums on the page sizes in the content.
 */
#include <gtest/gtest.h>

#include "engine/data/ReadData.h"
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
    // Seeded before the scene is loaded, so that runs can be compared with each other.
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
        // Each sample fills a list of its own, ten for each second of play, and only the largest
        // number of batches is judged.
        Engine::DrawList list;
        list.Begin(runtime.screen.Size());
        Engine::Stage::Current().Draw(list);
        most = std::max(most, list.Batches().size());
        // The loop ends at GameOver alone, so a level that runs out of moves is continued.
        if (scene.gameState == M3GameStates::OutOfMoves) scene.Continue();
    }
    EXPECT_LE(most, budget);
}

// They are in memory as long as the section is shown.
TEST(BudgetTest, ASectionsPicturesTakeLittleMemory) {
    // This is room for 10,000,000 pixels. A page of 2048 by 2048 takes 16,777,216 bytes, so two of
    // them fit and a third doesn't.
    constexpr std::int64_t budget = 40'000'000, bytesPerPixel = 4;
    const Engine::Runtime runtime(
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}});
    const auto read = [&](const std::string& name) { return Engine::ParseJson(*runtime.content.Text(name)); };
    const Engine::Json looks = read("tables/SectionLooks");
    int sections = 0;
    for (const auto& [name, look] : looks.items()) {
        const Engine::Json list =
            read("attractions/" + look.at("attractions").get<std::string>() + "/sprites");
        std::int64_t bytes = 0;
        for (const Engine::Json& size : list.at("pageSizes"))
            bytes += size.at(0).get<std::int64_t>() * size.at(1).get<std::int64_t>() * bytesPerPixel;
        EXPECT_LE(bytes, budget) << name;
        ++sections;
    }
    // With an empty table the loop above would check nothing and still pass.
    EXPECT_GE(sections, 46);
}

}  // namespace
}  // namespace Game
