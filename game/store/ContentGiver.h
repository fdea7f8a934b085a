#pragma once

#include <string>
#include <vector>

#include "game/state/GainBook.h"
#include "game/state/RewardsManager.h"
#include "game/state/Stored.h"
#include "platform/store/StoreOptions.h"

namespace Game {

// Hands the player what they have bought, each purchase once: the goods and the payment's number are written
// in one frame, and a number that is known gives nothing any more. So neither a repetition nor a game that
// dies in the middle pays twice, or not at all. The player's other devices know the goods by the same name.
class ContentGiver final : public Vuderaz::Platform::Store::IContentGiver {
public:
    using Content = Vuderaz::Platform::Store::Content;

    // Tickets and coins, which stand apart from all other goods.
    static bool IsCurrency(const Gain& gain);
    // What this player gets for it, tickets and coins first. An error for what can't be given.
    static Engine::Result<std::vector<Gain>> GoodsIn(const Content& content);

    Engine::Result<> Check(const Content& content) const override;
    Engine::Result<> Give(const Content& content) override;
    bool IsKept(const std::string& payment) const override;

private:
    // The last payments whose goods the player has.
    Stored<std::vector<std::string>> delivered{"deliveredOrders"};
    GainBook book;
};

// The player's coins and tickets, for what the shop sells for them.
class Charger final : public Vuderaz::Platform::Store::ICharger {
public:
    using Amounts = Vuderaz::Platform::Store::CurrencyAmounts;

    bool SpendCurrencies(const Amounts& currencies, const std::string& reason) override;
    bool HasEnoughCurrency(const Amounts& currencies) const override;
};

}  // namespace Game
