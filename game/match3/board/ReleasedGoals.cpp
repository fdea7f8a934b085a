/*
 * Sends a freed moving goal flying over the board and puts it where a candy stood. The chosen
 * candy is locked while the flyer is on its way, and on arrival it is collected, removed and
 * replaced. If it has gone or moved by then, the flyer is set up anew from where it is, so a
 * release outlives the loss of its target.
 */
#include "game/match3/board/ReleasedGoals.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Random.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/GiftWraps.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/PieceMaker.h"
#include "game/match3/flights/ArcMotion.h"
#include "game/match3/flights/SpawningMovingGoal.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/MovingGoal.h"
#include "game/match3/pools/PoolSets.h"

namespace Rivoze::Source::Match3 {

namespace {

// Null counts as not free, so a grid lookup can be passed straight in.
bool IsFree(const Candy* candy) { return candy && !candy->DamageLocked() && !candy->PositionLocked(); }

}  // namespace

void ReleasedGoals::Release(MovingGoalType type, Engine::Vec3 from) {
    // The pool is found by name, so each type needs one called "Spawning" plus its enum name.
    FlyingObject& flyer = board.flyingObjectPools->Take("Spawning" + std::string(Engine::NameOf(type)));
    flyer.Object().GetOrAdd<SpawningMovingGoal>().Init(board, from, type);
}

Candy* ReleasedGoals::FindPlace(MovingGoalType type) const {
    return type == MovingGoalType::TeddyBear ? GetCandyForTeddyBear() : board.pieces.GetRandomCandy();
}

Candy* ReleasedGoals::GetCandyForTeddyBear() const {
    // Where nothing is above, from the top.
    for (int y = board.Height() - 1; y >= 0; --y) {
        std::vector<int> columns;
        for (int x = 0; x < board.Width(); ++x) {
            if (!board.grid.IsOpen(x, y) && board.grid.IsOpen(x, y + 1)) columns.push_back(x);
        }
        // The row decides first; chance only picks among columns of the same row.
        Engine::ListShuffle::Shuffle(columns);
        for (const int x : columns) {
            if (Candy* candy = board.grid.GetCandy(x, y); IsFree(candy)) return candy;
        }
    }
    // Reached when no top edge holds a free candy. Stays null if none is free anywhere.
    Candy* highest = nullptr;
    for (Candy* candy : board.pieces.GetCandies()) {
        if (IsFree(candy) && (!highest || candy->Index() > highest->Index())) highest = candy;
    }
    return highest;
}

void ReleasedGoals::ReplaceCandyWithMovingGoal(Candy& target, FlyingObject& flyer, MovingGoalType type) {
    const Engine::Name lock = std::string(Engine::NameOf(type)) + "dmg";
    target.SetPositionAndDamageLock(lock, true);
    flyer.Object().SetParent(board.boardCenter.Get());
    // Either piece may be gone when the arc ends, hence handles that are tested on arrival.
    Engine::Handle<Candy> candy = target;
    Engine::Handle<FlyingObject> flight = flyer;
    const auto arrive = [this, candy, flight, lock, type] {
        if (!flight) return;
        if (!candy || board.grid.GetTile(candy->x, candy->y) != candy.Get()) {
            return flight->Get<SpawningMovingGoal>()->Init(board, flight->Object().Position(), type);
        }
        flight->ToggleGraphic(false);
        // Must be the same name the lock was set with.
        candy->SetPositionAndDamageLock(lock, false);
        TakePlace(*candy, type);
        board.collection.RemoveFlyingObjectFromList(*flight);
        // Its trail may still fade.
        board.After(0.5f, [this, flight] {
            if (flight) board.collection.ReturnFlyingObjectToPool(*flight);
        });
    };
    flyer.Arc()->StartArcMotion(target.Object(), arrive, 0, flyer.Object().Position().x >= 0);
}

void ReleasedGoals::TakePlace(Candy& candy, MovingGoalType type) {
    // Kept before the candy is removed, as the goal is made in this cell.
    const Coord cell = candy.GetCoord();
    // Gift wraps come first; the top bar gets the candy only if Collect returns false.
    if (!board.giftWraps.Collect(candy, 0, board.movesPlayed)) {
        board.goals.UpdateActiveGoals();
        if (board.goals.IsTopBarGoal(&candy)) board.collection.CollectCandy(candy, 0);
    }
    board.damage.RemoveTile(candy);
    MovingGoal& goal = board.maker.CreateMovingGoalTile(cell.x, cell.y, type, true);
    goal.SetSortingOrder(0);
    // A goal that does not start to fall has landed where it was made.
    board.After(0.25f, [this, goal = Engine::Handle<MovingGoal>(goal)] {
        if (goal && !board.gravity.CheckToFall(goal.Get())) goal->OnLanded(1);
    });
}

}  // namespace Rivoze::Source::Match3
