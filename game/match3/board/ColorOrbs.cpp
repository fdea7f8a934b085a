/*
 * Takes a colour orb from its activation to the destruction of all it has marked. Activate picks a
 * colour, notes a partner and starts Run, which shoots a light at each candy of that colour and
 * then damages the marked pieces, together or one by one. With a partner, targets first turn into
 * powerups of its type. The routines share ownership of a Work, while active only watches it, so a
 * colour stays taken as long as a routine of its orb holds the Work. Orbs that work at the same
 * time wait for each other's lights before they strike.
 */
#include "game/match3/board/ColorOrbs.h"

#include <cmath>

#include "engine/animation/Tweens.h"
#include "engine/core/Random.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/Explosions.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/PieceMaker.h"
#include "game/match3/board/Rockets.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/board/WingedBombs.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/match3/pieces/Firework.h"
#include "game/match3/pieces/MatchMotionSettings.h"
#include "game/match3/pools/PoolSets.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

using Engine::Haptic;
using Engine::Haptics;
using Engine::Seconds;

// --- Which colour

std::vector<std::shared_ptr<ColorOrbs::Work>> ColorOrbs::AtWork() const {
    // Work whose routines have all ended can't be locked any more and drops out by itself, so
    // nobody has to sign it off.
    std::vector<std::shared_ptr<Work>> all;
    for (const auto& one : active) {
        if (auto work = one.lock()) all.push_back(std::move(work));
    }
    return all;
}

bool ColorOrbs::IsColorUsed(CandyColor color) const {
    return std::ranges::any_of(AtWork(), [&](const auto& work) { return work->color == color; });
}

bool ColorOrbs::IsAnyShooting() const {
    return std::ranges::any_of(AtWork(),
                               [](const auto& work) { return work->orb && work->orb->IsShooting(); });
}

// Tries the candy the orb was swapped with, then the goal with the highest priority, then the
// colour with the most candies, and at last a random one of the level. Colours of other orbs are
// passed over at each step, so the result is empty when all are taken.
std::optional<CandyColor> ColorOrbs::ColorToReplace(const Tile* other) const {
    const auto isFree = [&](CandyColor color) { return !IsColorUsed(color); };
    if (other && other->family == Tile::Family::Candy) {
        const CandyColor color = static_cast<const Candy*>(other)->color;
        if (isFree(color)) return color;
    }
    if (const auto color = board.goals.GetHighestPriorityCandyGoalColor(); color && isFree(*color))
        return color;
    // The most frequent; of equals the one that came first.
    std::optional<CandyColor> best;
    std::size_t most = 0;
    for (const auto& [color, candies] : board.pieces.candies) {
        // As most starts at 0, a colour without candies can't win here. With 5, 7 and 7 candies
        // the first of the two sevens does.
        if (candies.size() > most && isFree(color)) best = color, most = candies.size();
    }
    if (best) return best;
    std::vector<CandyColor> colors = board.level->AvailableColors();
    std::erase_if(colors, [&](CandyColor color) { return !isFree(color); });
    if (colors.empty()) return {};
    return colors[Engine::Randoms::Current().play.Int(static_cast<int>(colors.size()))];
}

// --- At work

void ColorOrbs::Activate(ColorOrb& orb, int moveNumber, Tile* other) {
    const bool isAtWork = std::ranges::any_of(AtWork(), [&](const auto& work) { return work->orb == &orb; });
    if (isAtWork || board.pieces.GetCandies().empty()) return;
    const auto work = std::make_shared<Work>(Work{orb, moveNumber, {}, {}, {}});
    // Has to come before the removal of the other piece, whose colour it reads, and before this
    // work joins active, or the orb could find its own colour taken.
    work->color = ColorToReplace(other);
    if (Powerup* partner = As<Powerup>(other)) {
        work->partner = partner->type;
        // If the partner moved last, or both at once, the two trade places in the grid, and the
        // orb goes to work in the partner's cell.
        if (partner->lastMoveTime >= orb.lastMoveTime) board.grid.SwapTileData(*partner, orb);
    }
    // A candy stays, to be marked like the rest. A partner's cell is released at once only if it
    // isn't below the orb: with the orb in row 5, a partner in row 4 gives false. The rows are
    // compared after the trade above.
    if (other && !Is<Candy>(other)) board.damage.RemoveTile(*other, {.onTileExit = other->y >= orb.y});
    if (!work->color) {
        board.Start(GoWithOthers(orb));
        return;
    }
    orb.SetPositionAndDamageLock(Locks::colorOrb, true);
    orb.state = ColorOrb::StateType::Looking;
    orb.SetSortingOrder(350);
    orb.PlayAnimation("Primed");
    // Clears out finished orbs here, so the list doesn't grow through the level.
    std::erase_if(active, [](const auto& one) { return one.expired(); });
    active.push_back(work);
    board.Start(Run(work));
    Game::PlaySFX("sfx_gp_booster_glitterball_activate");
}

