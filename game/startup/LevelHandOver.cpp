#include "game/startup/LevelHandOver.h"

#include <algorithm>
#include <utility>

#include "game/park/bins/ShieldReferee.h"
#include "game/raid/RaidReferee.h"
#include "game/server/BinsForServer.h"
#include "game/server/GameInitializer.h"
#include "game/server/KeptFinish.h"
#include "game/server/ServerWrapper.h"
#include "game/state/FeatureNames.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerBin.h"
#include "protocol/inventory.pb.h"
#include "protocol/match3.pb.h"
#include "protocol/raid.pb.h"
#include "protocol/routes/Match3Routes.h"
#include "protocol/startup.pb.h"
#include "rules/Bins.h"

namespace Game {

using Rivoze::Server::Routes::Match3Routes;

namespace {

using Told = protos::StartupResponse::PlayerData;

// Shields that home has yet to show leave their bin here as they will there.
void TakeShields() {
    GlobalManager& game = GlobalManager::Instance();
    const BinCounts now = BinCounts::Now();
    if (now.shields == game.playerData.shields.Get()) return;
    ShieldReferee::Hold(now.shields);
    const int size = game.rules.shields.GetBinSize(game.playerData.matchLevel.Get(), now.shields);
    PlayerBin::Of(FeatureNames::Shield, game.playerData).FillUpTo(now.shieldPieces, size, false);
}

// Without what fills the server's bins: the game has emptied its own when the servers went away.
BinCounts BinsOf(const Told& told) {
    const auto left = [](std::int64_t pieces, std::int64_t size) {
        return Rules::BinAwardInfo::CalculateAwards(static_cast<int>(pieces), 0, static_cast<int>(size))
            .binLevel;
    };
    const protos::Bins& bins = told.state().bins();
    const auto& boosters = told.inventory().entries();
    const auto shields = boosters.find(protos::INVENTORY_SHIELD);
    return {shields == boosters.end() ? 0 : static_cast<int>(shields->second),
            left(bins.shields_amount(), bins.shields_size()), left(bins.attack_amount(), bins.attack_size()),
            left(bins.raid_amount(), bins.raid_size()), static_cast<int>(bins.chance_amount())};
}

// Less than nothing where a bin has brought something here since.
protos::UpdateBinsRequest GatheredSince(const Told& told) {
    const BinCounts now = BinCounts::Now(), before = Stored<BinsForServer>(BinsForServer::key).Get().known;
    // Shields are told as the full bins of which they came. A blow takes none of them there.
    const std::int64_t earned = std::max(0, now.shields - before.shields);
    protos::UpdateBinsRequest bins;
    bins.set_shield_amount(earned * told.state().bins().shields_size() + now.shieldPieces -
                           before.shieldPieces);
    bins.set_attack_amount(now.attackPieces - before.attackPieces);
    bins.set_raid_amount(now.raidPieces - before.raidPieces);
    bins.set_chance_amount(now.arcadePieces - before.arcadePieces);
    return bins;
}

protos::Match3StartRequest BeginOfLevel() {
    protos::Match3StartRequest start;
    start.set_bet(1);
    return start;
}

protos::Match3FinishRequest EndOfLevel(protos::Match3Result status, protos::UpdateBinsRequest bins = {}) {
    protos::Match3FinishRequest finish;
    finish.set_status(status);
    *finish.mutable_bins() = std::move(bins);
    finish.mutable_used_power_ups();
    finish.set_is_handed_over(true);
    return finish;
}

// As those of a lost level. They get there once, however often the connection breaks.
Engine::Task<> TellPieces(protos::UpdateBinsRequest bins) {
    ServerWrapper::AskForSure(Match3Routes::Start, BeginOfLevel());
    // Whatever leaves for a server writes the store, and the note has to be in it together with the pieces.
    Stored<BinsForServer>(BinsForServer::key).Set({.known = BinCounts::Now()});
    const auto answer = co_await ServerWrapper::AskForSure(Match3Routes::Finish,
                                                           EndOfLevel(protos::MATCH3_LOSE, std::move(bins)));
    if (!answer) co_return;
    // An older server doesn't wait to be asked for what fills its bins.
    RaidReferee::PayUnplayed(answer->raid_response());
    ShieldReferee::PayCoins(answer->shield_response());
}

// The server tells a raid or reel again that it believes unheard. After levels were handed over it does so
// under another name, so that both would pay.
void LeaveOwed(const protos::Bins& known) {
    KeptFinish::Change([&](protos::Match3FinishResponse& kept) {
        if (known.is_raid_full() && known.owed_raid() == kept.raid_response().gain())
            kept.clear_raid_response();
        if (known.is_shield_full() && kept.has_shield_response() &&
            known.owed_reel() == kept.shield_response().gain())
            kept.mutable_shield_response()->clear_bonus_coins();
    });
}

}  // namespace

void LevelHandOver::Begin(const protos::StartupResponse& response, bool knowsNothing) {
    const protos::State& state = response.player_data().state();
    // An older game has noted nothing. Then it's what the server holds.
    Stored<BinsForServer> note(BinsForServer::key, {.known = BinsOf(response.player_data())});
    note.Change([&](BinsForServer& bins) {
        if (knowsNothing) {
            // Who has been with the servers until now has left them nothing.
            if (GameInitializer::Instance().HaveMet()) {
                BinsForServer::TakeOutPaid();
                bins.afterLoss = {};
            }
            bins.known = bins.afterLoss;
        } else if (bins.levelAfterWin > 0 && state.match_level() >= bins.levelAfterWin) {
            bins.known = bins.afterWin;
        }
        bins.levelAfterWin = 0;
    });
    LeaveOwed(state.bins());
}

Engine::Task<Engine::Result<>> LevelHandOver::Win() {
    ServerWrapper::Ask(Match3Routes::Start, BeginOfLevel());
    const auto answer = co_await ServerWrapper::Ask(Match3Routes::Finish, EndOfLevel(protos::MATCH3_WIN));
    co_return answer ? Engine::Result<>() : Engine::Result<>(answer.error());
}

Engine::Task<> LevelHandOver::TellBins(protos::StartupResponse response) {
    TakeShields();
    const protos::UpdateBinsRequest pieces = GatheredSince(response.player_data());
    if (pieces.ByteSizeLong() == 0) co_return;
    TellPieces(pieces);
    co_await ServerWrapper::Instance().SendQueued();
}

}  // namespace Game
