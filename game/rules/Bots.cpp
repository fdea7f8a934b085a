/*
 * Turns the bot table into records with a short name, a picture and raid coins that are drawn
 * once, at construction. GetNextBot walks a shuffled copy, while the persistent index points into
 * the unshuffled list, because a stored index must mean the same bot in the next run.
 */
#include "game/rules/Bots.h"

#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "game/rules/StarProgressionTrail.h"
#include "game/rules/Tables.h"

namespace Game {

namespace {

int DrawnValue(const WeightedChance& table) {
    const WeightChanceElement* drawn = table.GetRandomElement();
    // A failed draw counts as 0, so such a bot brings no coins, or takes 0 percent.
    return drawn ? drawn->value : 0;
}

}  // namespace

void BotInfo::Check() const {
    ExpectAtLeast(2, static_cast<int>(bots.size()), "bots: their number");
    for (const BotDefinition& bot : bots)
        ExpectAtLeast(1, static_cast<int>(bot.first.size()), "bots: first: its length");
}

Bots::Bots(const StarProgressionTrail& trail)
    : Bots(LoadTable<BotInfo>("BotInfo"), WeightedChance::Load("BotRaidPrizeWeights"),
           WeightedChance::Load("BotRaidCoinWeights"), trail) {}

Bots::Bots(const BotInfo& info, WeightedChance raidPrizes, WeightedChance raidCoins,
           const StarProgressionTrail& trail)
    : botRaidPrizeWeights(std::move(raidPrizes)),
      botRaidCoinWeights(std::move(raidCoins)) {
    for (const BotDefinition& definition : info.bots) {
        const std::u16string last = Engine::ToUtf16(definition.last);
        // The last name is cut as UTF-16, so that a first letter such as É, two bytes in UTF-8,
        // stays whole. Without a last name there is no trailing space or dot.
        const std::string name = last.empty()
                                     ? definition.first
                                     : definition.first + ' ' + Engine::ToUtf8(last.substr(0, 1)) + '.';
        const auto share = static_cast<float>(DrawnValue(botRaidPrizeWeights));
        const auto most = static_cast<float>(trail.GetRaidBaseReward());
        // The drawn value is a percentage: a share of 40 and a base reward of 5000 give 2000
        // coins. The cast drops any fraction.
        botRecords.push_back({name, definition.picture, static_cast<int>(share * most / 100)});
    }
    shuffledBotRecords = botRecords;
    Engine::ListShuffle::Shuffle(shuffledBotRecords);
}

const BotRecord* Bots::GetNextBot() {
    if (shuffledBotRecords.empty()) return nullptr;
    // The index moves before it is read, so three bots come in the order 1, 2, 0 and then again.
    botIndex = (botIndex + 1) % shuffledBotRecords.size();
    return &shuffledBotRecords[botIndex];
}

const BotRecord* Bots::GetCurrentPersistentBot() const {
    // There may have been more of them when the index was stored.
    if (botRecords.empty()) return nullptr;
    return &botRecords[static_cast<std::size_t>(persistentBotIndex.Value()) % botRecords.size()];
}

const BotRecord* Bots::NextPersistentBot() {
    if (botRecords.empty()) return nullptr;
    const auto next = static_cast<std::size_t>(persistentBotIndex.Value()) + 1;
    // The index is wrapped before it is stored. A stored 7 with 5 bots stood for bot 2, and 8 % 5
    // moves on to bot 3.
    persistentBotIndex.SetValue(static_cast<int>(next % botRecords.size()));
    return GetCurrentPersistentBot();
}

int Bots::GetBotRaidCoinPercentage() const { return DrawnValue(botRaidCoinWeights); }

}  // namespace Game
