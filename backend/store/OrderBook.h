#pragma once

#include <optional>
#include <string>
#include <vector>

#include "backend/Database.h"
#include "backend/Players.h"
#include "engine/core/DateTime.h"

namespace Backend {

// Who has bought what. Whoever wants to know how often, or since when, counts here: it stands nowhere else.
class OrderBook {
public:
    // A purchase of a player, or a prize that is owed to them for nothing.
    struct Order {
        // The payment's number; of a prize, what it is for. Nobody has two of one number.
        std::string id;
        // Of the shop's catalogue; empty for a prize.
        std::string product;
        // Which offer has sold it, if one has.
        std::string offer;
        bool isForMoney = false;
        // As the catalogue had it when this was noted. What the player was shown before a late payment stands
        // in its metadata, and the game gives that.
        std::string content;
        std::int64_t paidAt = 0;  // in seconds since 1970
        // The player has it.
        bool isClaimed = false;
    };

    static constexpr const char* table =
        "orders (tenant TEXT, account TEXT, id TEXT, product TEXT, offer TEXT, isForMoney INTEGER, content "
        "TEXT, paidAt INTEGER, isClaimed INTEGER, PRIMARY KEY (tenant, account, id)) WITHOUT ROWID";

    explicit OrderBook(Database& database) : database(&database) {
        database.Run(std::string("CREATE TABLE IF NOT EXISTS ") + table);
    }

    // Dated now. One whose number is known changes nothing.
    void Note(const Player& who, Order order);
    std::optional<Order> Find(const Player& who, const std::string& id) const;
    // Nobody has told yet that the player has them. The oldest comes first.
    std::vector<Order> Unclaimed(const Player& who) const;
    void Claim(const Player& who, const std::string& id);
    // Whatever was bought for tickets, and is the player's, but for so many of the latest. No prize is: that
    // would be owed again.
    void ForgetOld(const Player& who, int mostRemembered);

    int CountOf(const Player& who, const std::string& product, Engine::DateTime since = {}) const;
    bool HasBought(const Player& who, const std::string& product, Engine::DateTime since = {}) const {
        return CountOf(who, product, since) > 0;
    }

    struct BoughtOffer {
        std::string offer;
        Engine::DateTime first{};
        int count = 0;
    };
    std::vector<BoughtOffer> OffersOf(const Player& who) const;

private:
    std::vector<Order> Select(const std::string& which, std::initializer_list<Value> values) const;

    Database* database;
};

}  // namespace Backend
