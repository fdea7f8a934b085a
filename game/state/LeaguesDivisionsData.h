#pragma once

#include <vector>

#include "engine/core/Name.h"
#include "engine/data/Json.h"
#include "game/state/PlayerSingleton.h"

namespace protos {
enum LeagueDivision : int;
}

namespace Game {

// A step of the ladder that leagues lead up and down.
struct Division {
    protos::LeagueDivision id;
    const char* name;  // its text's key
    Engine::Name badge;
    bool enable = false;  // the server has it
    // By how much it raises the player's free tickets, and what they buy: 0.04 is 4 %.
    float hourlyBonusMultiplier = 0, purchasesBonusMultiplier = 0;
};

// All divisions, and the one in which the player is. The leagues themselves stand in game/events/league; what
// they raise elsewhere asks here. Include "protocol/league.pb.h" to name a division.
class LeaguesDivisionsData : public PlayerSingleton<LeaguesDivisionsData> {
public:
    LeaguesDivisionsData();

    // The lowest first.
    std::vector<Division> GetEnableDivisions() const;
    // None if there is no such, or nothing above or below it.
    const Division* GetDivision(protos::LeagueDivision id) const;
    const Division* GetNextDivision(protos::LeagueDivision id) const { return Beside(id, 1); }
    const Division* GetPreviousDivision(protos::LeagueDivision id) const { return Beside(id, -1); }

    // The server's word on bonuses, in place of the game's own table. What it leaves out there isn't now.
    void UpdateDivisions(const Engine::Json& told);

    // The player's own; none while they are in no league.
    const Division* Own() const;
    void SetOwn(protos::LeagueDivision id) { own = id; }
    float HourlyBonus() const { return Own() ? Own()->hourlyBonusMultiplier : 0; }
    float PurchasesBonus() const { return Own() ? Own()->purchasesBonusMultiplier : 0; }

    void ForgetPlayer() { own = {}; }

private:
    template <class Told>
    void Take(const std::vector<Told>& told);
    const Division* Beside(protos::LeagueDivision id, std::ptrdiff_t steps) const;

    std::vector<Division> divisions;
    protos::LeagueDivision own{};
};

}  // namespace Game
