/*
 * Plays out the boosters a player uses and settles the board afterwards. A tap comes in through
 * AimAt, which checks that something can be reached and hit, while UseTornado needs no target;
 * both report a move and then start the same routine through Begin. Use holds a motion and an
 * input lock while one effect runs, and DisableBoosterMode then lets pieces fall and looks for
 * matches, the end of the level, a shuffle and gifts. Effects last many frames, so a piece that is
 * used after a wait is held by a handle.
 */
#include "game/match3/board/BoosterEffects.h"

#include "engine/animation/Tweens.h"
#include "engine/core/Random.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/BoardScene.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gifts.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/Hints.h"
#include "game/match3/board/MatchResolver.h"
#include "game/match3/board/Shuffle.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/matching/MatchSearch.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/Powerup.h"
#include "game/match3/pieces/SpecialBlock.h"
#include "game/match3/pools/PoolSets.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

using Engine::Seconds;

bool BoosterEffects::CanUseBooster() const {
    using enum FlightKind;
    // What was collected may still be on its way to its goal.
    static constexpr std::array disturbing{
        WingedBomb, Rocket, ColorOrbBall, BonusTicket, SpawningPopcorn, SpawningTeddyBear, SpawningHardCandy};
    const M3GameStates state = board.gameScene->gameState;
    const Motions& motions = board.motions;
    return !board.rest.IsBoardBusy() && !motions.Has(Motion::BoosterWorks) &&
           !motions.Has(Motion::GiftsCome) && !board.pieces.IsAnyElementAtWork() &&
           state != M3GameStates::BoosterClicked && state != M3GameStates::BoosterUsed &&
           std::ranges::none_of(disturbing,
                                [&](FlightKind kind) { return board.collection.Count(kind) > 0; });
}

// Only an Element on top that boosters can't damage blocks the finger. Another piece is returned
// even if it can't be hurt, so AimAt also asks WouldHit.
Tile* BoosterEffects::PieceInReach(Coord cell) const {
    Tile* top = board.grid.GetTileOrElementOnTop(cell.x, cell.y);
    return Is<Element>(top) && !top->CanBoosterDamage() ? nullptr : top;
}

// Each test is left out for the one booster that spans that direction. For cell {3, 5} the mallet
// looks at the cells with x 3, the water gun at those with y 5, and the dart, bound by both tests,
// at {3, 5} alone. One piece that takes both kinds of damage is enough.
bool BoosterEffects::WouldHit(BoosterType type, Coord cell) const {
    // A line is swept whatever stands where it was touched.
    return std::ranges::any_of(board.grid.Cells(), [&](const GridSpace& other) {
        if (type != BoosterType::Mallet && other.y != cell.y) return false;
        if (type != BoosterType::WaterGun && other.x != cell.x) return false;
        const Tile* top = board.grid.GetTileOrElementOnTop(other.x, other.y);
        return top && top->CanBoosterDamage() && top->CanPowerupDamage();
    });
}

// A tap on nothing reachable gives the booster up, one that would hit nothing keeps it chosen, and
// one that hits uses it. The tornado is turned away, since UseTornado starts it.
void BoosterEffects::AimAt(std::optional<Coord> cell) {
    const auto chosen = board.gameScene->CurrentBooster();
    if (!chosen || *chosen == BoosterType::Tornado) return;
    Tile* target = cell ? PieceInReach(*cell) : nullptr;
    if (!target) return DisableBoosterMode();
    // What would hit nothing must not be lost: the player may aim again.
    if (!WouldHit(*chosen, *cell)) {
        // One that can be swapped would stay pressed until somebody lets go of it.
        if (!Is<Swappable>(target)) target->PlayPressedAnim();
        return;
    }
    board.gameScene->BoosterActivated();
    board.input.onMoveTaken({*cell, CoordHelper::negative, true, *chosen}, true);
    Begin(*chosen, target, *cell);
}

// One handle holds the running booster, so a new one stops the last, which then doesn't get to the
// DisableBoosterMode at the end of Use.
void BoosterEffects::Begin(BoosterType type, Engine::Handle<Tile> target, Coord cell) {
    boosterCoroutine.Stop();
    boosterCoroutine = board.Start(Use(type, target, cell));
}

Engine::Routine BoosterEffects::Use(BoosterType type, Engine::Handle<Tile> target, Coord cell) {
    {
        // Both tokens end with this inner block, before DisableBoosterMode runs. That call returns
        // early while the game is in motion, so a booster that still counted as working could keep
        // its own matches from being handled.
        const Engine::Token atWork = board.motions.Begin(Motion::BoosterWorks);
        const Engine::Token lock = board.input.LockInput("booster");
        Engine::Routine effect = type == BoosterType::Dart       ? Dart(target)
                                 : type == BoosterType::WaterGun ? WaterGun(cell.y)
                                 : type == BoosterType::Mallet   ? Mallet(cell.x)
                                                                 : Tornado();
        co_await effect;
    }
    DisableBoosterMode();
}

