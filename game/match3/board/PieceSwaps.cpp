/*
 * Carries out a swap from the drag to the fall after it. Try judges the target cell and the swap
 * and hands a shared Plan to Start, which locks the input and both pieces and moves them on screen
 * while the grid keeps their old cells. Then Carry exchanges them in the grid and sets off
 * matches, powerups and combos, or CarryBack returns them. Either way End frees the pieces and
 * gives back the tokens before LetFall asks gravity about them.
 */
#include "game/match3/board/PieceSwaps.h"

#include <algorithm>
#include <climits>

#include "engine/animation/Tweens.h"
#include "engine/audio/Haptics.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/LevelMoves.h"
#include "game/match3/board/MatchResolver.h"
#include "game/match3/board/PieceMaker.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/board/SwapSearch.h"
#include "game/match3/matching/MatchSearch.h"
#include "game/match3/pieces/Combo.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/Firework.h"
#include "game/match3/pieces/LayerConstants.h"
#include "game/match3/pieces/MatchMotionSettings.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pieces/SpecialBlock.h"
#include "game/match3/pools/PoolSets.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

using MatchMotionSettings::SwapDuration;

namespace {

// The smaller depth lies in front. The dragged piece has it on the way out, the other one on the
// way back.
constexpr float pieceDepth = 2, frontDepth = 1;

void SetDepth(Tile& tile, float depth) {
    Engine::Vec3 place = tile.Object().LocalPosition();
    place.z = depth;
    tile.Object().SetLocalPosition(place);
}

float Now() { return static_cast<float>(Engine::Clock::Current().ScaledSeconds()); }

bool IsPair(Tile* a, Tile* b, auto&& isFirst, auto&& isSecond) {
    return (isFirst(a) && isSecond(b)) || (isFirst(b) && isSecond(a));
}

}  // namespace

// What becomes of two pieces when they have changed places.
struct PieceSwaps::Plan {
    // One swap at a time. What pieces in motion miss, the board finds when it comes to rest.
    Engine::Token lock, motion;
    // Handles, as either piece may be gone by the time a callback runs.
    Engine::Handle<Tile> a, b;
    bool isValid = false;
    std::unique_ptr<Combo> combo;
    Engine::Handle<Powerup> fired;
    // Whether the second piece moves too.
    bool movesB = true;
    // The second is only there so that the first can go to an empty cell.
    bool hasFakeB = false;
};

void PieceSwaps::LayBack(Tile& tile) { SetDepth(tile, pieceDepth); }

// The result tells whether the swap counts as a move, not whether the pieces stir: an invalid swap
// is shown and then undone. A falling piece in the target cell ends it silently, a fixed or
// covered one makes the dragged piece tremble.
bool PieceSwaps::Try(Tile& a, Coord to) {
    Tile* b = board.grid.GetTile(to.x, to.y);
    const auto plan = std::make_shared<Plan>();
    if (!b) {
        // An empty cell gets a hidden candy, locked against damage, so that all later steps can
        // work with two pieces. Carry or CarryBack removes it.
        b = &board.maker.CreateCandyTile(to.x, to.y, CandyColor::Blue, false);
        b->Object().SetActive(false);
        b->SetDamageLock(Locks::fakeTile, true);
        plan->hasFakeB = true;
    } else if (b->IsFalling()) {
        return false;
    } else if (Is<SpecialBlock>(b) || !b->Moveable() || b->PositionLocked() ||
               board.grid.GetElementOnTop(to.x, to.y)) {
        Tremble(a, to);
        return false;
    }
    plan->a = a, plan->b = b;
    plan->combo = ComboDetector::GetCombo(a, *b);
    // Needs plan->combo, so it follows the detection. A combo dropped here leaves isValid false,
    // and the pieces go back.
    if (LacksCandies(*plan)) {
        plan->combo = nullptr;
    } else if (plan->combo) {
        plan->isValid = true;
        plan->movesB = plan->combo->MovesBoth();
        if (Is<Powerup>(&a) && Is<Powerup>(b) && board.hostAnimator) {
            board.hostAnimator->SetTrigger(Engine::Randoms::Current().decoration.Int(2) ? "Powerup1"
                                                                                        : "Powerup2");
        }
    } else {
        plan->fired = Is<Powerup>(&a) ? As<Powerup>(&a) : As<Powerup>(b);
        // A powerup is enough to make the swap valid. Without one the search has to list the swap,
        // and it runs only in that case.
        plan->isValid = plan->fired || std::ranges::any_of(board.swapSearch.DetectPossibleSwaps(),
                                                           [&](const auto& swap) { return swap.Is(&a, b); });
        // An orb has no use for a moving goal.
        if (IsPair(&a, b, Is<ColorOrb>, Is<MovingGoal>)) plan->isValid = false;
        plan->movesB = !plan->hasFakeB;
    }
    // HandleMatches will later choose the place of a special piece by this. The fake piece is left
    // out, since it is removed after the swap.
    board.matchResolver.RememberSwap(&a, plan->hasFakeB ? nullptr : b);
    board.input.onMoveTaken({a.GetCoord(), to}, plan->isValid);
    Start(plan);
    return plan->isValid;
}

