#include "game/server/LocalReferee.h"

#include <utility>

#include "game/server/BinsForServer.h"
#include "game/server/GameInitializer.h"
#include "game/server/ServerReferee.h"
#include "game/state/GainBook.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerBin.h"

namespace Game {

namespace {

// Some of its pieces may be in them already.
void FillBins(const LevelResult& result, const BinPieces& before = {}) {
    PlayerData& player = GlobalManager::Instance().playerData;
    const BinPieces& pieces = result.pieces;
    player.shieldsBinLevelDelta.Add((pieces.shields - before.shields) * result.bet);
    player.attackBinLevelDelta.Add((pieces.attack - before.attack) * result.bet);
    player.raidBinLevelDelta.Add((pieces.raid - before.raid) * result.bet);
    player.arcadeBinLevelDelta.Add((pieces.arcade - before.arcade) * result.bet);
}

}  // namespace

Engine::Task<Engine::Result<>> LocalReferee::StartLevel(int /*bet*/, Fee /*fee*/) {
    secured = {};
    co_return Engine::Result<>();
}

void LocalReferee::SecureWin(const LevelResult& result) {
    FillBins(result, std::exchange(secured, result.pieces));
    GlobalManager::Instance().playerData.match3SuccessRequested.Set(true);
}

Engine::Task<> LocalReferee::FinishLevel(LevelResult result) {
    FillBins(result, std::exchange(secured, {}));
    if (result.isWon) CountWin();
    PlayerBin::FitShieldBin();
    co_return;
}

void LocalReferee::FinishLastRunsLevel() {
    PlayerData& player = GlobalManager::Instance().playerData;
    if (!player.match3SuccessRequested.Get()) return;
    // Rounds of the tournament count at the servers alone, which hear of it once they are back.
    if (player.lastRoundPlayed.Get() > 0) return player.match3SuccessRequested.Set(false);
    // A win by the rules has filled the bins already. One from a run with servers hasn't.
    const LevelResult unheard = ServerReferee::TakeUnheardWin();
    FillBins(unheard);
    CountWin();
    if (!unheard.isWon || GlobalManager::Instance().HasForcedLevel()) return;
    Stored<BinsForServer>(BinsForServer::key).Change([&](BinsForServer& note) {
        note.afterWin = BinCounts::Now();
        note.levelAfterWin = player.matchLevel.Get();
    });
}

void LocalReferee::CountWin() {
    PlayerData& player = GlobalManager::Instance().playerData;
    player.match3SuccessRequested.Set(false);
    player.lastMatchLevelRetries.Set(0);
    player.triggerM3RackUp.Set(true);
    // There is always another one: after the last file, levels come again under new numbers, and all that
    // levels have opened stays open.
    if (!GlobalManager::Instance().HasForcedLevel()) player.matchLevel.Add(1);
}

void LocalReferee::TellTotals() {
    // A server that has met the player may only be late.
    if (!GameInitializer::Instance().HaveMet()) GainBook().ForgetOwn();
}

}  // namespace Game
