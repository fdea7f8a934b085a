/*
 * Lets a box lose its rockets by colour and blows up the board when it is empty. The base class
 * handles the parts and calls back here: PartHitBy picks the rocket, and WhenPartIsOff sends it
 * flying and lights a lamp. When the base class reports the box as finished, Explode takes over
 * and removes it after the blast.
 */
#include "game/match3/blockers/FireworkBox.h"

#include "game/match3/blockers/TileFxChild.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/Explosions.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/WingedBombs.h"
#include "game/match3/pieces/DamageOrigin.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

void FireworkBox::Init(GameBoard* newBoard, int numHp, ParticlePools* newFxPool) {
    MultiPartBlock::Init(newBoard, numHp, newFxPool);
    UpdateLitSegments();
}

void FireworkBox::UpdateLitSegments() {
    // Lamps follow the health lost: with 5 of 8 left, the first three shine. The button waits for
    // zero.
    const int numHits = MaxHealth() - HP();
    for (int i = 0; i < static_cast<int>(litSegments.size()); ++i) litSegments[i]->SetActive(i < numHits);
    litButton->SetActive(HP() <= 0);
}

TileFxChild* FireworkBox::PartHitBy(Engine::Name dmgOrigin) const {
    // The origin of the damage carries the colour, which selects the first part that matches.
    return FirstPart(MatchTools::DmgInfoToColor(dmgOrigin));
}

void FireworkBox::WhenPartIsOff(int moveNumber, TileFxChild& firework) {
    MultiPartBlock::WhenPartIsOff(moveNumber, firework);
    board->wingedBombs.SpawnTargetedFirework(moveNumber, firework.Object().Position(), firework.color);
    UpdateLitSegments();
}

bool FireworkBox::TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) {
    if (MultiPartBlock::TakeDamage(moveNumber, dmgOrigin, onTileExit)) {
        PlayCompletedAnim();
        Start(Explode());
    }
    // The caller gets false even for an empty box, since Explode still needs it on the board.
    return false;
}

Engine::Routine FireworkBox::Explode() {
    // Held until the routine ends, so the board counts as in motion through the wait and the
    // removal.
    const Engine::Token atWork = board->motions.Begin(Motion::BlockWorks);
    co_await Engine::Seconds(1.5);
    // Once removed it may come back as another box.
    GameBoard& itsBoard = *board;
    const Coord cell = GetCoord();
    MultiPartBlock::ShowExplosionFx();
    itsBoard.ShowEffect("fireworkBoxExplosionParticle", *this);
    itsBoard.explosions.Explosion(
        {.x = cell.x, .y = cell.y, .radius = ExplosionSettings::wholeBoard, .lockBoard = true});
    Game::PlaySFX("sfx_gp_booster_glitterball_mark");
    itsBoard.damage.RemoveTile(*this, {.onDestroyAllowed = true});
}

}  // namespace Rivoze::Source::Match3
