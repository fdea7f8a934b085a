/*
 * Sends analytics events for a shop or an offer, adding to each the place that was opened last and
 * the local time. Opened has to come before Closed, because the closing event carries the place
 * that Opened has stored.
 */
#include "game/store/StoreReport.h"

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"

namespace Game {

void StoreReport::Opened(const std::string& event, std::string newPlace) {
    place = std::move(newPlace);
    Send(event, {{"currentTickets", std::to_string(GlobalManager::Instance().playerData.tickets.Get())}});
}

void StoreReport::Closed(const std::string& event) const {
    using Vuderaz::Platform::TextMap;
    // Where no product was pressed, only the place and the time that Send adds go out.
    Send(event, attemptedPurchase ? attemptedPurchase->GetAnalyticsParameters(isBought) : TextMap());
}

void StoreReport::Send(const std::string& event, Vuderaz::Platform::TextMap parameters) const {
    parameters.Set("location", place);
    const Engine::DateTime now = Engine::Clock::Current().LocalNow();
    parameters.Set("timeStamp", Engine::FormatDate(now, "MM/dd/yyyy HH:mm:ss"));
    AnalyticsHandler::Instance().SendPlayerEvent(event, parameters);
}

}  // namespace Game
