#pragma once

#include "game/match3/pieces/Tile.h"

namespace Rivoze::Source::Match3 {

// The special pieces: what they do stands in their own classes.
class Powerup : public Swappable {
public:
    static auto Fields() {
        return Tile::Fields() + Engine::Members<&Powerup::type, &Powerup::announcedSound>();
    }
    static auto Operations() {
        return Tile::Operations() + Engine::Members<&Powerup::OnSpawnAnimationComplete>();
    }
    using Base = Powerup;
    static constexpr Family itsFamily = Family::Powerup;

    Powerup() : Swappable(itsFamily) {}

    PowerupType type = PowerupType::TNT;
    Engine::Name announcedSound;

    // Tells by ear what a match has made.
    void Announce() const;

    // Called by the clip of its appearance.
    void OnSpawnAnimationComplete();

    void UpdateGameState(GameState& state) override;
    // It shows how it comes, also when it lay in its pool at rest.
    void InitializeAnimator() override { PlayAnimation("Spawned"); }
    void PlayPressedAnim() override;
};

}  // namespace Rivoze::Source::Match3
