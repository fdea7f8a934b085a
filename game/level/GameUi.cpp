/*
 * Keeps the counters above the board in step with the level being played. Init binds the display
 * to a board, deals the level's goals out to the goal elements in order and subscribes to the
 * board's counters, whose changes then refresh the active elements. The limit is drawn from the
 * board's `currentLimit` less `arriving`, so that bought extras can be held back until their label
 * has landed. Init has to come first, because ShowLimit and the switch to tickets read `board`
 * without a check.
 */
#include "game/level/GameUi.h"

#include "engine/animation/Tweens.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/draw/Stage.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "engine/ui/motion/Motion.h"
#include "game/level/GoalUiElement.h"
#include "game/match3/board/GameBoard.h"
#include "game/state/GlobalManager.h"
#include "game/ui/DifficultyLook.h"
#include "game/ui/NumberText.h"

namespace Rivoze::Source::Match3 {

void GameUi::Init(GameBoard& newBoard) {
    board = &newBoard;
    const Level& level = *board->level;
    // With three elements and two goals the third element is switched off. Goals beyond the last
    // element are not shown.
    for (std::size_t i = 0; i < goals.size(); ++i) {
        const bool isAskedFor = i < level.goals.size();
        goals[i]->Object().SetActive(isAskedFor);
        if (isAskedFor) goals[i]->Fill(*board, level.goals[i]);
    }
    // Any counter refreshes all active elements, whatever kind of goal they show. The handlers
    // hold copies of this lambda, since the local one ends with Init.
    const auto update = [this] {
        for (const auto& goal : goals) {
            if (goal->Object().IsActiveSelf()) goal->UpdateGoalData();
        }
    };
    GameState& state = board->gameState;
    state.OnCandyChanged.Subscribe([update](CandyColor) { update(); });
    state.OnElementChanged.Subscribe([update](ElementType) { update(); });
    state.OnSpecialBlockChanged.Subscribe([update](SpecialBlockType) { update(); });
    state.OnMovingGoalChanged.Subscribe([update](MovingGoalType) { update(); });
    ShowTicketsInsteadOfLimit(false);
    // Cleared before ShowLimit, or an amount still in flight would be taken off the new limit.
    arriving = 0;
    ShowLimit();
    if (const Game::TournamentRound& round = Game::GlobalManager::Instance().round) {
        levelNumberText->SetText("round_number", round.number);
    } else {
        levelNumberText->SetText("level_number", level.id);
    }
    Game::DifficultyLook::Apply(Object(), level.levelDifficulty);
}

void GameUi::ShowTicketsInsteadOfLimit(bool shows) {
    const bool isTimed = board->level->limitType == LimitType::Time;
    limitTitleText->SetText(shows ? "tickets" : isTimed ? "time" : "moves");
    limitText->Object().SetActive(!shows);
    tickets->Object().SetActive(shows);
}

void GameUi::ShowLimit() {
    // With 5 on the board and 5 arriving this shows 0, and 5 after the landing. A move made in
    // between would give 4 - 5, hence the floor at 0.
    const int limit = std::max(board->currentLimit - arriving, 0);
    // Time is in seconds: 125 becomes 02:05.
    limitText->SetText(board->level->limitType == LimitType::Moves
                           ? std::to_string(limit)
                           : Engine::Format("{0:D2}:{1:D2}", limit / 60, limit % 60));
}

void GameUi::WelcomeExtra(int amount) {
    Engine::SceneObject& extra = Engine::Templates::Current().Make("level/ExtraLimit", &Object());
    extra.Get<Engine::Label>()->SetText(Engine::Format("+{0}", amount));
    Engine::Motion::Appear(extra);
    // From here until `land` runs, 0.7 + 0.5 seconds later, ShowLimit leaves this amount out.
    arriving = amount;
    const auto land = [handle = Engine::Handle<Engine::SceneObject>(extra), this] {
        handle->Destroy();
        // Must be zero before ShowLimit, which would otherwise still subtract it.
        arriving = 0;
        ShowLimit();
        Engine::Motion::Squash(limitText->Object());
    };
    constexpr float readingTime = 0.7f, flight = 0.5f;
    Engine::Tweens::Current()
        .Move(extra, Engine::Handle<Engine::SceneObject>(limitText->Object()), flight)
        .Delay(readingTime)
        .Ease(Engine::Easing::InQuad)
        .Then(land);
}

void GameUi::EveryFrame() {
    constexpr float fade = 0.15f;
    const float step = Engine::Clock::Current().DeltaSeconds() / fade;
    auto& group = *Get<Engine::CanvasGroup>();
    // A full fade takes 0.15 seconds: a frame of 0.03 moves alpha by 0.2. A change of guests
    // midway turns the fade round from where it stands.
    group.alpha = Engine::Clamp01(group.alpha + (guests.AnyOut() ? -step : step));
}

void GameUi::ShowTickets(int amount) {
    // Only the first call switches over. Init brings the limit back.
    if (!tickets->Object().IsActiveSelf()) ShowTicketsInsteadOfLimit(true);
    ticketsText->SetText(Game::NumberText(amount));
}

Engine::Vec3 GameUi::LimitTextPos() const { return PlaceInWorld(limitText->Object()); }

Engine::Vec3 GameUi::PlaceInWorld(const Engine::SceneObject& element) {
    const Engine::Canvas* canvas = element.GetInParents<Engine::Canvas>();
    const Engine::Camera* camera = Engine::Camera::Main();
    const Engine::UiRect* rect = Engine::UiRect::Of(element);
    if (!canvas || !camera || !rect) return element.Position();
    const auto corners = rect->WorldCorners();
    // Half the sum of two opposite corners is the centre, wherever the element's pivot lies.
    const Engine::Vec2 place = camera->ScreenToWorld(canvas->ToScreen((corners[0] + corners[2]) * 0.5f));
    return {place.x, place.y, 0};
}

template <class GoalKind, class Fits>
Engine::SceneObject* GameUi::TargetOf(Fits&& fits) const {
    for (const auto& element : goals) {
        const auto* goal = element ? dynamic_cast<const GoalKind*>(element->CurrentGoal()) : nullptr;
        // Switched-off elements may still hold a goal from an earlier Init, so they don't count.
        // The first match wins, and null means that no shown goal wants the piece.
        if (goal && element->Object().IsActiveSelf() && fits(*goal)) return &element->Target();
    }
    return nullptr;
}

Engine::SceneObject* GameUi::GoalTarget(CandyColor color) {
    return TargetOf<CollectCandyGoal>([&](const auto& goal) { return goal.candyType == color; });
}
Engine::SceneObject* GameUi::GoalTarget(SpecialBlockType type) {
    return TargetOf<CollectSpecialBlockGoal>([&](const auto& goal) { return goal.specialBlockType == type; });
}
Engine::SceneObject* GameUi::GoalTarget(MovingGoalType type) {
    return TargetOf<CollectMovingGoal>([&](const auto& goal) { return goal.movingGoalType == type; });
}
Engine::SceneObject* GameUi::TicketsTarget() { return tickets ? &tickets->Target() : nullptr; }

}  // namespace Rivoze::Source::Match3
