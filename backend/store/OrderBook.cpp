/*
 * Turns purchases into rows of the orders table and back, with one SQL statement for each
 * operation. Every statement is tied to a tenant and an account, which keeps players apart. Find
 * and Unclaimed share Select, which fixes the columns and takes the rest of the condition as text.
 * An order goes in by Note, is marked by Claim, and only then can ForgetOld remove it.
 */
#include "backend/store/OrderBook.h"

#include "engine/core/Clock.h"

namespace Backend {

// The primary key makes a repeated number keep its first row, date and content included. The
// paidAt of the order passed in isn't read.
void OrderBook::Note(const Player& who, Order order) {
    database->Run("INSERT OR IGNORE INTO orders VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)",
                  {who.tenant, who.id, order.id, order.product, order.offer, order.isForMoney ? 1 : 0,
                   order.content, Engine::Clock::Current().UtcNow().UnixSeconds(), order.isClaimed ? 1 : 0});
}

// The condition is pasted into the statement as it is, so values belong in its question marks. The
// list must begin with the tenant and the account.
std::vector<OrderBook::Order> OrderBook::Select(const std::string& which,
                                                std::initializer_list<Value> values) const {
    std::vector<Order> orders;
    for (const Row& row :
         database->Run("SELECT id, product, offer, isForMoney, content, paidAt, isClaimed FROM "
                       "orders WHERE tenant = ? AND account = ? " +
                           which,
                       values)) {
        // Filled by position: the columns selected above must stay in the order of Order's
        // members.
        orders.push_back(
            {row[0], row[1], row[2], row.Number(3) != 0, row[4], row.Number(5), row.Number(6) != 0});
    }
    return orders;
}

std::optional<OrderBook::Order> OrderBook::Find(const Player& who, const std::string& id) const {
    const std::vector<Order> found = Select("AND id = ?", {who.tenant, who.id, id});
    return found.empty() ? std::nullopt : std::optional(found.front());
}

std::vector<OrderBook::Order> OrderBook::Unclaimed(const Player& who) const {
    // The id settles the order of those paid in the same second.
    return Select("AND NOT isClaimed ORDER BY paidAt, id", {who.tenant, who.id});
}

void OrderBook::Claim(const Player& who, const std::string& id) {
    database->Run("UPDATE orders SET isClaimed = 1 WHERE tenant = ? AND account = ? AND id = ?",
                  {who.tenant, who.id, id});
}

void OrderBook::ForgetOld(const Player& who, int mostRemembered) {
    // Sorted from the latest, the first mostRemembered are skipped and the rest deleted; SQLite
    // needs a LIMIT before OFFSET, and -1 means none. With 2 remembered and orders paid at 10, 20,
    // 30 and 40, those at 10 and 20 go. Prizes, unclaimed orders and those for money neither go
    // nor count.
    database->Run(
        "DELETE FROM orders WHERE tenant = ? AND account = ? AND id IN (SELECT id FROM orders WHERE tenant = "
        "? "
        "AND account = ? AND product <> '' AND NOT isForMoney AND isClaimed ORDER BY paidAt DESC LIMIT -1 "
        "OFFSET ?)",
        {who.tenant, who.id, who.tenant, who.id, mostRemembered});
}

// Claimed or not, an order counts, and one paid exactly at since does too. Rows removed by
// ForgetOld no longer do.
int OrderBook::CountOf(const Player& who, const std::string& product, Engine::DateTime since) const {
    return static_cast<int>(
        database
            ->Run("SELECT count(*) FROM orders WHERE tenant = ? AND account = ? AND product = "
                  "? AND paidAt >= ?",
                  {who.tenant, who.id, product, since.UnixSeconds()})[0]
            .Number(0));
}

std::vector<OrderBook::BoughtOffer> OrderBook::OffersOf(const Player& who) const {
    std::vector<BoughtOffer> offers;
    for (const Row& row : database->Run("SELECT offer, min(paidAt), count(*) FROM orders WHERE tenant = ? "
                                        "AND account = ? AND offer <> '' "
                                        "GROUP BY offer ORDER BY min(paidAt)",
                                        {who.tenant, who.id})) {
        offers.push_back({row[0], Engine::DateTime::FromUnix(std::chrono::seconds(row.Number(1))),
                          static_cast<int>(row.Number(2))});
    }
    return offers;
}

}  // namespace Backend
