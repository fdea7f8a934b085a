/*
 * Sends winged bombs and rockets to a target and settles what happens when they land. A Spawn
 * method takes a flyer from its pool, notes the move and any cargo on it, asks the board's
 * targeting for a tile and passes both to a Fly method. That one places and registers the flyer,
 * records it as a threat on the tile and starts its arc. The arc's callback leads to Arrive, which
 * withdraws the threat and then either strikes the tile or sets off the cargo in its cell.
 */
#include "game/match3/board/WingedBombs.h"

#include "engine/audio/Haptics.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/Explosions.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Rockets.h"
#include "game/match3/board/Targeting.h"
#include "game/match3/flights/TargetedArcMotion.h"
#include "game/match3/level/SpecialBlockType.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/PieceNames.h"
#include "game/match3/pieces/SpecialBlock.h"
#include "game/match3/pools/PoolSets.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

// The sound is stopped by name, not by instance, so if two of these were alive the first to go
// would also end the loop of the other. FlyWingedBombObject therefore lets the flights share one.
WingBeat::WingBeat() { Game::PlaySFX("sfx_gp_booster_spinner_loop"); }
WingBeat::~WingBeat() { Game::StopAllOfSFX("sfx_gp_booster_spinner_loop"); }

// --- Setting out

FlyingWingedBomb& WingedBombs::Take(Engine::Name name, int moveNumber) {
    FlyingObject& flyer = board.flyingObjectPools->Take(name);
    // The cast is unchecked: the name must belong to a pool whose flyers carry a FlyingWingedBomb
    // as their arc.
    auto& flight = static_cast<FlyingWingedBomb&>(*flyer.Arc());
    flight.moveNumber = moveNumber;
    return flight;
}

void WingedBombs::SpawnWingedBomb(int moveNumber, Engine::Vec3 origin, float delay) {
    Game::PlaySFX("sfx_gp_booster_spinner_activate");
    // Counted before this bomb is registered, so that bombs set free together leave one after
    // another: the first waits 0.1 s, one with three already in the air 0.13 s.
    const auto inTheAir = static_cast<float>(board.collection.Count(FlightKind::WingedBomb));
    FlyWingedBombObject(origin, board.targeting.GetWingedBombTarget(), Take("WingedBomb", moveNumber).Flyer(),
                        0.1f + 0.01f * inTheAir + delay);
}

void WingedBombs::SpawnPropellerBomb(int moveNumber, Engine::Vec3 origin) {
    FlyingWingedBomb& flight = Take("WingedBombTNT", moveNumber);
    // The cargo has to be known before the flight begins, because Arrive decides by it between a
    // strike and an explosion.
    flight.carriesTnt = true;
    FlyWingedBombObject(origin, board.targeting.GetWbTntTarget(), flight.Flyer(), 0.3f);
}

void WingedBombs::SpawnPropellerRocket(int moveNumber, Engine::Vec3 origin, FireworkDirection direction) {
    const bool isUpright = direction == FireworkDirection::Vertical;
    FlyingWingedBomb& flight =
        Take(isUpright ? "WingedBombVerticalFirework" : "WingedBombHorizontalFirework", moveNumber);
    flight.carriedRocket = direction;
    FlyWingedBombObject(origin, board.targeting.GetWbFireworkTarget(direction), flight.Flyer(), 0.3f);
}

void WingedBombs::FlyWingedBombObject(Engine::Vec3 origin, Tile* target, FlyingObject& flyer, float delay) {
    auto& flight = static_cast<FlyingWingedBomb&>(*flyer.Arc());
    flyer.Object().SetParent(board.boardCenter.Get());
    flyer.Object().SetPosition({origin.x, origin.y, -5});
    flight.Init(board, target);
    board.collection.Register(FlightKind::WingedBomb, flyer);
    // The flight is registered by now and so counts as in the air, but it gets no arc, no threat
    // and no share in the wing sound.
    if (!target) return flight.TargetHeartbeatLost();
    // Any number of them may aim at a bucket.
    const SpecialBlock* block = As<SpecialBlock>(target);
    if (!block || block->type != SpecialBlockType::PopcornBucket) target->incomingThreats.push_back(flight);
    // Joins the sound of a flight that still holds it, or starts a new one. The member keeps just
    // a weak pointer, so the loop ends when the last flight lets go.
    flight.wings = wings.lock();
    if (!flight.wings) wings = flight.wings = std::make_shared<WingBeat>();
    // The callback runs frames later, when the flight may no longer exist; the handle then tests
    // false and nothing lands.
    Engine::Handle<FlyingWingedBomb> handle = flight;
    // The last argument mirrors the sideways swing for flights that start at x = 0 or to the right
    // of it.
    flight.StartArcMotion(
        target->TargetingRoot(),
        [this, handle] {
            if (handle) Arrive(*handle);
        },
        delay, origin.x >= 0);
}

void WingedBombs::SpawnTargetedFirework(int moveNumber, Engine::Vec3 origin, CandyColor color) {
    Game::PlaySFX("sfx_gp_booster_rocket_activate");
    Tile* target = board.targeting.GetWingedBombTarget({SpecialBlockType::FireworkBox});
    const auto inTheAir = static_cast<float>(board.collection.Count(FlightKind::TargetedFirework));
    FlyingObject& flyer = board.flyingObjectPools->Take("TargetedFirework");
    flyer.Arc()->moveNumber = moveNumber;
    // The first rocket passes 0, which StartArcMotion reads as no delay given and replaces with
    // the flyer's own delayStart. With three in the air the next one passes 0.075 s.
    FlyTargetedFirework(origin, target, flyer, color, 0.025f * inTheAir);
}

