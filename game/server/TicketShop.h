#pragma once

#include <stdexcept>
#include <string>

#include "engine/core/Result.h"

namespace protos {
enum AwardType : int;
}

namespace Game {

// The player can't pay: `ErrorAs<TooFewTickets>(result.error())`.
class TooFewTickets : public std::runtime_error {
public:
    explicit TooFewTickets(int missing)
        : std::runtime_error(std::to_string(missing) + " tickets are missing"),
          missing(missing) {}

    const int missing;
};

// Where tickets are spent. It checks, takes them, gives what was bought, and tells analytics and the referee,
// all within one call: whoever shows a price or a button only shows how it went. Include
// "protocol/reward.pb.h" to name goods.
class TicketShop {
public:
    // Boosters or power-ups, as many as a pack holds.
    static int PriceOf(protos::AwardType goods);
    static Engine::Result<> BuyPack(protos::AwardType goods);

    // For the level being played.
    static Engine::Result<> BuyMoreMoves();

    // The first levels can always be played: who lacks tickets pays what they have.
    static bool CanEnterLevel();
    static void EnterLevel();

private:
    static Engine::Result<> Check(int price);
};

}  // namespace Game
