#include "game/events/arcade/ArcadeCommands.h"

#include "engine/drive/Commands.h"
#include "engine/drive/Stroke.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "game/events/arcade/ArcadeManager.h"
#include "game/events/arcade/ArcadeWindow.h"
#include "game/events/arcade/CollisionController.h"
#include "game/state/GlobalManager.h"
#include "protocol/arcade.pb.h"

namespace Game {

namespace {

template <class T>
T& InArcade() {
    if (T* found = Engine::World::Current().FindOfType<T>()) return *found;
    throw std::invalid_argument("this is not the arcade");
}

Engine::Task<> Open(Engine::Words words) {
    ArcadeManager& arcade = ArcadeManager::Instance();
    const int tokens = GlobalManager::Instance().playerData.arcadeCoins.Get();
    if (words.Count() > 0) arcade.AddArcadeCoins(words.Int(0) - tokens);
    if (!arcade.IsArcadeAvailable()) arcade.SetActiveEvent(ArcadeManager::MockArcadeMinigameEvent(), "");
    ArcadeManager::OpenArcade();
    constexpr double longest = 10;
    const auto isThere = [] { return Engine::World::Current().ActiveSceneName() == "CoinDozerScene"; };
    co_await Engine::WaitUntil(isThere, longest, "the way to the arcade");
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

// Touches the window so far from its middle, in shares of its half.
Engine::Task<Engine::Json> DropToken(Engine::Words words) {
    const auto place = static_cast<float>(words.NumberOr(0, 0));
    const ArcadeWindow& window = InArcade<ArcadeWindow>();
    const auto middle = Engine::Interface::Current().MiddleOnScreen(window.Object());
    if (!middle || !Engine::Interface::Current().IsInReach(window.Object()))
        throw std::invalid_argument("something lies before the machine");
    const float half =
        window.GetRect().Size().x / 2 * window.Object().GetInParents<Engine::Canvas>()->Scale();
    CollisionController& table = InArcade<CollisionController>();
    bool isDropped = false;
    const Engine::Subscription listening =
        table.dropped.Subscribe([&isDropped](const CoinController&) { isDropped = true; });
    const Engine::Vec2 at = *middle + Engine::Vec2{place * half, 0};
    co_await Engine::Stroke(at, at);
    table.dropped.Unsubscribe(listening);
    if (!isDropped) throw std::runtime_error("no token falls now");
    co_return Engine::Json{{"dropped", true}};
}

}  // namespace

void AddArcadeCommands(Engine::Commands& commands) {
    commands.Add("arcade [TOKENS]", "opens the arcade, with so many tokens", Open);
    commands.Add("table", "what lies on the arcade's table, and what this visit has won",
                 [](const Engine::Words&) { return Describe(); });
    commands.Add("token [PLACE]", "taps the arcade's window, from -1 at its left side to 1 at its right one",
                 DropToken);
}

}  // namespace Game
