#pragma once

#include <string>
#include <vector>

#include "engine/core/Name.h"

namespace Rivoze::Source::Match3 {

// Named locks of one kind on a piece. It is locked while any of them is on, so that several owners can lock
// it without knowing of each other.
class LockSet {
public:
    // Remembers the name also when the lock is off.
    void Set(Engine::Name name, bool on);
    bool Contains(Engine::Name name) const { return Find(name) != nullptr; }
    // The one of that name. Without a name it asks for any.
    bool IsOn(Engine::Name name) const;
    bool AnyOn() const { return numOn > 0; }
    void Clear() { locks.clear(), numOn = 0; }

    // Adds the names of those that are on, each once.
    void ListOn(std::vector<Engine::Name>& names) const;
    // "(swap, True), " for each.
    std::string ToString() const;

private:
    struct Lock {
        Engine::Name name;
        bool on;
    };
    const Lock* Find(Engine::Name name) const;

    std::vector<Lock> locks;
    int numOn = 0;
};

// The names under which the game locks pieces.
namespace Locks {

inline const Engine::Name swap = "swap";
// The hidden candy that stands in an empty cell while a piece is swiped there.
inline const Engine::Name fakeTile = "fakeTile";
inline const Engine::Name match = "match";
// Set by the hit that destroys a piece, so that no other reaches it.
inline const Engine::Name mortality = "mortalityLock";
inline const Engine::Name completed = "completed";
inline const Engine::Name colorOrb = "colorOrb";
inline const Engine::Name consecutive = "consecutive";
inline const Engine::Name explosion = "explosion";
inline const Engine::Name preLevelPowerup = "preLevelPowerup";
inline const Engine::Name streakReplacement = "streakReplacement";
inline const Engine::Name bonusModeConversion = "bonusModeConversion";
inline const Engine::Name endOfGame = "endOfGame";
inline const Engine::Name updating = "updating";
inline const Engine::Name spawning = "spawning";
inline const Engine::Name lastCollected = "lastCollected";
inline const Engine::Name crystalBallMatch = "crystalBallMatch";
inline const Engine::Name teddyBear = "teddyBear";

}  // namespace Locks

}  // namespace Rivoze::Source::Match3
