#include "game/store/StoreReport.h"

#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"

namespace Game {

void StoreReport::Opened(const std::string& event, std::string newPlace) {
    place = std::move(newPlace);
    Send(event, {{"currentTickets", std::to_string(GlobalManager::Instance().playerData.tickets.Get())}});
}

void StoreReport::Closed(const std::string& event) const {
    using Vuderaz::Platform::TextMap;
    Send(event, attemptedPurchase ? attemptedPurchase->GetAnalyticsParameters(isBought) : TextMap());
}

void StoreReport::Send(const std::string& event, Vuderaz::Platform::TextMap parameters) const {
    parameters.Set("location", place);
    AnalyticsHandler::Instance().SendPlayerEvent(event, parameters);
}

}  // namespace Game
