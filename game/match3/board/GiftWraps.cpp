/*
 * Sends candies into wraps of their colour and opens a wrap when it is full. Collect picks the
 * wrap and starts the flight; the hit on the wrap comes only when the candy arrives, and a full
 * wrap is removed after two timed steps. In between the wrap may vanish, so each later step goes
 * through a handle and tests it.
 */
#include "game/match3/board/GiftWraps.h"

#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/CollectionFlights.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/MatchResolver.h"
#include "game/match3/elements/GiftWrap.h"
#include "game/match3/matching/MatchSearch.h"
#include "game/match3/pieces/Candy.h"

namespace Rivoze::Source::Match3 {

// The first in the list wins: of two wraps of one colour, the second gets nothing while the first
// can still take a candy.
GiftWrap* GiftWraps::GetGiftWrapForColor(CandyColor color) const {
    const auto* wraps = board.pieces.elements.Find(ElementType::GiftWrap);
    if (!wraps) return nullptr;
    for (Element* element : *wraps) {
        auto* wrap = As<GiftWrap>(element);
        if (wrap && wrap->color == color && wrap->CanCollectCandy()) return wrap;
    }
    return nullptr;
}

bool GiftWraps::IsGiftWrapActive() const {
    const auto* wraps = board.pieces.elements.Find(ElementType::GiftWrap);
    return wraps && std::ranges::any_of(*wraps, [](const Element* wrap) { return !wrap->DamageLocked(); });
}

bool GiftWraps::Collect(Candy& candy, float delay, int moveNumber) {
    GiftWrap* wrap = GetGiftWrapForColor(candy.color);
    if (!wrap) return false;
    wrap->FlagCandyIncoming(true);
    Engine::Handle<GiftWrap> handle = wrap;
    board.collection.CollectCandyForGoal(
        candy, wrap->Object(),
        [this, handle, moveNumber] {
            if (!handle) return;
            // Takes back the flag that Collect set as the candy left; the two calls belong
            // together.
            handle->FlagCandyIncoming(false);
            GiftWrapReceivedCandy(*handle, moveNumber);
        },
        delay);
    return true;
}

void GiftWraps::GiftWrapReceivedCandy(GiftWrap& wrap, int moveNumber) {
    wrap.SetDamageLock(Locks::lastCollected, false);
    const bool isFull = wrap.TakeDamage(moveNumber, {}, true);
    // Stays on while Unpack waits, until the wrap is removed.
    if (isFull) wrap.SetDamageLock(Locks::completed, true);
    wrap.PlayDamagedAnim();
    if (isFull) Unpack(wrap);
}

void GiftWraps::Unpack(GiftWrap& wrap) {
    wrap.UpdateSprite();
    Engine::Handle<GiftWrap> handle = wrap;
    board.After(0.33f, [handle] {
        if (handle) handle->PlayCompletedAnim();
    });
    // Both delays count from now: the animation starts at 0.33 seconds and the wrap goes at 0.83.
    board.After(0.33f + 0.5f, [this, handle] {
        if (!handle) return;
        board.damage.RemoveTile(*handle, {.showFx = true, .onDestroyAllowed = true, .onTileExit = true});
        // Matches found here count for the current movesPlayed, not for the move that sent the
        // candy.
        board.matchResolver.HandleMatches(board.movesPlayed, board.matchSearch.GetBoardMatches(), false);
    });
}

}  // namespace Rivoze::Source::Match3
