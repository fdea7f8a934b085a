#include "game/cheats/CheatCommands.h"

#include "engine/core/Random.h"
#include "engine/drive/Commands.h"
#include "engine/ui/ScrollView.h"
#include "game/cheats/CheatsHandle.h"
#include "game/cheats/CheatsMenu.h"
#include "game/cheats/Match3ServerSim.h"
#include "game/cheats/PlayerCommands.h"
#include "game/cheats/ServerRequests.h"
#include "game/level/GameScene.h"
#include "game/match3/board/AutoPlayer.h"
#include "game/match3/board/GameBoard.h"
#include "game/park/HomeSequence.h"
#include "game/park/bins/SingleReelSlot.h"
#include "game/platform/GamePlatform.h"
#include "game/state/GlobalManager.h"
#include "rules/WeightedChance.h"

namespace Game {
namespace {

using Engine::Json;
using Engine::Task;
using Engine::Words;

template <class T>
T& Shown(const char* what) {
    if (T* found = Engine::World::Current().FindOfType<T>()) return *found;
    throw std::invalid_argument(std::string("There is no ") + what);
}

// Levels and home go on by themselves, whatever home was about to tell or teach.
Task<> PlayByItself(Words words) {
    enum { off, on, fast };
    const std::size_t way = words.OneOf(0, {"off", "on", "fast"});
    constexpr float fastScale = 15;
    Engine::Clock::Current().timeScale = way == fast ? fastScale : 1;
    GlobalManager::Instance().playerData.enableMatch3AutoPlay.Set(way == off ? 0 : 1);
    if (const auto* scene = Engine::World::Current().FindOfType<Rivoze::Source::Match3::GameScene>()) {
        scene->gameBoard->autoPlayer.Stop();
        scene->gameBoard->autoPlayer.CheckEnableAutoPlay();
    }
    if (way == off) co_return;
    co_await ShowHomeAnew();
}

Json SwitchKeys(const Words& words) {
    bool& isOn = CheatsHandle::Instance().keyboardCheatsEnabled;
    if (words.Count() > 0) isOn = words.OneOf(0, {"off", "on"}) == 1;
    return {{"on", isOn}};
}

Json Scroll(const Words& words) {
    const bool isOnward = words.OneOf(0, {"previous", "next"}) == 1;
    auto& list = Shown<Engine::ScrollView>("list");
    const auto rows = static_cast<float>(list.content->Object().Children().size());
    const float step = (isOnward ? -1.0f : 1.0f) / std::max(1.0f, rows - 1);
    list.SetVerticalPosition(Engine::Clamp01(list.NormalizedPosition().y + step));
    return {{"position", list.NormalizedPosition().y}};
}

void TurnReel(const Words& words) {
    auto& reel = Shown<SingleReelSlot>("reel");
    const std::string& stop = words.Text(0);
    if (stop == "first") {
        reel.Reset();
    } else if (stop == "coins") {
        const auto prizes = Rules::WeightedChance::Load("ShieldsToCoins");
        const auto* drawn = prizes.GetRandomElement(Engine::Randoms::Current().play);
        reel.Start(reel.SpinToPrize(drawn ? drawn->value : 0));
    } else {
        reel.Start(reel.SpinReel(words.Int(0)));
    }
}

// Another player begins. The servers forget the one before, where there are any.
Task<Json> BeginAsNewPlayer(Words) {
    const Engine::Result<> deleted = co_await Engine::FromOthers(GamePlatform::Current().DeleteAccount());
    if (!deleted) GamePlatform::Current().ResetGame();
    co_return Json{{"known", !deleted}};
}

}  // namespace

void AddCheatCommands(Engine::Commands& commands) {
    commands.AddGroup("The player", AddPlayerCommands);
    commands.AddGroup("The player", Match3ServerSim::AddTo);
    commands.AddGroup("The game server", ServerRequests::AddTo);
    commands.AddGroup("The game", [](Engine::Commands& all) {
        all.Add("cheats", "opens the developers' page, or closes it",
                [](const Words&) { CheatsMenu::Toggle(); });
        all.Add("keys [on|off]", "whether some keys do what developers want: see content/cheats/Keys.json",
                SwitchKeys);
        all.Add("robot on|fast|off", "the game plays itself, fast means 15 times", PlayByItself);
        all.Add("new-player", "the player's account goes, and a new one begins", BeginAsNewPlayer);
        all.Add("forget", "this device forgets all, and takes the player as the servers know them",
                [](const Words&) { GamePlatform::Current().ResetGame(); });
        all.Add("scroll next|previous", "moves the list in sight by one row", Scroll);
        all.Add("reel STOP|first|coins", "turns the shields' reel", TurnReel);
    });
}

}  // namespace Game
