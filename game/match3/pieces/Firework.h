#pragma once

#include "game/match3/pieces/Powerup.h"

namespace Rivoze::Source::Match3 {

// The four special pieces. Each goes off when it is destroyed.

// A rocket that clears its row or its column.
class Firework : public Powerup {
public:
    FireworkDirection Direction() const {
        return type == PowerupType::VerticalFirework ? FireworkDirection::Vertical
                                                     : FireworkDirection::Horizontal;
    }
    void OnDestroyed(int moveNumber, GameState& state) override;
};

// Clears the five by five cells around it.
class TNT : public Powerup {
public:
    void OnDestroyed(int moveNumber, GameState& state) override;
};

// Hits its neighbours, then flies to where the level needs it.
class WingedBomb : public Powerup {
public:
    void OnDestroyed(int moveNumber, GameState& state) override;
};

// Takes all candies of one colour. A hit sets it to work; only when it is done does one destroy it.
class ColorOrb : public Powerup {
public:
    enum class StateType { Idle, Looking, Shooting, WaitingToExplode, Disabled };

    StateType state = StateType::Idle;
    bool IsShooting() const { return state == StateType::Looking || state == StateType::Shooting; }

    bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit) override;
    // Once it has begun to glow it goes on.
    void PlayIdleAnim() override;
    void WhenEnabled() override;
    void WhenDisabled() override;
};

}  // namespace Rivoze::Source::Match3
