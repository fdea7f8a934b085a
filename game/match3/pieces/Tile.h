#pragma once

#include <concepts>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/audio/Haptics.h"
#include "engine/core/Tokens.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/text/TextMesh.h"
#include "game/match3/level/Coord.h"
#include "game/match3/level/PieceKinds.h"
#include "game/match3/pieces/LockSet.h"

namespace Rivoze::Source::Match3 {

class GameBoard;
class GameState;
class ParticlePools;
class TargetedArcMotion;

// A piece on the board. It stands in a cell, has health and named locks, and answers to what the board does
// with it: hits, landings, matches beside it. Kinds override what they do differently.
//
// Pieces come from pools and go back to them; they are never destroyed while a level is played.
class Tile : public Engine::Component {
public:
    static auto Fields() {
        using Self = Tile;
        return Engine::Members<&Self::canNearbyMatchDamage, &Self::canPowerupDamage, &Self::canBoosterDamage,
                               &Self::moveable, &Self::indestructible, &Self::preventUpdateState,
                               &Self::isLasting, &Self::startHealth, &Self::spriteByHealth, &Self::goalSprite,
                               &Self::effectByHealth, &Self::collectedEffect, &Self::damagedAnimationName,
                               &Self::completedAnimationName, &Self::damageSound, &Self::destroyedSound,
                               &Self::landedSound, &Self::damagedVibration, &Self::destroyedVibration,
                               &Self::debugLabels, &Self::debugLogs>();
    }
    static auto Operations() { return Engine::Members<&Tile::OnLandImpactAnimComplete>(); }

    // What the board tells pieces apart by. A piece is one of these, whatever its class.
    enum class Family { Candy, Powerup, MovingGoal, Element, SpecialBlock, Floor };

    explicit Tile(Family family = Family::Floor) : family(family) {}
    const Family family;

    // --- Which kind of thing it is. Its template says so; `OriginalOf` asks without a piece at hand.

    // Matches in a neighbouring cell may hit it.
    bool canNearbyMatchDamage = false;
    // The board may hit it at all.
    bool canPowerupDamage = false;
    // Boosters may aim at it.
    bool canBoosterDamage = true;
    bool moveable = false;
    bool indestructible = false;
    // Never counted when destroyed: what flies off it is counted on arrival.
    bool preventUpdateState = false;
    // Never leaves the board, or not before all is over.
    bool isLasting = false;
    // With which it comes, and the most that a level gives it.
    int startHealth = 1;
    // Shown where what was collected meets its goal.
    Engine::Name collectedEffect = "goalCollectedUI";

    // --- Where it stands

    int x = 0, y = 0;
    void SetCell(int newX, int newY);
    Coord GetCoord() const { return {x, y}; }
    int Index() const;

    // Its board outlives it.
    GameBoard* board = nullptr;
    ParticlePools* fxPool = nullptr;
    // Serial number in this level; -1 until it is registered.
    int tileID = -1;
    // Of the blocks that fall together; -1 for none.
    int groupNumber = -1;
    // Game time at which it was last swapped, and at which it last began to fall.
    float lastMoveTime = 0, lastFallTime = 0;
    // Held while it falls.
    Engine::Token falling;
    bool IsFalling() const { return falling != nullptr; }
    // On its way into a special piece.
    bool isCreatingPowerup = false;

    // --- Its life on the board

    virtual void Init(GameBoard* newBoard, int numHp, ParticlePools* newFxPool);
    // One hit; true when it destroyed the piece, which its caller then takes off the board. Kinds may heed
    // who dealt it, in which move, and whether the cell will be refilled.
    virtual bool TakeDamage(int moveNumber, Engine::Name dmgOrigin, bool onTileExit);
    // Off the board, after its last hit.
    virtual void OnDestroyed(int moveNumber, GameState& state);
    virtual void OnLanded(int recursionCount);
    virtual void OnLandImpactAnimComplete() { PlayIdleAnim(); }
    virtual void ShowExplosionFx();
    // Adds itself to what the level counts.
    virtual void UpdateGameState(GameState&) {}
    virtual void ReturnToPool();

    virtual void InitHealthData(int hp);
    int HP() const { return currentHP; }
    int MaxHealth() const { return maxHealth; }

    // --- Locks

    void SetPositionAndDamageLock(Engine::Name lockName, bool locked);
    virtual void SetPositionLock(Engine::Name lockName, bool locked) { positionLocks.Set(lockName, locked); }
    virtual void SetDamageLock(Engine::Name lockName, bool locked);
    void SetAnimationLock(Engine::Name lockName, bool locked) { animationLocks.Set(lockName, locked); }
    void SetCustomLock(Engine::Name lockName, bool locked) { customLocks.Set(lockName, locked); }
    void ClearLocks();

    bool PositionLocked() const { return positionLocks.AnyOn(); }
    bool PositionLocked(Engine::Name lockName) const { return positionLocks.IsOn(lockName); }
    bool DamageLocked() const { return damageLocks.AnyOn(); }
    // By the lock of that name, or by any.
    bool AnimationLocked(Engine::Name lockName = {}) const { return animationLocks.IsOn(lockName); }
    bool CustomLocked(Engine::Name lockName = {}) const { return customLocks.IsOn(lockName); }

