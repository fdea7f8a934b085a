/*
 * Carries a hit from the piece it strikes to the emptied cell. Damage and DamageGroup decide what
 * is struck, and Strike lets the piece take the hit. If that destroys it, DamageTileVisually shows
 * and counts it, and RemoveTileFromBoard clears the grid, calls gravity and gives the piece back.
 * RemoveTile enters at these last two steps, for pieces that go without being hit. A piece may be
 * back in its pool after any of this, so callers must not go on using it.
 */
#include "game/match3/board/BoardDamage.h"

#include <map>

#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/MatchResolver.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/matching/MatchSearch.h"
#include "game/match3/pieces/Candy.h"
#include "game/match3/pieces/Element.h"
#include "game/match3/pieces/Powerup.h"
#include "game/match3/pieces/SpecialBlock.h"

namespace Rivoze::Source::Match3 {

namespace {

// Covers lie under candies and special pieces; the others shield what is below them.
bool LetsHitsThrough(const Tile& tile) {
    return tile.family == Tile::Family::Candy || tile.family == Tile::Family::Powerup;
}

bool IsColorOrb(Tile& tile) {
    const Powerup* powerup = As<Powerup>(&tile);
    return powerup && powerup->type == PowerupType::ColorOrb;
}

}  // namespace

// -1 stands for the current move: with 7 moves played it gives 7, while an explicit 5 stays 5.
int BoardDamage::Move(int moveNumber) const { return moveNumber == -1 ? board.movesPlayed : moveNumber; }

void BoardDamage::CountHit(Tile& tile, int moveNumber) {
    if (board.goals.IsGoalTile(&tile)) board.goals.TrackGoalDamaged(moveNumber);
}

// --- Hits

bool BoardDamage::Damage(Tile* tile, const Hit& hit) {
    if (!tile || !tile->CanPowerupDamage()) return false;
    // The element goes first, while the piece still holds its cell: after Strike its x and y can't
    // be relied on.
    if (hit.allowDmgElement && LetsHitsThrough(*tile)) DamageElementUnder(tile->x, tile->y, hit);
    return Strike(*tile, hit, hit.onTileExit);
}

bool BoardDamage::Strike(Tile& tile, const Hit& hit, bool onTileExit) {
    // Counted before the hit, so that hits which don't destroy count too, and while the tile is
    // surely still there.
    CountHit(tile, hit.moveNumber);
    // False means that the tile stays. It may still show the hit, except for a colour orb.
    if (!tile.TakeDamage(hit.moveNumber, hit.origin, hit.onTileExit)) {
        if (hit.showFx && !IsColorOrb(tile)) tile.ShowExplosionFx();
        return false;
    }
    DamageTileVisually(tile, hit.showFx);
    // Takes the separate onTileExit and not the one in the hit, so that DamageGroup can hold
    // gravity back until all are struck.
    RemoveTileFromBoard(tile, Move(hit.moveNumber),
                        {.onDestroyAllowed = hit.onDestroyAllowed, .onTileExit = onTileExit});
    return true;
}

bool BoardDamage::DamageElement(int x, int y, const Hit& hit) {
    return Damage(board.grid.GetElement(x, y),
                  {.moveNumber = hit.moveNumber, .origin = hit.origin, .allowDmgElement = true});
}

bool BoardDamage::DamageElementUnder(int x, int y, const Hit& hit) {
    // Only the move and origin are passed on; effects and refill follow the defaults of Hit,
    // whatever the first hit asked.
    return Damage(board.grid.GetElementUnder(x, y),
                  {.moveNumber = hit.moveNumber, .origin = hit.origin, .allowDmgElement = true});
}

void BoardDamage::DamageGroup(std::vector<Tile*>& tiles, const Hit& hit, const Neighbors& neighbors) {
    // The caller's list grows by the neighbours, each tile once.
    for (const auto& [tile, info] : neighbors) {
        if (std::ranges::find(tiles, tile) == tiles.end()) tiles.push_back(tile);
    }
    std::ranges::stable_sort(tiles, {}, &Tile::Index);
    // A hit may set off others that take pieces away, and even bring them back as new ones.
    const std::vector<Engine::Handle<Tile>> inOrder(tiles.begin(), tiles.end());

    // By cell, so that the emptied cells call their next pieces from the lowest row up.
    std::map<int, bool> exits;
    for (const auto& handle : inOrder) {
        Tile* tile = handle.Get();
        // The handle is empty if an earlier hit took the tile away.
        if (!tile || !tile->CanPowerupDamage()) continue;
        if (hit.allowDmgElement && LetsHitsThrough(*tile)) DamageElementUnder(tile->x, tile->y, hit);
        const NeighborInfo* neighbor = neighbors.Find(tile);
        // Read before the strike, which may remove the tile. For a wide neighbour this is the cell
        // where the match first touched it.
        const Coord cell = neighbor ? neighbor->coord : tile->GetCoord();
        // What stands beside a match shows that it was hit, also where the matched pieces fly off whole.
        Hit single = hit;
        single.showFx |= neighbor != nullptr;
        bool isDestroyed = false;
        // The cells call their next pieces when all are hit.
        for (int hits = neighbor ? neighbor->numHits : 1; hits > 0 && !isDestroyed; --hits) {
            isDestroyed = Strike(*tile, single, false);
        }
        // The first result for a cell stands; later tiles on the same cell don't change it.
        exits.try_emplace(board.grid.Index(cell.x, cell.y), isDestroyed);
    }
    // Without onTileExit the caller has to see to the refill.
    if (!hit.onTileExit) return;
    for (const auto& [index, isEmptied] : exits) {
        // Turns the index back into a cell: on a board 9 wide, 23 is x 5, y 2.
        if (isEmptied) board.gravity.OnTileExit(index % board.Width(), index / board.Width(), 0);
    }
}

bool BoardDamage::IsMultiDamageable(Tile* tile) {
    const auto* block = As<MultiSpecialBlock>(tile);
    return block && block->allowMultiDamage;
}

void BoardDamage::AddNeighborTilesToGivenList(int x, int y, Neighbors& neighbors) const {
    const Candy* candy = As<Candy>(board.grid.GetTile(x, y));
    // Where no candy lies, the neighbours are asked as if for green.
    const CandyColor color = candy ? candy->color : CandyColor::Green;
    for (const Coord side : {Coord{0, -1}, Coord{-1, 0}, Coord{1, 0}, Coord{0, 1}}) {
        const Coord cell = Coord{x, y} + side;
        Tile* tile = board.grid.GetTile(cell.x, cell.y);
        Element* cover = board.grid.GetElement(cell.x, cell.y);
        // A cover above shields its tile and takes the hit instead, if it can. A cover below gets
        // its turn only when the tile can't be hit.
        if (!tile || !tile->CanNearbyMatchDamage(color) || (cover && cover->IsAboveTile())) {
            tile = cover && cover->CanNearbyMatchDamage(color) ? cover : nullptr;
        }
        if (!tile) continue;
        if (NeighborInfo* known = neighbors.Find(tile)) {
            // A wide block beside two matched cells takes 2 hits if it allows that, otherwise 1.
            if (IsMultiDamageable(tile)) ++known->numHits;
        } else {
            neighbors.Set(tile, {cell, 1});
        }
    }
}

// --- Leaving

void BoardDamage::DamageTileVisually(Tile& tile, bool showFx) {
    // Input must let go of the tile before it leaves the board.
    board.input.ForgetTile(tile);
    if (showFx) tile.ShowExplosionFx();
    const bool isCandy = tile.family == Tile::Family::Candy;
    if (isCandy) board.goals.UpdateActiveGoals();
    // A candy on its way to a goal is counted there.
    const bool isCountedLater = isCandy && board.goals.IsGoalTile(&tile);
    // Needs 0 HP, so a piece that RemoveTile takes away with hits left isn't counted.
    if (tile.HP() == 0 && !tile.preventUpdateState && !isCountedLater) tile.UpdateGameState(board.gameState);
    if (board.IsBonusModeActive() && Is<Powerup>(&tile)) board.ending.SendBonusTickets(*As<Powerup>(&tile));
}

void BoardDamage::RemoveTileFromBoard(Tile& tile, int moveNumber, const Removal& how) {
    if (const auto* wide = As<MultiSpecialBlock>(&tile)) {
        // A copy, because the refill may run after the block has gone back to its pool.
        const auto coords = wide->coords;
        for (const auto [x, y] : coords) board.grid.SetTile(nullptr, x, y);
        // Whoever lets others follow later knows only the cell that was hit.
        constexpr float afterTheHits = 0.35f;
        // The block's own delay wins. Without one, the refill is immediate if the caller wanted it
        // and 0.35 later if not, so it comes in either case.
        const float delay = wide->refillDelay.value_or(how.onTileExit ? 0 : afterTheHits);
        if (delay > 0) {
            board.After(delay, [this, coords] { board.gravity.OnTilesExit(coords); });
        } else {
            board.gravity.OnTilesExit(coords);
        }
    } else if (Element* element = As<Element>(&tile)) {
        // Elements don't hold the cell's piece, so nothing falls because of them. The cover is off
        // the grid before matches are searched, which lets its candy count as uncovered.
        board.grid.RemoveElement(*element);
        // What it covered may have become part of a match.
        if (Candy* candy = element->IsAboveTile() ? board.grid.GetCandy(tile.x, tile.y) : nullptr) {
            board.matchResolver.HandleMatches(board.movesPlayed, board.matchSearch.GetLocalMatches(candy),
                                              false);
        }
    } else {
        board.grid.SetTile(nullptr, tile.x, tile.y);
        if (how.onTileExit) board.gravity.OnTileExit(tile.x, tile.y, 0);
    }
    board.pieces.UnRegisterTile(tile);
    board.gravity.FlagTileFalling(tile, false);
    // Runs when neither grid nor registry holds the tile, so whatever it sets off can't find it
    // there. The return to the pool has to stay last.
    if (how.onDestroyAllowed) tile.OnDestroyed(moveNumber, board.gameState);
    if (how.returnToPool) tile.ReturnToPool();
}

void BoardDamage::RemoveTile(Tile& tile, const Removal& how, int moveNumber) {
    // No TakeDamage here: the tile goes whatever its HP, and no goal hit is tracked.
    DamageTileVisually(tile, how.showFx);
    RemoveTileFromBoard(tile, Move(moveNumber), how);
}

void BoardDamage::RemoveFakeTileFromBoard(Tile& tile) {
    // Kept, since the tile is back in its pool before gravity is called.
    const Coord cell = tile.GetCoord();
    board.grid.SetTile(nullptr, cell.x, cell.y);
    board.pieces.UnRegisterTile(tile);
    tile.ReturnToPool();
    // Whoever emptied the cell has found it taken.
    board.gravity.OnTileExit(cell.x, cell.y, 0);
}

}  // namespace Rivoze::Source::Match3
