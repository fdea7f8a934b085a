#include "game/server/LocalReferee.h"

#include "game/server/GameInitializer.h"
#include "game/state/GainBook.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerBin.h"

namespace Game {

Engine::Task<Engine::Result<>> LocalReferee::StartLevel(int /*bet*/, Fee /*fee*/) {
    secured = {};
    co_return Engine::Result<>();
}

void LocalReferee::SecureWin(const LevelResult& result) {
    FillBins(result);
    GlobalManager::Instance().playerData.match3SuccessRequested.Set(true);
}

Engine::Task<> LocalReferee::FinishLevel(LevelResult result) {
    FillBins(result);
    secured = {};
    if (result.isWon) {
        GlobalManager::Instance().playerData.match3SuccessRequested.Set(true);
        FinishLastRunsLevel();
    }
    PlayerBin::FitShieldBin();
    co_return;
}

void LocalReferee::FinishLastRunsLevel() {
    PlayerData& player = GlobalManager::Instance().playerData;
    if (!player.match3SuccessRequested.Get()) return;
    player.match3SuccessRequested.Set(false);
    player.lastMatchLevelRetries.Set(0);
    player.triggerM3RackUp.Set(true);
    if (GlobalManager::Instance().HasForcedLevel()) return;
    // There is always another one: after the last file, levels come again under new numbers, and all that
    // levels have opened stays open.
    player.matchLevel.Add(1);
}

void LocalReferee::TellTotals() {
    // A server that has met the player may only be late.
    if (!GameInitializer::Instance().HaveMet()) GainBook().ForgetOwn();
}

void LocalReferee::FillBins(const LevelResult& result) {
    PlayerData& player = GlobalManager::Instance().playerData;
    const BinPieces& pieces = result.pieces;
    player.shieldsBinLevelDelta.Add((pieces.shields - secured.shields) * result.bet);
    player.attackBinLevelDelta.Add((pieces.attack - secured.attack) * result.bet);
    player.raidBinLevelDelta.Add((pieces.raid - secured.raid) * result.bet);
    player.arcadeBinLevelDelta.Add((pieces.arcade - secured.arcade) * result.bet);
    secured = pieces;
}

}  // namespace Game
