#pragma once

#include <vector>

#include "engine/scene/Singleton.h"
#include "game/state/Stored.h"
#include "rules/Bots.h"
#include "rules/StarProgressionTrail.h"

namespace Game {

struct BotRecord {
    std::size_t number = 0;  // in the table
    std::string name;        // "Leo S."
    std::string prefabName;  // its picture; see ProfilePictures.h
    int coins = 0;           // that a raid can bring
};

// Who the player meets without a server.
class Bots : public Engine::Singleton<Bots> {
public:
    Bots();
    Bots(const Rules::Bots& bots, const Rules::StarProgressionTrail& trail);

    // One after the other in random order, to attack and be attacked by. None when there are no bots.
    const BotRecord* GetNextBot();
    // The one to be raided next, which holds over runs.
    const BotRecord* GetCurrentPersistentBot() const;
    const BotRecord* NextPersistentBot();

private:
    std::vector<BotRecord> botRecords, shuffledBotRecords;
    std::size_t botIndex = 0;
    Stored<int> persistentBotIndex{"PersistentBotIndex"};
};

}  // namespace Game
