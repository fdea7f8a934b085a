/*
 * Decides which joint effect a swapped pair has and plays it. GetCombo tests the kinds of both
 * pieces and returns the fitting combo, or null for a plain swap; Resolve then removes the pieces
 * and starts blasts, rockets or winged bombs through the board, or leaves a pair with one colour
 * orb to the orb's own activation. Cells, places and directions are read before the pieces they
 * belong to are removed, so keep that order when changing a Resolve.
 */
#include "game/match3/pieces/Combo.h"

#include <cmath>

#include "engine/animation/Tweens.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/ColorOrbs.h"
#include "game/match3/board/Explosions.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/LevelMoves.h"
#include "game/match3/board/Rockets.h"
#include "game/match3/board/WingedBombs.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/match3/pieces/Firework.h"
#include "game/match3/pools/PoolSets.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

namespace {

using Engine::Vec3;

// The pair in the order in which it was swapped: `a` was dragged onto `b`.
class PairCombo : public Combo {
public:
    // Holds references, not copies, so both tiles must still exist when Resolve runs.
    PairCombo(Tile& a, Tile& b) : a(a), b(b) {}

protected:
    Tile &a, &b;

    void Count(GameBoard& board, ComboKind kind) const { ++board.moves.combos[kind]; }
    // Where they met on the screen.
    Vec3 MeetingPlace() const { return b.Object().Position(); }
    // It goes off with the other, not by itself.
    static void Spend(GameBoard& board, Tile& piece, const Removal& how = {}) {
        piece.UpdateGameState(board.gameState);
        board.damage.RemoveTile(piece, how);
    }
    // The first is hit, so that what lies under it is too.
    void TakeAway(GameBoard& board) const {
        // Only this piece takes the path of a hit, with the combo as its origin; the second is
        // removed directly. Callers read the origin and the meeting place before they come here.
        board.damage.Damage(&a, {.moveNumber = board.movesPlayed,
                                 .origin = DamageOrigin::comboOrigin,
                                 .showFx = false,
                                 .onDestroyAllowed = false,
                                 .allowDmgElement = true});
        Spend(board, b);
    }
};

class ColorOrbCombo : public PairCombo {
public:
    using PairCombo::PairCombo;

    // True just for an orb with a candy; an orb with a special piece keeps the default way of
    // meeting.
    bool MovesBoth() const override { return Is<Candy>(&a) || Is<Candy>(&b); }
    bool NeedsCandies() const override { return true; }

    void Resolve(GameBoard& board) override {
        // The orb may be either piece. GetCombo has made sure that there is exactly one, so the
        // second cast can't come back null.
        ColorOrb* orb = Is<ColorOrb>(&a) ? As<ColorOrb>(&a) : As<ColorOrb>(&b);
        Tile& other = orb == &a ? b : a;
        // A candy skips this block: no combo is counted and no combo sound is played for it.
        if (const Powerup* partner = As<Powerup>(&other)) {
            // What is neither TNT nor a winged bomb counts as a rocket. A second orb can't end up
            // here, because GetCombo gives that pair to TwoColorOrbCombo.
            Count(board, partner->type == PowerupType::TNT          ? ComboKind::TNTColorOrb
                         : partner->type == PowerupType::WingedBomb ? ComboKind::WingColorOrb
                                                                    : ComboKind::RocketColorOrb);
            // Its partner goes off with all its copies.
            orb->UpdateGameState(board.gameState);
            Game::PlaySFX(partner->type == PowerupType::TNT ? "sfx_gp_booster_combo_tnt_glitterball"
                          : partner->type == PowerupType::WingedBomb
                              ? "sfx_gp_booster_combo_spinner_glitterball"
                              : "sfx_gp_booster_combo_rocket_glitterball");
        }
        // Called directly and not through the orb's TakeDamage, since that activates it without a
        // partner.
        board.colorOrbs.Activate(*orb, board.movesPlayed, &other);
    }
};

class TwoColorOrbCombo : public PairCombo {
public:
    using PairCombo::PairCombo;

