#include "game/match3/pieces/Powerup.h"

#include "game/match3/board/GameBoard.h"
#include "game/match3/pieces/LayerConstants.h"
#include "game/match3/pieces/PieceEffects.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

void Powerup::OnSpawnAnimationComplete() { SetSortingOrder(LayerConstants::GamePieces); }

void Powerup::Announce() const {
    if (!announcedSound.Empty()) Game::PlaySFX(announcedSound.Text());
}

void Powerup::ShowExplosionFx() { board->ShowEffect(PieceEffects::Explosion(type), *this); }

void Powerup::UpdateGameState(GameState& state) {
    if (board->IsBonusModeActive() || board->IsGameOver()) {
        state.AddPowerupBonusMode(type);
    } else {
        state.AddPowerup(type);
    }
}

}  // namespace Rivoze::Source::Match3
