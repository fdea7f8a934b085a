#include "game/state/AnalyticsHandler.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "game/state/GlobalManager.h"
#include "platform/analytics/JournalAnalytics.h"
#include "protocol/reward.pb.h"

namespace Rivoze::Source {

using Engine::Format;
using Game::GlobalManager;

namespace {

const Game::PlayerData& Player() { return GlobalManager::Instance().playerData; }

std::string Text(std::int64_t number) { return std::to_string(number); }
std::string Text(const Game::TrackableInt& value) { return Text(value.Balance()); }

std::string ElapsedTime() {
    return Text(GlobalManager::Instance().sessions.GetSecondsPassedSinceFirstLaunch());
}

}  // namespace

void AnalyticsHandler::SendEvent(const std::string& eventId, const Parameters& parameters, bool oneTime) {
    if (service) return service->SendEvent(eventId, parameters, oneTime);
    Vuderaz::Platform::Analytics::JournalAnalytics().SendEvent(eventId, parameters, oneTime);
}

void AnalyticsHandler::GetPrizeParameters(const protos::PlayerAward& prize, Parameters& parameters) {
    protos::PlayerAwards prizes;
    *prizes.add_awards() = prize;
    GetPrizeParameters(prizes, parameters);
}

void AnalyticsHandler::GetPrizeParameters(const protos::PlayerAwards& prize, Parameters& parameters) {
    // These are always told, be it that there are none.
    Parameters amounts;
    for (const char* usual : {"Coins", "Tickets", "Darts", "Mallets", "WaterGuns", "Tornadoes",
                              "PreLevelRockets", "PreLevelColorbombs", "PreLevelBombs"})
        amounts.Set(usual, "0");
    const auto addAll = [&](const auto& awards) {
        for (const protos::PlayerAward& award : awards)
            amounts.Set(std::string(Game::RewardsManager::AwardTypeToString(award.type())),
                        Text(award.quantity()));
    };
    if (prize.awards_size() > 0 && prize.awards(0).type() == protos::AWARD_CHEST) {
        parameters.Set("chestId", Text(prize.awards(0).chest_data().chest_id()));
        addAll(prize.awards(0).chest_data().content());
    } else {
        addAll(prize.awards());
    }
    for (const auto& [kind, amount] : amounts) parameters.Set(kind, amount);
}

void AnalyticsHandler::SendInventoryAnalytic(const std::string& eventTrigger, const std::string& chestId) {
    using enum Game::PreLevelPowerUpType;
    const Game::PlayerData& player = Player();
    const auto powerUps = [&](Game::PreLevelPowerUpType type) {
        return Text(player.powerUpData.GetPowerUpBalance(type));
    };
    SendEvent("Inventory", {{"currentCoins", Text(player.coins)},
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
                            {"level", Text(player.matchLevel)},
                            {"stars", Text(player.stars)},
                            {"sessionNumber", Text(GlobalManager::Instance().sessionNumber)},
                            {"playerId", GlobalManager::Instance().playerId},
                            {"currentBonusCurrency", Text(player.arcadeCoins)},
                            {"elapsed_time", ElapsedTime()},
                            {"chestId", chestId},
                            {"CurrentEocTournamentPoints", Text(player.tournamentPoints)},
                            {"currentBattlePassPoints", "0"}});
}

void AnalyticsHandler::SendFTUEAnalytic(const std::string& stepName) {
    const std::string level = Text(Player().matchLevel);
    SendEvent("TutorialFunnelStep", {{"stepName", stepName},
                                     {"level", level},
                                     {"stars", Text(Player().stars)},
                                     {"elapsed_time", ElapsedTime()}});
    Engine::Breadcrumb(Format("TutorialFunnelStep: {0} level: {1}", stepName, level));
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
    const Game::StoredEntry<std::int32_t> counter("OutOfCoinsPopupsShown");
    SendEvent("OutOfCoins", {{"playerId", GlobalManager::Instance().playerId},
                             {"currentCoins", Text(Player().coins)},
                             {"coinGap", Text(missingCoins)},
                             {"level", Text(Player().matchLevel)},
                             {"stars", Text(Player().stars)},
                             {"elapsed_time", ElapsedTime()},
                             {"counter", Text(counter.Read().value_or(1))}});
}

void AnalyticsHandler::SendFriendReferralMilestoneClaimed(int milestoneId,
                                                          const protos::PlayerAwards& prize) {
    Parameters parameters{{"playerId", GlobalManager::Instance().playerId},
                          {"level", Text(Player().matchLevel)},
                          {"stars", Text(Player().stars)},
                          {"sessionNumber", Text(GlobalManager::Instance().sessionNumber)},
                          {"elapsed_time", ElapsedTime()},
                          {"milestone_id", Text(milestoneId)},
                          {"friends", Text(Player().referralEligibleInvites)},
                          {"chestId", ""}};
    GetPrizeParameters(prize, parameters);
    SendEvent("FriendReferralIncentive", parameters);
}

void AnalyticsHandler::SendEOCTournamentPointsCollected(int points) {
    SendEvent("EndOfContentTournamentPoints", {{"playerId", GlobalManager::Instance().playerId},
                                               {"elapsed_time", ElapsedTime()},
                                               {"currentPoints", Text(Player().tournamentPoints)},
                                               {"collectedPoints", Text(points)}});
}

void AnalyticsHandler::CheckOutOfTickets(const std::string& eventTrigger) {
    Game::GlobalManager& game = GlobalManager::Instance();
    const int tickets = game.playerData.tickets.Balance();
    const int entryGap = std::max(0, game.entryFee.GetEntryFee() - tickets);
    const int continueGap = std::max(0, game.entryFee.GetContinueFee() - tickets);
    if (entryGap == 0 && continueGap == 0) return;
    game.playerData.outOfTicketsCounter.Add(1);
    SendEvent("OutOfTickets", {{"playerId", game.playerId},
                               {"currentTickets", Text(tickets)},
                               {"ticketGapToLevelEntry", Text(entryGap)},
                               {"ticketGapToLevelExtraMoves", Text(continueGap)},
                               {"eventTrigger", eventTrigger},
                               {"level", Text(Player().matchLevel)},
                               {"stars", Text(Player().stars)},
                               {"elapsed_time", ElapsedTime()},
                               {"counter", Text(Player().outOfTicketsCounter)}});
}

}  // namespace Rivoze::Source