void BoosterEffects::UseTornado() {
    board.input.onMoveTaken({CoordHelper::negative, CoordHelper::negative, true, BoosterType::Tornado}, true);
    Begin(BoosterType::Tornado, nullptr, CoordHelper::negative);
}

// Also runs when the player taps where nothing can be reached. While something moves, or once
// matches are handled, the later checks are left out. On a settled board the end of the level
// comes first, then, unless it is won, a shuffle, and gifts only if there was none.
void BoosterEffects::DisableBoosterMode() {
    board.gameScene->DisableBoosterMode();
    board.gravity.LetAllFall();
    if (board.rest.IsGameInMotion()) return;
    if (board.matchResolver.HandleMatches(board.movesPlayed, board.matchSearch.GetBoardMatches(), false))
        return;
    board.gameScene->CheckEndGame();
    if (!board.gameScene->IsGameFinished() && !board.shuffle.CheckShuffleLevel())
        board.gifts.CheckPreMatchGifts();
}

PooledGameObject& BoosterEffects::TakeEffect(Engine::Name name, Engine::Vec3 place) const {
    PooledGameObject& effect = board.boardPools->Take(name);
    effect.Object().SetParent(board.boardCenter.Get());
    effect.Object().SetPosition(place);
    return effect;
}

// --- One piece

Engine::Routine BoosterEffects::Dart(Engine::Handle<Tile> target) {
    // Fixed waits fit the hit to the effect: the piece shrinks at 0.68 s, grows back from 0.77 s,
    // has its animator again at 0.95 s and takes damage at 1.27 s. It may vanish during any wait,
    // hence the repeated checks.
    Game::PlaySFX("sfx_gp_special_dard_start");
    PooledGameObject& dart = TakeEffect("DartBooster", target->TargetingRoot().Position());
    const SpecialBlock* block = As<SpecialBlock>(target.Get());
    const bool shrinks = !block || (block->type != SpecialBlockType::ConfettiMachine &&
                                    block->type != SpecialBlockType::DuckTarget);
    auto& tweens = Engine::Tweens::Current();
    co_await Seconds(0.68);
    if (shrinks && target) {
        target->SetAnimatorEnabled(false);
        tweens.Scale(target->Object(), {0.75f, 0.75f, 0.75f}, 0.08f);
    }
    co_await Seconds(0.09);
    if (shrinks && target) tweens.Scale(target->Object(), {1, 1, 1}, 0.18f).Ease(Engine::Easing::InBack);
    co_await Seconds(0.18);
    if (target) target->SetAnimatorEnabled(true);
    co_await Seconds(0.32);
    dart.pool->ReturnObject(dart);
    board.damage.Damage(target.Get(), {.moveNumber = board.movesPlayed,
                                       .origin = DamageOrigin::dart,
                                       .onTileExit = true,
                                       .allowDmgElement = true});
    co_await Seconds(0.15);
}

// --- A line

void BoosterEffects::HitInSweep(Coord cell, Engine::Name origin, Sweep& sweep) {
    Tile* target = board.grid.GetTileOrElementOnTop(cell.x, cell.y);
    if (!target || !target->CanBoosterDamage()) return;
    const auto* wide = As<MultiSpecialBlock>(target);
    // A wide piece turns up again at each cell it covers. One that lies over x 3 and 4 is hit at 3
    // and passed over at 4, unless allowMultiDamage is set. The pointers in hitTiles are only
    // compared, so they may outlive their pieces.
    const bool wasHit = std::ranges::find(sweep.hitTiles, target) != sweep.hitTiles.end();
    if (wide && wasHit && !wide->allowMultiDamage) return;
    sweep.hitTiles.push_back(target);
    // Notes all cells of a wide piece, even those outside the swept line, so that they refill too.
    // It must happen before Damage, after which the piece may be gone.
    if (wide) {
        sweep.coordsHit.insert(sweep.coordsHit.end(), wide->coords.begin(), wide->coords.end());
    } else {
        sweep.coordsHit.push_back(target->GetCoord());
    }
    board.damage.Damage(
        target,
        {.moveNumber = board.movesPlayed, .origin = origin, .onTileExit = true, .allowDmgElement = true});
}

void BoosterEffects::RefillAfter(const Sweep& sweep) {
    for (const auto [x, y] : sweep.coordsHit) board.gravity.OnTileExit(x, y, 0);
}