Engine::Routine ColorOrbs::GoWithOthers(Engine::Handle<ColorOrb> orb) {
    orb->state = ColorOrb::StateType::WaitingToExplode;
    // It goes with the others.
    do {
        // This orb never joined active, so the loop waits for the others alone and can't wait for
        // itself.
        co_await Engine::NextFrame();
    } while (std::ranges::any_of(AtWork(), [](const auto& work) { return static_cast<bool>(work->orb); }));
    if (orb && orb->Object().IsActive()) board.damage.RemoveTile(*orb, {.showFx = true, .onTileExit = true});
}

Engine::Routine ColorOrbs::Run(std::shared_ptr<Work> work) {
    // The move leaves Run without a share, so the Work doesn't live on through Run while the goals
    // are told.
    co_await MarkAndDestroy(std::move(work));
    board.goals.CheckToNotifyChangingGoalsOnMove();
}

Engine::Routine ColorOrbs::MarkAndDestroy(std::shared_ptr<Work> work) {
    const Engine::Token atWork = board.motions.Begin(Motion::ColorOrbWorks);
    constexpr float patience = 5;
    PooledParticle& glow =
        board.fxPool->Burst("colorOrbTriggered", *board.boardCenter, work->orb->Object().Position());
    glow.DisableDelayBeforeReturn();
    co_await Seconds(0.316);
    // Candies of the colour may have gone meanwhile.
    for (float waited = 0; board.pieces.GetCandies(*work->color).empty() && waited < patience;
         waited += 0.25f) {
        // Looks up to 5 / 0.25 = 20 times. The orb is in active by now, so ColorToReplace counts
        // its present colour as taken and offers only a different one; if there is none, the old
        // colour stays. When patience runs out the orb goes on without candies.
        co_await Seconds(0.25);
        if (const auto color = ColorToReplace(nullptr)) work->color = color;
    }
    work->orb->state = ColorOrb::StateType::Shooting;
    co_await MarkCandies(work);
    // With a partner the orb is a target too: its light starts where it ends, so the flight takes
    // 0 s, and Replace makes a powerup of the orb. Without one the orb joins the marked pieces as
    // it is.
    if (work->partner) {
        co_await Seconds(0.5);
        board.Start(Shoot(work, work->orb.Get()));
        co_await Seconds(0.05);
    } else {
        work->marked.push_back(work->orb.Get());
    }
    co_await Seconds(0.45);
    // IsAnyShooting looks at this orb as well, so the state must change before the loop, which
    // would otherwise wait for itself. Since lights is shared, orbs that overlap strike only when
    // all their lights are out.
    if (work->orb) work->orb->state = ColorOrb::StateType::WaitingToExplode;
    while (IsAnyShooting() || lights.AnyOut()) co_await Engine::NextFrame();
    glow.ReturnObject();

    const Engine::Token lock = board.input.LockInput("colour orb damage");
    co_await Engine::NextFrame();
    const bool isAtOnce = !work->partner || *work->partner == PowerupType::TNT;
    Engine::Routine damage = isAtOnce ? DamageAtOnce(work) : DamageOneByOne(work);
    co_await damage;
}

// --- Marking

