#include "game/state/AnalyticsHandler.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "game/state/GlobalManager.h"
#include "platform/analytics/EventJournal.h"
#include "protocol/reward.pb.h"
#include "rules/Goods.h"

namespace Rivoze::Source {

using Engine::Format;
using Game::GlobalManager;

namespace {

const Game::PlayerData& Player() { return GlobalManager::Instance().playerData; }

std::string Text(std::int64_t number) { return std::to_string(number); }
std::string Text(const Game::Stored<int>& value) { return Text(value.Get()); }
template <class Keeper>
std::string Text(const Game::KeptBy<Keeper>& value) {
    return Text(value.Get());
}

std::string ElapsedTime() {
    return Text(GlobalManager::Instance().sessions.GetSecondsPassedSinceFirstLaunch());
}

}  // namespace

void AnalyticsHandler::SendEvent(const std::string& eventId, const Parameters& parameters, bool oneTime) {
    if (service) return service->SendEvent(eventId, parameters, oneTime);
    Vuderaz::Platform::Analytics::WriteDown(eventId, parameters);
}

void AnalyticsHandler::SendPlayerEvent(const std::string& eventId, const Parameters& own) {
    Parameters parameters{{"playerId", GlobalManager::Instance().playerId},
                          {"level", Text(Player().matchLevel)},
                          {"stars", Text(Player().stars)},
                          {"elapsed_time", ElapsedTime()}};
    for (const auto& [name, value] : own) parameters.Set(name, value);
    SendEvent(eventId, parameters);
}

void AnalyticsHandler::GetPrizeParameters(const protos::PlayerAward& prize, Parameters& parameters) {
    protos::PlayerAwards prizes;
    *prizes.add_awards() = prize;
    GetPrizeParameters(prizes, parameters);
}

void AnalyticsHandler::GetPrizeParameters(const protos::PlayerAwards& prize, Parameters& parameters) {
    // These are always told, be it that there are none.
    Engine::OrderedMap<std::string, std::int64_t> amounts;
    for (const char* usual : {"Coins", "Tickets", "Darts", "Mallets", "WaterGuns", "Tornadoes",
                              "PreLevelRockets", "PreLevelColorbombs", "PreLevelBombs"})
        amounts.Set(usual, 0);
    // Of two of a kind the later one is told: whoever reads the reports reckons with that.
    const auto addAll = [&](const auto& awards) {
        for (const protos::PlayerAward& award : awards)
            amounts[std::string(Rules::AwardTypeToString(award.type()))] = award.quantity();
    };
    if (prize.awards_size() > 0 && prize.awards(0).type() == protos::AWARD_CHEST) {
        parameters.Set("chestId", Text(prize.awards(0).chest_data().chest_id()));
        addAll(prize.awards(0).chest_data().content());
    } else {
        addAll(prize.awards());
    }
    for (const auto& [kind, amount] : amounts) parameters.Set(kind, Text(amount));
}

void AnalyticsHandler::SendInventoryAnalytic(const std::string& eventTrigger, const std::string& chestId) {
    using enum Game::PreLevelPowerUpType;
    const Game::PlayerData& player = Player();
    const auto powerUps = [&](Game::PreLevelPowerUpType type) {
        return Text(player.powerUpData.GetPowerUpBalance(type));
    };
    Parameters owned{{"currentCoins", Text(player.coins)},
                     {"currentTickets", Text(player.tickets)},
                     {"currentPreLevelBombs", powerUps(Bomb)},
                     {"currentPreLevelColorBombs", powerUps(ColorBomb)},
                     {"currentPreLevelRockets", powerUps(Rocket)},
                     {"currentDarts", Text(player.darts)},
                     {"currentMallets", Text(player.mallets)},
                     {"currentWaterGuns", Text(player.waterguns)},
                     {"currentTornados", Text(player.tornados)},
                     {"currentShields", Text(player.shields)},
                     {"eventTrigger", eventTrigger},
                     {"sessionNumber", Text(GlobalManager::Instance().sessionNumber)},
                     {"currentBonusCurrency", Text(player.arcadeCoins)},
                     {"chestId", chestId},
                     {"CurrentEocTournamentPoints", "0"},
                     {"currentBattlePassPoints", "0"}};
    for (const auto& [name, count] : ownedElsewhere) owned.Set(name, std::to_string(count()));
    SendPlayerEvent("Inventory", owned);
}

void AnalyticsHandler::SendUpdateShieldsAnalytic(int shieldsToAdd) {
    if (shieldsToAdd > 0) shieldsCounter.Add(1);
    const int now = Player().shields.Get();
    SendPlayerEvent("UpdateShields", {{"initialShields", std::to_string(now - shieldsToAdd)},
                                      {"finalShields", std::to_string(now)},
                                      {"shieldsToAdd", std::to_string(shieldsToAdd)},
                                      {"counter", Text(shieldsCounter)}});
    SendInventoryAnalytic("UpdateShields");
}

void AnalyticsHandler::SendFTUEAnalytic(const std::string& stepName) {
    const std::string level = Text(Player().matchLevel);
    SendEvent("TutorialFunnelStep", {{"stepName", stepName},
                                     {"level", level},
                                     {"stars", Text(Player().stars)},
                                     {"elapsed_time", ElapsedTime()}});
    Engine::Breadcrumb(Format("TutorialFunnelStep: {0} level: {1}", stepName, level));
}

void AnalyticsHandler::SendFirstFTUEAnalytic(const std::string& stepName) {
    Game::Stored<std::string> isDone(stepName);
    if (isDone.Get() == "true") return;
    isDone.Set("true");
    SendFTUEAnalytic(stepName);
}

void AnalyticsHandler::SendFTUECompleteAnalytic() {
    const std::string level = Text(Player().matchLevel);
    SendEvent("TutorialFunnelComplete",
              {{"level", level}, {"stars", Text(Player().stars)}, {"elapsed_time", ElapsedTime()}});
    Engine::Breadcrumb(Format("TutorialFunnelComplete - level: {0}", level));
}

void AnalyticsHandler::SendFTUEAnalyticAfterCollect(const std::string& stepName) {
    if (std::exchange(sendFTUEAnalytics, false)) SendFTUEAnalytic(stepName);
}

void AnalyticsHandler::SendOutOfCoinsAnalytics(int missingCoins) {
    outOfCoinsCounter.Add(1);
    SendPlayerEvent("OutOfCoins", {{"currentCoins", Text(Player().coins)},
                                   {"coinGap", Text(missingCoins)},
                                   {"counter", Text(outOfCoinsCounter)}});
}

void AnalyticsHandler::SendEOCTournamentPointsCollected(int points) {
    SendPlayerEvent("TournamentPointsCollected",
                    {{"currentPoints", Text(GlobalManager::Instance().round.points - points)},
                     {"collectedPoints", Text(points)}});
}

void AnalyticsHandler::CheckOutOfTickets(const std::string& eventTrigger) {
    Game::GlobalManager& game = GlobalManager::Instance();
    const int tickets = game.playerData.tickets.Get();
    const int entryGap = std::max(0, game.entryFee.GetEntryFee() - tickets);
    const int continueGap = std::max(0, game.entryFee.GetContinueFee() - tickets);
    if (entryGap == 0 && continueGap == 0) return;
    outOfTicketsCounter.Add(1);
    SendPlayerEvent("OutOfTickets", {{"currentTickets", Text(tickets)},
                                     {"ticketGapToLevelEntry", Text(entryGap)},
                                     {"ticketGapToLevelExtraMoves", Text(continueGap)},
                                     {"eventTrigger", eventTrigger},
                                     {"counter", Text(outOfTicketsCounter)}});
}

}  // namespace Rivoze::Source