bool PieceSwaps::LacksCandies(const Plan& plan) const {
    // A candy that is swapped with an orb is enough, though it isn't free on its way.
    const bool hasOwn = !plan.hasFakeB && (Is<Candy>(plan.a.Get()) || Is<Candy>(plan.b.Get()));
    // True only for a combo that needs candies when the board lists none and neither swapped piece
    // is a real candy. The fake piece is a candy too, which is why it is ruled out first.
    return !hasOwn && plan.combo && plan.combo->NeedsCandies() && board.pieces.GetCandies().empty();
}

void PieceSwaps::Tremble(Tile& piece, Coord towards) {
    // Each leg lasts 0.18 * 0.2 = 0.036 and covers a fifth of the way to the neighbour.
    const float leg = 0.18f * 0.2f;
    // It may tremble already.
    const Engine::Vec3 from = board.grid.GetTilePosition(piece.x, piece.y);
    const Engine::Vec3 there = Mix(from, board.grid.GetTilePosition(towards.x, towards.y), 0.2f);
    piece.SetSortingOrder(LayerConstants::MovingGamePieces);
    Engine::Handle<Tile> handle = piece;
    Engine::Tweens::Current()
        .Move(piece.Object(), there, leg)
        .Ease(Engine::Easing::InSine)
        .Then([handle, from, leg] {
            if (!handle) return;
            Engine::Tweens::Current().Move(handle->Object(), from, leg).Then([handle] {
                if (handle) handle->SetSortingOrder(LayerConstants::GamePieces);
            });
        });
}

void PieceSwaps::Start(std::shared_ptr<Plan> plan) {
    // Both tokens live in the plan, which the callbacks share, so they stay out until End gives
    // them back.
    plan->lock = board.input.LockInput("a swap");
    plan->motion = board.motions.Begin(Motion::SwapGoesOn);
    Tile &a = *plan->a, &b = *plan->b;
    SetDepth(a, frontDepth), SetDepth(b, pieceDepth);
    a.SetSortingOrder(LayerConstants::MovingGamePieces);
    b.SetSortingOrder(LayerConstants::GamePieces);
    for (Tile* tile : {&a, &b}) tile->SetPositionAndDamageLock(Locks::swap, true);

    auto& tweens = Engine::Tweens::Current();
    const Engine::Vec3 placeA = board.grid.GetTilePosition(a.x, a.y),
                       placeB = board.grid.GetTilePosition(b.x, b.y);
    // The one that was dragged moved last.
    a.lastMoveTime = Now() + 0.001f;
    tweens.Move(a.Object(), placeB, SwapDuration).Ease(MatchMotionSettings::MatchSwapEasing);
    if (plan->movesB) {
        b.lastMoveTime = Now();
        tweens.Move(b.Object(), placeA, SwapDuration).Ease(MatchMotionSettings::MatchSwapEasing);
    }
    Game::PlaySFX("sfx_gp_tile_turn");
    board.fxPool->Burst(a.y == b.y ? "matchSwipeBlurHorizontal" : "matchSwipeBlurVertical",
                        *board.boardCenter, (placeA + placeB) * 0.5f);
    // The tiny extra lets the tweens finish before the pieces are carried on.
    board.After(SwapDuration + 0.0001f, [this, plan] {
        if (!plan->a || !plan->b) return;
        // The last candies may have gone meanwhile.
        if (plan->isValid && !LacksCandies(*plan)) {
            Carry(*plan);
        } else {
            CarryBack(plan);
        }
    });
}

void PieceSwaps::End(Plan& plan) {
    for (const auto& piece : {plan.a, plan.b}) {
        if (!piece) continue;
        piece->SetSortingOrder(LayerConstants::GamePieces);
        piece->SetPositionAndDamageLock(Locks::swap, false);
    }
    plan.lock = plan.motion = nullptr;
}

