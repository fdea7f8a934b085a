#include "game/attack/AttackAward.h"

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "game/attack/OpponentScene.h"
#include "game/scenes/Transition.h"

namespace Game {

bool AttackAward::IsDue() const { return !hasFoundNobody && AttackReferee::Instance().IsDue(); }

Engine::Routine AttackAward::Show() {
    // On its way while the bin has its moment.
    const auto finding = AttackReferee::Instance().FindRival();
    co_await ShowFull();
    constexpr double patience = 5;
    const double latest = Engine::Clock::Current().ScaledSeconds() + patience;
    while (!finding.IsDone() && Engine::Clock::Current().ScaledSeconds() < latest)
        co_await Engine::NextFrame();
    if (!finding.IsDone() || !finding.Get()) {
        Engine::Breadcrumb("There is nobody to attack");
        hasFoundNobody = true;
        co_return;
    }
    OpponentScene::Visit(*finding.Get());
    while (Transition::IsUnderWay()) co_await Engine::NextFrame();
}

}  // namespace Game
