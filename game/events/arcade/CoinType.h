#pragma once

#include <string_view>

namespace protos {
enum AwardType : int;
}

namespace Game {

// What lies on the arcade's table, by what it is worth. Boards are stored with these numbers.
enum class CoinType {
    GoldenCoin,
    ArcadeToken,
    Ticket,
    Rocket,
    TNT,
    ColorBomb,
    Dart,
    SquirtGun,
    Mallet,
    Tornado
};

bool IsKnown(CoinType type);
// What it pays when it is won.
protos::AwardType ConvertCoinIntoAward(CoinType type);
// So much of it, if it came from the slot: half of what a won level brings in coins, half of what one costs
// in tickets.
int QuantityOf(CoinType type);
// As analytics call it.
std::string_view NameForCoinType(CoinType type);

}  // namespace Game