Engine::Routine BoosterEffects::WaterGun(int y) {
    Engine::Vec3 place = board.grid.GetTilePosition(0, y);
    place.z = -3;
    PooledGameObject& gun = TakeEffect("WaterGunBooster", place);
    Game::PlaySFX("sfx_gp_special_item_drill_coaster");
    co_await Seconds(0.2);
    Sweep sweep;
    for (int x = 0; x < board.Width(); ++x) {
        HitInSweep({x, y}, DamageOrigin::waterGun, sweep);
        if (x == 0) {
            co_await Seconds(0.6);
        } else {
            co_await Engine::Frames(2);
        }
    }
    co_await Seconds(0.25);
    RefillAfter(sweep);
    // The routine ends while the gun is still shown, so the input lock doesn't wait for this last
    // quarter of a second.
    board.After(0.25f, [gun = Engine::Handle<PooledGameObject>(gun)] {
        if (gun) gun->pool->ReturnObject(*gun);
    });
}

Engine::Routine BoosterEffects::Mallet(int x) {
    PooledGameObject& mallet = TakeEffect("MalletBooster", {-9, 0, -3});
    auto& tweens = Engine::Tweens::Current();
    tweens.Move(mallet.Object(), {board.grid.GetTilePosition(x, 0).x, 0, 0}, 0.5f)
        .Ease(Engine::Easing::OutBack);
    // Held until the routine ends, so nothing drops during the blow. The sweep climbs from row 0,
    // one row a frame, and a piece that fell into a row already passed would escape it.
    const Engine::Token hanging = board.gravity.LockGravity("mallet booster");
    Game::PlaySFX("sfx_gp_special_item_hammer_start");
    co_await Seconds(1.45);
    Sweep sweep;
    for (int y = 0; y < board.Height(); ++y) {
        HitInSweep({x, y}, DamageOrigin::mallet, sweep);
        co_await Engine::NextFrame();
    }
    co_await Seconds(0.5);
    tweens.Move(mallet.Object(), {10, 0, 0}, 0.4f).Ease(Engine::Easing::InCubic);
    co_await Seconds(0.75);
    mallet.pool->ReturnObject(mallet);
}

// --- The whole board

Engine::Routine BoosterEffects::Tornado() {
    // Whatever fell now would be torn out of its fall.
    const Engine::Token hanging = board.gravity.LockGravity("ferris wheel booster");
    Game::PlaySFX("sfx_gp_special_item_ferris_wheel");
    PooledGameObject& tornado = TakeEffect("TornadoBooster", {0, 0, -3});
    co_await Seconds(0.35);

    std::vector<Engine::Handle<Tile>> pieces;
    for (int x = 0; x < board.Width(); ++x) {
        for (int y = 0; y < board.Height(); ++y) {
            Tile* piece = board.grid.GetCandy(x, y);
            if (!piece) piece = board.grid.GetPowerup(x, y);
            if (piece) pieces.push_back(piece);
        }
    }
    auto& tweens = Engine::Tweens::Current();
    auto& random = Engine::Randoms::Current().play;
    const Engine::Handle<Engine::SceneObject> middle = tornado.Object();
    for (const auto& piece : pieces) {
        tweens.Move(piece->Object(), middle, random.Float(0.4f, 0.5f))
            .Ease(Engine::Easing::InOutQuart)
            .Delay(random.Float(0.25f, 0.5f));
    }
    // Covers the slowest piece, with 0.5 s of delay and 0.5 s of flight. The way back takes at
    // most 0.4 + 0.75 = 1.15 s of the 1.5 s allowed below.
    co_await Seconds(1.25);
    // Meanwhile a match may have taken some, and something new stands in their cells.
    std::erase_if(pieces, [](const auto& piece) { return !piece || piece->PositionLocked(); });
    // Cells are taken only from the pieces that are left, so each piece gets one cell and no cell
    // gets two. All are read before the first SetTile starts to move pieces about the grid.
    std::vector<Coord> cells;
    for (const auto& piece : pieces) cells.push_back(piece->GetCoord());
    Engine::ListShuffle::Shuffle(cells);
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        const auto [x, y] = cells[i];
        board.grid.SetTile(pieces[i].Get(), x, y);
        tweens.Move(pieces[i]->Object(), board.grid.GetTilePosition(x, y), 0.75f)
            .Ease(Engine::Easing::InOutQuart)
            .Delay(random.Float(0.25f, 0.4f));
    }
    co_await Seconds(1.5);
    tornado.pool->ReturnObject(tornado);
}

}  // namespace Rivoze::Source::Match3
