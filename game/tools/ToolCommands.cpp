#include "game/tools/ToolCommands.h"

#include "engine/drive/Commands.h"
#include "game/level/GameScene.h"
#include "game/level/LevelCommands.h"
#include "game/match3/board/GameBoard.h"
#include "game/state/GlobalManager.h"
#include "game/tools/GameplayTest.h"

namespace Game {
namespace {

Engine::Task<Engine::Json> PlayScenario(Engine::Words words) {
    using Rivoze::Automation::GameplayTest;
    using namespace Rivoze::Source::Match3;
    const int scenario = words.Int(0);
    const int level = GameplayTest::GetLevel(scenario), streak = GameplayTest::GetStreak(scenario);
    Engine::Json games = Engine::Json::array();
    for (int left = GameplayTest::GetReplays(scenario); left > 0; --left) {
        GlobalManager::Instance().playerData.streak.Set(streak);
        co_await BeginLevel(std::to_string(level));
        dynamic_cast<GameScene&>(*BaseScene::CurrentScene).gameBoard->givesGifts = true;
        constexpr double longestBeginning = 30;
        co_await Engine::WaitForRest(longestBeginning);
        games.push_back(co_await Engine::Commands::Current().Run("autoplay"));
    }
    GameplayTest::FinishLoop();
    co_return Engine::Json{{"games", std::move(games)}};
}

}  // namespace

void AddToolCommands(Engine::Commands& commands) {
    commands.Add("scenario NUMBER", "plays what a test farm asks for, and ends the game", PlayScenario);
}

}  // namespace Game