// A missing piece counts as INT_MAX, so the one that is left is the lower. Pieces at y = 3 and y =
// 4 have only the first checked, two in the same row are both checked.
void PieceSwaps::LetFall(const Plan& plan) {
    // Of two in a column only the lower one: the other would slip past it to the side.
    const int lower = std::min(plan.a ? plan.a->y : INT_MAX, plan.b ? plan.b->y : INT_MAX);
    for (const auto& piece : {plan.a, plan.b}) {
        if (piece && piece->y == lower) board.gravity.CheckToFall(piece.Get());
    }
}

void PieceSwaps::Carry(Plan& plan) {
    Tile &a = *plan.a, &b = *plan.b;
    // PerformMove comes further down, so what is hit before it uses the number one above the moves
    // played.
    const int moveNumber = board.movesPlayed + 1;
    const bool areBothCandies = Is<Candy>(&a) && Is<Candy>(&b);
    // Read now, since the steps below may remove the pieces.
    const bool notifiesNow =
        areBothCandies || IsPair(&a, &b, Is<Candy>, Is<TNT>) || IsPair(&a, &b, Is<Candy>, Is<MovingGoal>);
    // The grid changes first and the locks go next, so that the match search and OnSwapComplete
    // find both pieces free and in their new cells.
    board.grid.SwapTileData(a, b);
    End(plan);

    // Beside an orb a candy is left to it; what the swap made around it still counts.
    const bool withOrb = IsPair(&a, &b, Is<ColorOrb>, Is<Candy>);
    if (withOrb) {
        const Candy* candy = Is<Candy>(&a) ? As<Candy>(&a) : As<Candy>(&b);
        auto matches = board.matchSearch.GetLocalMatches(candy);
        // A match of exactly three with this candy is dropped, one of four with it stays.
        std::erase_if(matches,
                      [&](const Match& match) { return match.Size() == 3 && match.Contains(candy); });
        board.matchResolver.HandleMatches(moveNumber, std::move(matches), true);
    } else {
        for (const auto& piece : {plan.a, plan.b}) {
            const bool isFake = plan.hasFakeB && piece == plan.b;
            if (Swappable* swapped = isFake ? nullptr : As<Swappable>(piece.Get())) swapped->OnSwapComplete();
        }
    }
    // The handle is tested again here, as the steps above may already have used up the powerup.
    if (plan.fired && plan.fired->type != PowerupType::ColorOrb) {
        board.damage.Damage(plan.fired.Get(), {.moveNumber = moveNumber, .origin = DamageOrigin::powerup});
        Engine::Haptics::Current().Play(Engine::Haptic::MediumImpact);
    }
    // After the exchange the fake piece lies in the cell that the dragged one left. It goes before
    // LetFall, so that it isn't in the way of what falls.
    if (plan.hasFakeB && plan.b) board.damage.RemoveFakeTileFromBoard(*plan.b);
    LetFall(plan);
    board.moves.PerformMove(notifiesNow);
    // Unlike the matches and the single powerup above, a combo is resolved after PerformMove.
    if (plan.combo) plan.combo->Resolve(board);
}

// The grid was never changed, so the way back for each piece is the place of its own cell.
void PieceSwaps::CarryBack(std::shared_ptr<Plan> plan) {
    Tile &a = *plan->a, &b = *plan->b;
    SetDepth(a, pieceDepth), SetDepth(b, frontDepth);
    a.SetSortingOrder(LayerConstants::GamePieces);
    b.SetSortingOrder(LayerConstants::MovingGamePieces);
    Game::PlaySFX("sfx_gp_tile_turn_back");
    auto& tweens = Engine::Tweens::Current();
    if (plan->movesB) {
        tweens.Move(b.Object(), board.grid.GetTilePosition(b.x, b.y), SwapDuration)
            .Ease(MatchMotionSettings::MatchSwapBackEasing);
    }
    // The rest hangs on this tween because the dragged piece moves in each swap, while the other
    // may have stayed where it was.
    tweens.Move(a.Object(), board.grid.GetTilePosition(a.x, a.y), SwapDuration)
        .Ease(MatchMotionSettings::MatchSwapBackEasing)
        .Then([this, plan] {
            End(*plan);
            if (plan->hasFakeB && plan->b) board.damage.RemoveFakeTileFromBoard(*plan->b);
            LetFall(*plan);
        });
}

}  // namespace Rivoze::Source::Match3