    void Resolve(GameBoard& board) override {
        // Shared by the burst below and the real explosion, so that picture and damage come
        // together. Change it here and both move.
        constexpr float secondsToBlast = 3;
        PooledParticle& show = board.fxPool->Burst("colorOrbCombo", *board.boardCenter, MeetingPlace());
        show.SetDelayBeforeReturn(2);
        const Vec3 middle{0, 0, -3};
        Engine::Tweens::Current().Move(show.Object(), middle, 1).Ease(Engine::Easing::InOutSine);
        // Runs long after Resolve has returned, when this combo may be gone: capture the board and
        // copies of values, but neither `this` nor locals by reference.
        board.After(secondsToBlast, [&board, middle] {
            board.fxPool->Burst("colorOrbComboExplosion", *board.boardCenter, middle);
            Game::PlaySFX("sfx_gp_booster_combo_glitterball_glitterball_explode");
        });
        Spend(board, a);
        Spend(board, b);
        // Low boards have no cell there.
        const int center = board.Width() / 2;
        // On a board 9 wide and 6 high the centre column is 4 and the row is min(4, 3) = 3; at 11
        // high the row is min(4, 5) = 4.
        board.explosions.Explosion({.x = center,
                                    .y = std::min(center, board.Height() / 2),
                                    .radius = ExplosionSettings::wholeBoard,
                                    .delay = secondsToBlast,
                                    .lockBoard = true,
                                    .moveNumber = board.movesPlayed});
        Count(board, ComboKind::TwoColorOrb);
        Game::PlaySFX("sfx_gp_booster_combo_glitterball_glitterball");
    }
};

class TwoTNTCombo : public PairCombo {
public:
    using PairCombo::PairCombo;

    void Resolve(GameBoard& board) override {
        // The blast is aimed by the first piece's cell and the effect by the second's picture.
        // Both mean the same spot, as the first lies where the two met.
        const Coord cell = a.GetCoord();
        const Vec3 place = MeetingPlace();
        Spend(board, a);
        Spend(board, b);
        // Radius 4 is twice that of a single TNT. The delay holds the damage back while the burst
        // started below plays.
        board.explosions.Explosion({.x = cell.x,
                                    .y = cell.y,
                                    .radius = 4,
                                    .delay = 1.41f,
                                    .lockBoard = true,
                                    .moveNumber = board.movesPlayed});
        board.fxPool->Burst("twoTntExplosion", *board.boardCenter, {place.x, place.y, -10});
        Count(board, ComboKind::TwoTNT);
        Game::PlaySFX("sfx_gp_booster_combo_tnt_tnt");
    }
};

class TntWithFireworkCombo : public PairCombo {
public:
    using PairCombo::PairCombo;

    void Resolve(GameBoard& board) override {
        // Either piece may be the rocket. Its direction goes into the shared data before TakeAway
        // removes the pair.
        const Firework* rocket = Is<Firework>(&a) ? As<Firework>(&a) : As<Firework>(&b);
        const auto data = std::make_shared<RocketData>();
        data->origin = a.GetCoord();
        data->direction = rocket->Direction();
        data->combo = RocketData::Combo::RocketBomb;
        data->moveNumber = board.movesPlayed;
        const Vec3 place = MeetingPlace();
        TakeAway(board);
        Game::PlaySFX("sfx_gp_booster_combo_tnt_rocket");
        board.rockets.RocketTntCombo(data->origin, place, data);
        Count(board, ComboKind::RocketTNT);
    }
};

class TwoFireworkCombo : public PairCombo {
public:
    using PairCombo::PairCombo;

    void Resolve(GameBoard& board) override {
        using enum CardinalDirection;
        const Vec3 place = MeetingPlace();
        // One record serves all four rockets, so they share its origin, combo kind and move
        // number. Each gets its own way from Launch.
        const auto data = std::make_shared<RocketData>();
        data->origin = a.GetCoord();
        data->combo = RocketData::Combo::RocketRocket;
        data->moveNumber = board.movesPlayed;
        TakeAway(board);
        // The one with the longest way lets pieces fall again.
        const CardinalDirection last = std::abs(place.y) >= std::abs(place.x) ? Up
                                       : place.x >= 0                         ? Left
                                                                              : Right;
        // At x 2, y -1 the last is Left, at x -3, y 1 it is Right, and at x 1, y -4 it is Up. `way
        // == last` is true for one launch of the four, so one rocket alone carries that flag.
        for (const CardinalDirection way : {Left, Up, Right, Down}) {
            board.rockets.Launch({data->origin, place, way, way == last, false}, data);
        }
        board.fxPool->Burst("twoFireworkExplosion", *board.boardCenter, place);
        board.ShakeCamera(0.12f);
        Count(board, ComboKind::TwoRocket);
        Game::PlaySFX("sfx_gp_booster_combo_rocket_rocket");
        Engine::Haptics::Current().Play(Engine::Haptic::MediumImpact);
    }
};

class TwoWingedBombCombo : public PairCombo {
public:
    using PairCombo::PairCombo;

