/*
 * Shows one goal and follows its count until it is reached. Fill binds the element to a board and
 * a goal and resets it. UpdateGoalData then compares the board's game state with the amount last
 * noted, and when the goal is first met it calls Complete, which ticks it and may set off the end
 * of the game. A goal that the board holds back gets no tick, however much has been collected.
 */
#include "game/level/GoalUiElement.h"

#include "engine/scene/World.h"
#include "engine/ui/motion/Motion.h"
#include "game/level/GameUi.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/BoardScene.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/PieceNames.h"
#include "game/match3/pieces/SpecialBlock.h"
#include "game/sound/Sfx.h"
#include "localization/Localizer.h"

namespace Rivoze::Source::Match3 {

namespace {

// As the first of them looks when the level begins; some come later.
template <class Kind, class Pieces>
Engine::Name PictureOf(Kind type, const Pieces& pieces) {
    const auto* there = pieces.Find(type);
    // The first piece is used only if its own type matches; an absent or empty list falls back to
    // the original's picture.
    const bool isThere = there && !there->empty() && there->front()->type == type;
    return isThere ? there->front()->GoalPicture() : OriginalOf(type).GoalPicture();
}

Engine::Name PictureOf(const Goal& goal, const BoardPieces& pieces) {
    if (const auto* candy = dynamic_cast<const CollectCandyGoal*>(&goal))
        return OriginalOf(candy->candyType).GoalPicture();
    if (const auto* element = dynamic_cast<const CollectElementGoal*>(&goal))
        return OriginalOf(element->elementType).GoalPicture();
    if (const auto* block = dynamic_cast<const CollectSpecialBlockGoal*>(&goal))
        return PictureOf(block->specialBlockType, pieces.specialBlocks);
    if (const auto* moving = dynamic_cast<const CollectMovingGoal*>(&goal))
        return PictureOf(moving->movingGoalType, pieces.movingGoals);
    if (dynamic_cast<const DestroyAllChocolateGoal*>(&goal)) return "pieces/Chocolate";
    // For other kinds of goal the empty name makes ShowPictureAndAmount hide the image and drop
    // the amount.
    return {};
}

}  // namespace

Engine::SceneObject& GoalUiElement::Target() {
    // Made on the first call and then reused. Each call moves the same object to where the picture
    // is now.
    if (!target) target = Engine::World::Current().Create(Object().Name() + " target");
    target->SetPosition(GameUi::PlaceInWorld(image ? image->Object() : Object()));
    return *target;
}

void GoalUiElement::Fill(GameBoard& newBoard, std::shared_ptr<Goal> newGoal, GoalUiDisplayType displayType) {
    board = &newBoard;
    goal = std::move(newGoal);
    // Reset before UpdateGoalData below: a flag left from the last goal would keep this one from
    // completing. Fill itself can complete a goal whose amount is already collected.
    isCompleted = false;
    currentAmount = 0;
    ShowPictureAndAmount();
    if (tick) tick->SetActive(false);
    if (crossImage) crossImage->SetActive(false);
    if (displayType == GoalUiDisplayType::ShowGoalAmountRemaining) UpdateGoalData();
    // Replaces the number with a tick or a cross. A goal held back keeps its text instead.
    if (displayType == GoalUiDisplayType::ShowCompleteStatus && !board->goals.IsHeldBack(*goal))
        ShowStatus(goal->IsComplete(board->gameState));
}

void GoalUiElement::ShowPictureAndAmount() {
    const Engine::Name picture = PictureOf(*goal, board->pieces);
    if (image) {
        image->Object().SetActive(!picture.Empty());
        image->SetSprite(picture);
    }
    if (!amountText) return;
    amountText->Object().SetActive(true);
    // A goal without an amount or a picture counts as 0, and TextOf then decides between the word
    // for all and nothing.
    const auto* counted = dynamic_cast<const AmountGoal*>(goal.get());
    // Boards have no score to show.
    amountText->SetText(TextOf(counted && !picture.Empty() ? counted->amount : 0));
}

std::string GoalUiElement::TextOf(int amount) const {
    if (amount > 0) return std::to_string(amount);
    const bool isAll =
        dynamic_cast<const DestroyAllChocolateGoal*>(goal.get()) || board->goals.IsHeldBack(*goal);
    return isAll ? Vuderaz::Localization::Localizer::Localize("goal_all").text : "";
}

void GoalUiElement::ShowStatus(bool isReached) {
    // Noted here too, so that a later UpdateGoalData doesn't complete a reached goal again.
    isCompleted = isReached;
    if (amountText) amountText->Object().SetActive(false);
    if (tick) tick->SetActive(isReached);
    if (crossImage) crossImage->SetActive(!isReached);
}

void GoalUiElement::UpdateGoalData() {
    const auto* wanted = dynamic_cast<const AmountGoal*>(goal.get());
    if (!wanted) return;
    const int collected = wanted->Collected(board->gameState);
    // Only growth is celebrated, as this also runs when some other goal's counter has changed.
    if (collected > currentAmount && !isCompleted) {
        if (image) Engine::Motion::Squash(image->Object());
        Game::PlaySFX(particleHitSfx);
    }
    // Of 10 wanted, 7 collected leaves 3; 12 collected is capped to 10 and leaves 0.
    currentAmount = std::min(collected, wanted->amount);
    if (amountText) amountText->SetText(TextOf(wanted->amount - currentAmount));
    if (!isCompleted && collected >= wanted->amount && !board->goals.IsHeldBack(*goal)) Complete();
}

void GoalUiElement::Complete() {
    // Set before the calls below, so that an update they cause can't complete the goal twice.
    isCompleted = true;
    if (amountText) amountText->Object().SetActive(false);
    if (tick) {
        tick->SetActive(true);
        Engine::Motion::Pop(*tick);
    }
    Game::PlaySFX("sfx_ui_match_mission_completed");
    // The input hears of the win as soon as the last goal is met, even while pieces still move.
    // The check for the end is asked for here only when the game is at rest.
    if (board->goals.AreComplete()) board->input.OnGameWon();
    if (!board->rest.IsGameInMotion()) board->gameScene->CheckEndGame(0.25f);
}

}  // namespace Rivoze::Source::Match3