std::vector<Candy*> ColorOrbs::CandiesToMark(const Work& work) const {
    std::vector<Candy*> candies = board.pieces.GetCandies(*work.color);
    // The lock check also drops candies that an orb has marked already. So MarkCandies finds fewer
    // on each look and stops when none is left.
    std::erase_if(candies, [&](const Candy* candy) {
        // Those above the board are still on their way in.
        return !candy->Object().IsActive() || candy->isCreatingPowerup || candy->DamageLocked() ||
               candy->PositionLocked() ||
               candy->Object().Position().y >= board.grid.GetTopOfBoardByColumn(candy->x) + BoardGrid::tileH;
    });
    Engine::ListShuffle::Shuffle(candies);
    return candies;
}

Engine::Routine ColorOrbs::MarkCandies(std::shared_ptr<Work> work) {
    constexpr int mostLooks = 25;
    for (int looks = 0; looks < mostLooks; ++looks) {
        const auto candies = CandiesToMark(*work);
        if (candies.empty()) break;
        // Many candies are marked faster: 8 would give 0.05 s and are held to 0.03 s, 20 give 0.02
        // s, and 50 are held to 0.01 s.
        const float pause = std::clamp(0.4f / static_cast<float>(candies.size()), 0.01f, 0.03f);
        const Pieces targets(candies.begin(), candies.end());
        for (const auto& target : targets) {
            if (target && !target->DamageLocked()) {
                // Locked before the light leaves, so that neither a later look nor another orb
                // picks the same candy.
                target->SetPositionAndDamageLock(Locks::colorOrb, true);
                board.Start(Shoot(work, target));
                Game::PlaySFX("sfx_gp_booster_glitterball_mark");
            }
            co_await Seconds(pause);
        }
        // More may be falling in.
        if (board.gravity.IsAnyTileFalling()) co_await Seconds(0.15);
    }
}

Engine::Routine ColorOrbs::Shoot(std::shared_ptr<Work> work, Engine::Handle<Tile> target) {
    constexpr float speed = 23 * MatchMotionSettings::MatchSpeedModifier;
    // MarkAndDestroy waits until no such token is out. What this light hits must therefore be in
    // marked before the token is given up.
    Engine::Token shining = lights.Take();
    FlyingObject& light = board.flyingObjectPools->Take("ColorOrbLight");
    board.collection.Register(FlightKind::ColorOrbBall, light);
    light.Object().SetParent(board.boardCenter.Get());
    // If the orb is gone the light starts at its target, and the flight takes no time.
    const Engine::Vec3 from = work->orb ? work->orb->Object().Position() : target->Object().Position();
    light.Object().SetPosition(from);
    const Candy* candy = As<Candy>(target.Get());
    light.SetColor(candy && !work->partner ? candy->light : Engine::Color{1, 1, 1, 1});
    const Engine::Vec3 way = target->Object().Position() - from;
    const float duration = std::hypot(way.x, way.y) / speed;
    Engine::Tweens::Current().Move(light.Object(), Engine::Handle<Engine::SceneObject>(target->Object()),
                                   duration);
    co_await Seconds(duration);

    while (target && target->IsFalling()) co_await Engine::NextFrame();
    if (target && target->Object().IsActive()) {
        if (work->partner) {
            work->marked.push_back(Replace(*work, *target));
        } else {
            target->PlayAnimation("Primed");
            board.fxPool->Burst("colorOrbMarked", target->Object(), target->Object().Position());
            work->marked.push_back(target);
        }
    }
    light.ToggleGraphic(false);
    // Short flights are filled up: 0.3 s of flight is followed by 0.5 + 0.15 s, which makes 0.95
    // s. One of 1 s gets only the 0.15 s.
    co_await Seconds(std::max(0.8f - duration, 0.0f) + 0.15);
    shining = nullptr;
    board.collection.ReturnFlyingObjectToPool(light);
}