    void Resolve(GameBoard& board) override {
        // The piece that moved last gives both the cell and the place; with equal times it is the
        // second.
        const Tile& leading = a.lastMoveTime > b.lastMoveTime ? a : b;
        const Coord cell = leading.GetCoord();
        const Vec3 place = leading.Object().Position();
        Spend(board, a);
        Spend(board, b);
        // Gravity is held for 0.55, longer than the 0.35 after which the last of the three bombs
        // is sent.
        board.explosions.Explosion(
            {.x = cell.x, .y = cell.y, .radius = 1, .delayGravity = 0.55f, .moveNumber = board.movesPlayed});
        PooledGameObject& show = board.boardPools->Take("TwoWingedBombEffect");
        show.Object().SetParent(board.boardCenter.Get());
        show.Object().SetPosition(place);
        for (const float delay : {0.0f, 0.15f, 0.35f})
            board.wingedBombs.SpawnWingedBomb(board.movesPlayed, place, delay);
        Count(board, ComboKind::TwoWing);
        Game::PlaySFX("sfx_gp_booster_combo_spinner_spinner");
    }
};

// A winged bomb that carries the other.
class WingedBombCarryCombo : public PairCombo {
public:
    using PairCombo::PairCombo;

    void Resolve(GameBoard& board) override {
        const bool isBombFirst = Is<WingedBomb>(&a);
        // Gives the bomb the first piece's cell, where the two met, whichever of them was dragged.
        // It has to come before the cell is read.
        if (!isBombFirst) board.grid.SwapTileData(a, b);
        Tile &bomb = isBombFirst ? a : b, &load = isBombFirst ? b : a;
        const Coord cell = bomb.GetCoord();
        const Vec3 place = load.Object().Position();
        const Firework* rocket = As<Firework>(&load);
        // Copied out as a value because the load is removed below. It stays empty for TNT, and
        // from here on that alone tells the two cases apart.
        const auto direction = rocket ? std::optional(rocket->Direction()) : std::nullopt;
        Spend(board, bomb, {.showFx = true});
        Spend(board, load);
        // The same small blast as that of a lone winged bomb. Gravity waits 0.2 when the load is
        // TNT and not at all when it is a rocket.
        board.explosions.Explosion({.x = cell.x,
                                    .y = cell.y,
                                    .radius = 1,
                                    .includeDiagonal = false,
                                    .delayGravity = direction ? 0 : 0.2f,
                                    .moveNumber = board.movesPlayed});
        if (direction) {
            board.wingedBombs.SpawnPropellerRocket(board.movesPlayed, place, *direction);
            Count(board, *direction == FireworkDirection::Vertical ? ComboKind::WingVerticalRocket
                                                                   : ComboKind::WingHorizontalRocket);
        } else {
            board.wingedBombs.SpawnPropellerBomb(board.movesPlayed, place);
            Count(board, ComboKind::WingTNT);
        }
        Game::PlaySFX(direction ? "sfx_gp_booster_combo_spinner_rocket" : "sfx_gp_booster_combo_tnt_spinner");
    }
};

}  // namespace

std::unique_ptr<Combo> ComboDetector::GetCombo(Tile& a, Tile& b) {
    const auto either = [&](auto&& is) { return is(&a) || is(&b); };
    const auto both = [&](auto&& is) { return is(&a) && is(&b); };
    // Must come before the next test: an orb is a powerup too, so two orbs would pass there as an
    // orb with a partner.
    if (both(Is<ColorOrb>)) return std::make_unique<TwoColorOrbCombo>(a, b);
    if (either(Is<ColorOrb>) && (either(Is<Candy>) || both(Is<Powerup>)))
        return std::make_unique<ColorOrbCombo>(a, b);
    // From here on both are special pieces and neither is an orb. An orb next to something that is
    // neither candy nor powerup also ends here, as a plain swap.
    if (!both(Is<Powerup>)) return nullptr;
    if (both(Is<TNT>)) return std::make_unique<TwoTNTCombo>(a, b);
    if (both(Is<Firework>)) return std::make_unique<TwoFireworkCombo>(a, b);
    if (both(Is<WingedBomb>)) return std::make_unique<TwoWingedBombCombo>(a, b);
    // Two winged bombs are gone by now, so exactly one of the pair is a bomb and the other is its
    // load.
    if (either(Is<WingedBomb>)) return std::make_unique<WingedBombCarryCombo>(a, b);
    // What remains is one TNT and one rocket, in either order.
    return std::make_unique<TntWithFireworkCombo>(a, b);
}

}  // namespace Rivoze::Source::Match3
