#include "game/startup/PlayerStanding.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/events/WaitingPrizes.h"
#include "game/park/bins/ShieldReferee.h"
#include "game/park/trail/StarTrail.h"
#include "game/server/GameInitializer.h"
#include "game/server/Referee.h"
#include "game/server/ServerWrapper.h"
#include "game/startup/HandOver.h"
#include "game/state/GainBook.h"
#include "game/state/GlobalManager.h"
#include "game/state/Lessons.h"
#include "protocol/inventory.pb.h"
#include "protocol/routes/StateRoutes.h"
#include "protocol/startup.pb.h"

namespace Game {

namespace {

PlayerData& Player() { return GlobalManager::Instance().playerData; }

// The first coins come with the introduction, and the server learns of them from the game.
bool IsBeginner(const protos::State& state) { return state.match_level() <= 1 && state.stars() == 0; }

void TakeBalances(const protos::StartupResponse& response) {
    const auto& told = response.player_data();
    // What was booked here since the server was asked isn't in its answer.
    if (IsBeginner(told.state()) || Referee::Instance().IsTelling()) return;
    GainBook().TakeOver(told.currency(), told.inventory(), told.pre_level_power_ups());
    WaitingPrizes::Instance().ForgetCounted();
}

void TakeBin(Stored<int>& size, Stored<int>& level, Stored<int>& delta, std::int64_t newSize,
             std::int64_t amount) {
    size.Set(static_cast<int>(newSize));
    level.Set(static_cast<int>(amount));
    delta.Set(0);
}

void TakeProgress(const protos::StartupResponse& response) {
    const auto& told = response.player_data();
    const protos::State& state = told.state();
    PlayerData& player = Player();
    player.matchLevel.Set(std::max(1, static_cast<int>(state.match_level())));
    // The server doesn't count yet what is being built right now.
    const bool isBuilding =
        ServerWrapper::Instance().IsAnswerDue(Rivoze::Server::Routes::StateRoutes::UpgradeSectionItem);
    const int starRecord =
        std::max(static_cast<int>(state.star_record()), isBuilding ? player.maxStars.Get() : 0);
    if (starRecord > player.maxStars.Get()) StarTrail::Instance().ComeWith(starRecord);
    player.maxStars.Set(starRecord);
    if (const auto shields = told.inventory().entries().find(protos::INVENTORY_SHIELD);
        shields != told.inventory().entries().end())
        ShieldReferee::Hold(std::min<std::int64_t>(shields->second, ShieldReferee::Instance().Most()));
    const protos::Bins& bins = state.bins();
    TakeBin(player.shieldBinSize, player.shieldsBinLevel, player.shieldsBinLevelDelta, bins.shields_size(),
            bins.shields_amount());
    TakeBin(player.attackBinSize, player.attackBinLevel, player.attackBinLevelDelta, bins.attack_size(),
            bins.attack_amount());
    TakeBin(player.raidBinSize, player.raidBinLevel, player.raidBinLevelDelta, bins.raid_size(),
            bins.raid_amount());
    TakeBin(player.arcadeBinSize, player.arcadeBinLevel, player.arcadeBinLevelDelta, bins.chance_size(),
            bins.chance_amount());
}

// Who has come that far on another device was taught there what lies behind them.
void EndLessons(const protos::StartupResponse& response) {
    const protos::State& state = response.player_data().state();
    if (!IsBeginner(state)) GlobalManager::Instance().SetFTUEComplete();
    const bool isFromElsewhere =
        response.has_played_elsewhere() || GameInitializer::Instance().IsFirstStart();
    const int level = static_cast<int>(state.match_level());
    PlayerData& player = Player();
    // This one may only have missed the answer to its last level.
    if (!isFromElsewhere || level <= player.matchLevel.Get() + 1) return;
    Lessons::EndEarlier(level);
    player.matchFtueLevelIndex.Set(std::max(player.matchFtueLevelIndex.Get(), level - 1));
    using enum Rules::StarProgressionTrailRewardType;
    const Rules::StarProgressionTrail trail(GlobalManager::Instance().rules.starProgression,
                                            static_cast<int>(state.star_record()));
    player.betFtueIndex.Set(trail.IsFeatureUnlock(UnlockBetSelector4X)   ? 2
                            : trail.IsFeatureUnlock(UnlockBetSelector2X) ? 1
                                                                         : 0);
}

}  // namespace

void PlayerStanding::Listen() {
    GameInitializer& start = GameInitializer::Instance();
    start.handOver = HandOver;
    start.started.Subscribe(TakeBalances);
    start.started.Subscribe(EndLessons);  // by how far the player was here
    start.started.Subscribe(TakeProgress);
    FeatureUnlockData& features = GlobalManager::Instance().featureUnlockData;
    start.WhenConfigured("FtueFeatureUnlock", [&features](const Engine::Json& config) {
        for (const Engine::Json& feature : config.at("features"))
            features.AddFeatureUnlock(feature.at("type").get<std::string>(),
                                      feature.at("matchLevel").get<int>());
    });
    start.WhenConfigured("FeatureFlags", [&features](const Engine::Json& config) {
        for (const auto& [feature, isOn] : config.items()) features.AddFeatureFlag(feature, isOn.get<bool>());
    });
    start.WhenConfigured("LevelMovesConfig", [](const Engine::Json& config) {
        GlobalManager::Instance().levelMoves.Apply(config);
    });
}

}  // namespace Game