Tile& ColorOrbs::Replace(Work& work, Tile& target) {
    // Read first, because the target is removed before the powerup is made in its cell.
    const Coord cell = target.GetCoord();
    const char* effect = Is<ColorOrb>(&target) ? "colorOrbReplacedSelf" : "colorOrbReplacedSpawn";
    target.SetDamageLock(Locks::colorOrb, false);
    if (board.goals.IsGoalTile(&target)) board.goals.TrackGoalDamaged(work.moveNumber);
    if (Candy* candy = As<Candy>(&target))
        candy->TakeDamage(work.moveNumber, DamageOrigin::cbReplacement, true);
    board.damage.RemoveTile(target, {.onDestroyAllowed = true});

    PowerupType type = *work.partner;
    if (type == PowerupType::HorizontalFirework || type == PowerupType::VerticalFirework) {
        // Drawn anew for each target, so one firework as partner yields both directions.
        const bool isUpright = Engine::Randoms::Current().play.Int(2) == 1;
        type = isUpright ? PowerupType::VerticalFirework : PowerupType::HorizontalFirework;
    }
    Powerup& created = board.maker.CreatePowerupTile(cell.x, cell.y, type, false);
    board.fxPool->Burst(effect, created.Object(), created.Object().Position());
    // Keeps the new powerup in place and unhurt until the final damage takes the lock off.
    created.SetPositionAndDamageLock(Locks::colorOrb, true);
    created.PlaySpawnAndPrime();
    return created;
}

// --- The end

std::vector<ColorOrbs::Loaded> ColorOrbs::LoadedPieces(const std::vector<Tile*>& tiles) {
    // Copies type, cell and place while the pieces still stand, since SetOff needs them after the
    // damage. TNT and orbs are left out; the blasts of TNT come from AddBlasts.
    std::vector<Loaded> loaded;
    for (Tile* tile : tiles) {
        const Powerup* powerup = As<Powerup>(tile);
        if (powerup && powerup->type != PowerupType::TNT && powerup->type != PowerupType::ColorOrb)
            loaded.push_back({powerup->type, powerup->GetCoord(), powerup->Object().Position()});
    }
    return loaded;
}

void ColorOrbs::SetOff(const Loaded& piece, int moveNumber) {
    if (piece.type == PowerupType::WingedBomb)
        return board.wingedBombs.SpawnWingedBomb(moveNumber, piece.place);
    // Relies on the choice made in LoadedPieces: what is neither a winged bomb nor a vertical
    // firework counts as a horizontal one.
    const bool isUpright = piece.type == PowerupType::VerticalFirework;
    board.rockets.SpawnFakeRocket(piece.cell.x, piece.cell.y,
                                  isUpright ? FireworkDirection::Vertical : FireworkDirection::Horizontal,
                                  moveNumber);
}

std::vector<Tile*> ColorOrbs::MarkedPieces(const Work& work) {
    std::vector<Tile*> pieces;
    for (const auto& marked : work.marked) {
        // Drops what has vanished and keeps the first of equal entries, so no piece is hit twice
        // in one blow.
        if (marked && std::ranges::find(pieces, marked.Get()) == pieces.end()) pieces.push_back(marked.Get());
    }
    return pieces;
}

ColorOrbs::Pieces ColorOrbs::AddBlasts(std::vector<Tile*>& tiles) {
    Pieces otherBombs;
    // Walks over a copy, because tiles grows inside the loop. That keeps the iteration valid, and
    // pieces that were merely caught don't add blasts of their own.
    for (const Tile* bomb : std::vector(tiles)) {
        for (const auto& [caught, info] :
             board.explosions.GetExplosionTilesByDistance(bomb->x, bomb->y, 2, true)) {
            if (std::ranges::find(tiles, caught) != tiles.end()) continue;
            if (!Is<TNT>(caught)) {
                tiles.push_back(caught);
            } else if (!caught->DamageLocked()) {
                // Other TNT isn't hit with the rest but goes off later, in DamageAtOnce. The lock
                // also keeps a bomb that two blasts reach from being listed twice.
                caught->SetDamageLock(Locks::consecutive, true);
                otherBombs.push_back(caught);
            }
        }
    }
    return otherBombs;
}

