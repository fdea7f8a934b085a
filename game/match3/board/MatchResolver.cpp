/*
 * Turns found matches into effects on the board. HandleMatches takes a batch, raises the cascade
 * sound and, by size, clears a match, merges it into a special piece or sets off a lone powerup.
 * Clearing and merging both lock the pieces at once, hit what lies beside them and leave the rest
 * to callbacks timed by the board. Meanwhile a token for Motion::MatchIsResolved is held, and
 * gravity hears of the emptied cells only in the last callback. RememberSwap has to be called
 * before HandleMatches if a special piece is to appear where a swapped piece lies.
 */
#include "game/match3/board/MatchResolver.h"

#include "engine/animation/Tweens.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/GiftWraps.h"
#include "game/match3/board/Gravity.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/PieceMaker.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/match3/pieces/LayerConstants.h"
#include "game/match3/pieces/MatchMotionSettings.h"
#include "game/match3/pieces/Powerup.h"
#include "game/match3/pools/PoolSets.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

using Engine::Haptic;
using Engine::Haptics;

namespace {

using Cells = std::vector<Coord>;
using Pieces = std::vector<Engine::Handle<Tile>>;

// By which the sounds of matches climb.
constexpr std::string_view cascadeRound = "rtpc_cascade";

// Handles are stored when a match starts and read again in callbacks, by which time a piece may be
// gone. Those are dropped here, so the result can be shorter than the match, or empty.
std::vector<Tile*> Alive(const Pieces& pieces) {
    std::vector<Tile*> alive;
    for (const auto& piece : pieces) {
        if (piece) alive.push_back(piece.Get());
    }
    return alive;
}

}  // namespace

void MatchResolver::Clear() {
    isLocked = false;
    cascade = {};
    Game::SetRtpc(cascadeRound, 0);
}

void MatchResolver::RememberSwap(Tile* a, Tile* b) { lastTileA = a, lastTileB = b; }

bool MatchResolver::HandleMatches(int moveNumber, std::vector<Match> matches, bool isPlayerMatch) {
    // Checked before the cascade is raised, so a locked or empty call leaves the sound as it was.
    if (isLocked || matches.empty()) return false;
    RaiseCascade(moveNumber);
    // The largest first; of equals the one found last.
    std::ranges::reverse(matches);
    // Reversing first and then sorting stably gives the order: matches A, B, C of sizes 3, 5, 3
    // come as B, C, A.
    std::ranges::stable_sort(matches, std::greater(), &Match::Size);
    for (Match& match : matches) {
        // The one before may have broken a cover, and a larger match beneath it has taken these already. It
        // may also have sent popcorn to one of them, which is no reason to leave them.
        const auto isTaken = [](const Tile* tile) { return tile->PositionLocked(Locks::match); };
        // ClearThree and DrawTo set this lock on their pieces at once, so a later match in this
        // loop that shares even one piece is skipped whole.
        if (std::ranges::any_of(match.tiles, isTaken)) continue;
        if (match.Size() > 3) {
            ReplaceTileWithPowerup(moveNumber, match, isPlayerMatch);
        } else if (match.Size() == 3) {
            ClearThree(moveNumber, match);
        } else if (match.Size() == 1 && Is<Powerup>(match.tiles[0])) {
            board.damage.Damage(match.tiles[0], {.moveNumber = moveNumber, .origin = DamageOrigin::powerup});
            Haptics::Current().Play(Haptic::MediumImpact);
        }
    }
    // Says that a batch was taken up, even if each match in it was skipped.
    return true;
}

// For one move, matches at 0, 0.1, 0.4 and 0.7 seconds get the rounds 0, 0, 1 and 2. Another move
// number, or more than two seconds since the last round began, goes back to 0.
void MatchResolver::RaiseCascade(int moveNumber) {
    // Pieces of one round land one after the other, and so do their matches.
    constexpr double roundLasts = 0.25, cascadeRests = 2;
    const double now = Engine::Clock::Current().ScaledSeconds();
    const double since = now - cascade.began;
    if (moveNumber != cascade.moveNumber || since > cascadeRests) {
        cascade = {moveNumber, 0, now};
    } else if (since > roundLasts) {
        ++cascade.round;
        // Time counts from the first match of a round, not from its latest, so a dense stream of
        // matches still moves on to new rounds.
        cascade.began = now;
    }
    Game::SetRtpc(cascadeRound, static_cast<float>(cascade.round));
}

