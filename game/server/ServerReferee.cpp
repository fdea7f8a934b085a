#include "game/server/ServerReferee.h"

#include "engine/core/Journal.h"
#include "game/server/ServerWrapper.h"
#include "game/state/GlobalManager.h"
#include "protocol/currency.pb.h"
#include "protocol/inventory.pb.h"
#include "protocol/match3.pb.h"
#include "protocol/pre_level_power_up.pb.h"
#include "protocol/profile.pb.h"
#include "protocol/reward.pb.h"
#include "protocol/routes/CurrencyRoutes.h"
#include "protocol/routes/InventoryRoutes.h"
#include "protocol/routes/Match3Routes.h"
#include "protocol/routes/PreLevelPowerUpRoutes.h"
#include "protocol/routes/ProfileRoutes.h"
#include "protocol/routes/StateRoutes.h"
#include "protocol/state.pb.h"
#include "rules/Goods.h"

namespace Game {

using Rivoze::Server::Routes::CurrencyRoutes;
using Rivoze::Server::Routes::InventoryRoutes;
using Rivoze::Server::Routes::Match3Routes;
using Rivoze::Server::Routes::PreLevelPowerUpRoutes;
using Rivoze::Server::Routes::ProfileRoutes;
using Rivoze::Server::Routes::StateRoutes;

namespace {

// Both parts stand in every request, if empty.
protos::Match3FinishRequest RequestOf(const LevelResult& result) {
    protos::Match3FinishRequest request;
    request.set_status(result.isWon ? protos::MATCH3_WIN : protos::MATCH3_LOSE);
    // As they were counted: the server knows the bet.
    auto& bins = *request.mutable_bins();
    bins.set_shield_amount(result.pieces.shields);
    bins.set_attack_amount(result.pieces.attack);
    bins.set_raid_amount(result.pieces.raid);
    bins.set_chance_amount(result.pieces.chance);
    auto& used = *request.mutable_used_power_ups();
    if (!result.isWon) return request;
    used.set_rocket(result.firedPowerUps.rockets);
    used.set_bomb(result.firedPowerUps.bombs);
    used.set_color_bomb(result.firedPowerUps.colorBombs);
    used.set_winged_bomb(result.firedPowerUps.wingedBombs);
    return request;
}

}  // namespace

Engine::Task<Engine::Result<>> ServerReferee::StartLevel(int bet) {
    protos::Match3StartRequest request;
    request.set_bet(bet);
    const auto asking = ServerWrapper::Ask(Match3Routes::Start, request);
    const auto answer = co_await asking;
    co_return answer ? Engine::Result<>() : Engine::Result<>(answer.error());
}

void ServerReferee::SecureWin(const LevelResult& /*result*/) {
    // The next start tells the server, if this run doesn't get there.
    GlobalManager::Instance().playerData.match3SuccessRequested.Set(true);
}

Engine::Task<> ServerReferee::FinishLevel(LevelResult result) {
    if (result.isWon) {
        GlobalManager::Instance().playerData.match3SuccessRequested.Set(true);
        GlobalManager::Instance().playerData.triggerM3RackUp.Set(true);
    }
    ServerWrapper::OnError whenRefused;
    if (result.isWon) whenRefused = [](const auto&) { Engine::LogError("Match3 Finish Success Failed"); };
    const auto asking = ServerWrapper::Ask(Match3Routes::Finish, RequestOf(result), whenRefused);
    const auto answer = co_await asking;
    // The next start-up answer says where the player stands.
    if (!answer) co_return;
    PlayerData& player = GlobalManager::Instance().playerData;
    if (result.isWon) {
        player.match3SuccessRequested.Set(false);
        player.matchLevel.Add(1);
    }
    player.serverMatch3Finish.Set({true, std::make_shared<const protos::Match3FinishResponse>(*answer)});
}

void ServerReferee::FinishLastRunsLevel() {
    LevelResult result;
    result.isWon = GlobalManager::Instance().playerData.match3SuccessRequested.Get();
    FinishLevel(result);
}

void ServerReferee::TellMoreMoves() { ServerWrapper::ServerCall(Match3Routes::BuyMoreMoves, {}); }

void ServerReferee::TellBought(protos::AwardType goods) {
    if (const auto item = Rules::BoosterOf(goods); item != protos::INVENTORY_UNSPECIFIED) {
        protos::BuyItemRequest request;
        request.set_item(item);
        return ServerWrapper::ServerCall(InventoryRoutes::Buy, request);
    }
    protos::BuyPreLevelPowerUpRequest request;
    request.set_type(Rules::PowerUpOf(goods));
    ServerWrapper::ServerCall(PreLevelPowerUpRoutes::Buy, request);
}

void ServerReferee::TellUsed(protos::AwardType goods) {
    protos::UseItemRequest request;
    request.set_item(Rules::BoosterOf(goods));
    ServerWrapper::ServerCall(InventoryRoutes::Use, request);
}

void ServerReferee::TellBalances() {
    PlayerData& player = GlobalManager::Instance().playerData;
    protos::Currency currency;
    currency.set_tickets(player.tickets.Get());
    currency.set_coins(player.coins.Get());
    ServerWrapper::ServerCall(CurrencyRoutes::SetCurrencies, currency);

    protos::Inventory inventory;
    auto& boosters = *inventory.mutable_entries();
    boosters[protos::INVENTORY_DART] = player.darts.Get();
    boosters[protos::INVENTORY_WATER_GUN] = player.waterguns.Get();
    boosters[protos::INVENTORY_MALLET] = player.mallets.Get();
    boosters[protos::INVENTORY_TORNADO] = player.tornados.Get();
    ServerWrapper::ServerCall(InventoryRoutes::SetInventory, inventory);
    ServerWrapper::ServerCall(PreLevelPowerUpRoutes::Set, player.powerUpData.PrepareDataToBeSent());
}

void ServerReferee::TellProfile(const std::string& name, const std::string& picture) {
    protos::ProfileRequest request;
    request.set_player_name(name);
    request.set_profile_avatar(picture);
    ServerWrapper::ServerCall(ProfileRoutes::Update, request);
}

void ServerReferee::TellBuilt(int item) {
    protos::UpgradeSectionRequest request;
    request.set_building_index(item);
    ServerWrapper::ServerCall(StateRoutes::UpgradeSectionItem, request);
}

}  // namespace Game
