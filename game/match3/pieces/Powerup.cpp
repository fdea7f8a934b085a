/*
 * Covers what the special pieces share: their drawing order after they appear, their sound and how
 * they are counted.
 */
#include "game/match3/pieces/Powerup.h"

#include "game/match3/board/GameBoard.h"
#include "game/match3/pieces/LayerConstants.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

void Powerup::OnSpawnAnimationComplete() { SetSortingOrder(LayerConstants::GamePieces); }

void Powerup::PlayPressedAnim() {
    // That cuts its appearance short.
    OnSpawnAnimationComplete();
    Tile::PlayPressedAnim();
}

void Powerup::Announce() const {
    if (!announcedSound.Empty()) Game::PlaySFX(announcedSound.Text());
}

void Powerup::UpdateGameState(GameState& state) {
    // Pieces that go off in the bonus mode or after the game is over are counted apart from those
    // of normal play.
    if (board->IsBonusModeActive() || board->IsGameOver()) {
        state.AddPowerupBonusMode(type);
    } else {
        state.AddPowerup(type);
    }
}

}  // namespace Rivoze::Source::Match3