// Pieces that are a goal are hit at once, together with their neighbours. Others shrink: their
// neighbours and the elements under them are hit now, they themselves at 60 percent of the
// shrinking.
void MatchResolver::ClearThree(int moveNumber, Match& match) {
    // The first piece has to be a candy, as its colour names the origin of all the hits.
    const Engine::Name origin = DamageOrigin::Match(As<Candy>(match.tiles[0])->color);
    board.goals.UpdateActiveGoals();
    const bool isGoal = board.goals.IsGoalTile(match.tiles[0]);
    Neighbors neighbors;
    Cells involved;
    for (Tile* tile : match.tiles) {
        tile->SetAnimatorEnabled(false);
        // The position half of this lock is what HandleMatches looks at. Only the damage half is
        // lifted again, in hitPieces, just before the pieces are hit.
        tile->SetPositionAndDamageLock(Locks::match, true);
        // Kept as coordinates, since the pieces may be gone when gravity is told of their cells.
        involved.push_back(tile->GetCoord());
        board.damage.AddNeighborTilesToGivenList(tile->x, tile->y, neighbors);
        if (!isGoal) {
            Engine::Tweens::Current()
                .Scale(tile->Object(), {}, MatchMotionSettings::MatchShrinkDuration)
                .Ease(Engine::Easing::InSine);
        }
    }
    for (const auto& [tile, info] : neighbors) involved.push_back(tile->GetCoord());
    Game::PlaySFX("sfx_gp_tile_match_three");

    const Pieces pieces(match.tiles.begin(), match.tiles.end());
    // Holds copies of all it needs, because it may run long after ClearThree has returned.
    const auto hitPieces = [this, moveNumber, origin, pieces](bool fliesToGoal, const Neighbors& beside) {
        for (Tile* tile : Alive(pieces)) tile->SetDamageLock(Locks::match, false);
        board.damage.DamageGroup(Alive(pieces),
                                 {.moveNumber = moveNumber,
                                  .origin = origin,
                                  .showFx = !fliesToGoal,
                                  .onDestroyAllowed = !fliesToGoal,
                                  .allowDmgElement = fliesToGoal},
                                 beside);
        Haptics::Current().Play(Haptic::LightImpact);
    };
    if (isGoal) {
        hitPieces(true, neighbors);
    } else {
        // The group is empty, so only the neighbours are hit now. The later call of hitPieces
        // passes no neighbours, which keeps them from being hit twice.
        board.damage.DamageGroup(std::vector<Tile*>{}, {.moveNumber = moveNumber, .origin = origin},
                                 neighbors);
        // The first three entries are the cells of the match itself: the loop over its pieces
        // filled them before a neighbour was added.
        for (const Coord cell : Cells(involved.begin(), involved.begin() + 3)) {
            board.damage.DamageElementUnder(cell.x, cell.y, {.moveNumber = moveNumber, .origin = origin});
        }
        // They burst before they have quite shrunk away.
        board.After(0.6f * MatchMotionSettings::MatchShrinkDuration, [hitPieces] { hitPieces(false, {}); });
    }

    // The callback owns the token, so the motion goes on at least until gravity has been told of
    // the cells.
    board.After(MatchMotionSettings::MatchShrinkDuration + 0.1f,
                [this, involved, resolving = board.motions.Begin(Motion::MatchIsResolved)] {
                    for (const auto [x, y] : involved) board.gravity.OnTileExit(x, y, 0);
                });
}

// Of the swapped pieces the one given first to RememberSwap, the dragged one, goes before the
// other. The result is null only for a match without pieces.
Tile* MatchResolver::GetMatchTileToReplace(const Match& match) const {
    for (Tile* swapped : {lastTileA.Get(), lastTileB.Get()}) {
        if (swapped && match.Contains(swapped)) return swapped;
    }
    // The one that fell last, and of equals the last.
    Tile* latest = nullptr;
    for (Tile* tile : match.tiles) {
        if (!latest || tile->lastFallTime >= latest->lastFallTime) latest = tile;
    }
    return latest;
}

std::optional<PowerupType> MatchResolver::PowerupOf(const Match& match) {
    const int size = match.Size();
    switch (match.type) {
        case MatchType::TShaped: return size >= 7 ? PowerupType::ColorOrb : PowerupType::TNT;
        case MatchType::LShaped: return PowerupType::TNT;
        case MatchType::Square: return PowerupType::WingedBomb;
        case MatchType::Horizontal:
        case MatchType::Vertical: {
            // Five in a line give an orb whichever way they run. Only a shorter line is asked for
            // its direction: four pieces with the same x stand upright and give a
            // HorizontalFirework.
            if (size >= 5) return PowerupType::ColorOrb;
            // A rocket flies across the line.
            const bool isUpright = std::ranges::all_of(
                match.tiles, [&](const Tile* tile) { return tile->x == match.tiles[0]->x; });
            return isUpright ? PowerupType::HorizontalFirework : PowerupType::VerticalFirework;
        }
        default: return {};
    }
}

