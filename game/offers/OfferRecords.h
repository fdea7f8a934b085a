#pragma once

#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "game/state/PlayerSingleton.h"

namespace protos {
class OffersData;
}

namespace Game {

// What the game server remembers of the player's offers, on whichever device they met them.
class OfferRecords : public PlayerSingleton<OfferRecords> {
public:
    struct Record {
        // Of one that was seen, its product; of one that was bought, its key.
        std::string offerId;
        Engine::DateTime firstTimeView{};
        int buyCount = 0;
    };

    const std::vector<Record>& All() const { return records; }
    // "starter-pack" stands for all of them.
    bool HasBought(const std::string& key) const;

    // From now on they are what the server says.
    static void Listen();
    void Take(const protos::OffersData& told);
    // The player sees an offer with this product. The server hears of it once.
    void NotifyDisplay(const std::string& productId) const;

    void WhenCreated() override;
    void ForgetPlayer() { records.clear(); }

private:
    void Count(const std::string& key);
    // Asks for all of it again.
    void Update();

    std::vector<Record> records;
};

}  // namespace Game
