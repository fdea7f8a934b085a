#pragma once

#include <string>
#include <vector>

#include "engine/data/Members.h"
#include "game/rules/WeightedChance.h"
#include "game/state/PersistentField.h"

namespace Game {

class StarProgressionTrail;

struct BotDefinition {
    static auto Fields() {
        using Self = BotDefinition;
        return Engine::Members<&Self::first, &Self::last, &Self::picture>();
    }
    std::string first, last, picture;
};

struct BotInfo {
    static auto Fields() { return Engine::Members<&BotInfo::bots>(); }
    void Check() const;

    std::vector<BotDefinition> bots;
};

struct BotRecord {
    std::string name;        // "Leo S."
    std::string prefabName;  // its picture; see ProfilePictures.h
    int coins = 0;           // that a raid can bring
};

// Who the player meets without a server.
class Bots {
public:
    explicit Bots(const StarProgressionTrail& trail);
    Bots(const BotInfo& info, WeightedChance raidPrizes, WeightedChance raidCoins,
         const StarProgressionTrail& trail);

    // One after the other in random order, to attack and be attacked by. None when there are no bots.
    const BotRecord* GetNextBot();
    // The one to be raided next, which holds over runs.
    const BotRecord* GetCurrentPersistentBot() const;
    const BotRecord* NextPersistentBot();

    // The share of the player's coins that a bot takes.
    int GetBotRaidCoinPercentage() const;

private:
    WeightedChance botRaidPrizeWeights, botRaidCoinWeights;
    std::vector<BotRecord> botRecords, shuffledBotRecords;
    std::size_t botIndex = 0;
    PlayerPrefsIntField persistentBotIndex{"PersistentBotIndex", 0};
};

}  // namespace Game
