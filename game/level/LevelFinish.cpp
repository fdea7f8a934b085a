#include "game/level/LevelFinish.h"

#include "engine/core/Journal.h"
#include "game/level/GameScene.h"
#include "game/match3/board/EndSequences.h"
#include "game/match3/board/GameBoard.h"
#include "game/server/ServerWrapper.h"
#include "game/state/FeatureNames.h"
#include "game/state/GlobalManager.h"
#include "protocol/match3.pb.h"
#include "protocol/routes/Match3Routes.h"

namespace Rivoze::Source::Match3 {

using Game::BinPieces;
using Game::FeatureNames;
using Game::GlobalManager;
using Game::ServerWrapper;

namespace {

// After the last level the first comes again.
constexpr int lastLevel = 830;

int BetMultiplier() {
    const GlobalManager& game = GlobalManager::Instance();
    return game.entryFee.GetMultiplier(game.playerData.lastBet.Balance());
}

BinPieces operator-(const BinPieces& all, const BinPieces& some) {
    return {all.shields - some.shields, all.attack - some.attack, all.raid - some.raid,
            all.chance - some.chance};
}

}  // namespace

LevelFinish::LevelFinish(const GameScene& scene) : scene(scene), bet(BetMultiplier()) {}

void LevelFinish::SecureWin() {
    // Where there is a server, the next start tells it of the win, and it pays.
    GlobalManager::Instance().playerData.match3SuccessRequested.SetWithoutBroadcast(true);
    if (!ServerWrapper::UseServer) BookGains();
}

void LevelFinish::Win() {
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    player.lastMatchLevelRetries.Set(0);
    player.requestBinDeltas = CollectedForBins();
    player.match3SuccessRequested.SetWithoutBroadcast(true);
    BookGains();
    if (ServerWrapper::UseServer) {
        Report(true, player.requestBinDeltas);
        player.triggerM3RackUp = true;
    } else {
        BookSecuredWin();
    }
}

void LevelFinish::BookGains() {
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    const EndSequences& ending = scene.gameBoard->ending;
    const Gains gains{ending.postMatchEnergyCollected, ending.goldAwarded * bet, CollectedForBins()};
    player.ticketDelta.Add(gains.tickets - booked.tickets);
    player.coinDelta.Add(gains.coins - booked.coins);
    if (!ServerWrapper::UseServer) AddToBins(gains.pieces - booked.pieces);
    booked = gains;
}

void LevelFinish::BookSecuredWin() {
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    if (ServerWrapper::UseServer || !player.match3SuccessRequested.Balance()) return;
    player.match3SuccessRequested.SetWithoutBroadcast(false);
    player.lastMatchLevelRetries.Set(0);
    player.triggerM3RackUp = true;
    const std::string forced = player.debugOverrideMatchLevel.RetrieveString();
    if (!forced.empty() && forced != "-1") return;
    const int level = player.matchLevel.Balance();
    player.matchLevel.Set(level < lastLevel ? level + 1 : 1);
}

void LevelFinish::Lose(bool fillsBins) {
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    player.requestBinDeltas = fillsBins ? CollectedForBins() : BinPieces{};
    if (ServerWrapper::UseServer) {
        Report(false, player.requestBinDeltas);
    } else {
        AddToBins(player.requestBinDeltas);
    }
}

BinPieces LevelFinish::CollectedForBins() const {
    const auto& features = GlobalManager::Instance().featureUnlockData;
    const auto count = [&](const char* feature, CandyColor color) {
        return features.FeatureUnlocked(feature) ? scene.gameBoard->gameState.collectedCandies[color] : 0;
    };
    return {.shields = count(FeatureNames::Shield, CandyColor::Green),
            .attack = count(FeatureNames::Attack, CandyColor::Yellow),
            .raid = count(FeatureNames::Raid, CandyColor::Red),
            .chance = count(FeatureNames::Arcade, CandyColor::Blue)};
}

void LevelFinish::AddToBins(const BinPieces& pieces) const {
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    player.shieldsBinLevelDelta.Add(pieces.shields * bet);
    player.attackBinLevelDelta.Add(pieces.attack * bet);
    player.raidBinLevelDelta.Add(pieces.raid * bet);
    player.chanceBinLevelDelta.Add(pieces.chance * bet);
}

void LevelFinish::Report(bool isWon, const BinPieces& pieces) {
    protos::Match3FinishRequest request;
    request.set_status(isWon ? protos::MATCH3_WIN : protos::MATCH3_LOSE);
    auto& bins = *request.mutable_bins();
    bins.set_shield_amount(pieces.shields);
    bins.set_attack_amount(pieces.attack);
    bins.set_raid_amount(pieces.raid);
    bins.set_chance_amount(pieces.chance);
    auto& used = *request.mutable_used_power_ups();
    if (isWon) {
        const GameState& counts = scene.gameBoard->gameState;
        const auto fired = [&](PowerupType type) {
            return counts.collectedPowerups[type] + counts.collectedPowerupsBonusMode[type];
        };
        used.set_rocket(fired(PowerupType::HorizontalFirework) + fired(PowerupType::VerticalFirework));
        used.set_bomb(fired(PowerupType::TNT));
        used.set_color_bomb(fired(PowerupType::ColorOrb));
        used.set_winged_bomb(fired(PowerupType::WingedBomb));
    }
    // A call that isn't sent is never answered.
    *isAnswerDue = ServerWrapper::IsHealthy();
    const auto whenAnswered = [due = isAnswerDue, isWon](const protos::Match3FinishResponse& response) {
        Game::PlayerData& player = GlobalManager::Instance().playerData;
        if (isWon) player.match3SuccessRequested.SetWithoutBroadcast(false);
        player.serverMatch3Finish.trackedObject = {
            true, std::make_shared<const protos::Match3FinishResponse>(response)};
        player.serverMatch3Finish.StoreObject();
        *due = false;
    };
    const auto whenRefused = [due = isAnswerDue, isWon](const auto&) {
        if (isWon) Engine::LogError("Match3 Finish Success Failed");
        *due = false;
    };
    ServerWrapper::ServerCall(Server::Routes::Match3Routes::Finish, request, whenAnswered, whenRefused);
}

}  // namespace Rivoze::Source::Match3