std::vector<Coord> ColorOrbs::HitTogether(const Work& work, std::vector<Tile*> tiles) {
    // Candies also hit what stands beside them, as in a match.
    const bool isMatch = !work.partner && std::ranges::any_of(tiles, Is<Candy>);
    Neighbors neighbors;
    if (!work.partner) {
        for (const Tile* tile : tiles) board.damage.AddNeighborTilesToGivenList(tile->x, tile->y, neighbors);
    }
    std::vector<Coord> cells;
    // The lock comes off just before the hit, and the cells are noted while the pieces can still
    // tell them. The caller refills these cells.
    for (Tile* tile : tiles) {
        tile->SetDamageLock(Locks::colorOrb, false);
        cells.push_back(tile->GetCoord());
    }
    for (const auto& [tile, info] : neighbors) cells.push_back(info.coord);
    const auto loaded = LoadedPieces(tiles);
    board.damage.DamageGroup(
        tiles,
        {.moveNumber = work.moveNumber,
         .origin = isMatch ? DamageOrigin::Match(*work.color) : DamageOrigin::cbExplosion,
         .onDestroyAllowed = false,
         .allowDmgElement = true},
        neighbors);
    for (const Loaded& piece : loaded) SetOff(piece, work.moveNumber);
    return cells;
}

Engine::Routine ColorOrbs::DamageAtOnce(std::shared_ptr<Work> work) {
    std::vector<Tile*> tiles = MarkedPieces(*work);
    const Pieces otherBombs = work->partner ? AddBlasts(tiles) : Pieces();
    const std::vector<Coord> cells = HitTogether(*work, std::move(tiles));
    // All new bombs are one blast.
    if (work->partner) Game::PlaySFX("sfx_gp_booster_combo_tnt_glitterball_explode");
    Haptics::Current().Play(Haptic::HeavyImpact);
    board.ShakeCamera(0.07f);
    co_await Seconds(0.35);
    for (const auto [x, y] : cells) board.gravity.OnTileExit(x, y, 0);

    if (otherBombs.empty()) co_return;
    co_await Engine::Frames(2);
    // These bombs were spared by the blast and follow at least 0.35 s and two frames later. Each
    // needs its lock taken off first, and may have vanished in the meantime.
    for (const auto& bomb : otherBombs) {
        if (!bomb) continue;
        bomb->SetDamageLock(Locks::consecutive, false);
        board.damage.Damage(bomb.Get(), {.moveNumber = work->moveNumber,
                                         .origin = DamageOrigin::cbEffect,
                                         .onTileExit = true,
                                         .allowDmgElement = true});
    }
}

Engine::Routine ColorOrbs::DamageOneByOne(std::shared_ptr<Work> work) {
    Pieces pieces = work->marked;
    std::erase_if(pieces, [](const auto& piece) { return !piece; });
    // The top row first.
    std::ranges::sort(pieces, std::greater(), [](const auto& piece) { return piece->Index(); });
    // Unlocks all before the first hit, so what one piece sets off can reach those still waiting.
    // That is why the loop checks again whether each is there.
    for (const auto& piece : pieces) piece->SetDamageLock(Locks::colorOrb, false);
    std::vector<Coord> cells;
    for (const auto& piece : pieces) {
        if (!piece || !piece->Object().IsActive()) continue;
        cells.push_back(piece->GetCoord());
        const auto loaded = LoadedPieces({piece.Get()});
        const bool flies = !loaded.empty() && loaded[0].type == PowerupType::WingedBomb;
        if (flies) board.ShowEffect("wingedBombExplosionSingle", *piece);
        // Dozens of winged bombs with a blast each would be too much of a good thing: they only fly.
        board.damage.Damage(piece.Get(), {.moveNumber = work->moveNumber,
                                          .origin = DamageOrigin::cbEffect,
                                          .showFx = !flies,
                                          .onDestroyAllowed = false,
                                          .allowDmgElement = true});
        for (const Loaded& one : loaded) SetOff(one, work->moveNumber);
        Haptics::Current().Play(Haptic::LightImpact);
        co_await Seconds(0.1);
    }
    // Cells are released together after the last hit; ten pieces take about a second before that.
    for (const auto [x, y] : cells) board.gravity.OnTileExit(x, y, 0);
}

}  // namespace Rivoze::Source::Match3
