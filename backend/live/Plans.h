#pragma once

#include <optional>
#include <string>
#include <vector>

#include "backend/live/Catalogue.h"

// Offers, wheels and balloons as their tables list them, which explain each member. `Check` throws
// Engine::DataError for what nobody could play or buy.
namespace Backend::Live {

// ["AWARD_COINS", 2000]
struct Prize {
    std::string award;
    std::int64_t amount = 0;
};
void ReadFrom(const Engine::Json& json, Prize& prize);

// An offer that has a page.
struct OfferPlan {
    std::string id, page;
    std::vector<std::string> products;
    // Of the player's numbers.
    Counts least, most;
    std::optional<Weekly> weekly;
    bool waits = false;
    // The SKU whose price is struck out.
    std::string old;

    static auto Fields() {
        using Own = OfferPlan;
        using Engine::Optional;
        return Engine::Members<&Own::id, Optional(&Own::page), Optional(&Own::products),
                               Optional(&Own::least), Optional(&Own::most), Optional(&Own::weekly),
                               Optional(&Own::waits), Optional(&Own::old)>();
    }
    void Check(const Catalogue& shop) const;
};

// A free wheel, one whose spins come along with a purchase, or both.
struct WheelPlan {
    // ["AWARD_COINS", 2000, 4]
    struct Field : Prize {
        int chance = 0;
    };

    std::string id, name;
    std::optional<std::string> segment;
    // The player opens one that has none.
    std::optional<std::vector<std::string>> triggers;
    std::vector<Field> free, premium;
    std::string sku;

    static auto Fields() {
        using Own = WheelPlan;
        using Engine::Optional;
        return Engine::Members<&Own::id, &Own::name, Optional(&Own::segment), Optional(&Own::triggers),
                               Optional(&Own::free), Optional(&Own::premium), Optional(&Own::sku)>();
    }
    void Check(const Catalogue& shop) const;
};
void ReadFrom(const Engine::Json& json, WheelPlan::Field& field);

struct BlastPlan {
    struct More {
        std::string sku;
        int picks = 0;

        static auto Fields() { return Engine::Members<&More::sku, &More::picks>(); }
    };
    struct Board {
        int entry = 0, picks = 0, balloons = 0;
        Prize jackpot;
        std::vector<Prize> prizes;
        More more;

        static auto Fields() {
            return Engine::Members<&Board::entry, &Board::picks, &Board::balloons, &Board::jackpot,
                                   Engine::Optional(&Board::prizes), &Board::more>();
        }
    };

    int id = 0;
    std::string name;
    int days = 0, tickets = 0;
    std::vector<Board> boards;

    static auto Fields() {
        using Own = BlastPlan;
        return Engine::Members<&Own::id, &Own::name, &Own::days, &Own::tickets, &Own::boards>();
    }
    void Check(const Catalogue& shop) const;
};

}  // namespace Backend::Live