    // What keeps it from being moved or hit.
    std::vector<Engine::Name> LocksOn() const;

    virtual bool Moveable() const { return moveable; }
    virtual bool CanFall() const { return moveable && !PositionLocked(); }
    virtual bool CanBoosterDamage() const { return canBoosterDamage; }
    virtual bool CanPowerupDamage() const { return canPowerupDamage && !DamageLocked(); }
    virtual bool CanNearbyMatchDamage(CandyColor matchColor) const;

    // --- Flights that are aimed at it

    std::vector<Engine::Handle<TargetedArcMotion>> incomingThreats;
    // One that found it not worth a hit stays among them until it ends, lest it comes back at once.
    int ThreatCount() const;
    // Tells them to look elsewhere.
    void ClearThreats();
    // The part of it that they fly to, and the cell in which that stands.
    virtual Engine::SceneObject& TargetingRoot() const { return Object(); }
    virtual Coord TargetingCell() const { return GetCoord(); }

    // --- Looks and sounds

    virtual void UpdateSprite();
    // What stands for it where the level says what it wants.
    Engine::Name GoalPicture() const;
    // What flies off when a hit leaves it with its present health.
    Engine::Name EffectOfHit() const;
    virtual void PlayDamageSound();
    virtual void PlayDestroyedSound();
    virtual void PlayLandedSound();

    virtual void InitializeAnimator() { PlayIdleAnim(); }
    virtual void PlayIdleAnim();
    virtual void PlayDamagedAnim();
    virtual void PlayFallingAnim();
    virtual void PlaySpawnAndPrime();
    virtual void PlayPressedAnim();
    virtual void PlayCompletedAnim();
    // Heeds no lock.
    void PlayAnimation(Engine::Name state);
    void SetAnimatorEnabled(bool on);
    bool IsPlaying(Engine::Name state) const;
    bool IsPlayingPressedAnimation() const;
    bool IsPlayingPrimedAnimation() const;

    virtual Engine::SpriteRenderer* Renderer() const { return spriteRenderer; }
    virtual void SetSortingOrder(int order);
    // A new piece is seen only where the board is, until it has fallen into its first cell.
    void ComeFromBehindTheEdge();
    void HasComeIn();

    // "[ |Crate| : |(3, 4)| :  [DMG LOCKS: (swap, True), ]  ]"
    virtual std::string ToString() const;

    void WhenEnabled() override;
    void WhenDisabled() override;

    // For developers.
    void ShowCell(bool isShown) { debugLabels = isShown, UpdateDebugLabel(); }

protected:
    // After the hit: its look and sound, and whether it was the last.
    bool AnswerHit();

    int currentHP = 1;
    int maxHealth = 1;
    // The picture at health 1, 2, 3...
    std::vector<Engine::Name> spriteByHealth;
    Engine::Name goalSprite;
    // What flies off when a hit leaves it at health 0, 1, 2... More health shows the last.
    std::vector<Engine::Name> effectByHealth;
    Engine::Name damagedAnimationName, completedAnimationName;
    Engine::Name damageSound, destroyedSound, landedSound;
    Engine::Haptic damagedVibration = Engine::Haptic::Failure;
    Engine::Haptic destroyedVibration = Engine::Haptic::Failure;

    Engine::Animator* animator = nullptr;
    Engine::SpriteRenderer* spriteRenderer = nullptr;
    Engine::SortingGroup* sortingGroup = nullptr;

private:
    // With an animator that no lock holds.
    void PlayUnlessLocked(Engine::Name state);
    void SetMask(Engine::DrawList::Mask mask);

    LockSet positionLocks, damageLocks, customLocks, animationLocks;

    void UpdateDebugLabel();

    // For developers: shows the cell on the piece, and logs every change of it.
    bool debugLabels = false, debugLogs = false;
    Engine::Handle<Engine::TextMesh> gridPosDebugText;
};

// A piece that the player may swap.
class Swappable : public Tile {
public:
    using Tile::Tile;
    // Its swap was carried out.
    virtual void OnSwapComplete() {}
};

// Several things on the board look at what a piece is. For the base kinds this costs nothing.
template <std::derived_from<Tile> Kind>
Kind* As(Tile* tile) {
    if constexpr (requires { typename Kind::Base; }) {
        if constexpr (std::same_as<typename Kind::Base, Kind>) {
            return tile && tile->family == Kind::itsFamily ? static_cast<Kind*>(tile) : nullptr;
        }
    }
    if constexpr (std::same_as<Kind, Swappable>) {
        return tile && tile->family <= Tile::Family::MovingGoal ? static_cast<Swappable*>(tile) : nullptr;
    }
    return dynamic_cast<Kind*>(tile);
}
template <std::derived_from<Tile> Kind>
bool Is(Tile* tile) {
    return As<Kind>(tile) != nullptr;
}

}  // namespace Rivoze::Source::Match3