void WingedBombs::FlyTargetedFirework(Engine::Vec3 origin, Tile* target, FlyingObject& flyer,
                                      CandyColor color, float delay) {
    auto& flight = static_cast<FlyingTargetedFirework&>(*flyer.Arc());
    flyer.Object().SetParent(board.boardCenter.Get());
    flyer.Object().SetPosition({origin.x, origin.y, -10});
    flight.InitFw(board, target, color, delay);
    board.collection.Register(FlightKind::TargetedFirework, flyer);
    // With nothing to hit, the rocket bursts where it is and goes back to its pool at once,
    // without an arc.
    if (!target) {
        Arrive(flight);
        return board.collection.ReturnFlyingObjectToPool(flyer);
    }
    target->incomingThreats.push_back(flight);
    Engine::Handle<FlyingTargetedFirework> handle = flight;
    flight.StartArcMotion(
        target->TargetingRoot(),
        [this, handle] {
            if (handle) Arrive(*handle);
        },
        delay, origin.x >= 0);
}

// --- Arriving

void WingedBombs::Arrive(FlyingWingedBomb& flight) {
    // Let go on landing, not when the flyer returns to its pool, so the wings fall silent even if
    // the object stays a while for its trail.
    flight.wings.reset();
    Tile& target = *flight.target;
    // Threats whose flight no longer exists are swept out along with this one.
    std::erase_if(target.incomingThreats,
                  [&](const auto& threat) { return !threat || threat.Get() == &flight; });
    if (!flight.carriesTnt && !flight.carriedRocket) {
        return Strike(target, flight.moveNumber, DamageOrigin::wingedBomb, "wingedBombLandedExplosion");
    }
    // A carried piece goes off in a cell and not on the target itself, so the cell is all that is
    // passed on.
    const Coord cell = target.TargetingCell();
    board.ShowEffect("wingedBombLandedExplosion", target.TargetingRoot());
    if (flight.carriesTnt)
        return CreateAndExplodePowerup(cell.x, cell.y, PowerupType::TNT, flight.moveNumber);
    Engine::Haptics::Current().Play(Engine::Haptic::MediumImpact);
    // The optional holds a value here: flights without cargo and those with a TNT have already
    // returned.
    const bool isUpright = *flight.carriedRocket == FireworkDirection::Vertical;
    CreateAndExplodePowerup(cell.x, cell.y,
                            isUpright ? PowerupType::VerticalFirework : PowerupType::HorizontalFirework,
                            flight.moveNumber);
}

void WingedBombs::Arrive(FlyingTargetedFirework& flight) {
    const Engine::Name effect = std::string(Engine::NameOf(flight.color)) + "FireworkBoxItem";
    if (Tile* target = flight.target.Get()) {
        std::erase_if(target->incomingThreats,
                      [&](const auto& threat) { return !threat || threat.Get() == &flight; });
        return Strike(*target, flight.moveNumber, DamageOrigin::flyingTargetedFirework, effect);
    }
    // The target is gone or there was none, so the rocket shows its burst at its own place and
    // damages nothing.
    board.fxPool->Burst(effect, *board.boardCenter, flight.Object().Position());
    Game::PlaySFX("sfx_gp_tile_match_three");
}

void WingedBombs::Strike(Tile& target, int moveNumber, Engine::Name origin, Engine::Name effect) {
    Tile* hit = &target;
    // What lies under a piece is reached through it.
    if (const Element* element = As<Element>(&target); element && !element->IsAboveTile()) {
        // The piece in the same cell takes the hit if it is at rest, active and open to powerup
        // damage. Otherwise the hit goes to the element that was aimed at.
        Tile* above = board.grid.GetTile(target.x, target.y);
        if (above && !above->IsFalling() && above->Object().IsActive() && above->CanPowerupDamage())
            hit = above;
    }
    board.ShowEffect(effect, hit->TargetingRoot());
    // The device shakes only if the damage was accepted, while the effect and the sound come
    // either way.
    if (board.damage.Damage(hit, {.moveNumber = moveNumber, .origin = origin, .allowDmgElement = true})) {
        Engine::Haptics::Current().Play(Engine::Haptic::LightImpact);
    }
    Game::PlaySFX("sfx_gp_tile_match_three");
}

// No piece needs to exist in the cell: the burst is looked up from the type's original. Types
// other than TNT and the two rockets show that burst and do nothing more.
void WingedBombs::CreateAndExplodePowerup(int x, int y, PowerupType type, int moveNumber) {
    board.fxPool->Burst(OriginalOf(type).EffectOfHit(), *board.boardCenter, board.grid.GetTilePosition(x, y));
    if (type == PowerupType::TNT) {
        board.explosions.Explosion({.x = x, .y = y, .radius = 2, .moveNumber = moveNumber});
        Game::PlaySFX("sfx_gp_booster_tnt_activate");
    } else if (type == PowerupType::HorizontalFirework || type == PowerupType::VerticalFirework) {
        const bool isUpright = type == PowerupType::VerticalFirework;
        board.rockets.SpawnFakeRocket(
            x, y, isUpright ? FireworkDirection::Vertical : FireworkDirection::Horizontal, moveNumber);
    }
}

}  // namespace Rivoze::Source::Match3
