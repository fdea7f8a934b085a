#include "backend/game/Feature.h"
#include "protocol/Timestamps.h"
#include "protocol/reward.pb.h"
#include "protocol/routes/CurrencyRoutes.h"
#include "protocol/routes/InventoryRoutes.h"
#include "protocol/routes/PreLevelPowerUpRoutes.h"
#include "rules/Goods.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::CurrencyRoutes;
using Rivoze::Server::Routes::InventoryRoutes;
using Rivoze::Server::Routes::PreLevelPowerUpRoutes;

struct Booster {
    protos::InventoryItemId item;
    int GamePlayer::*count;
};
constexpr Booster boosters[] = {{protos::INVENTORY_DART, &GamePlayer::darts},
                                {protos::INVENTORY_WATER_GUN, &GamePlayer::waterGuns},
                                {protos::INVENTORY_MALLET, &GamePlayer::mallets},
                                {protos::INVENTORY_TORNADO, &GamePlayer::tornadoes}};

struct PowerUp {
    protos::PreLevelPowerUpType type;
    int GamePlayer::*count;
    Engine::DateTime GamePlayer::*freeUntil;
};
constexpr PowerUp powerUps[] = {
    {protos::PreLevelPowerUpType_ROCKET, &GamePlayer::rockets, &GamePlayer::rocketsFreeUntil},
    {protos::PreLevelPowerUpType_BOMB, &GamePlayer::bombs, &GamePlayer::bombsFreeUntil},
    {protos::PreLevelPowerUpType_COLOR_BOMB, &GamePlayer::colorBombs, &GamePlayer::colorBombsFreeUntil}};

// All of them, also those that the player has none of: the game forgets what is left out.
protos::Currency CurrencyOf(const GamePlayer& player) {
    protos::Currency currency;
    currency.set_tickets(player.tickets);
    currency.set_coins(player.coins);
    currency.set_arcade_tokens(player.arcadeTokens);
    return currency;
}

protos::Inventory InventoryOf(const GamePlayer& player) {
    protos::Inventory inventory;
    auto& entries = *inventory.mutable_entries();
    entries[protos::INVENTORY_SHIELD] = player.shields;
    for (const Booster& booster : boosters) entries[booster.item] = player.*booster.count;
    return inventory;
}

protos::PreLevelPowerUps PowerUpsOf(const GamePlayer& player) {
    protos::PreLevelPowerUps all;
    for (const PowerUp& powerUp : powerUps) {
        auto& entry = *all.add_values();
        entry.set_type(powerUp.type);
        entry.set_balance(player.*powerUp.count);
        *entry.mutable_free_until() = Protocol::ToTimestamp(player.*powerUp.freeUntil);
    }
    return all;
}

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    auto& data = *response.mutable_player_data();
    *data.mutable_currency() = CurrencyOf(turn.player);
    *data.mutable_inventory() = InventoryOf(turn.player);
    *data.mutable_pre_level_power_ups() = PowerUpsOf(turn.player);
}

// A game tells first what it couldn't tell before it ended. If the player has gone on elsewhere since, that
// is out of date.
bool IsLeftBehind(const Turn& turn) {
    return !turn.guest.hasStarted && !turn.player.device.empty() && turn.player.device != turn.guest.device;
}

protos::Currency SetCurrencies(Turn& turn, const protos::Currency& totals) {
    GamePlayer& player = turn.player;
    if (IsLeftBehind(turn)) return CurrencyOf(player);
    if (totals.has_tickets()) player.tickets = Within32Bits(totals.tickets());
    if (totals.has_coins()) player.coins = Within32Bits(totals.coins());
    if (totals.has_arcade_tokens()) player.arcadeTokens = Within32Bits(totals.arcade_tokens());
    // The game tells them when it enters the park.
    turn.guest.isInPark = turn.guest.hasStarted && !player.isPlaying;
    return CurrencyOf(player);
}

// Shields are no business of the game's.
protos::Inventory SetInventory(Turn& turn, const protos::Inventory& totals) {
    if (IsLeftBehind(turn)) return InventoryOf(turn.player);
    for (const Booster& booster : boosters) {
        const auto entry = totals.entries().find(booster.item);
        if (entry != totals.entries().end()) turn.player.*booster.count = Within32Bits(entry->second);
    }
    return InventoryOf(turn.player);
}

protos::PreLevelPowerUps SetPowerUps(Turn& turn, const protos::PreLevelPowerUps& totals) {
    if (IsLeftBehind(turn)) return PowerUpsOf(turn.player);
    for (const auto& entry : totals.values()) {
        for (const PowerUp& powerUp : powerUps) {
            if (powerUp.type != entry.type()) continue;
            turn.player.*powerUp.count = Within32Bits(entry.balance());
            if (entry.has_free_until())
                turn.player.*powerUp.freeUntil = Protocol::ToDateTime(entry.free_until());
        }
    }
    return PowerUpsOf(turn.player);
}

// A pack of them, for tickets.
void Buy(Turn& turn, protos::AwardType award) {
    Change(turn.player.tickets, -turn.rules.ticketPrices.PackPriceOf(award));
    Give(turn.player, award, turn.rules.ticketPrices.packSize);
}

Engine::Result<protos::BuyItemResponse> BuyBooster(Turn& turn, const protos::BuyItemRequest& request) {
    const protos::AwardType award = Rules::AwardOf(request.item());
    if (award == protos::AWARD_UNKNOWN) return Engine::MakeError("This isn't for sale");
    Buy(turn, award);
    protos::BuyItemResponse response;
    response.set_new_tickets(turn.player.tickets);
    *response.mutable_inventory() = InventoryOf(turn.player);
    return response;
}

Engine::Result<protos::UseItemResponse> UseBooster(Turn& turn, const protos::UseItemRequest& request) {
    for (const Booster& booster : boosters) {
        if (booster.item != request.item()) continue;
        int& count = turn.player.*booster.count;
        Change(count, -1);
        protos::UseItemResponse response;
        response.set_new_amount(count);
        return response;
    }
    return Engine::MakeError("Nobody can use this");
}

Engine::Result<protos::BuyPreLevelPowerUpResponse> BuyPowerUp(
    Turn& turn, const protos::BuyPreLevelPowerUpRequest& request) {
    const protos::AwardType award = Rules::AwardOf(request.type());
    if (award == protos::AWARD_UNKNOWN) return Engine::MakeError("This isn't for sale");
    Buy(turn, award);
    protos::BuyPreLevelPowerUpResponse response;
    response.set_new_tickets(turn.player.tickets);
    *response.mutable_new_power_ups() = PowerUpsOf(turn.player);
    return response;
}

}  // namespace

// Keeps what belongs to the game: it tells totals, and what it leaves out stays as it is. What it buys and
// uses is booked here, too, so that a game that is killed finds the right balance.
Feature Balances() {
    return {.routes = {{CurrencyRoutes::SetCurrencies, SetCurrencies},
                       {InventoryRoutes::SetInventory, SetInventory},
                       {PreLevelPowerUpRoutes::Set, SetPowerUps},
                       {InventoryRoutes::Buy, BuyBooster},
                       {InventoryRoutes::Use, UseBooster},
                       {PreLevelPowerUpRoutes::Buy, BuyPowerUp}},
            .tellAtStart = TellAtStart};
}

}  // namespace Backend::Routes