// All the pieces, the target among them, are drawn to the target's place. When they arrive, Unite
// removes them and puts the new piece into that cell, while the neighbours are hit right away.
void MatchResolver::ReplaceTileWithPowerup(int moveNumber, Match& match, bool isPlayerMatch) {
    Tile* const target = GetMatchTileToReplace(match);
    if (!target) return;
    target->SetSortingOrder(LayerConstants::GamePieceBecomingPowerup);
    board.goals.UpdateActiveGoals();
    if (isPlayerMatch) Applaud(match);

    // The top row first.
    std::ranges::stable_sort(match.tiles, {}, [&](const Tile* tile) {
        // On a board of 9 by 9, cell (2, 8) gets 2 + 1 * 9 = 11 and cell (0, 7) gets 0 + 2 * 9 =
        // 18, so a higher row comes first and within a row the smaller x.
        return tile->x + (board.Height() - tile->y) * board.Width();
    });
    Cells emptied, beside;
    Neighbors neighbors;
    for (Tile* tile : match.tiles) {
        emptied.push_back(tile->GetCoord());
        // The number counts from 1 in the sorted order, and DrawTo derives its delays from it.
        DrawTo(*target, *tile, static_cast<int>(emptied.size()), neighbors);
    }
    for (const auto& [tile, info] : neighbors) beside.push_back(info.coord);

    const Engine::Token resolving = board.motions.Begin(Motion::MatchIsResolved);
    board.goals.UpdateActiveGoals();
    board.damage.DamageGroup(std::vector<Tile*>{},
                             {.moveNumber = moveNumber,
                              .origin = DamageOrigin::Match(As<Candy>(target)->color),
                              .showFx = !board.goals.IsGoalTile(target),
                              .allowDmgElement = true},
                             neighbors);
    Game::PlaySFX("sfx_gp_match_four");

    // The cell and the kind of powerup are worked out now, while the pieces are sure to be there.
    board.After(MatchMotionSettings::CreatePowerupDuration,
                [this, cell = target->GetCoord(), powerup = PowerupOf(match), emptied, beside, resolving,
                 pieces = Pieces(match.tiles.begin(), match.tiles.end())] {
                    Unite(Alive(pieces), cell, powerup);
                    // Comes after Unite, so that gravity finds the new piece in its cell and not a
                    // gap.
                    for (const Cells& cells : {emptied, beside}) {
                        for (const auto [x, y] : cells) board.gravity.OnTileExit(x, y, 0);
                    }
                });
}

// Joint shapes of any size and lines of five or more are applauded, a line of four or a square
// isn't.
void MatchResolver::Applaud(const Match& match) {
    const bool isJoint = match.type == MatchType::TShaped || match.type == MatchType::LShaped;
    const bool isLong = match.type != MatchType::Square && match.Size() > 4;
    if (!board.hostAnimator || !(isJoint || isLong)) return;
    const bool isFirst = Engine::Randoms::Current().decoration.Int(2) != 0;
    board.hostAnimator->SetTrigger(isFirst ? "Powerup1" : "Powerup2");
}

void MatchResolver::DrawTo(Tile& target, Tile& tile, int number, Neighbors& neighbors) {
    board.damage.DamageElement(
        tile.x, tile.y,
        {.moveNumber = board.movesPlayed, .origin = DamageOrigin::Match(As<Candy>(&target)->color)});
    tile.SetPositionAndDamageLock(Locks::match, true);
    board.damage.AddNeighborTilesToGivenList(tile.x, tile.y, neighbors);
    tile.isCreatingPowerup = true;

    // A piece from another row gets the vertical blur, even if it comes from another column as
    // well.
    PooledParticle& blur =
        board.fxPool->Burst(tile.y == target.y ? "powerupSwipeBlurHorizontal" : "powerupSwipeBlurVertical",
                            *board.boardCenter, tile.Object().Position());
    for (Engine::SceneObject* moved : {&tile.Object(), &blur.Object()}) {
        Engine::Tweens::Current()
            .Move(*moved, target.Object().Position(), MatchMotionSettings::CreatePowerupDuration)
            .Ease(Engine::Easing::InSine);
    }
    const auto place = static_cast<float>(number);
    // The third piece passes 3 * 0.05 = 0.15 here, or 0.04 + 3 * 0.07 = 0.25 to the collection
    // below. A piece that the gift wraps take doesn't go to the goal too.
    if (board.giftWraps.Collect(*As<Candy>(&target), place * 0.05f, board.movesPlayed)) return;
    board.goals.UpdateActiveGoals();
    if (board.goals.IsTopBarGoal(&tile))
        board.collection.CollectCandy(*As<Candy>(&target), 0.04f + place * 0.07f);
}

// The old pieces go before the new one is made, since one of them may still stand in its cell.
// Without a powerup they just vanish.
void MatchResolver::Unite(const std::vector<Tile*>& pieces, Coord cell, std::optional<PowerupType> powerup) {
    for (Tile* tile : pieces) {
        tile->isCreatingPowerup = false;
        tile->SetDamageLock(Locks::match, false);
        board.damage.RemoveTile(*tile);
    }
    Haptics::Current().Play(Haptic::LightImpact);
    if (!powerup) return;
    Powerup& created = board.maker.CreatePowerupTile(cell.x, cell.y, *powerup, true);
    created.SetSortingOrder(LayerConstants::PowerupSpawnLayer);
    board.fxPool->Burst("matchedNewPowerupSpawn", created.Object(), created.Object().Position());
    created.Announce();
}

}  // namespace Rivoze::Source::Match3
