#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/data/Members.h"
#include "game/state/Stored.h"

namespace protos {
class PreLevelPowerUps;
}

namespace Game {

// Special pieces that the player may take into a level: rockets, TNT and colour orbs. They are stored by
// these names.
enum class PreLevelPowerUpType { Unknown, Rocket, Bomb, ColorBomb };

// What was awarded but not shown yet: pieces, or periods of so many minutes in which they cost nothing.
enum class PreLevelPowerUpDelta { Normal, Fifteen, Thirty };

struct PreLevelPowerUp {
    static auto Fields() {
        using Self = PreLevelPowerUp;
        return Engine::Members<&Self::type, &Self::balance, &Self::freeUntil, &Self::normalDelta,
                               &Self::fifteenDelta, &Self::thirtyDelta>();
    }

    PreLevelPowerUpType type = PreLevelPowerUpType::Unknown;
    int balance = 0;
    std::optional<Engine::DateTime> freeUntil;  // in UTC
    int normalDelta = 0, fifteenDelta = 0, thirtyDelta = 0;

    int& Delta(PreLevelPowerUpDelta kind);
};

// How many of each the player has, and until when they are free. A type that isn't known has nothing, and
// changing it does nothing. Only the books change it, as with a Booked number.
class PreLevelPowerUpPlayerData {
public:
    using Type = PreLevelPowerUpType;

    PreLevelPowerUpPlayerData();

    int GetPowerUpBalance(Type type) const;
    // Some are left, or it is free for now.
    bool HasPowerUpAvailable(Type type) const;
    bool HasTimedPowerUpAvailable(Type type) const;
    Engine::TimeSpan GetTimedPowerUpDuration(Type type) const;
    // Any of that may be another now.
    template <class Owner>
    void WhenChanged(Engine::Handle<Owner> owner, std::function<void()> tell) {
        powerUps.Subscribe(owner, [tell = std::move(tell)](const auto&) { tell(); });
    }

    // --- The next level

    bool IsPowerUpSelected(Type type) const;
    void SelectPowerUp(Type type) { TogglePowerUpUsage(type, true); }
    void TogglePowerUpUsage(Type type, bool select);

    // What waits to be shown.
    int GetDelta(Type type, PreLevelPowerUpDelta kind = PreLevelPowerUpDelta::Normal) const;

private:
    friend class GainBook;

    void Add(Type type, int value);
    // Makes it free for so long, or for so much longer.
    void AddTime(Type type, int minutes);

    void AddDelta(Type type, PreLevelPowerUpDelta kind, int value);
    // Pieces are the player's from now on. Periods have long begun.
    void CountDelta(Type type, PreLevelPowerUpDelta kind);

    // The game server's word on all of them. Those that it leaves out are known nevertheless: players may buy
    // them.
    void InitializeData(const protos::PreLevelPowerUps& serverData);
    // With all that still waited to be shown.
    protos::PreLevelPowerUps PrepareDataToBeSent();

    const PreLevelPowerUp* Find(Type type) const;
    // Changes one and stores them.
    template <class Edit>
    void With(Type type, Edit edit);
    void AddMissingTypes();

    // Another player begins with none of each.
    Stored<std::vector<PreLevelPowerUp>> powerUps{"preLevelPowerUps",
                                                  {{Type::Bomb}, {Type::Rocket}, {Type::ColorBomb}}};
    // For the next level, in this run, and whether each was free.
    std::map<Type, bool> selected;
};

}  // namespace Game
