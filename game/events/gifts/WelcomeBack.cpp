#include "game/events/gifts/WelcomeBack.h"

#include "game/events/WaitingPrizes.h"
#include "game/server/GameInitializer.h"
#include "protocol/startup.pb.h"

namespace Game {

void WelcomeBack::Listen() {
    GameInitializer::Instance().started.Subscribe([](const protos::StartupResponse& told) {
        if (told.welcome_back_bonus().awards().empty()) return;
        // It comes with each start until the server knows that it was heard.
        const std::string absence = std::to_string(told.welcome_back_since_utc().seconds());
        WaitingPrizes::Instance().AddOnce("welcome-back-" + absence, told.welcome_back_bonus());
    });
}

void WelcomeBack::Report(const std::vector<Gain>& gift) const {
    AnalyticsHandler::Parameters parameters{{"coins", "0"}, {"tickets", "0"}};
    AddGift(gift, parameters);
    AnalyticsHandler::Instance().SendPlayerEvent("WelcomeBackBonus", parameters);
    AnalyticsHandler::Instance().SendInventoryAnalytic("WelcomeBackBonus");
}

}  // namespace Game
