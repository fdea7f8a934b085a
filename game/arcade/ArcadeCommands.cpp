#include "game/arcade/ArcadeCommands.h"

#include <nlohmann/json.hpp>

#include "engine/drive/Drive.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "game/arcade/ArcadeManager.h"
#include "game/arcade/ArcadeWindow.h"
#include "game/arcade/CollisionController.h"
#include "game/state/GlobalManager.h"

namespace Game {

namespace {

template <class T>
T& InArcade() {
    if (T* found = Engine::World::Current().FindOfType<T>()) return *found;
    throw std::invalid_argument("this is not the arcade");
}

Engine::Json Describe() {
    const CollisionController& table = InArcade<CollisionController>();
    Engine::Json won = Engine::Json::object();
    for (const ArcadePrize& prize : table.PrizesAvailable()) won[NameForCoinType(prize.type)] = prize.amount;
    const ArcadeManager& arcade = ArcadeManager::Instance();
    return {{"pieces", table.Coins().ActiveCoins().size()},
            {"tokens", GlobalManager::Instance().playerData.arcadeCoins.Get()},
            {"won", won},
            {"speed", table.Speed()},
            {"shake", arcade.arcadeShake.Get()},
            {"gates", arcade.arcadeSideBumper.Get() == 1 ? "up" : "down"}};
}

}  // namespace

void AddArcadeCommands(Engine::Drive& drive) {
    drive.Add("arcade [TOKENS]", "opens the arcade, with so many tokens",
              [](const Engine::Drive::Words& words) {
                  if (words.Count() > 0) GlobalManager::Instance().playerData.arcadeCoins.Set(words.Int(0));
                  ArcadeManager::OpenArcade();
                  return Engine::Json{{"ok", true}};
              });
    drive.Add("table", "what lies on the arcade's table, and what this visit has won",
              [](const Engine::Drive::Words&) { return Describe(); });
    drive.Add(
        "token [PLACE]", "taps the arcade's window, from -1 at its left side to 1 at its right one",
        [&drive](const Engine::Drive::Words& words) {
            const Engine::SceneObject& window = InArcade<ArcadeWindow>().Object();
            const auto middle = Engine::Interface::Current().MiddleOnScreen(window);
            if (!middle || !Engine::Interface::Current().IsInReach(window))
                throw std::invalid_argument("something lies before the machine");
            const float half = InArcade<ArcadeWindow>().GetRect().Size().x / 2 *
                               window.GetInParents<Engine::Canvas>()->Scale();
            const int before = GlobalManager::Instance().playerData.arcadeCoins.Get();
            const Engine::Vec2 at =
                *middle + Engine::Vec2{static_cast<float>(words.NumberOr(0, 0)) * half, 0};
            drive.Stroke(at, at);
            return Engine::Json{{"dropped", GlobalManager::Instance().playerData.arcadeCoins.Get() < before}};
        });
}

}  // namespace Game
