#include "game/server/Bots.h"

#include "engine/core/Random.h"
#include "game/state/GlobalManager.h"

namespace Game {

Bots::Bots() : Bots(GlobalManager::Instance().rules.bots, GlobalManager::Instance().StarTrail()) {}

Bots::Bots(const Rules::Bots& bots, const Rules::StarProgressionTrail& trail) {
    for (const Rules::BotDefinition& bot : bots.All())
        botRecords.push_back({botRecords.size(), bot.Name(), bot.picture,
                              bots.DrawCoins(trail, Engine::Randoms::Current().play)});
    shuffledBotRecords = botRecords;
    Engine::ListShuffle::Shuffle(shuffledBotRecords);
}

const BotRecord* Bots::GetNextBot() {
    if (shuffledBotRecords.empty()) return nullptr;
    botIndex = (botIndex + 1) % shuffledBotRecords.size();
    return &shuffledBotRecords[botIndex];
}

const BotRecord* Bots::GetCurrentPersistentBot() const {
    // There may have been more of them when the index was stored.
    if (botRecords.empty()) return nullptr;
    return &botRecords[static_cast<std::size_t>(persistentBotIndex.Get()) % botRecords.size()];
}

const BotRecord* Bots::NextPersistentBot() {
    if (botRecords.empty()) return nullptr;
    const auto next = static_cast<std::size_t>(persistentBotIndex.Get()) + 1;
    persistentBotIndex.Set(static_cast<int>(next % botRecords.size()));
    return GetCurrentPersistentBot();
}

}  // namespace Game
