#include "game/server/LocalReferee.h"

#include <algorithm>

#include "game/server/Bots.h"
#include "game/server/NewsFeed.h"
#include "game/server/RaidState.h"
#include "game/state/FeatureNames.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerBin.h"

namespace Game {

Engine::Task<Engine::Result<>> LocalReferee::StartLevel(int /*bet*/) {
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

bool LocalReferee::AreShieldsDue() const {
    return PlayerBin::Of(FeatureNames::Shield, GlobalManager::Instance().playerData).IsFull();
}

Rules::ShieldAwardInfo LocalReferee::PayShields() {
    GlobalManager& game = GlobalManager::Instance();
    const Rules::Shields& rules = game.rules.shields;
    PlayerData& player = game.playerData;
    const int level = player.matchLevel.Get();
    const Rules::BinAwardInfo fills =
        PlayerBin::Of(FeatureNames::Shield, player).Empty(rules.GetLevelBinSize(level));
    // Nobody holds more than there is room for, whatever was stored.
    const int held = std::min(player.shields.Get(), rules.GetMaxShields(level));
    const Rules::ShieldAwardInfo award =
        rules.CalculateAwards(fills, level, held, Engine::Randoms::Current().play);
    player.shields.Set(held + award.shieldsAwarded);
    player.coinDelta.Add(award.coinAwardBase);
    return award;
}

bool LocalReferee::IsRaidDue() const {
    return PlayerBin::Of(FeatureNames::Raid, GlobalManager::Instance().playerData).IsFull();
}

Engine::Result<> LocalReferee::BeginRaid() {
    RaidState::Instance().Begin(RaidState::Instance().Draw());
    return {};
}

Engine::Task<Engine::Result<std::vector<NewsFeedAction>>> LocalReferee::GetNews() {
    co_return NewsFeed::Instance().Latest();
}

// --- Attacks

bool LocalReferee::IsAttackDue() const {
    return PlayerBin::Of(FeatureNames::Attack, GlobalManager::Instance().playerData).IsFull();
}

Engine::Task<Engine::Result<Rival>> LocalReferee::FindRival() {
    const BotRecord* bot = Bots::Instance().GetNextBot();
    if (!bot) co_return Engine::MakeError("There is nobody to attack");
    co_return Rival::Of(*bot);
}

Engine::Task<Engine::Result<OtherRivals>> LocalReferee::FindOtherRivals() {
    OtherRivals others;
    if (const BotRecord* bot = Bots::Instance().GetNextBot()) others.stranger = Rival::Of(*bot);
    co_return others;
}

Engine::Task<Engine::Result<Rules::AttackResult>> LocalReferee::Attack(Rival /*rival*/, int /*item*/) {
    GlobalManager& game = GlobalManager::Instance();
    PlayerData& player = game.playerData;
    const int nextSize = game.rules.attack.GetLevelBinSize(player.matchLevel.Get());
    const int fills = PlayerBin::Of(FeatureNames::Attack, player).Empty(nextSize).multiplier;
    Rules::AttackResult result =
        game.rules.attack.GetBotAttackResult(game.StarTrail(), Engine::Randoms::Current().play);
    result.coinAward *= fills;
    player.coinDelta.Add(result.coinAward);
    co_return result;
}

void LocalReferee::FillBins(const LevelResult& result) {
    PlayerData& player = GlobalManager::Instance().playerData;
    const BinPieces& pieces = result.pieces;
    player.shieldsBinLevelDelta.Add((pieces.shields - secured.shields) * result.bet);
    player.attackBinLevelDelta.Add((pieces.attack - secured.attack) * result.bet);
    player.raidBinLevelDelta.Add((pieces.raid - secured.raid) * result.bet);
    player.chanceBinLevelDelta.Add((pieces.chance - secured.chance) * result.bet);
    secured = pieces;
}

}  // namespace Game
