#pragma once

#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/core/Random.h"
#include "engine/frame/Runtime.h"
#include "game/level/GameScene.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/level/LevelFile.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/Powerup.h"
#include "game/startup/GameComponents.h"
#include "game/state/GlobalManager.h"
#include "tests/support/TestFolder.h"

namespace Rivoze::Source::Match3 {

// A level scene whose levels are drawn with letters.
class BoardTest : public testing::Test {
protected:
    BoardTest() {
        Engine::Journal::Instance().Reset();
        Engine::Randoms::Current().Seed(7);
        Game::RegisterGameComponents(runtime.componentTypes);
        EnterScene();
    }

    void EnterScene(int level = 1) {
        Game::GlobalManager::Instance().playerData.matchLevel.Set(level);
        runtime.world.LoadScene("GameScene");
        runtime.RunFor(0.1);
        scene = runtime.world.FindOfType<GameScene>();
        board = scene->gameBoard.Get();
    }

    // A level out of letters, the top row first: b g p r y for candies, . for any, - for a cell without a
    // piece, H V T O W for special pieces, c for a crate.
    static Level Draw(const std::vector<std::string>& rows, std::vector<std::shared_ptr<Goal>> goals = {},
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
        return level;
    }

    void PlayLevel(const Level& level) {
        if (scene->gameState == M3GameStates::GameOver) {
            // The level before is on its way home.
            runtime.RunFor(4);
            EnterScene();
        }
        folder.Write("Levels/test.json", LevelFile::Write(level));
        ASSERT_TRUE(scene->RestartGame("test", false));
        runtime.RunFor(0.2);
    }
    void Play(const std::vector<std::string>& rows, std::vector<std::shared_ptr<Goal>> goals = {},
              bool refills = false) {
        PlayLevel(Draw(rows, std::move(goals), refills));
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
        for (const auto& entry : Engine::Journal::Instance().TakeNew()) {
            if (entry.kind == Engine::Journal::Kind::Error) faults += entry.text + "\n";
        }
        return faults;
    }

    TestFolder folder;
    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {folder.path, LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
    GameScene* scene = nullptr;
    GameBoard* board = nullptr;
};

}  // namespace Rivoze::Source::Match3
