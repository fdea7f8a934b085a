#include "game/server/BinsForServer.h"

#include <algorithm>

#include "game/server/GameInitializer.h"
#include "game/server/KeptFinish.h"
#include "game/state/FeatureNames.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerBin.h"
#include "game/state/StoredRecord.h"
#include "protocol/arcade.pb.h"
#include "protocol/inventory.pb.h"
#include "protocol/match3.pb.h"
#include "protocol/raid.pb.h"

namespace Game {

template struct StoredText<BinsForServer>;

namespace {
PlayerBin Bin(const char* feature) { return PlayerBin::Of(feature, GlobalManager::Instance().playerData); }
}  // namespace

BinCounts BinCounts::Now() {
    const GlobalManager& game = GlobalManager::Instance();
    const PlayerBin bin = Bin(FeatureNames::Shield);
    const int held = game.playerData.shields.Get(), size = bin.size.Get(),
              most = game.rules.shields.GetMaxShields(game.playerData.matchLevel.Get()),
              fills = Rules::BinAwardInfo::CalculateAwards(0, bin.Pieces(), size).multiplier,
              earned = std::clamp(most - held, 0, fills);
    return {held + earned, bin.Pieces() - earned * size, Bin(FeatureNames::Attack).Pieces(),
            Bin(FeatureNames::Raid).Pieces(), Bin(FeatureNames::Arcade).Pieces()};
}

void BinsForServer::TakeOutPaid() {
    const protos::Match3FinishResponse& paid = KeptFinish::Get();
    if (const protos::ShieldResponse& shields = paid.shield_response(); paid.has_shield_response())
        Bin(FeatureNames::Shield)
            .FillUpTo(shields.new_shield_bin_amount(), shields.new_shield_bin_size(), false);
    if (const protos::RaidResponse& raid = paid.raid_response(); paid.has_raid_response())
        Bin(FeatureNames::Raid).FillUpTo(raid.new_raid_bin_amount(), raid.new_raid_bin_size(), false);
    if (const protos::ArcadeBalance& arcade = paid.arcade_response(); paid.has_arcade_response())
        Bin(FeatureNames::Arcade)
            .FillUpTo(arcade.new_chance_bin_amount(), arcade.new_chance_bin_size(), false);
}

void BinsForServer::LeaveFullBins() {
    TakeOutPaid();
    // Those that have lost their memory hold only what was handed over again.
    if (Stored<bool>(GameInitializer::unfinishedHandOver).Get()) return;
    const BinCounts all = BinCounts::Now();
    for (const char* feature : {FeatureNames::Shield, FeatureNames::Attack, FeatureNames::Raid})
        Bin(feature).Empty(Bin(feature).size.Get());
    const BinCounts rest = BinCounts::Now();
    Stored<BinsForServer>(key).Set(
        {.known = rest,
         .afterLoss = {rest.shields - all.shields, rest.shieldPieces - all.shieldPieces,
                       rest.attackPieces - all.attackPieces, rest.raidPieces - all.raidPieces}});
}

}  // namespace Game
