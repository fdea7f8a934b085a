/*
 * Keeps a released goal pulsing in place until a candy is found that it can replace. Init
 * registers the flight with the board and starts the search, which ends by swapping the candy for
 * the goal or by returning the flyer to its pool.
 */
#include "game/match3/flights/SpawningMovingGoal.h"

#include "engine/animation/Tweens.h"
#include "engine/core/Random.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/Explosions.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/ReleasedGoals.h"
#include "game/match3/pieces/Candy.h"

namespace Rivoze::Source::Match3 {

void SpawningMovingGoal::Init(GameBoard& board, Engine::Vec3 from, MovingGoalType type) {
    Object().SetPosition({from.x, from.y, -3});
    const FlightKind kind = type == MovingGoalType::TeddyBear   ? FlightKind::SpawningTeddyBear
                            : type == MovingGoalType::HardCandy ? FlightKind::SpawningHardCandy
                                                                : FlightKind::SpawningPopcorn;
    board.collection.Register(kind, *Get<FlyingObject>());
    // A reused object may still have a search running; two would compete for the same flyer.
    StopRoutines();
    Start(LookForPlace(board, type));
}

Engine::Routine SpawningMovingGoal::LookForPlace(GameBoard& board, MovingGoalType type) {
    auto& random = Engine::Randoms::Current().decoration;
    auto& tweens = Engine::Tweens::Current();
    FlyingObject& flyer = *Get<FlyingObject>();
    Candy* target = nullptr;
    float scale = 1;
    // Where nothing falls any more, no candy will come.
    constexpr int patience = 50;
    int pulsesInVain = 0;
    for (int pulses = 0;; ++pulses) {
        // Looks on the first pulse and then on every fourth, while explosions permit it.
        if (pulses % 4 == 0 && board.explosions.CanPlaceSpawningMovingGoals()) {
            target = board.releasedGoals.FindPlace(type);
        }
        if (target) break;
        // A busy board sets the count back to zero. At 0.08 to 0.11 seconds a pulse, giving up
        // takes about 4 to 5.5 seconds of unbroken rest.
        pulsesInVain = board.rest.IsBoardBusy() ? 0 : pulsesInVain + 1;
        if (pulsesInVain > patience) {
            board.collection.ReturnFlyingObjectToPool(flyer);
            co_return;
        }
        const float length = random.Float(0.08f, 0.11f);
        scale = scale == 0.7f ? random.Float(0.4f, 0.5f) : 0.7f;
        tweens.Scale(Object(), {scale, scale, scale}, length);
        co_await Engine::Seconds(length);
    }
    // The last pulse may still be running and would overwrite the full size set next.
    tweens.Cancel(Object());
    Object().SetLocalScale({1, 1, 1});
    board.releasedGoals.ReplaceCandyWithMovingGoal(*target, flyer, type);
}

}  // namespace Rivoze::Source::Match3
