#include "game/server/TicketShop.h"

#include <array>

#include "game/server/Referee.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "protocol/reward.pb.h"

namespace Game {

using Rivoze::Source::AnalyticsHandler;

namespace {

void TellBooster(protos::AwardType goods, int price, int amount) {
    struct Booster {
        protos::AwardType award;
        const char* type;
        const char* amountKey;
    };
    constexpr std::array<Booster, 4> boosters{{{protos::AWARD_TORNADOES, "Tornado", "tornadoes"},
                                               {protos::AWARD_DARTS, "Dart", "darts"},
                                               {protos::AWARD_MALLETS, "Mallet", "mallets"},
                                               {protos::AWARD_WATER_GUNS, "WaterGun", "waterGuns"}}};
    AnalyticsHandler::Parameters parameters;
    for (const auto& [award, type, amountKey] : boosters) {
        if (award == goods) parameters.Set("type", type);
        parameters.Set(amountKey, std::to_string(award == goods ? amount : 0));
    }
    parameters.Set("cost", std::to_string(price));
    parameters.Set("matchId", GlobalManager::Instance().playerData.matchId);
    AnalyticsHandler::Instance().SendPlayerEvent("BoosterPurchased", std::move(parameters));
}

void TellPowerUp(protos::AwardType goods, int price, int amount) {
    const char* key = goods == protos::AWARD_PRE_LEVEL_ROCKETS ? "preLevelRockets"
                      : goods == protos::AWARD_PRE_LEVEL_BOMBS ? "preLevelBombs"
                                                               : "preLevelColorBombs";
    AnalyticsHandler::Instance().SendPlayerEvent(
        "PreLevelPowerupPurchased", {{key, std::to_string(amount)}, {"cost", std::to_string(price)}});
}

bool IsPowerUp(protos::AwardType goods) {
    return goods == protos::AWARD_PRE_LEVEL_ROCKETS || goods == protos::AWARD_PRE_LEVEL_BOMBS ||
           goods == protos::AWARD_PRE_LEVEL_COLOR_BOMBS;
}

}  // namespace

Engine::Result<> TicketShop::Pay(int price, const std::string& eventTrigger) {
    Stored<int>& tickets = GlobalManager::Instance().playerData.tickets;
    if (tickets.Get() < price) return Engine::MakeError<TooFewTickets>(price - tickets.Get());
    tickets.Deduct(price);
    AnalyticsHandler::Instance().CheckOutOfTickets(eventTrigger);
    return {};
}

int TicketShop::PriceOf(protos::AwardType goods) {
    return GlobalManager::Instance().rules.ticketPrices.PackPriceOf(goods);
}

Engine::Result<> TicketShop::BuyPack(protos::AwardType goods) {
    GlobalManager& game = GlobalManager::Instance();
    const std::string event = IsPowerUp(goods) ? "PreLevelPowerupPurchased" : "BoosterPurchased";
    const int price = PriceOf(goods), amount = game.rules.ticketPrices.packSize;
    if (Engine::Result<> paid = Pay(price, event); !paid) return paid;
    game.rewardsManager.AddReward(goods, amount);
    IsPowerUp(goods) ? TellPowerUp(goods, price, amount) : TellBooster(goods, price, amount);
    AnalyticsHandler::Instance().SendInventoryAnalytic(event);
    Referee::Instance().TellBought(goods);
    return {};
}

Engine::Result<> TicketShop::BuyMoreMoves() {
    GlobalManager& game = GlobalManager::Instance();
    if (Engine::Result<> paid = Pay(game.entryFee.GetContinueFee(), "ExtraMovesPurchased"); !paid)
        return paid;
    game.playerData.continueCount.Add(1);
    Referee::Instance().TellMoreMoves();
    return {};
}

bool TicketShop::CanEnterLevel() {
    constexpr int lastForAnybody = 5;
    const GlobalManager& game = GlobalManager::Instance();
    return game.playerData.tickets.Get() >= game.entryFee.GetEntryFee() ||
           game.playerData.matchLevel.Get() <= lastForAnybody;
}

void TicketShop::EnterLevel() {
    GlobalManager& game = GlobalManager::Instance();
    const int fee = game.entryFee.GetEntryFee();
    game.playerData.tickets.Deduct(fee);
    game.entryFee.entryFeePaid = fee;
    // Also shows the server that its permission was heard: else it would take the level back after a loss of
    // the connection.
    Referee::Instance().TellBalances();
    AnalyticsHandler::Instance().CheckOutOfTickets("EnterLevel");
}

}  // namespace Game
