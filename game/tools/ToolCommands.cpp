#include "game/tools/ToolCommands.h"

#include <nlohmann/json.hpp>

#include "engine/drive/Drive.h"
#include "game/level/GameScene.h"
#include "game/level/LevelCommands.h"
#include "game/match3/board/GameBoard.h"
#include "game/state/GlobalManager.h"
#include "game/tools/GameplayTest.h"

namespace Game {
namespace {

Engine::Json PlayScenario(Engine::Drive& drive, int scenario) {
    using Rivoze::Automation::GameplayTest;
    using namespace Rivoze::Source::Match3;
    const int level = GameplayTest::GetLevel(scenario), streak = GameplayTest::GetFireStreak(scenario);
    Engine::Json games = Engine::Json::array();
    for (int left = GameplayTest::GetReplays(scenario); left > 0; --left) {
        GlobalManager::Instance().playerData.butlerStreak.Set(streak);
        BeginLevel(drive.Game(), std::to_string(level));
        dynamic_cast<GameScene&>(*BaseScene::CurrentScene).gameBoard->givesGifts = true;
        constexpr double longestBeginning = 30;
        drive.RunToRest(longestBeginning);
        games.push_back(Engine::Json::parse(drive.Run("autoplay")));
    }
    GameplayTest::FinishLoop();
    return {{"games", std::move(games)}};
}

}  // namespace

void AddToolCommands(Engine::Drive& drive) {
    drive.Add("scenario NUMBER", "plays what a test farm asks for, and ends the game",
              [&](const Engine::Drive::Words& words) { return PlayScenario(drive, words.Int(0)); });
}

}  // namespace Game
