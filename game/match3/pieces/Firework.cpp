/*
 * Sets off the special pieces. Rockets, TNT and winged bombs act in OnDestroyed, while a colour
 * orb acts in TakeDamage, where its state decides whether a hit starts it, wears it down or does
 * nothing.
 */
#include "game/match3/pieces/Firework.h"

#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/ColorOrbs.h"
#include "game/match3/board/Explosions.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Rockets.h"
#include "game/match3/board/WingedBombs.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

using enum CardinalDirection;

void Firework::OnDestroyed(int moveNumber, GameState&) {
    const auto data = std::make_shared<RocketData>();
    data->origin = GetCoord();
    data->direction = Direction();
    data->moveNumber = moveNumber;
    // Noted before either rocket starts, because both share this record.
    data->AddTileHit(*this);
    Game::PlaySFX("sfx_gp_booster_rocket_activate");

    const bool isUpright = Direction() == FireworkDirection::Vertical;
    const Engine::Vec3 place = Object().Position();
    // The one with the longer way lets pieces fall again; upwards it always does.
    const bool firstIsLonger = (isUpright ? place.y : place.x) >= 0;
    // Upright at y -2, only Up gets the flag; at y 2 both do. Lying at x 3 it is Left, at x -3
    // Right.
    board->rockets.Launch({GetCoord(), place, isUpright ? Down : Left, firstIsLonger, true}, data);
    board->rockets.Launch({GetCoord(), place, isUpright ? Up : Right, isUpright || !firstIsLonger, false},
                          data);
}

void TNT::OnDestroyed(int moveNumber, GameState&) {
    board->explosions.Explosion({.x = x, .y = y, .radius = 2, .moveNumber = moveNumber});
    Game::PlaySFX("sfx_gp_booster_tnt_activate");
}

void WingedBomb::OnDestroyed(int moveNumber, GameState&) {
    board->explosions.Explosion(
        {.x = x, .y = y, .radius = 1, .includeDiagonal = false, .moveNumber = moveNumber});
    board->wingedBombs.SpawnWingedBomb(moveNumber, Object().Position());
}

// --- The colour orb

bool ColorOrb::TakeDamage(int moveNumber, Engine::Name, bool) {
    if (state == StateType::Idle) board->colorOrbs.Activate(*this, moveNumber);
    // Reads the state again, since Activate may have changed it. A hit in another state costs no
    // health.
    if (state != StateType::WaitingToExplode) return false;
    if (--currentHP > 0) {
        UpdateSprite();
        return false;
    }
    Game::PlaySFX("sfx_gp_booster_combo_glitterball_glitterball_explode");
    return true;
}

void ColorOrb::PlayIdleAnim() {
    // Keeps the idle animation from cutting off the primed one.
    if (!IsPlayingPrimedAnimation()) Powerup::PlayIdleAnim();
}

void ColorOrb::WhenEnabled() {
    Powerup::WhenEnabled();
    // Without this an orb enabled again would stay Disabled and ignore hits.
    state = StateType::Idle;
}

void ColorOrb::WhenDisabled() {
    Powerup::WhenDisabled();
    state = StateType::Disabled;
}

}  // namespace Rivoze::Source::Match3
