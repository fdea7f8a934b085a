#include <nlohmann/json.hpp>

#include "backend/game/LiveEvent.h"
#include "engine/data/ReadData.h"
#include "protocol/arcade.pb.h"
#include "protocol/match3.pb.h"
#include "protocol/routes/ArcadeRoutes.h"
#include "rules/events/ArcadeInfo.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::ArcadeRoutes;

constexpr LiveEvent arcade{"arcade", "arcade"};

// At any level: the game itself knows when it opens. An event without a name says that it's closed.
protos::ArcadeMinigameEvent Describe(Turn& turn) {
    protos::ArcadeMinigameEvent event;
    const auto* info = arcade.Find<Rules::ArcadeInfo>(turn);
    if (!info) return event;
    Attendance everybody;
    everybody.number = turn.rules.events.calendar.NowOrNext("arcade", turn.now).number;
    arcade.Announce(turn, everybody, event);
    event.set_name(info->name);
    event.set_type(protos::MINIGAME_EVENT_TYPE_COIN_DOZER);
    event.set_metadata(Engine::Json{{"dropRates", Engine::DataWriter().Write(info->dropRates)}}.dump());
    return event;
}

void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    GamePlayer& player = turn.player;
    const auto* info = arcade.Find<Rules::ArcadeInfo>(turn);
    // A bin without a size shows that the player has come before there was an arcade, or right now.
    if (info && player.chanceBinSize == 0) {
        player.chanceBinSize = info->GetLevelBinSize(player.matchLevel);
        Change(player.arcadeTokens, info->firstTokens);
    }
    *response.mutable_arcade_minigame() = Describe(turn);
    response.mutable_player_data()->mutable_currency()->set_arcade_tokens(player.arcadeTokens);
    protos::State& state = *response.mutable_player_data()->mutable_state();
    state.set_arcade_metadata(player.arcadeBoard);
    state.mutable_bins()->set_chance_amount(player.chanceBin);
    state.mutable_bins()->set_chance_size(player.chanceBinSize);
}

// Tokens for a bin full of blue candies, as often as it is full. What is left stays in it.
protos::ArcadeBalance PayBin(Turn& turn) {
    GamePlayer& player = turn.player;
    protos::ArcadeBalance balance;
    const auto* info = arcade.Find<Rules::ArcadeInfo>(turn);
    const auto fills = Rules::BinAwardInfo::CalculateAwards(player.chanceBin, 0, player.chanceBinSize);
    if (info && fills.multiplier > 0) {
        const int tokens = fills.multiplier * info->tokensOfABin;
        Change(player.arcadeTokens, tokens);
        player.chanceBin = fills.binLevel;
        player.chanceBinSize = info->GetLevelBinSize(player.matchLevel);
        balance.set_tokens_won(tokens);
    }
    balance.set_new_chance_bin_amount(player.chanceBin);
    balance.set_new_chance_bin_size(player.chanceBinSize);
    balance.set_new_arcade_tokens(player.arcadeTokens);
    return balance;
}

void TellAfterLevel(Turn& turn, protos::Match3FinishResponse& response) {
    const protos::ArcadeBalance balance = PayBin(turn);
    response.mutable_new_bins()->set_chance_amount(balance.new_chance_bin_amount());
    response.mutable_new_bins()->set_chance_size(balance.new_chance_bin_size());
    if (balance.tokens_won() > 0) *response.mutable_arcade_response() = balance;
}

void SpendToken(Turn& turn, const protos::SingleInt32& tokens) {
    Change(turn.player.arcadeTokens, -std::int64_t{std::max(0, tokens.value())});
}

// How the pieces lie is the game's own knowledge, and so is what they pay, but for tokens.
void Sync(Turn& turn, const protos::ArcadeSyncMessage& message) {
    constexpr std::size_t largestBoard = 128 << 10;  // quick fingers pile up half as much
    if (message.has_metadata() && message.metadata().value().size() <= largestBoard)
        turn.player.arcadeBoard = message.metadata().value();
    for (const protos::PlayerAward& award : message.player_awards().awards()) {
        if (award.type() == protos::AWARD_ARCADE_TOKENS)
            Change(turn.player.arcadeTokens, std::max<std::int64_t>(0, award.quantity()));
    }
}

}  // namespace

// Has tokens for whoever collects blue candies, and remembers how the player has left the machine.
Feature Arcade() {
    return {.routes = {{ArcadeRoutes::GetActiveEvent, Describe},
                       {ArcadeRoutes::SpendBin, PayBin},
                       {ArcadeRoutes::SpendToken, SpendToken},
                       {ArcadeRoutes::ServerSync, Sync}},
            .tellAtStart = TellAtStart,
            .tellAfterLevel = TellAfterLevel};
}

}  // namespace Backend::Routes
