#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/scene/Singleton.h"
#include "game/state/Stored.h"
#include "platform/analytics/IAnalytics.h"

namespace protos {
class PlayerAward;
class PlayerAwards;
}  // namespace protos

namespace Rivoze::Source {

// Reports what the player does. Each feature builds its own events and passes them through here; those that
// several features send are built here.
class AnalyticsHandler : public Engine::Singleton<AnalyticsHandler> {
public:
    using Parameters = Vuderaz::Platform::TextMap;

    // Where events go from now on; none stands for the journal.
    void Initialize(Vuderaz::Platform::Analytics::IAnalytics* analytics) { service = analytics; }

    void SendEvent(const std::string& eventId, const Parameters& parameters = {}, bool oneTime = false);
    // With what most events tell of the player: who they are, how far they have come, and how long ago they
    // began. A parameter given here wins.
    void SendPlayerEvent(const std::string& eventId, const Parameters& own);

    // Adds what a prize holds: an amount for each kind that prizes usually have, and the chest it came in.
    static void GetPrizeParameters(const protos::PlayerAwards& prize, Parameters& parameters);
    static void GetPrizeParameters(const protos::PlayerAward& prize, Parameters& parameters);

    // What the player owns, after each change of it.
    void SendInventoryAnalytic(const std::string& eventTrigger, const std::string& chestId = {});
    // With what features keep themselves, each under its name there.
    std::map<std::string, std::function<int()>> ownedElsewhere;

    // So many came, or were used up if it is below 0. The player has the others already.
    void SendUpdateShieldsAnalytic(int shieldsToAdd);

    // --- How far new players come

    void SendFTUEAnalytic(const std::string& stepName);
    // For a step that counts once on each device.
    void SendFirstFTUEAnalytic(const std::string& stepName);
    void SendFTUECompleteAnalytic();
    // A step that counts only once the player has collected something: marked before, sent after.
    void MarkToSendFTUEAnalyticAfterCollect() { sendFTUEAnalytics = true; }
    void SendFTUEAnalyticAfterCollect(const std::string& stepName);

    // --- What the player lacked

    void SendOutOfCoinsAnalytics(int missingCoins);

    // --- The tournament

    // So many more since the player was shown them last.
    void SendEOCTournamentPointsCollected(int points);

    // --- Tickets

    // After they were spent: tells when the rest pays for no other level, or for no more moves.
    void CheckOutOfTickets(const std::string& eventTrigger);

private:
    Vuderaz::Platform::Analytics::IAnalytics* service = nullptr;
    bool sendFTUEAnalytics = false;
    Game::Stored<int> shieldsCounter{"shieldsCounter"};  // how often some came
    Game::Stored<int> outOfTicketsCounter{"outOfTicketsCounter"};
    Game::Stored<int> outOfCoinsCounter{"OutOfCoinsPopupsShown", 1};
};

}  // namespace Rivoze::Source

namespace Game {
using Rivoze::Source::AnalyticsHandler;
}
